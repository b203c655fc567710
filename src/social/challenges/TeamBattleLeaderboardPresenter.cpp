/*
 * Fills a popup with one of two lists, the teams ranked near the player's or the members of the
 * team, as chosen by two tabs. A tab starts a coroutine that calls BeginReading, waits for the
 * answer, checks that it is still wanted, and then calls EndReading and makes the rows. The
 * counter requests_ ties these steps together: a new reading raises it, and so voids the earlier
 * ones. InitPopup opens the list of teams. The separate board object is hidden during the intro
 * and again from the start of the outro.
 */
#include "social/challenges/TeamBattleLeaderboardPresenter.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/ILeaderboard.h"
#include "account/statistics/PfProgressions.h"
#include "engine/canvas/Button.h"
#include "engine/objects/World.h"
#include "foundation/objects/Listen.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "social/challenges/TeamBattleLeaderboardPopup.h"
#include "social/rows/TeamBattleLeaderboardGroupRow.h"
#include "social/rows/TeamBattleLeaderboardRow.h"
#include "ui/screens/AnswerOf.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(TeamBattleLeaderboardPresenter);

namespace {

// As the ranking of all teams has them.
engine::Task<GetLeaderboardResult> ReadTeamsNearby() {
  constexpr int kRows = 7, kAbove = 3, kVersion = 1;
  const std::string board = PfConstants::GroupLevelScoreLeaderboard;
  PfProgressions& scores = PfModule::Get<PfProgressions>();
  // The entity key below needs the team's id, so without a team nothing is asked.
  if (!PfUserDataClass::HasClan()) co_return GetLeaderboardResult();
  const online::EntityKey team{(*PfUserDataClass::ClanData)->clanId, PfConstants::ClanEntityType};
  // The second request goes by rank, so this one fetches just the team's own row to learn it.
  const auto own = co_await AnswerOf<GetLeaderboardResult>(
      [&](auto answer) { scores.GetLeaderboardAroundEntity(board, team, 1, kVersion, answer); });
  // Without a rank there is no place to start from. The answer goes back as it is, so the caller
  // still sees whether the read succeeded.
  if (own.Rankings.empty()) co_return own;
  // Starts three ranks above the team, but never before the first. Rank 10 asks for seven rows
  // from 7, which puts the team in the middle; rank 2 would give -1 and asks from 1.
  const int first = std::max(own.Rankings.front().rank - kAbove, 1);
  co_return co_await AnswerOf<GetLeaderboardResult>(
      [&](auto answer) { scores.GetGroupLeaderboard(board, first, kRows, answer); });
}

}  // namespace

void TeamBattleLeaderboardPresenter::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_teamBattleLeaderboard", m_teamBattleLeaderboard);
  f("leaderboardItemPrefab", leaderboardItemPrefab);
  f("teamRow", teamRow_);
  f("m_leaderboardParent", m_leaderboardParent);
  f("m_groupLeaderboardButton", m_groupLeaderboardButton);
  f("m_membersLeaderboardButton", m_membersLeaderboardButton);
  f("m_claimButton", m_claimButton);
  f("m_playButton", m_playButton);
  f("m_infoButton", m_infoButton);
  f("loading", loading_);
  f("note", note_);
}

void TeamBattleLeaderboardPresenter::InitPopup() {
  SetShown(m_playButton, true);
  OnGroupLeaderboardButtonClicked();
}

void TeamBattleLeaderboardPresenter::OnGroupLeaderboardButtonClicked() {
  SetActiveLeaderboard(*m_groupLeaderboardButton, *m_membersLeaderboardButton);
  // The task isn't awaited: the click returns at once, and the rows come when the answer does.
  PopulateGroupLeaderboard();
}

void TeamBattleLeaderboardPresenter::OnMembersLeaderboardButtonClicked() {
  SetActiveLeaderboard(*m_membersLeaderboardButton, *m_groupLeaderboardButton);
  PopulateMembersLeaderboard();
}

void TeamBattleLeaderboardPresenter::SetActiveLeaderboard(engine::Button& activeTab,
                                                          engine::Button& inactiveTab) {
  // The tab of the list on show can't be clicked, so only the other one can start a new reading.
  activeTab.SetInteractable(false);
  inactiveTab.SetInteractable(true);
}

// The loop ends only when Children is empty, so each child has to leave the list at once; that is
// why this calls DestroyNow.
void TeamBattleLeaderboardPresenter::ClearLeaderboard(engine::GameObject& parent) {
  while (!parent.Children().empty()) engine::DestroyNow(parent.Children().back());
}

