/*
 * Decides whether the player sees the views of a team's member or those of a player without a
 * team. Showing the pane starts a routine that checks the cached team against the back-end, then
 * shows the matching half and its first tab. While that runs choosing_ is set: SetToggleButton
 * does nothing, and LeaveTabs waits. The static methods reach the pane through the singleton,
 * which may be empty.
 */
#include "social/teampane/TeamPaneView.h"

#include <algorithm>

#include "account/players/PfUserDataClass.h"
#include "account/teams/ClanResults.h"
#include "social/rankings/RankingPaneView.h"
#include "social/rankings/TopButtonToggles.h"
#include "social/teampane/ClanView.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/screens/AnswerOf.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(TeamPaneView);

namespace {

using User = PfUserDataClass;

// The player may have been accepted or thrown out since the team was cached. False without an answer.
engine::Task<bool> BringCacheUpToDate() {
  const std::optional<std::string> name = co_await User::GetPlayerProfileAvatarUrlAsync();
  if (!name) co_return false;
  // The answer is used as a team's name, empty for none. With "Foxes" cached, "Foxes" ends here,
  // an empty one drops the cached team, and "Owls" drops it and reads the new record.
  if (*name == (User::HasClan() ? (*User::ClanData)->clanName : "")) co_return true;
  if (User::HasClan()) User::ForgetClan();
  if (name->empty()) co_return true;
  // Only a failed read counts as no answer; the old team is forgotten by then, so the player is
  // treated as having none.
  co_return co_await AnswerOf<ClanLookup>([&](auto done) { User::GetClanData(*name, done); }) !=
      ClanLookup::ReadFailed;
}

}  // namespace

void TeamPaneView::Fields(engine::Fields& f) {
  SocialPaneView::Fields(f);
  f("m_HasClanView", m_HasClanView);
  f("m_noHasClanView", m_noHasClanView);
  f("m_topButtonNoClanToggles", m_topButtonNoClanToggles);
  f("m_topButtonClanToggles", m_topButtonClanToggles);
}

void TeamPaneView::InitializeContainerViews() {
  // Comes first because SetToggleButton below finds the pane through Instance().
  SetInstance(this);
  _containers.clear();
  for (BasicContainer* view : Object().GetAllInChildren<BasicContainer>(engine::Inactive::Include))
    _containers.emplace_back(view);
  if (Object().GetInChildren<ClanView>(engine::Inactive::Include)) SubscribeContainers();
  SetToggleButton(0);
  HidePane();
}

void TeamPaneView::ShowPane() {
  SocialPaneView::ShowPane();
  Choose();
}

void TeamPaneView::Choose() {
  // Stops an earlier check, so that two never compete to choose the view.
  choosing_.Stop();
  choosing_ = StartRoutine(ShowDefaultView());
}

// It ends when the pane is hidden, and so never takes the place of another pane's view.
engine::Routine TeamPaneView::ShowDefaultView() {
  ShowLoadingIcon(true);
  const bool isAnswered = co_await BringCacheUpToDate();
  // Cleared before the tabs are set, as SetToggleButton ignores calls while it holds a routine.
  choosing_ = {};
  isAnswered ? ShowLoadingIcon(false) : ShowNoInternet();
  // Who may be in a team isn't offered another.
  if (!isAnswered && !User::HasClan()) co_return RankingPaneView::Unreachable();
  // Without an answer this is reached only with a cached team, which is then shown as it was.
  ShowFirstView(User::HasClan());
}

void TeamPaneView::ShowFirstView(bool hasClan) {
  SetTeamBattleView(hasClan);
  TabsFor(hasClan).SetDefaultButton(0);
  for (const auto& view : _containers) view->SetDefaultView();
}

engine::Task<bool> TeamPaneView::LeaveTabs() {
  // Instance() is read afresh each time because the pane may be destroyed during the wait; that
  // ends it too.
  co_await engine::Until([] { return !Instance() || !Instance()->choosing_; });
  if (!Instance() || !Instance()->Object().IsActive()) co_return false;
  if (User::HasClan()) Instance()->TabsFor(true).UpdateButtonInteractivity(-1);
  co_return true;
}

TopButtonToggles& TeamPaneView::TabsFor(bool hasClan) const {
  return hasClan ? *m_topButtonClanToggles : *m_topButtonNoClanToggles;
}

void TeamPaneView::SetToggleButton(int index) {
  const TeamPaneView* pane = Instance();
  if (!pane || pane->choosing_) return;
  // The row that fits the player comes last, so that its view is the one that stays.
  pane->TabsFor(!User::HasClan()).SetDefaultButton(index);
  pane->TabsFor(User::HasClan()).SetDefaultButton(index);
}

void TeamPaneView::SetTeamBattleView(bool hasClan) {
  if (!Instance()) return;
  SetShown(Instance()->m_HasClanView, hasClan);
  SetShown(Instance()->m_noHasClanView, !hasClan);
}

void TeamPaneView::ShowLoadingIcon(bool show) {
  if (Instance()) SetShown(Instance()->loadingIcon, show);
}

void TeamPaneView::ShowNoInternet() {
  ShowLoadingIcon(false);
  if (Instance() && Instance()->Object().IsActive()) NetworkServiceErrorHandler::CallGenericNoInternetEvent();
}

void TeamPaneView::ShowFailure(const SimpleError& error) {
  error.IsRefusal() ? BeginAnew() : ShowNoInternet();
}

void TeamPaneView::BeginAnew() {
  ShowLoadingIcon(false);
  TeamPaneView* pane = Instance();
  // A closed pane needs nothing: ShowPane chooses anew whenever it opens.
  if (!pane || !pane->Object().IsActive()) return;
  pane->ShowView(nullptr);
  pane->Choose();
}

void TeamPaneView::ShowNote(const std::string& popup) {
  if (Instance() && Instance()->Object().IsActive())
    engine::StartRoutine(ShowUntilClosed(NewPopupService::Instance()->GetPopup<ClosePopup>(popup)));
}

}  // namespace game
