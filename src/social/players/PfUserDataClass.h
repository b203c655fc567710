#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/base/PerRun.h"
#include "online/backend/BackendRecords.h"
#include "social/friends/PfFriends.h"
#include "social/teams/ClanData.h"

namespace game {

enum class ClanLookup { Found, NoSuchClan, ReadFailed };

// What the back-end knows of the signed-in player, as the sign-in cached it.
class PfUserDataClass {
 public:
  // By profile id.
  using Friends = std::map<std::string, PfFriendInfo>;

  static inline engine::PerRun<std::optional<online::AccountInfo>> AccountInfo;
  static inline engine::PerRun<std::optional<online::PlayerProfile>> PlayerProfile;
  static inline engine::PerRun<std::map<std::string, online::Statistic>> Statistics;
  static inline engine::PerRun<std::optional<game::ClanData>> ClanData;
  static inline engine::PerRun<std::string> PlayerName;
  // Only while friends are switched on.
  static inline engine::PerRun<std::optional<Friends>> AcceptedFriendDictionary;
  static inline engine::PerRun<std::optional<Friends>> RequestedFriendDictionary;
  static inline engine::PerRun<std::optional<Friends>> NoTagFriendDictionary;

  // 0 for one that the player doesn't have.
  static int GetStatistic(const std::string& name);
  // Here only, until SaveUserStatistics.
  static void UpdateStatistic(const std::string& name, int value);
  // The record's last completed level, which becomes the statistic too.
  static int GetPlayerLevel();
  // The level that the player had when the week began.
  static int GetPlayerWeeklyLevel();
  // Names the leaderboard of the player's bracket, and the statistic with the week's points.
  static std::string GetWeeklyLeaderboardKey(bool isDebug);
  // Nobody hears whether they arrived; the next call sends them again.
  static void SaveUserStatistics();

  static bool HasClan();
  // Finds the team of this name and caches it.
  static void GetClanData(const std::string& avatarUrl, std::function<void(ClanLookup)> callback);
};

}  // namespace game
