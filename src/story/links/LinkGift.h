#pragma once

#include <functional>
#include <string>

#include "content/records/RewardData.h"
#include "engine/base/Ref.h"

namespace game {

class RewardSequencePopup;

// Goods that a link gives away. The player sees them first, and the last character or decoration flies onto
// the mat.
class LinkGift : public engine::Trackable {
 public:
  // Grants the goods when they have been seen, and calls back then.
  void Show(RewardData goods, std::function<void()> done);

 private:
  void OnSeen();
  // False where there is no village to fly to.
  bool FlyToMat();
  void OnLanded();
  void Finish();

  RewardData goods_;
  std::function<void()> done_;
  engine::Ref<RewardSequencePopup> popup_;
  std::string flyingNpcId_;
};

}  // namespace game
