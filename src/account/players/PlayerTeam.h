#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "account/teams/ClanData.h"
#include "account/teams/ClanMember.h"
#include "engine/base/PerRun.h"
#include "engine/routines/Task.h"

namespace game {

struct GetClanInfoResult;
struct GetClanListResult;
struct GetClanMembershipsResult;
class ILeaderboard;

enum class ClanLookup { Found, NoSuchClan, ReadFailed };

// The signed-in player's team.
class PlayerTeam {
 public:
  static inline engine::PerRun<std::optional<game::ClanData>> ClanData;
  static inline engine::PerRun<std::optional<std::vector<ClanMember>>> ClanMembers;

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
  // In the team battle. They are its owner's.
  static void AddPoints(ILeaderboard& leaderboards, int points);
  // Shows the mates the player's name, picture and level of today, if their list has others.
  static void UpdateOwnRow();
  // Forgets the team on this device, which is all there is to do for who leaves: the server sees to the rest.
  static void ForgetClan();
  // Forgets it on the back-end too, where what that keeps for the player contradicts itself.
  static void ResetClanPlayerStatistics();
};

}  // namespace game
