/*
 * Opens the popup and gives each listed chest the reward that WeeklyPrize::OfRank names for its
 * rank.
 */
#include "social/rankings/WeeklyInfoPopup.h"

#include "events/chests/RewardChestTooltipButton.h"
#include "social/rankings/WeeklyPrize.h"

namespace game {

ENGINE_COMPONENT(WeeklyInfoPopup);

void WeeklyInfoPopup::Prize::Fields(engine::Fields& f) {
  f("rank", rank);
  f("chest", chest);
}

void WeeklyInfoPopup::Fields(engine::Fields& f) {
  SocialWindow::Fields(f);
  f("prizes", prizes);
}

void WeeklyInfoPopup::Setup() {
  Show();
  // A rank that pays nothing yields no reward, and its chest is left as it was.
  for (const Prize& prize : prizes)
    if (const auto reward = WeeklyPrize::OfRank(prize.rank)) prize.chest->SetRewardData(&*reward);
}

}  // namespace game
