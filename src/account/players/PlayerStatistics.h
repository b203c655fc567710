#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/PerRun.h"
#include "online/backend/BackendRecords.h"

namespace game {

// The signed-in player's numbers on the back-end: level, points, and those that tell of picture and team.
class PlayerStatistics {
 public:
  static inline engine::PerRun<std::map<std::string, online::Statistic>> Statistics;

  // What a sign-in brought takes the place of all that was here. Another player's team is forgotten.
  static void CacheStatistics(const std::vector<online::Statistic>& statistics);
  // 0 for one that the player doesn't have.
  static int GetStatistic(const std::string& name);
  // Here only, until SaveUserStatistics.
  static void UpdateStatistic(const std::string& name, int value);
  // Sends those that have changed here. Nobody hears whether they arrived; if not, the next call sends them
  // again.
  static void SendStatistics();
  static bool IsSendingStatistics();
  // The same, and the player's level becomes one of them: not before the record has met the cloud's, which
  // may be further.
  static void SaveUserStatistics();

  // The record's last completed level, or what the rankings know while the record has not met the cloud's.
  static int GetPlayerLevel();
  // The level that the player had when the week began.
  static int GetPlayerWeeklyLevel();
  static std::string GetWeeklyLevelKey();
  // Names the leaderboard of the player's bracket, and the statistic with the week's points.
  static std::string GetWeeklyLeaderboardKey(bool isDebug);
  // That of the player's bracket, and those below it, where points of an earlier week may stand.
  static std::vector<std::string> GetReachedLeaderboardKeys();
  // They are saved with the record. Of a week that has ended, only those that had not arrived count for the
  // new one.
  static void AddWeeklyPoints(int points);
  // Puts the player on that one, also without points.
  static void EnterLeaderboard(const std::string& key);
};

}  // namespace game
