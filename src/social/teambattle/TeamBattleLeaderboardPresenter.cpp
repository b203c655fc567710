/*
 * Runs the team battle popup: two tabs, a list of rows, a loading sign and a note for when there
 * are no rows. InitPopup sets the ended state and opens the group tab; opening a tab clears the
 * list, requests the board and lets ShowRows build rows or explain their absence. The counter
 * requests_ ties an answer to the latest request. Buttons are listened to only between OnEnable
 * and OnDisable, and the board is hidden during the intro and outro.
 */
#include "social/teambattle/TeamBattleLeaderboardPresenter.h"

#include "engine/canvas/Button.h"
#include "engine/objects/World.h"
#include "foundation/objects/Listen.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "social/leaderboards/ILeaderboard.h"
#include "social/players/PfUserDataClass.h"
#include "social/rows/TeamBattleLeaderboardRow.h"
#include "social/teambattle/TeamBattleLeaderboardPopup.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(TeamBattleLeaderboardPresenter);

void TeamBattleLeaderboardPresenter::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_teamBattleLeaderboard", m_teamBattleLeaderboard);
  f("leaderboardItemPrefab", leaderboardItemPrefab);
  f("m_leaderboardParent", m_leaderboardParent);
  f("m_groupLeaderboardButton", m_groupLeaderboardButton);
  f("m_membersLeaderboardButton", m_membersLeaderboardButton);
  f("m_claimButton", m_claimButton);
  f("m_playButton", m_playButton);
  f("m_infoButton", m_infoButton);
  f("m_challengeTimer", m_challengeTimer);
  f("loading", loading_);
  f("note", note_);
}

void TeamBattleLeaderboardPresenter::InitPopup() {
  SetShown(m_playButton, true);
  HandleChallengeExpired();
  // Goes through the tab's own handler, so the tab buttons and the list start out in agreement.
  OnGroupLeaderboardButtonClicked();
}

void TeamBattleLeaderboardPresenter::HandleChallengeExpired() {
  SetLabel(m_challengeTimer, RankedChallenge::EndedText());
  m_playButton->SetInteractable(true);
}

void TeamBattleLeaderboardPresenter::OnGroupLeaderboardButtonClicked() {
  SetActiveLeaderboard(*m_groupLeaderboardButton, *m_membersLeaderboardButton);
  PopulateGroupLeaderboard();
}

void TeamBattleLeaderboardPresenter::OnMembersLeaderboardButtonClicked() {
  SetActiveLeaderboard(*m_membersLeaderboardButton, *m_groupLeaderboardButton);
  PopulateMembersLeaderboard();
}

void TeamBattleLeaderboardPresenter::SetActiveLeaderboard(engine::Button& activeTab,
                                                          engine::Button& inactiveTab) {
  // The open tab can't be pressed again, which also prevents needless repeated requests from it.
  activeTab.SetInteractable(false);
  inactiveTab.SetInteractable(true);
}

// Destroys the children from the last to the first. The loop ends when the list is empty, so each
// child has to leave it at once: a deferred destruction would keep it spinning.
void TeamBattleLeaderboardPresenter::ClearLeaderboard(engine::GameObject& parent) {
  while (!parent.Children().empty()) engine::DestroyNow(parent.Children().back());
}

// Empties the list before asking, so rows of the former tab don't stand beside the loading sign
// and ShowRows can simply append.
void TeamBattleLeaderboardPresenter::PopulateGroupLeaderboard() {
  ClearLeaderboard(*m_leaderboardParent);
  SetShown(note_, false);
  SetShown(loading_, true);
  ServiceLocator::Instance().GetService<ILeaderboard>().GetGroupLeaderboard(
      [popup = engine::Ref(this), request = ++requests_](const PlayerLeaderboardScores& board) {
        if (popup && popup->requests_ == request) popup->ShowRows(board);
      });
}

// Ends the loading state first, as each of the three outcomes needs: failure, an empty board, or
// rows. A failed request is explained by the missing team if the player has none.
void TeamBattleLeaderboardPresenter::ShowRows(const PlayerLeaderboardScores& board) {
  SetShown(loading_, false);
  if (!board.isSuccess)
    return ShowNote(PfUserDataClass::HasClan() ? "TeamBattle_Failed" : "TeamBattle_NoTeam");
  if (board.entries.empty()) return ShowNote("Challenge_NoScores");
  int index = 0;
  // Takes each entry by value, because the board is const and isPlayer is set here by comparing
  // ids.
  for (PlayerLeaderboardEntry entry : board.entries) {
    entry.isPlayer = entry.playerID == PfUserDataClass::PlayerId();
    // The weekly flag selects the "Team_Score" label. The delegate is empty, so taps on these rows
    // do nothing.
    engine::Instantiate(leaderboardItemPrefab, m_leaderboardParent.Get())
        .Get<TeamBattleLeaderboardRow>()
        ->SetData(EntryInfo(entry), /*isWeekly=*/true, index++, /*isGroup=*/false, /*hasReward=*/false, {});
  }
}

void TeamBattleLeaderboardPresenter::ShowNote(const std::string& textId) {
  SetLabel(note_, Localization::GetText(textId));
  SetShown(note_, true);
}

// One list of buttons serves both directions, so what OnEnable attaches is what OnDisable
// detaches. Buttons the template lacks are skipped.
void TeamBattleLeaderboardPresenter::Bind(bool on) {
  using Self = TeamBattleLeaderboardPresenter;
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
  Bind(false);
  ClosePopup::OnDisable();
}

void TeamBattleLeaderboardPresenter::OnIntroStart() {
  ClosePopup::OnIntroStart();
  // The board stays hidden until OnIntroEnd shows it again.
  SetShown(m_teamBattleLeaderboard, false);
}

void TeamBattleLeaderboardPresenter::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  SetShown(m_teamBattleLeaderboard, true);
}

void TeamBattleLeaderboardPresenter::OnOutroStart() {
  // Hides the board before the base class begins the outro.
  SetShown(m_teamBattleLeaderboard, false);
  ClosePopup::OnOutroStart();
}

}  // namespace game
