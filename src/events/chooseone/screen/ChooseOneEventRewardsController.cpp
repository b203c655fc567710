/*
 * Holds the prizes of a run twice: prizes_ is what gets paid, rewardsList is what the player sees.
 * Each won box therefore needs both Win() and SelectBox(). Claim() hands over the total, and
 * Exit() empties both but leaves the copy on the device alone.
 */
#include "events/chooseone/screen/ChooseOneEventRewardsController.h"

#include "engine/canvas/Layout.h"
#include "engine/objects/World.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/RunPrizes.h"
#include "events/chooseone/screen/ChooseOneRewardUIElement.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventRewardsController);

void ChooseOneEventRewardsController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("rewardsPanel", rewardsPanel);
  f("rewardTemplate", rewardTemplate);
}

void ChooseOneEventRewardsController::Win(const RewardElementData& reward) {
  RunPrizes::Add(prizes_, reward);
  // The prizes must be stored before the save below, or this one would not reach the disk until a
  // later save.
  RunPrizes::Keep(prizes_);
  VuvavedSaveService::Instance()->Save(false);
}

void ChooseOneEventRewardsController::SelectBox(const RewardElementData& reward) {
  // SetAmount() adds, so an element that shows 3 reads 5 after 2 more of the same kind.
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
  // A cell is as wide as a row is high. In a room of 600 by 200, 2 rows have 6 columns and hold 12
  // prizes; a 13th makes it 3 rows of 9. It stops at kMostRows, however many prizes there are.
  while (rows < kMostRows && rows * static_cast<int>(room.x * rows / room.y) < std::ssize(rewardsList))
    ++rows;
  grid->SetCellSize({room.y / rows, room.y / rows});
}

void ChooseOneEventRewardsController::Claim(int openBoxes) {
  if (prizes_.boosters.empty()) return;
  ChooseOneEventManager::StartRewardCollection(prizes_);
  Analytics::FizzorEventReward("claimed", prizes_, openBoxes);
}

void ChooseOneEventRewardsController::Exit() {
  prizes_ = {};
  // The list is empty before the first element is destroyed, so it does not hold on to dead ones.
  for (const auto& element : std::exchange(rewardsList, {})) engine::DestroyNow(&element->Object());
}

}  // namespace game
