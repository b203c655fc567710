#pragma once

#include <memory>
#include <vector>

#include "content/records/RewardData.h"
#include "engine/objects/Component.h"

namespace engine {
class Template;
}

namespace game {

class ChooseOneRewardUIElement;
struct RewardElementData;

// The steps of a run, for the prizes collected so far. They are the player's by Claim, or when something
// breaks off the run.
class ChooseOneEventRewardsController : public engine::Component {
 public:
  void In() { Exit(); }
  // As soon as the box is chosen, before it shows anything.
  void Win(const RewardElementData& reward);
  // Shows it with the others.
  void SelectBox(const RewardElementData& reward);
  void Claim(int openBoxes);
  void Exit();

  void Fields(engine::Fields& f) override;

 private:
  void FitCells();

  engine::Ref<engine::GameObject> rewardsPanel;
  std::shared_ptr<engine::Template> rewardTemplate;
  std::vector<engine::Ref<ChooseOneRewardUIElement>> rewardsList;
  RewardData prizes_;
};

}  // namespace game
