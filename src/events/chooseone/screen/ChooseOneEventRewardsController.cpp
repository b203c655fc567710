#include "events/chooseone/screen/ChooseOneEventRewardsController.h"

#include "content/records/RewardData.h"
#include "engine/canvas/Layout.h"
#include "engine/objects/World.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/screen/ChooseOneRewardUIElement.h"
#include "services/analytics/Analytics.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventRewardsController);

void ChooseOneEventRewardsController::SelectBox(const RewardElementData& reward) {
  for (const auto& element : rewardsList)
    if (element->GetRewardType() == reward.type && element->GetNpcId() == reward.npcId)
      return element->SetAmount(reward.amount);
  auto* element = engine::Instantiate(rewardTemplate, rewardsPanel.Get()).Get<ChooseOneRewardUIElement>();
  element->SetElement(reward);
  rewardsList.emplace_back(element);
  FitCells();
}

// Square cells, in as few rows as hold them all.
void ChooseOneEventRewardsController::FitCells() {
  auto* grid = rewardsPanel->Get<engine::GridLayout>();
  if (!grid) return;
  const engine::Vec2 room = rewardsPanel->Get<engine::RectTransform>()->LocalRect().Size();
  constexpr int kFewestRows = 2, kMostRows = 4;
  int rows = kFewestRows;
  while (rows < kMostRows && rows * static_cast<int>(room.x * rows / room.y) < std::ssize(rewardsList))
    ++rows;
  grid->SetCellSize({room.y / rows, room.y / rows});
}

void ChooseOneEventRewardsController::Claim(int openBoxes) {
  if (rewardsList.empty()) return;
  RewardData rewardData;
  for (const auto& element : rewardsList)
    rewardData.boosters.emplace_back(element->GetRewardType(), element->GetAmount(), element->GetNpcId());
  ChooseOneEventManager::StartRewardCollection(rewardData);
  Analytics::FizzorEventReward("claimed", rewardData, openBoxes);
}

void ChooseOneEventRewardsController::Exit() {
  for (const auto& element : std::exchange(rewardsList, {})) engine::DestroyNow(&element->Object());
}

}  // namespace game
