/*
 * Sends the points of the team and its members to the leaderboard service, and reads them back.
 * The service answers through callbacks, which Into turns into results of a TaskSource, so that
 * the coroutines here can await them. Reads of the teams nearby go by the team owner's id and are
 * left out when Team gives null. Both Fetch methods end in Show, which clears the old entries only
 * when the answer holds new ones.
 */
#include "social/challenges/ChallengeService.h"

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/ILeaderboard.h"
#include "account/statistics/PlayerLeaderboardEntry.h"
#include "account/teams/IGroupService.h"
#include "account/teams/PfClan.h"
#include "engine/objects/World.h"
#include "social/rows/GroupLeaderboardEntry.h"

namespace game {
namespace {

using engine::Task;

constexpr int kAllTeams = 999999;
constexpr int kNearestTeams = 5;

// Null without a team. Who has left one keeps an empty record.
const ClanData* Team() {
  // The result points into the shared optional, so it holds only until that is replaced. The
  // callers ask again after their check and don't keep it across a wait.
  const std::optional<ClanData>& team = *PfUserDataClass::ClanData;
  return team && !team->clanId.empty() ? &*team : nullptr;
}

// The callback has its own copy of the source. Both copies must share one state, since the task
// that is awaited comes from the caller's copy.
OnResult<PlayerLeaderboardScores> Into(engine::TaskSource<PlayerLeaderboardScores> source) {
  return [source](const PlayerLeaderboardScores& scores) { source.Set(scores); };
}

}  // namespace

ChallengeService::ChallengeService(ILeaderboard& leaderboardService, ResourceService& resourceService,
                                   ChallengeConfigList& challengeLibrary, IGroupService& groupService)
    : m_resourceService(resourceService),
      m_challengeConfigData(challengeLibrary),
      m_leaderboardService(leaderboardService),
      m_groupService(groupService) {}

void ChallengeService::UpdateGroupScore(int scoreToUpdate) {
  PfUserDataClass::AddPoints(m_leaderboardService, scoreToUpdate);
}

void ChallengeService::UpdateMemberScore(int score) {
  ClanMember* member = PfClan::GetClanMember(PfUserDataClass::PlayerId());
  if (!Team() || !member) return;
  // Raises the score in the member list itself, so the two calls below send the new total and not
  // just the points added: 40 and a score of 5 send 45.
  member->playerScore += score;
  const ClanMember updated = *member;
  m_groupService.SetOrUpdateMemberClanData(Team()->clanId, updated, {});
  m_leaderboardService.UpdatePlayerStatistic(updated);
}

Task<PlayerLeaderboardScores> ChallengeService::ReadAround(const std::string& playerId,
                                                           const std::string& statistic, int rows) {
  const engine::TaskSource<PlayerLeaderboardScores> answer;
  m_leaderboardService.GetGroupLeaderboardByPlayerID(playerId, statistic, rows, Into(answer));
  return answer.GetTask();
}

Task<int> ChallengeService::GetGroupMemberScore(std::string playerId) {
  // Asks for a single row around the player, and therefore takes the first entry for the player's
  // own.
  const PlayerLeaderboardScores scores = co_await ReadAround(playerId, PfConstants::PlayerGroupScoreKey, 1);
  co_return scores.isSuccess && !scores.entries.empty() ? scores.entries.front().score : kNoScore;
}

Task<std::vector<PlayerLeaderboardEntry>> ChallengeService::GetGroupLeaderboard() {
  std::vector<PlayerLeaderboardEntry> owners;
  if (!Team()) co_return owners;
  const PlayerLeaderboardScores around =
      co_await ReadAround(Team()->ownerId, PfConstants::GroupIndexKey, kAllTeams);
  if (!around.isSuccess) co_return owners;
  std::vector<Task<int>> points;
  for (const PlayerLeaderboardEntry& row : around.entries) {
    // The score in this first answer serves as a filter only: a row at 0 or below is dropped. The
    // loop after this one replaces it with the team's points.
    if (row.score <= 0) continue;
    owners.push_back(row);
    // Both lists grow together, so points[i] belongs to owners[i] however the rows were filtered.
    points.push_back(GetGroupMemberScore(row.playerID));
  }
  // A read that fails leaves kNoScore, -1, in the row; the row itself stays in the list.
  for (std::size_t i = 0; i < owners.size(); ++i) owners[i].score = co_await points[i];
  co_return owners;
}

Task<> ChallengeService::FetchAndInstantiateClanEntries(engine::Ref<engine::GameObject> parentTransform) {
  if (!Team()) co_return;
  const PlayerLeaderboardScores teams =
      co_await ReadAround(Team()->ownerId, PfConstants::PlayerGroupScoreKey, kNearestTeams);
  // The Ref is resolved only now, because the object may have gone during the wait.
  Show(teams, parentTransform.Get());
}

Task<> ChallengeService::FetchAndInstantiateClanMemberEntries(
    engine::Ref<engine::GameObject> parentTransform) {
  const engine::TaskSource<PlayerLeaderboardScores> answer;
  m_leaderboardService.GetGroupLeaderboard(Into(answer));
  const PlayerLeaderboardScores members = co_await answer.GetTask();
  Show(members, parentTransform.Get());
}

void ChallengeService::Show(const PlayerLeaderboardScores& scores, engine::GameObject* parent) {
  // A failed or empty answer leaves the present entries as they are.
  if (!scores.isSuccess || scores.entries.empty()) return;
  ClearExistingEntries();
  for (const PlayerLeaderboardEntry& row : scores.entries) InstantiateClanEntry(row, parent);
}

void ChallengeService::ClearExistingEntries() {
  // The exchange empties the list before anything is destroyed, and the test skips entries whose
  // object has gone already.
  for (const engine::Ref<GroupLeaderboardEntry>& entry : std::exchange(playerEntries, {}))
    if (entry) engine::Destroy(&entry->Object());
}

}  // namespace game
