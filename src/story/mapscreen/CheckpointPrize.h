#pragma once

#include <string>

#include "content/records/ChestType.h"
#include "content/records/RewardData.h"
#include "engine/base/Ref.h"
#include "engine/routines/Routine.h"

namespace game {

class IMinimapHudView;
struct MinimapRewardCheckpointData;

// What a checkpoint of the event map has paid: berries, or a chest. It is granted at once and shown later, so
// that a player who doesn't wait loses only the show.
class CheckpointPrize {
 public:
  // Doesn't save.
  static CheckpointPrize Grant(const MinimapRewardCheckpointData& checkpoint, IMinimapHudView* hud);
  static engine::Routine Show(CheckpointPrize prize, engine::Ref<IMinimapHudView> hud);

  bool IsChest() const { return isChest_; }

 private:
  bool isChest_ = false;
  ChestType chest_ = ChestType::None;
  RewardData contents_;
};

}  // namespace game
