/*
 * Finds teams by name and lists them as rows from which the player can look closer or join. Search
 * sends the request, ShowResults turns the answer into _data, and the recycling list then draws
 * from _data by index. The answer to a join goes to static methods, which reach the view through
 * its singleton and so can cope when it is gone.
 */
#include "social/teampane/SearchView.h"

#include "account/players/SentRequests.h"
#include "account/teams/IGroupService.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Strings.h"
#include "social/cards/ClanRow.h"
#include "social/cards/PopupViewer.h"
#include "social/teampane/TeamPaneView.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/texts/UITextLocalizer.h"

namespace game {

ENGINE_COMPONENT(SearchView);

namespace {

// A record that can't be parsed is left out by ShowResults, so one bad entry doesn't cost the
// others.
std::optional<ClanData> ReadTeam(const std::string& record) {
  try {
    return engine::FromJson<ClanData>(engine::Json::Parse(record));
  } catch (const engine::JsonError&) {
    return std::nullopt;
  }
}

}  // namespace

void SearchView::Fields(engine::Fields& f) {
  ListContainer::Fields(f);
  f("searchButton", searchButton);
  f("clearButton", clearButton);
  f("infoButton", infoButton);
  f("searchInput", searchInput);
  f("whyEmpty", whyEmpty_);
  f("cellViewPrefab", cellViewPrefab);
  f("getCompleteClanData", getCompleteClanData);
}

void SearchView::Initialize(UIStateManager& service) {
  ListContainer::Initialize(service);
  View = this;
  SetInstance(this);
  searchButton->Clicked.Add(this, &SearchView::Search);
  clearButton->Clicked.Add(this, &SearchView::SetDefaultView);
  infoButton->Clicked.Add(this, &PopupViewer::ShowTeamInfoPanelPopup);
}

void SearchView::SetDefaultView() {
  searchInput->SetText({});
}

// --- searching ---

void SearchView::Search() {
  ShowView(View);
  TeamPaneView::ShowLoadingIcon(true);
  const std::string name(Trim(searchInput->GetText()));
  ServiceLocator::Instance().GetService<IGroupService>().SearchClanByName(
      name,
      [self = engine::Ref(this), search = ++searches_, name](const GetClanListResult& found) {
        if (!self || search != self->searches_) return;
        if (!found.IsSuccess) return TeamPaneView::ShowNoInternet();
        TeamPaneView::ShowLoadingIcon(false);
        // Uses the name that was sent, since the input may have changed during the wait.
        self->whyEmpty_->SetId(name.empty() ? "TeamPane_NoRoom" : "TeamPane_NoneFound");
        self->ShowResults(found);
      },
      getCompleteClanData);
}

// The name is taken by value because it is needed after the wait, when a caller's string could be
// gone.
engine::Task<> SearchView::SearchClanById(std::string clanName) {
  if (!co_await TeamPaneView::LeaveTabs()) co_return;
  searchInput->SetText(clanName);
  Search();
}

void SearchView::ShowResults(const GetClanListResult& found) {
  _data.clear();
  for (const auto& [id, text] : found.Clans) {
    const std::optional<ClanData> team =
        getCompleteClanData ? ReadTeam(text) : ClanData{.clanId = id, .clanName = text};
    if (team) _data.emplace_back().clanData = *team;
  }
  Reload();
}

engine::GameObject& SearchView::CellFor(engine::RecyclingList&, int index) {
  auto& row = TakeRow<ClanRow>(cellViewPrefab, index);
  row.SetData(
      _data[static_cast<std::size_t>(index)], index, [this](ClanRow& tapped) { CellViewSelected(tapped); },
      [] { TeamPaneView::ShowLoadingIcon(true); }, &SearchView::JoinClan);
  return row.Object();
}

void SearchView::CellViewSelected(ClanRow& row) {
  SelectOnly(_data, row.DataIndex);
  PopupViewer::ShowSelectedClanPopup(row.Team(), &row);
}

// --- joining ---

// The answer may come when the pane is closed, or the village gone.
void SearchView::JoinClan(const JoinClanRequest& result) {
  TeamPaneView::ShowLoadingIcon(false);
  if (!result.IsSuccess) return ShowJoinError();
  // A closed team has only been applied to; that is remembered even if the pane is no longer open.
  if (!result.IsOpen) return kSentClanRequests.Set(result.ClanId, true);
  if (IsPaneOpen()) TeamPaneView::Wanted();
}

void SearchView::ShowJoinError() {
  if (IsPaneOpen()) Instance()->OpenJoinErrorPopUp();
}

void SearchView::OpenJoinErrorPopUp() {
  _joinErrorPopup = NewPopupService::Instance()->GetPopup<ClosePopup>("JoinErrorPopup");
  if (!_joinErrorPopup) return;
  // A second failure may find the popup still open; AddIfNew keeps the handler from being added
  // twice.
  _joinErrorPopup->CloseEvent.AddIfNew(this, &SearchView::CloseErrorPopUp);
  NewPopupService::Instance()->OpenAndCloseOthers(_joinErrorPopup.Get());
}

void SearchView::CloseErrorPopUp() {
  if (!_joinErrorPopup) return;
  _joinErrorPopup->CloseEvent.Remove(this, &SearchView::CloseErrorPopUp);
  // The reference is emptied before the popup is closed, so a repeated call during closing would
  // return at the check above.
  NewPopupService::Instance()->ClosePopup(std::exchange(_joinErrorPopup, nullptr).Get());
}

}  // namespace game