engine::Task<> TeamBattleLeaderboardPresenter::PopulateGroupLeaderboard() {
  // Has to come before the wait, because it takes the number by which a late answer is recognized.
  const std::function<bool()> isWanted = BeginReading();
  const GetLeaderboardResult board = co_await ReadTeamsNearby();
  // During the wait the popup may have been destroyed or the other tab chosen. No member may be
  // touched before this test.
  if (!isWanted()) co_return;
  EndReading(board.IsSuccess, !board.Rankings.empty());
  for (int index = 0; const online::EntityLeaderboardRow& team : board.Rankings)
    engine::Instantiate(teamRow_, m_leaderboardParent.Get())
        .Get<TeamBattleLeaderboardGroupRow>()
        ->SetData(GroupEntryInfo(team), index++, {});
}

engine::Task<> TeamBattleLeaderboardPresenter::PopulateMembersLeaderboard() {
  const std::function<bool()> isWanted = BeginReading();
  const auto board = co_await AnswerOf<PlayerLeaderboardScores>(
      [](auto answer) { ServiceLocator::Instance().GetService<ILeaderboard>().GetGroupLeaderboard(answer); });
  if (!isWanted()) co_return;
  EndReading(board.isSuccess, !board.entries.empty());
  // Each member is a copy, because isPlayer is set on it and the board is const.
  for (int index = 0; PlayerLeaderboardEntry member : board.entries) {
    member.isPlayer = member.playerID == PfUserDataClass::PlayerId();
    engine::Instantiate(leaderboardItemPrefab, m_leaderboardParent.Get())
        .Get<TeamBattleLeaderboardRow>()
        ->SetData(EntryInfo(member), /*isWeekly=*/false, index++, /*isGroup=*/false, /*hasReward=*/false, {});
  }
}

std::function<bool()> TeamBattleLeaderboardPresenter::BeginReading() {
  ClearLeaderboard(*m_leaderboardParent);
  SetShown(note_, false);
  SetShown(loading_, true);
  // If the teams are request 1 and the members then become request 2, the late answer for the
  // teams finds requests_ at 2 and is dropped. The Ref is tested first, since the counter can't be
  // read from a popup that has gone.
  return [popup = engine::Ref(this), request = ++requests_] { return popup && popup->requests_ == request; };
}

void TeamBattleLeaderboardPresenter::EndReading(bool isSuccess, bool hasRows) {
  SetShown(loading_, false);
  // The note depends on the rows alone, so an empty list shows it whether or not the read
  // succeeded.
  SetShown(note_, !hasRows);
  // A successful read without rows means that there are no scores. After a failure, the text
  // depends on whether the player has a team at all.
  SetLabel(note_, Localization::GetText(isSuccess                    ? "Challenge_NoScores"
                                        : PfUserDataClass::HasClan() ? "TeamBattle_Failed"
                                                                     : "TeamBattle_NoTeam"));
}

void TeamBattleLeaderboardPresenter::Bind(bool on) {
  using Self = TeamBattleLeaderboardPresenter;
  // Takes the handler as a member pointer, so each button needs one line for both adding and
  // removing. Buttons that the popup lacks are skipped.
  const auto bind = [&](const engine::Ref<engine::Button>& button, void (Self::*handler)()) {
    if (button) Listen(on, button->Clicked, this, handler);
  };
  bind(m_groupLeaderboardButton, &Self::OnGroupLeaderboardButtonClicked);
  bind(m_membersLeaderboardButton, &Self::OnMembersLeaderboardButtonClicked);
  bind(m_playButton, &Self::HandlePlayButtonClick);
  bind(m_infoButton, &Self::HandleInfoButtonClick);
  bind(m_claimButton, &Self::HandleCollectButtonClick);
}

void TeamBattleLeaderboardPresenter::OnEnable() {
  ClosePopup::OnEnable();
  Bind(true);
}

void TeamBattleLeaderboardPresenter::OnDisable() {
  // Undoes what OnEnable bound; otherwise the next enabling would add the handlers a second time.
  Bind(false);
  ClosePopup::OnDisable();
}

void TeamBattleLeaderboardPresenter::OnIntroStart() {
  ClosePopup::OnIntroStart();
  // Stays hidden until OnIntroEnd shows it.
  SetShown(m_teamBattleLeaderboard, false);
}

void TeamBattleLeaderboardPresenter::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  SetShown(m_teamBattleLeaderboard, true);
}

void TeamBattleLeaderboardPresenter::OnOutroStart() {
  // Hidden before the base class starts the outro, so the board is gone by the time that begins.
  SetShown(m_teamBattleLeaderboard, false);
  ClosePopup::OnOutroStart();
}

}  // namespace game
