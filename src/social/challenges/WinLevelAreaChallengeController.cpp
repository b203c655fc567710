/*
 * Fills a panel with the player's row and that of whoever is right behind, then lets an animator
 * move them. Init empties the panel and starts Load, which reads the standings and hands them to
 * the two Handle methods. Each of these raises its flag and calls PlaceRows, which does nothing
 * until both flags are up and the player's own data is there. Animate can be called before that:
 * readyToAnimate remembers the request, and PlaceRows carries it out.
 */
#include "social/challenges/WinLevelAreaChallengeController.h"

#include <algorithm>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "engine/animation/Animator.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "events/challenges/AreaChallengeManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "online/GameServices.h"
#include "social/challenges/ChallengeBoard.h"
#include "social/challenges/ChallengeRow.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(WinLevelAreaChallengeController);

namespace {

std::string PlayerId() {
  return online::GameServices::Instance().PlayerId();
}

}  // namespace

void WinLevelAreaChallengeController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_topPlayerContent", m_topPlayerContent);
  f("m_bottomPlayerContent", m_bottomPlayerContent);
  f("m_playerPrefab", m_playerPrefab);
  f("m_animator", m_animator);
  f("m_animationTriggerName", m_animationTriggerName);
  f("loading", loading_);
  f("note", note_);
}

VuvavedDynamoDB* WinLevelAreaChallengeController::DynamoDb() {
  // A search that finds nothing isn't remembered, so the next call looks again.
  if (!m_wumpleDyanmoDb) m_wumpleDyanmoDb = engine::FindFirst<VuvavedDynamoDB>();
  return m_wumpleDyanmoDb.Get();
}

void WinLevelAreaChallengeController::Init(bool forceInit) {
  // The exchange marks the panel as initialized and yields the earlier value: the first call
  // passes either way, later ones only with forceInit.
  if (std::exchange(IsInitialized, true) && !forceInit) return;
  // A Load that is still waiting must end here, or its answer would add a second set of rows to
  // the emptied panel.
  StopAllRoutines();
  isPlayerRankAvailable = isTopRankAvailable = animationEnabled = readyToAnimate = false;
  m_currentPlayerData.reset();
  // Inactive rows count too, as they would otherwise be left over among the new ones.
  for (ChallengeRow* row : Object().GetAllInChildren<ChallengeRow>(engine::Inactive::Include))
    engine::Destroy(&row->Object());

  const bool takesPart = AreaChallengeManager::challengeIsInProgress() && RankedChallenge::AreBoardsOn() &&
                         AreaChallengeManager::GetCurrentChallengeState() &&
                         !AreaChallengeManager::IsFirstTimeOnAreaChallenge() &&
                         !shooter::BaseGameInitializer::isMinimapGame();
  Object().SetActive(takesPart);
  if (!takesPart) return;
  // A missing controller is only logged: Load reads through ChallengeBoard and starts all the
  // same.
  if (!DynamoDb())
    LogIt::Warn(
        this,
        "[WinLevelAreaChallengeController] Unable to request area challenge data: DB controller is null.");
  StartRoutine(Load());
}

engine::Routine WinLevelAreaChallengeController::Load() {
  SetShown(note_, false);
  SetShown(loading_, true);
  const auto standings = co_await ChallengeBoard::ReadStandings(RankedChallenge::Area(), PlayerId());
  SetShown(loading_, false);
  if (!standings) co_return ShowNote("TeamBattle_Failed");
  if (!standings->own) co_return ShowNote("Challenge_NoScores");
  // This call finds the top rows missing and places nothing; the next one completes the pair, so
  // the rows are placed once.
  HandleRankCallbackForUser(true, *standings->own);
  HandleReceivedTopPlayers(true, standings->rows);
}

void WinLevelAreaChallengeController::ShowNote(const std::string& textId) {
  SetLabel(note_, Localization::GetText(textId));
  SetShown(note_, true);
}

void WinLevelAreaChallengeController::HandleRankCallbackForUser(bool success, const LeaderboardData& own) {
  // Without success the data stays empty while the flag still goes up, and PlaceRows then leaves
  // the panel without rows.
  if (success) m_currentPlayerData = ChallengeSlot::Of(own, true);
  isPlayerRankAvailable = true;
  PlaceRows();
}

void WinLevelAreaChallengeController::HandleReceivedTopPlayers(bool success,
                                                               const std::vector<LeaderboardData>& rows) {
  if (success && !rows.empty()) {
    m_players.clear();
    for (const LeaderboardData& row : rows) {
      const bool isOwn = ChallengeBoard::IsRowOf(row, PlayerId());
      if (isOwn) *ActiveAreaChallengeData::playerRank = row.playerRank;
      m_players.push_back(ChallengeSlot::Of(row, isOwn));
    }
    // Runner takes the first entry after the player's own, so it needs this order. Equal ranks
    // keep the order in which they came.
    std::ranges::stable_sort(m_players, {}, &ChallengeSlot::playerRank);
  }
  isTopRankAvailable = true;
  PlaceRows();
}

// Who is right behind the player, if that one has a place on the board.
const ChallengeSlot* WinLevelAreaChallengeController::Runner() const {
  // Ranks count up to kRankedSlots, so whoever follows the player in the last slot has no place.
  // The own data must be set, which PlaceRows has checked.
  if (m_currentPlayerData->playerRank >= ChallengeBoard::kRankedSlots) return nullptr;
  const auto own = std::ranges::find(m_players, true, &ChallengeSlot::isActivePlayer);
  // With ranks 3, 4 and 5 and the player on 4, the search starts at 4, passes over it as the
  // player's own and stops at 5. If the player isn't in the list, it starts at the end and finds
  // nobody. The pointer leads into m_players and holds only until that list changes.
  const auto next = std::ranges::find(own, m_players.end(), false, &ChallengeSlot::isActivePlayer);
  return next == m_players.end() ? nullptr : &*next;
}

void WinLevelAreaChallengeController::PlaceRows() {
  if (!isPlayerRankAvailable || !isTopRankAvailable || !m_currentPlayerData || !m_playerPrefab) return;
  const ChallengeSlot* runner = Runner();
  // The player starts below the runner, so that there is somebody to climb past. Alone, the
  // player's row goes straight to the top.
  AddRow(runner ? *m_bottomPlayerContent : *m_topPlayerContent, *m_currentPlayerData);
  if (runner) AddRow(*m_topPlayerContent, *runner);
  if (m_animator) m_animator->SetBool("Alone", !runner);
  animationEnabled = runner || readyToAnimate;
  // An early request is met here. animationEnabled has to be set first, or Animate would merely
  // note the request again.
  if (readyToAnimate) Animate();
}

void WinLevelAreaChallengeController::AddRow(engine::GameObject& container, const ChallengeSlot& row) {
  // The template must carry a ChallengeRow, as the result is used without a test.
  engine::Instantiate(m_playerPrefab, &container).Get<ChallengeRow>()->ForceCellContent(&row);
}

void WinLevelAreaChallengeController::Animate() {
  if (!m_animator) return;
  if (!animationEnabled) {
    readyToAnimate = true;
    return;
  }
  m_animator->SetEnabled(true);
  m_animator->SetTrigger(m_animationTriggerName);
}

}  // namespace game
