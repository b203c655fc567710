#pragma once

#include "engine/render/Sprite.h"
#include "foundation/services/QzScriptableList.h"

namespace game {

struct TeamBattleRewardData : BaseData {
  std::string spriteNameKey;
  std::shared_ptr<engine::Sprite> sprite;

  void Fields(engine::Fields& f);
};

// The pictures of what the first places of a team battle win.
class RewardList : public QzScriptableList<TeamBattleRewardData> {
 public:
  // Null for a place that wins nothing.
  std::shared_ptr<engine::Sprite> PictureOfRank(int rank);
};

}  // namespace game
