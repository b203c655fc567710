/*
 * Answers the game's named functions on teams. Each handler picks its fields out of loose JSON
 * with the small readers at the top, which refuse what is malformed, and then hands over to the
 * functions that keep the teams' rules and storage. Who calls is known from call.playerId; ids in
 * the parameter are compared with it or name somebody else to act on. Functions gives out the
 * table that ties the names to the handlers.
 */
#include "online/server/teams/TeamFunctions.h"

#include <algorithm>

#include "online/backend/service/Profiles.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Groups.h"
#include "online/server/teams/LifeRequests.h"
#include "online/server/teams/Opportunities.h"
#include "online/server/teams/TeamRights.h"
#include "online/server/teams/TeamTables.h"

namespace online::teams {

using engine::Json;
using enum BackendErrorCode;

namespace {

// Missing or null, it is empty.
std::string TextIn(const Json& parameter, const char* name) {
  return parameter[name].IsNull() ? "" : ReadRequest<std::string>(parameter[name]);
}

// Unlike a text, a number must be there: a missing one is not an integer and is refused. The range
// is checked before the cast, so 3000000000 is an error and does not wrap to a negative value.
int NumberIn(const Json& parameter, const char* name) {
  const Json& number = parameter[name];
  Require(number.IsInt() && number.AsInt() >= 0 && std::in_range<int>(number.AsInt()), MalformedCall,
          std::string(name) + " must be a whole number, and not negative");
  return static_cast<int>(number.AsInt());
}

// Before the first win the game's level is -1, and it sends its level as a member's score too.
int ScoreIn(const Json& parameter, const char* name) {
  // Just -1 becomes 0; -2 is still refused by NumberIn.
  return parameter[name] == -1 ? 0 : NumberIn(parameter, name);
}

// Also reads scores, as these are levels too, and so holds them to the same limit of honesty.
int LevelIn(const Json& parameter, const char* name = "Level") {
  const int level = ScoreIn(parameter, name);
  statistics::RequireHonest(statistics::kPlayerLevel, level);
  return level;
}

// The game names the caller, or leaves that empty. To name another is refused.
void RequireCaller(const std::string& named, const std::string& callers) {
  Require(named.empty() || named == callers, Forbidden, "Nobody does this for another player");
}

// A player is named by either id, or by both.
std::string PlayerIn(PlayerCall& call, const std::string& playerId, const std::string& entityId) {
  Require(!playerId.empty() || !entityId.empty(), MalformedCall, "No player is named");
  // A player id alone is returned as it came, without a lookup, so the functions that receive it
  // must find out whether it is a member.
  if (entityId.empty()) return playerId;
  std::string entitysPlayer = profiles::PlayerOfEntity(call, entityId);
  // With both ids given they must lead to the same player; neither silently wins.
  Require(playerId.empty() || playerId == entitysPlayer, MalformedCall, "The ids are those of two players");
  return entitysPlayer;
}

// The caller as the game describes them, which is newer than their statistics.
Member NewcomerIn(PlayerCall& call, const std::string& teamId, const Json& parameter) {
  // Stops a joining player from naming a higher role for themselves; a missing role is refused
  // too.
  Require(NumberIn(parameter, "Role") == static_cast<int>(Role::Member), Forbidden,
          "One joins as a plain member");
  Member member = Newcomer(call, teamId, call.playerId);
  // A stored name wins over the one sent, which just fills a gap.
  if (member.displayName.empty()) member.displayName = TextIn(parameter, "DisplayName");
  // The higher level counts: with 40 in the statistics, 42 from the game gives 42, and 38 gives
  // 40. The score has no such floor and is taken as sent.
  member.level = std::max(member.level, LevelIn(parameter));
  member.score = LevelIn(parameter, "Score");
  member.background = NumberIn(parameter, "BackgroundIndex");
  member.frame = NumberIn(parameter, "FrameIndex");
  member.picture = NumberIn(parameter, "ProfileIndex");
  return member;
}

Json CreateClan(PlayerCall& call, const Json& parameter) {
  RequireCaller(TextIn(parameter, "EntityID"), profiles::EntityIdOf(call, call.playerId));
  // "CustomData" is a text that holds a record of its own, from which the team's other fields
  // come. The name is then taken from "Name", so the checks below see the one that is stored.
  Team team = ReadRequest<Team>(ReadRecord(TextIn(parameter, "CustomData")));
  statistics::RequireHonest(statistics::kPlayerLevel, team.levelScore);
  team.name = TextIn(parameter, "Name");
  RequireText("A team's name", team.name, 5, 19, NameRefused);
  // Six spaces would pass the check of the length.
  Require(!IsBlank(team.name), NameRefused, "A name cannot be blank");
  return Found(call, team, call.playerId);
}

Json RemoveClan(PlayerCall& call, const Json& parameter) {
  const Team team = Get(call, RequireRole(call, TextIn(parameter, "ClanID"), Role::Owner).teamId);
  // Somebody may have joined since the owner looked.
  Require(team.memberCount == 1, Forbidden, "The owner hands the team over while others are in it");
  // The one member left is the owner, as RequireRole has shown.
  Dissolve(call, team.id);
  return {};
}

Json UpdateClanData(PlayerCall& call, const Json& parameter) {
  // Starts from the stored team, so what is not set below, such as its name, stays. Since all
  // numbers are required, a missing one refuses the change before anything is written.
  Team team = Get(call, RequireRole(call, TextIn(parameter, "ClanId"), Role::Admin).teamId);
  team.description = TextIn(parameter, "Description");
  // Any number above 0 means open.
  team.isOpen = NumberIn(parameter, "Open") != 0;
  team.minimumLevel = NumberIn(parameter, "MinimumLevel");
  team.background = NumberIn(parameter, "Background");
  team.frame = NumberIn(parameter, "Frame");
  team.icon = NumberIn(parameter, "Icon");
  Update(call, team);
  return {};
}

Json AddUserToClan(PlayerCall& call, const Json& parameter) {
  RequireCaller(TextIn(parameter, "PlayerId"), call.playerId);
  Team team = Get(call, TextIn(parameter, "ClanId"));
  Member member = NewcomerIn(call, team.id, parameter);
  // Comes before the checks of the team, so a player who repeats the call after a lost answer
  // succeeds even if the team has closed since. The parameter must still be well formed, as it has
  // been read by now.
  if (MemberIn(call, team.id, call.playerId)) return {};
  Require(team.isOpen, Forbidden, "The team is closed");
  // Uses the higher of the stored and the sent level, see NewcomerIn.
  Require(member.level >= team.minimumLevel, Forbidden, "The team asks for a higher level");
  Join(call, member);
  return {};
}

Json AcceptClanInvite(PlayerCall& call, const Json& parameter) {
  Member member = NewcomerIn(call, TextIn(parameter, "ClanID"), parameter);
  // The newcomer already carries the caller's entity id, which saves looking it up again.
  RequireCaller(TextIn(parameter, "EntityID"), member.entityId);
  if (MemberIn(call, member.teamId, call.playerId)) return {};
  // Takes the place of the checks in AddUserToClan: the invited may enter a closed team, and below
  // its minimum level.
  Require(invitations.Stands(call, member.teamId, call.playerId), Forbidden, "The player is not invited");
  Join(call, member);
  return {};
}

Json AcceptGroupJoinRequest(PlayerCall& call, const Json& parameter) {
  // Whether the caller may accept is checked in there, not here.
  AcceptApplication(call, TextIn(parameter, "ClanID"),
                    PlayerIn(call, TextIn(parameter, "PlayerID"), TextIn(parameter, "EntityID")));
  return {};
}

Json RemoveClanMember(PlayerCall& call, const Json& parameter) {
  std::optional<int> levelShare;
  // Without a "Score" the share stays empty and Remove keeps the member's stored level; a score of
  // -1 is a share of 0.
  if (parameter.Has("Score")) levelShare = ScoreIn(parameter, "Score");
  Remove(call, TextIn(parameter, "ClanId"),
         PlayerIn(call, TextIn(parameter, "PlayerId"), TextIn(parameter, "EntityId")), levelShare);
  return {};
}

Json UpdatePlayerStatistic(PlayerCall& call, const Json& parameter) {
  Require(TextIn(parameter, "StatisticName") == "ClanRole", Forbidden, "Only a role is set in this way");
  int role = NumberIn(parameter, "Value");
  // Must come before the cast, which would turn any number into a Role. Negative ones have been
  // refused by NumberIn.
  Require(role <= static_cast<int>(Role::Owner), MalformedCall, "There is no such role");
  ChangeRole(call, TextIn(parameter, "ClanId"), TextIn(parameter, "PlayerId"), static_cast<Role>(role));
  return {};
}

Json UpdateClanMemberData(PlayerCall& call, const Json& parameter) {
  // An officer's game sends another's row after it has changed that role, which is stored by then.
  bool isOwn = TextIn(parameter, "PlayerId") == call.playerId;
  // Gives back the caller's own member, so below it is the right row to change when the player
  // named is the caller.
  Member member = RequireRole(call, TextIn(parameter, "ClanId"), isOwn ? Role::Member : Role::Admin);
  // Another's row is answered with success and left as it is, but the right to send it has been
  // checked.
  if (!isOwn) return {};
  member.displayName = TextIn(parameter, "UserName");
  member.level = LevelIn(parameter);
  member.score = LevelIn(parameter, "Score");
  member.background = NumberIn(parameter, "Background");
  member.frame = NumberIn(parameter, "Frame");
  member.picture = NumberIn(parameter, "Profile");
  Update(call, member);
  return {};
}

Json UpdateAvatarUrl(PlayerCall& call, const Json& parameter) {
  // The game sends the picture's address in the field "ClanName".
  profiles::UpdateAvatarUrl(call, {TextIn(parameter, "ClanName")});
  return {};
}

// A team that is gone has none. The rows are plain JSON, which the game's codec reads too.
Json GetClanMembers(PlayerCall& call, const Json& parameter) {
  Json rows = Json::MakeArray();
  // Asks for no role, so players outside can look at a team. Each member is written as a text
  // inside its row, not as a nested object.
  for (const Member& member : MembersOf(call, TextIn(parameter, "ClanID")))
    rows.Add(Json::MakeObject({{"RowKey", member.playerId}, {"RawData", engine::ToJson(member).Write()}}));
  return rows;
}

Json GetRequestLives(PlayerCall& call, const Json& parameter) {
  Json requests = Json::MakeArray();
  for (const TableRow& row : lives::RequestsOf(call, RequireRole(call, TextIn(parameter, "ClanID")).teamId)) {
    Json request = engine::ToJson(row);
    // Depends on who asks, so it is added here and not in RequestsOf. The row's key is the asker's
    // id.
    request.Set("IsAnswered", lives::HasGiven(call, call.playerId, row.rowKey));
    requests.Add(std::move(request));
  }
  return requests;
}

Json GetClanJoinRequests(PlayerCall& call, const Json& parameter) {
  // The team is fetched for its owner's id, which is repeated in each applicant's entry.
  Team team = Get(call, RequireRole(call, TextIn(parameter, "ClanID")).teamId);
  Json applicants = Json::MakeArray();
  for (const Opportunity& application : applications.OfTeam(call, team.id)) {
    PlayerProfile profile =
        profiles::GetProfile(call, {application.playerId, {.displayName = true, .statistics = true}});
    applicants.Add(Json::MakeObject({{"ClanAdminID", team.ownerId},
                                     {"ClanIdToJoin", team.id},
                                     {"ProfileId", application.playerId},
                                     {"EntityId", application.entityId},
                                     {"Expires", application.expires.Ticks()},
                                     {"PlayerProfile", engine::ToJson(profile)}}));
  }
  return Json::MakeObject({{"Profiles", std::move(applicants)}});
}

Json ListMembership(PlayerCall& call, const Json& parameter) {
  const Json& entity = parameter["entity"];
  // The group call refuses an entity that is not the caller's own.
  return engine::ToJson(groups::ListMembership(call, {{TextIn(entity, "Id"), TextIn(entity, "Type")}}));
}

// The handlers are reached from outside through this table alone. Two go by other names here:
// CreateClan and ListMembership.
constexpr NamedFunction kFunctions[] = {
    {"AcceptClanInvite", AcceptClanInvite},
    {"AcceptGroupJoinRequest", AcceptGroupJoinRequest},
    {"AddUserToClan", AddUserToClan},
    {"CreateClanFunction", CreateClan},
    {"GetClanJoinRequests", GetClanJoinRequests},
    {"GetClanMembers", GetClanMembers},
    {"GetRequestLives", GetRequestLives},
    {"RemoveClan", RemoveClan},
    {"RemoveClanMember", RemoveClanMember},
    {"UpdateAvatarUrl", UpdateAvatarUrl},
    {"UpdateClanData", UpdateClanData},
    {"UpdateClanMemberData", UpdateClanMemberData},
    {"UpdatePlayerStatistic", UpdatePlayerStatistic},
    {"listGroupMembershipForThePlayer", ListMembership},
};

}  // namespace

// The span stays valid, since the table lives as long as the program.
std::span<const NamedFunction> Functions() {
  return kFunctions;
}

}  // namespace online::teams
