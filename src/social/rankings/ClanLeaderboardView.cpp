/*
 * Fills the ranking of teams and the pinned row of the player's own team. LoadRows fetches the top
 * of the board, and SetEntries filters and renumbers it into _data, from which CellFor draws the
 * cells. GetPlayerScore asks for the own team's place separately, which also covers a team outside
 * those rows. Both ways end in SetPlayerData, whose pinnedTeamId_ tells a later load whether the
 * pinned row still fits.
 */
#include "social/rankings/ClanLeaderboardView.h"

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfProgressions.h"
#include "foundation/objects/RendererExtensions.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "social/cards/PopupViewer.h"
#include "social/rows/TeamBattleLeaderboardGroupRow.h"
#include "ui/screens/AnswerOf.h"

namespace game {

ENGINE_COMPONENT(ClanLeaderboardView);

namespace {

// The board of teams is never reset.
constexpr int kVersion = 1;

bool IsOwnTeam(const std::string& teamId) {
  // HasClan has to be tested first, because ClanData is dereferenced without a check of its own.
  return PfUserDataClass::HasClan() && (*PfUserDataClass::ClanData)->clanId == teamId;
}

}  // namespace

void ClanLeaderboardView::Initialize(UIStateManager& service) {
  View = this;
  playerLeaderboardCellView =
      ServiceLocator::Instance().GetService<ResourceService>().GetGroupLeaderboardRow();
  _data.clear();
  RankingList::Initialize(service);
}

engine::Routine ClanLeaderboardView::LoadRows() {
  // A reload keeps the pinned row in view as long as it shows the present team. After a change of
  // team, or without one, it is hidden until SetPlayerData fills it again.
  if (!IsOwnTeam(pinnedTeamId_)) playerRow->Object().SetActive(false);
  const GetLeaderboardResult board = co_await AnswerOf<GetLeaderboardResult>([](auto answer) {
    PfModule::Get<PfProgressions>().GetGroupLeaderboard(PfConstants::GroupLevelScoreLeaderboard, 1, kMaxRows,
                                                        answer);
  });
  board.IsSuccess ? SetEntries(board.Rankings) : ShowFailure();
}

// Teams that are gone, or whose name can't be read, leave no gap in the ranks.
void ClanLeaderboardView::SetEntries(const std::vector<online::EntityLeaderboardRow>& entries) {
  _data.clear();
  int playerIndex = -1;
  for (const online::EntityLeaderboardRow& entry : entries) {
    if (entry.displayName.empty() || entry.displayName == "Unknown") continue;
    // The position among the kept rows, not among the entries. If the second of three entries is
    // skipped, the third gets index 1 and rank 2.
    const int index = static_cast<int>(_data.size());
    if (IsOwnTeam(entry.entity.id)) playerIndex = index;
    _data.emplace_back(entry).entry.rank = index + 1;
  }
  ShowRows(playerIndex);
  // If the own team isn't among the rows, the pinned row is left as it is, for GetPlayerScore to
  // fill.
  if (playerIndex >= 0) SetPlayerData(_data[static_cast<std::size_t>(playerIndex)]);
}

engine::Routine ClanLeaderboardView::GetPlayerScore() {
  if (!PfUserDataClass::HasClan()) co_return;
  const online::EntityKey team{(*PfUserDataClass::ClanData)->clanId, PfConstants::ClanEntityType};
  GetLeaderboardResult around = co_await AnswerOf<GetLeaderboardResult>([&](auto answer) {
    PfModule::Get<PfProgressions>().GetLeaderboardAroundEntity(PfConstants::GroupLevelScoreLeaderboard, team,
                                                               1, kVersion, answer);
  });
  // The answer may hold other teams too, so the own one is picked out. IsOwnTeam asks for the team
  // again after the wait: if the player has left it meanwhile, nothing is shown.
  for (online::EntityLeaderboardRow& entry : around.Rankings) {
    if (!IsOwnTeam(entry.entity.id)) continue;
    entry.displayName = (*PfUserDataClass::ClanData)->clanName;
    SetPlayerData(GroupEntryInfo(entry));
  }
}

void ClanLeaderboardView::SetPlayerData(const GroupEntryInfo& entry) {
  pinnedTeamId_ = entry.entry.entity.id;
  playerRow->Object().SetActive(true);
  // The pinned row gets an empty handler, whereas the cells of the list open a team's popup.
  playerRow->Object().Get<TeamBattleLeaderboardGroupRow>()->SetData(entry, 0, {});
}

bool ClanLeaderboardView::IsScrollShown(bool isPinned) const {
  return isPinned && IsFullyVisibleFrom(engine::RectTransform::Of(playerRow->Object()));
}

engine::GameObject& ClanLeaderboardView::CellFor(engine::RecyclingList&, int index) {
  auto& row = TakeRow<TeamBattleLeaderboardGroupRow>(playerLeaderboardCellView, index);
  row.SetData(_data[static_cast<std::size_t>(index)], index,
              [this](TeamBattleLeaderboardGroupRow& tapped) { CellViewSelected(tapped); });
  return row.Object();
}

void ClanLeaderboardView::CellViewSelected(TeamBattleLeaderboardGroupRow& row) {
  // DataIndex is a position in _data, so the rows on show must stem from its present content.
  SelectOnly(_data, row.DataIndex);
  PopupViewer::ShowSelectedClanPopup(row.Data().entry);
}

}  // namespace game
