/*
 * Keeps the signed-in player's statistics in one map and passes the changes made to them on to an
 * outbox, which remembers what still has to be sent. A sign-in refills the map and starts a new
 * outbox through CacheStatistics; PlayerAccount::PlayerId() must give the new player by then. The
 * choice of leaderboard rests on the weekly level, which is fixed when somebody first asks for it,
 * so even a getter can write a statistic.
 */
#include "account/players/PlayerStatistics.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/players/PlayerAccount.h"
#include "account/players/PlayerTeam.h"
#include "account/players/StatisticsOutbox.h"
#include "account/players/WeeklyPoints.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

using namespace PfConstants;

namespace {

engine::PerRun<std::shared_ptr<StatisticsOutbox>> outbox;

StatisticsOutbox& Outbox() {
  if (!*outbox) *outbox = std::make_shared<StatisticsOutbox>(*PlayerStatistics::Statistics);
  return **outbox;
}

}  // namespace

void PlayerStatistics::CacheStatistics(const std::vector<online::Statistic>& statistics) {
  // Read before the outbox is replaced, for the old one still knows whose numbers these were. It
  // is empty at the first sign-in, and the team then stays as it is.
  const std::string playerBefore = Outbox().PlayerId();
  if (!playerBefore.empty() && playerBefore != PlayerAccount::PlayerId()) {
    PlayerTeam::ClanData->emplace();
    PlayerTeam::ClanMembers->emplace();
  }

  *outbox = std::make_shared<StatisticsOutbox>(*Statistics, PlayerAccount::PlayerId());
  // The new outbox refers to this same map, so it is emptied and refilled in place. Plain values
  // that had not been sent are gone with the old outbox.
  Statistics->clear();
  for (const online::Statistic& statistic : statistics) (*Statistics)[statistic.name] = statistic;
  // In a week without points so far, the bracket goes by the level of today.
  if (GetStatistic(WeeklyLevelIndexKey) != 0 && !Statistics->contains(GetWeeklyLeaderboardKey(false)))
    UpdateStatistic(WeeklyLevelIndexKey, 0);
  // The server's value lacks the points that it has not counted: with 40 there and 10 open, the
  // cache shows 50. With none open, this still marks the board, so that the totals are sent again.
  if (!WeeklyPoints::ToSend().empty())
    Outbox().AddWeeklyPoints(GetWeeklyLeaderboardKey(false), WeeklyPoints::NotCounted());
}

int PlayerStatistics::GetStatistic(const std::string& name) {
  auto found = Statistics->find(name);
  return found == Statistics->end() ? 0 : found->second.value;
}

void PlayerStatistics::UpdateStatistic(const std::string& name, int value) {
  Outbox().Write(name, value);
}

void PlayerStatistics::SaveUserStatistics() {
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  const int level = GetPlayerLevel();
  // A level of 0 needs the first test: GetStatistic gives 0 for an absent statistic too, and the
  // comparison alone would never create it.
  if (saves && saves->playerData.device.hasMetCloud &&
      (!Statistics->contains(PlayerLevelKey) || GetStatistic(PlayerLevelKey) != level))
    UpdateStatistic(PlayerLevelKey, level);
  SendStatistics();
}

void PlayerStatistics::SendStatistics() {
  // Without a profile nothing leaves, and what was written waits in the outbox for a later call.
  if (*PlayerAccount::PlayerProfile) Outbox().Send(PlayerAccount::PlayerId());
}

bool PlayerStatistics::IsSendingStatistics() {
  return Outbox().IsSending();
}

int PlayerStatistics::GetPlayerLevel() {
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves) return GetStatistic(PlayerLevelKey);
  const int level = saves->playerData.lastLevelCompleted;
  // With 12 in the record and 80 in the statistic this gives 80 until the record has met the
  // cloud's, and 12 after that if the record still says so.
  return saves->playerData.device.hasMetCloud ? level : std::max(level, GetStatistic(PlayerLevelKey));
}

int PlayerStatistics::GetPlayerWeeklyLevel() {
  // 0 means not fixed yet. Later levels don't move the player to another bracket, since the stored
  // number is no longer 0.
  if (GetStatistic(WeeklyLevelIndexKey) == 0) UpdateStatistic(WeeklyLevelIndexKey, GetPlayerLevel());
  return GetStatistic(WeeklyLevelIndexKey);
}

std::string PlayerStatistics::GetWeeklyLevelKey() {
  return WeeklyLevelIndexKey;
}

std::string PlayerStatistics::GetWeeklyLeaderboardKey(bool isDebug) {
  if (isDebug) return DebugWeeklyLeaderboardKey;
  const int level = GetPlayerWeeklyLevel();
  // The limits belong to the lower bracket: 500 is low, 501 and 2000 are middle, 2001 is high.
  if (level <= 500) return WeeklyLeaderboardLowKey;
  return level <= 2000 ? WeeklyLeaderboardMidKey : WeeklyLeaderboardHighKey;
}

std::vector<std::string> PlayerStatistics::GetReachedLeaderboardKeys() {
  std::vector<std::string> keys;
  for (const char* key : {WeeklyLeaderboardLowKey, WeeklyLeaderboardMidKey, WeeklyLeaderboardHighKey}) {
    // Put in front, so that the player's own bracket comes first: level 700 gives the middle key,
    // then the low one.
    keys.insert(keys.begin(), key);
    if (key == GetWeeklyLeaderboardKey(false)) break;
  }
  return keys;
}

void PlayerStatistics::AddWeeklyPoints(int points) {
  // The record keeps the total that will be sent, and the outbox raises the cached value and marks
  // the board. Both are needed, for a batch takes the points from the record but leaves them out
  // while no board is marked.
  WeeklyPoints::Win(points);
  Outbox().AddWeeklyPoints(GetWeeklyLeaderboardKey(false), points);
}

void PlayerStatistics::EnterLeaderboard(const std::string& key) {
  Outbox().Enter(key);
}

}  // namespace game
