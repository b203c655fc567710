#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/PerRun.h"
#include "engine/routines/Task.h"
#include "online/backend/BackendRecords.h"
#include "social/friends/PfFriends.h"
#include "social/players/AvatarIndexes.h"
#include "social/teams/ClanData.h"
#include "social/teams/ClanMember.h"

namespace game {

struct GetClanInfoResult;
struct GetClanListResult;
struct GetClanMembershipsResult;

enum class ClanLookup { Found, NoSuchClan, ReadFailed };

// What the back-end knows of the signed-in player, as the sign-in and the team module cached it.
class PfUserDataClass {
 public:
  // By profile id.
  using Friends = std::map<std::string, PfFriendInfo>;

  static inline engine::PerRun<std::optional<online::AccountInfo>> AccountInfo;
  static inline engine::PerRun<std::optional<online::PlayerProfile>> PlayerProfile;
  static inline engine::PerRun<std::map<std::string, online::Statistic>> Statistics;
  static inline engine::PerRun<std::optional<game::ClanData>> ClanData;
  static inline engine::PerRun<std::optional<std::vector<ClanMember>>> ClanMembers;
  static inline engine::PerRun<std::string> PlayerName;
  // Only while friends are switched on.
  static inline engine::PerRun<std::optional<Friends>> AcceptedFriendDictionary;
  static inline engine::PerRun<std::optional<Friends>> RequestedFriendDictionary;
  static inline engine::PerRun<std::optional<Friends>> NoTagFriendDictionary;

  // Empty before the sign-in.
  static std::string PlayerId();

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
  // Also while they are being sent.
  static bool HasUnsentStatistics();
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

  // In the cache alone: SaveUserStatistics doesn't send it, for another device may have changed it by then.
  static void SetPlayerAvatar(int selectedProfileIndex, int selectedFrameIndex, int selectedBackgroundIndex);
  static AvatarIndexes GetPlayerAvatarIndexes();
  // Portrait, id and name, as they go with a score.
  static std::vector<std::pair<std::string, std::string>> GetPlayerMetadataDictionary();

  static bool IsAcceptedFriend(const std::string& playerId);
  static bool IsRequestedFriend(const std::string& playerId);
  static bool IsNoTagFriend(const std::string& playerId);
  // A request of theirs is answered by that.
  static void CacheAcceptedFriend(const PfFriendInfo& info);

  static bool HasClan();
  static ClanRole GetPlayerRole();
  // The team's logo: background, frame and icon under 1, 2 and 3. Empty without a team.
  static std::map<int, int> GetClanMetadataDictionary();
  // Finds the team of this name, or without one the team that the profile names, and caches it with its
  // members.
  static void GetClanData(const std::string& avatarUrl, std::function<void(ClanLookup)> callback);
  // What GetClanData asks in turn; the last two cache what they read.
  static engine::Task<std::optional<std::string>> GetPlayerProfileAvatarUrlAsync();
  static engine::Task<GetClanListResult> SearchClanByNameAsync(std::string name);
  static engine::Task<GetClanInfoResult> GetClanInfoAsync(std::string clanID, bool includeMembers);
  static engine::Task<GetClanMembershipsResult> GetClanMembersAsync(std::string clanID);
  // Forgets the team on this device, which is all there is to do for who leaves: the server sees to the rest.
  static void ForgetClan();
  // Forgets it on the back-end too, where what that keeps for the player contradicts itself.
  static void ResetClanPlayerStatistics();
};

}  // namespace game
