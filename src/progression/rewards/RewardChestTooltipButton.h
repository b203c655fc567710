#pragma once

#include "engine/objects/Component.h"
#include "progression/rewards/ChestType.h"

namespace game {

struct RewardData;

// On the picture of a chest: a tap tells what it may hold. The template "Widgets/ChestButton" has one.
class RewardChestTooltipButton : public engine::Component {
 public:
  void SetChestType(ChestType chestType);
  // By the reward's pool. Null changes nothing.
  void SetRewardData(const RewardData* data, bool checkActiveEventNPC);
  bool IsTooltipOn() const;
};

}  // namespace game
