#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "online/backend/service/PlayerCall.h"

// The teams and who is in them. Membership is the truth: what changes it here also sets the player's
// "IsOnGroup", "ClanRole" and avatar URL, and a team's owner and size are read from it. Only the functions
// named Require ask for rights.
namespace online::teams {

inline constexpr int kMostMembers = 20;

// As in the statistic "ClanRole". Admin and Owner are the officers.
enum class Role { Member, Admin, Owner };

// In JSON, the game's team record.
struct Team {
  std::string id;
  std::string ownerId;
  std::string name;
  std::string description;
  bool isOpen = false;
  int level = 1;
  int minimumLevel = 1;
  int score = 0;
  int levelScore = 0;
  int memberCount = 1;
  int background = 0;
  int frame = 0;
  int icon = 0;

  void Fields(engine::Fields& f);
};

// In JSON, the game's member record.
struct Member {
  std::string teamId;
  std::string playerId;
  std::string entityId;
  std::string displayName;
  Role role = Role::Member;
  int level = 0;
  int score = 0;
  int background = 0;
  int frame = 0;
  int picture = 0;

  void Fields(engine::Fields& f);
};

Schema Tables();

std::optional<Team> Find(PlayerCall& call, std::string_view teamId);
// Refuses an unknown team.
Team Get(PlayerCall& call, std::string_view teamId);
// Which team and role a player has; nothing without a team.
std::optional<Member> MemberOf(PlayerCall& call, std::string_view playerId);
std::optional<Member> MemberIn(PlayerCall& call, std::string_view teamId, std::string_view playerId);
// In the order in which they joined.
std::vector<Member> MembersOf(PlayerCall& call, std::string_view teamId);
// The caller, who is refused without that role, or a higher one, in that team.
Member RequireRole(PlayerCall& call, std::string_view teamId, Role least = Role::Member);

// A player as the profile and the statistics show them, as a plain member to be.
Member Newcomer(PlayerCall& call, const std::string& teamId, const std::string& playerId);
// Answers the new team's id: the one that the founder proposes, by which a game that misses the answer knows
// its team again, or another. Refuses a name that is taken, and an owner who has a team.
std::string Found(PlayerCall& call, const Team& team, const std::string& ownerId);
// Stores description, conditions for joining, logo and level score.
void Update(PlayerCall& call, const Team& team);
void Dissolve(PlayerCall& call, std::string_view teamId);

// Refuses a full team, and a player who has one.
void Join(PlayerCall& call, const Member& member);
// Stores name, level, score and avatar.
void Update(PlayerCall& call, const Member& member);
// The caller's, in whatever team: mates add up the members' levels.
void SetLevel(PlayerCall& call, int level);
// Where that makes a new owner, the old one becomes an Admin.
void SetRole(PlayerCall& call, const Member& member, Role role);
// The caller has the guest's place in a team from now on, unless in one already.
void TakeOver(PlayerCall& call, const std::string& guest);
// Takes the member's level off the team's.
void Leave(PlayerCall& call, const Member& member);
// Of the team battle: the statistic "MemberGroupScore" of the team, which its owner's repeats.
void AddPoints(PlayerCall& call, std::string_view teamId, int points);
// To the team's level, or off it, as a member's game says. It never falls below what the members have
// together.
void AddLevels(PlayerCall& call, std::string_view teamId, int levels);

}  // namespace online::teams
