/*
 * Sets up the containers of the rankings and opens the pane on its first tab. The set-up is put
 * off until the first ShowPane that finds no _uiStateManager. ShowLoadingIcon goes through the
 * singleton, so it has no effect before SetInstance.
 */
#include "social/rankings/RankingPaneView.h"

#include "social/rankings/ClanLeaderboardView.h"
#include "social/rankings/PlayerLeaderboardView.h"
#include "social/rankings/TopButtonToggles.h"
#include "social/rankings/WeeklyPlayerLeaderboardView.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(RankingPaneView);

void RankingPaneView::Fields(engine::Fields& f) {
  SocialPaneView::Fields(f);
  f("topButtonToggles", topButtonToggles);
}

void RankingPaneView::ShowLoadingIcon(bool show) {
  if (Instance()) SetShown(Instance()->loadingIcon, show);
}

void RankingPaneView::InitializeContainerViews() {
  _containers.clear();
  // Only this lookup decides whether the containers are subscribed; the results of the next two
  // are dropped.
  const bool hasFirstView = FindController<PlayerLeaderboardView>() != nullptr;
  FindController<ClanLeaderboardView>();
  FindController<WeeklyPlayerLeaderboardView>();
  if (hasFirstView) SubscribeContainers();
  SetInstance(this);
  HidePane();
}

void RankingPaneView::ShowPane() {
  if (!_uiStateManager) InitializeContainerViews();
  SocialPaneView::ShowPane();
  topButtonToggles->SetDefaultButton(0);
}

}  // namespace game
