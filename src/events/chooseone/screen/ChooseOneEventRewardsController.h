#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Template;
}

namespace game {

class ChooseOneRewardUIElement;
struct RewardElementData;

// The steps of a run, for the prizes collected so far. They are the player's only by Claim.
class ChooseOneEventRewardsController : public engine::Component {
 public:
  void In() { Exit(); }
  // Goods of one kind add up; each character stands alone.
  void SelectBox(const RewardElementData& reward);
  void Claim(int openBoxes);
  void Exit();

  engine::Ref<engine::GameObject> rewardsPanel;
  std::shared_ptr<engine::Template> rewardTemplate;

 private:
  void FitCells();

  std::vector<engine::Ref<ChooseOneRewardUIElement>> rewardsList;
};

}  // namespace game
