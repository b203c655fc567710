/*
 * Keeps teams and their members in the database and brings the players' statistics and profiles
 * into line with them. Changes of membership write the table first and then call Mirror, which
 * reads the new state back and copies it to the profile. The owner and the number of members are
 * worked out from the member rows when a team is read. Founding builds on the same steps as
 * joining: the team's row comes first, then its details, then the owner as first member. Rights
 * are checked in RequireRole alone, so callers of the other functions must have settled them
 * before.
 */
#include "online/server/teams/Teams.h"

#include <algorithm>

#include "engine/data/Crypto.h"
#include "online/backend/service/Profiles.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/LifeRequests.h"
#include "online/server/teams/Opportunities.h"

namespace online::teams {

using enum BackendErrorCode;

namespace {

constexpr std::size_t kIdBytes = 8;

// Eight bytes make 16 hexadecimal digits. Lower case does not count, as ids made here are in upper
// case.
bool IsTeamId(std::string_view id) {
  return id.size() == 2 * kIdBytes && id.find_first_not_of("0123456789ABCDEF") == id.npos;
}

int Number(const Row& row, std::size_t column) {
  return static_cast<int>(row.Int(column));
}

// The columns must come in the order in which MemberOf selects them.
Member MemberFrom(const Row& row) {
  return {row.Text(0),    row.Text(1),    row.Text(2),    row.Text(3),    static_cast<Role>(row.Int(4)),
          Number(row, 5), Number(row, 6), Number(row, 7), Number(row, 8), Number(row, 9)};
}

// What the player's profile says of the team follows the membership.
void Mirror(PlayerCall& call, std::string_view playerId) {
  // Read from the table, so this must run after the change. A player without a team gets 0, the
  // role -1 and an empty URL; otherwise the URL field holds the team's name.
  std::optional<Member> member = MemberOf(call, playerId);
  statistics::Set(call, playerId, statistics::kIsOnGroup, member ? 1 : 0);
  statistics::Set(call, playerId, statistics::kClanRole, member ? static_cast<int>(member->role) : -1);
  profiles::SetAvatarUrl(call, playerId, member ? Get(call, member->teamId).name : "");
}

void StoreRole(PlayerCall& call, std::string_view playerId, Role role) {
  call.db.Run("UPDATE team_members SET role = ? WHERE player = ?", static_cast<int>(role), playerId);
  Mirror(call, playerId);
}

// For a player who applied to teams A and B and now joins A, both applications are closed. Of the
// invitations just the one to A goes; one to a team C stays.
void CloseWaysIn(PlayerCall& call, const Member& member) {
  invitations.Close(call, member.teamId, member.playerId);
  for (const Opportunity& application : applications.OfPlayer(call, member.playerId))
    applications.Close(call, application.teamId, member.playerId);
}

}  // namespace

// The names are those of the game's JSON. They also serve for reading a record that the game
// sends, so a changed name would break both directions.
void Team::Fields(engine::Fields& f) {
  f("clanId", id);
  f("ownerId", ownerId);
  f("clanName", name);
  f("clanDescription", description);
  f("isOpen", isOpen);
  f("clanLevel", level);
  f("playerMinimumLevel", minimumLevel);
  f("clanScore", score);
  f("clanLevelScore", levelScore);
  f("clanMemberCount", memberCount);
  f("clanBackground", background);
  f("clanFrame", frame);
  f("clanIcon", icon);
}

// The team's id is not among the fields, so a member's JSON does not tell the team.
void Member::Fields(engine::Fields& f) {
  f("playerId", playerId);
  f("entityID", entityId);
  f("displayName", displayName);
  f("playerRole", role);
  f("playerLevel", level);
  f("playerScore", score);
  f("backgroundIndex", background);
  f("frameIndex", frame);
  f("profileIndex", picture);
}

std::optional<Team> Find(PlayerCall& call, std::string_view teamId) {
  std::optional<Row> row = call.db.One(
      "SELECT id, (SELECT player FROM team_members WHERE team = id AND role = ?), name, description, "
      "is_open, "
      "minimum_level, level_score, (SELECT count(*) FROM team_members WHERE team = id), background, frame, "
      "icon "
      "FROM teams WHERE id = ?",
      static_cast<int>(Role::Owner), teamId);
  if (!row) return std::nullopt;
  // Level and score have no column in the table and keep their defaults here, 1 and 0.
  return Team{.id = row->Text(0),
              .ownerId = row->Text(1),
              .name = row->Text(2),
              .description = row->Text(3),
              .isOpen = row->Int(4) != 0,
              .minimumLevel = Number(*row, 5),
              .levelScore = Number(*row, 6),
              .memberCount = Number(*row, 7),
              .background = Number(*row, 8),
              .frame = Number(*row, 9),
              .icon = Number(*row, 10)};
}

Team Get(PlayerCall& call, std::string_view teamId) {
  std::optional<Team> team = Find(call, teamId);
  Require(team.has_value(), NoSuchTeam, "There is no such team");
  return std::move(*team);
}

std::optional<Member> MemberOf(PlayerCall& call, std::string_view playerId) {
  // The entity id comes from the players table. Since team_members has no column named id, the
  // bare id in the join is that of players.
  std::optional<Row> row = call.db.One(
      "SELECT team, player, entity_id, name, role, level, score, background, frame, picture "
      "FROM team_members JOIN players ON id = player WHERE player = ?",
      playerId);
  if (!row) return std::nullopt;
  return MemberFrom(*row);
}

std::optional<Member> MemberIn(PlayerCall& call, std::string_view teamId, std::string_view playerId) {
  std::optional<Member> member = MemberOf(call, playerId);
  if (!member || member->teamId != teamId) return std::nullopt;
  return member;
}

std::vector<Member> MembersOf(PlayerCall& call, std::string_view teamId) {
  std::vector<Member> members;
  // The rowid grows with each insert and survives an update, so a player who takes over a guest's
  // place also takes the guest's position in this order.
  for (const Row& row : call.db.All("SELECT player FROM team_members WHERE team = ? ORDER BY rowid", teamId))
    members.push_back(MemberOf(call, row.Text(0)).value());
  return members;
}

Member RequireRole(PlayerCall& call, std::string_view teamId, Role least) {
  std::optional<Member> caller = MemberIn(call, teamId, call.playerId);
  Require(caller.has_value(), Forbidden, "Only the team's members may do this");
  // Roles compare by their order in the enum. Where a plain member is enough, this check passes
  // for anyone who got here, so the text needs to name just owners and officers.
  Require(
      caller->role >= least, Forbidden,
      least == Role::Owner ? "Only the team's owner may do this" : "Only the team's officers may do this");
  return std::move(*caller);
}

Member Newcomer(PlayerCall& call, const std::string& teamId, const std::string& playerId) {
  // A negative statistic counts as 0, since Update refuses a member with a negative number and the
  // player could not join.
  auto statistic = [&](std::string_view name) { return std::max(statistics::Get(call, playerId, name), 0); };
  return {.teamId = teamId,
          .playerId = playerId,
          .entityId = profiles::EntityIdOf(call, playerId),
          .displayName = profiles::GetProfile(call, {playerId, {.displayName = true}}).displayName,
          .level = statistic(statistics::kPlayerLevel),
          .score = statistic(statistics::kPlayerLevel),
          .background = statistic("PlayerBaseShield"),
          .frame = statistic("PlayerFrameShield"),
          .picture = statistic("PlayerBaseAvatar")};
}

std::string Found(PlayerCall& call, const Team& team, const std::string& ownerId) {
  Require(!call.db.One("SELECT 1 FROM teams WHERE name = ?", team.name), TeamNameTaken,
          "Another team has this name");
  Team founded = team;
  // The proposed id stays if it has the right form and is free. Otherwise random ones are drawn
  // until both hold, so "00ab" is replaced at once.
  while (!IsTeamId(founded.id) || Find(call, founded.id))
    founded.id = engine::ToUpperHex(engine::RandomBytes(kIdBytes));
  // The row must exist before the next steps: the roles refer to it, Update changes existing rows
  // only, and Join looks the team up.
  call.db.Run("INSERT INTO teams (id, name) VALUES (?, ?)", founded.id, founded.name);
  call.db.Run("INSERT INTO team_roles VALUES (?1, 'admins', 'Administrators'), (?1, 'members', 'Members')",
              founded.id);
  Update(call, founded);
  Member owner = Newcomer(call, founded.id, ownerId);
  // Set before joining, because Join stores the role it is given and Newcomer gives a plain
  // member.
  owner.role = Role::Owner;
  Join(call, owner);
  return founded.id;
}

// The name is not stored here, so a changed one in the given team has no effect. A description may
// have up to 149 characters as RequireText counts them.
void Update(PlayerCall& call, const Team& team) {
  RequireText("A team's description", team.description, 0, 149);
  Require(std::min({team.minimumLevel, team.levelScore, team.background, team.frame, team.icon}) >= 0,
          MalformedCall, "No number of a team is negative");
  statistics::RequireHonest(statistics::kPlayerLevel, team.minimumLevel);
  call.db.Run(
      "UPDATE teams SET written = ?, description = ?, is_open = ?, minimum_level = ?, level_score = ?, "
      "background = ?, frame = ?, icon = ? WHERE id = ?",
      call.now.UnixMilliseconds(), team.description, team.isOpen, team.minimumLevel, team.levelScore,
      team.background, team.frame, team.icon, team.id);
  statistics::SetTeamLogo(call, team.id, team.background, team.frame, team.icon);
}

void Dissolve(PlayerCall& call, std::string_view teamId) {
  // Collected before the delete, which takes the member rows along; afterwards nobody could tell
  // whose profiles to reset.
  std::vector<Member> members = MembersOf(call, teamId);
  statistics::RemoveTeam(call, teamId);
  call.db.Run("DELETE FROM teams WHERE id = ?", teamId);
  for (const Member& member : members) Mirror(call, member.playerId);
}

void Join(PlayerCall& call, const Member& member) {
  Require(!MemberOf(call, member.playerId), AlreadyInTeam, "The player is in a team already");
  // Get also refuses an unknown team. With 19 members the twentieth may join; with 20 the team is
  // full.
  Require(Get(call, member.teamId).memberCount < kMostMembers, TeamFull, "The team is full");
  // A bare row first: Update then fills in name and numbers, and StoreRole sets the role and
  // mirrors the membership.
  call.db.Run("INSERT INTO team_members (player, team) VALUES (?, ?)", member.playerId, member.teamId);
  Update(call, member);
  StoreRole(call, member.playerId, member.role);
  CloseWaysIn(call, member);
}

// The role is left alone, as it changes through StoreRole.
void Update(PlayerCall& call, const Member& member) {
  RequireText("A member's name", member.displayName, 0, profiles::kLongestName);
  Require(std::min({member.level, member.score, member.background, member.frame, member.picture}) >= 0,
          MalformedCall, "No number of a member is negative");
  call.db.Run(
      "UPDATE team_members SET name = ?, level = ?, score = ?, background = ?, frame = ?, picture = ? "
      "WHERE player = ?",
      IsBlank(member.displayName) ? "" : member.displayName, member.level, member.score, member.background,
      member.frame, member.picture, member.playerId);
  // A change of 0 stays 0 in AddLevels, whatever the members' sum is.
  AddLevels(call, member.teamId, 0);
}

// For a caller without a team no row matches, and nothing happens. The team's own level is not
// touched.
void SetLevel(PlayerCall& call, int level) {
  call.db.Run("UPDATE team_members SET level = ? WHERE player = ?", level, call.playerId);
}

void SetRole(PlayerCall& call, const Member& member, Role role) {
  if (role != Role::Owner) return StoreRole(call, member.playerId, role);
  // Read before any role changes, as the owner is found by the role. The old owner steps down
  // first, so the team never has two.
  const std::string before = Get(call, member.teamId).ownerId;
  StoreRole(call, before, Role::Admin);
  StoreRole(call, member.playerId, role);
  // Adds nothing, but copies the team's points to the new owner's statistic.
  AddPoints(call, member.teamId, 0);
}

void TakeOver(PlayerCall& call, const std::string& guest) {
  const std::optional<Member> place = MemberOf(call, guest);
  if (!place || MemberOf(call, call.playerId)) return;
  // The request refers to the guest's member row, and that key could not change while the
  // reference stands. The gifts for the request go with it.
  call.db.Run("DELETE FROM life_requests WHERE player = ?", guest);
  call.db.Run("UPDATE team_members SET player = ? WHERE player = ?", call.playerId, guest);
  // The guest's profile now shows no team, the caller's shows the place taken over. The row keeps
  // the guest's role, so the caller may be the owner now, which is why the points are copied next.
  for (const std::string& playerId : {guest, call.playerId}) Mirror(call, playerId);
  AddPoints(call, place->teamId, 0);
}

void Leave(PlayerCall& call, const Member& member) {
  // Must come before AddLevels, which sums up the remaining members. With a team level of 50, a
  // leaver of 20 and others who have 40, the level falls to 40; with the leaver still counted it
  // would stay at 50.
  call.db.Run("DELETE FROM team_members WHERE player = ?", member.playerId);
  Mirror(call, member.playerId);
  AddLevels(call, member.teamId, -member.level);
}

void AddPoints(PlayerCall& call, std::string_view teamId, int points) {
  statistics::AddToTeam(call, teamId, statistics::kMemberGroupScore, points);
  // Reads the new total back, so the owner's statistic equals the team's rather than growing by
  // itself.
  statistics::Set(call, Get(call, teamId).ownerId, statistics::kMemberGroupScore,
                  statistics::GetOfTeam(call, teamId, statistics::kMemberGroupScore));
}

void AddLevels(PlayerCall& call, std::string_view teamId, int levels) {
  const int before = statistics::GetOfTeam(call, teamId, statistics::kGroupLevel);
  const auto ofMembers = call.db.One("SELECT sum(level) FROM team_members WHERE team = ?", teamId);
  const int least = std::min(before, static_cast<int>(ofMembers->Int(0)));
  // A loss is cut short at the members' sum: from 50 with a sum of 40, a change of -20 becomes
  // -10. A team already below the sum, say 30 against 40, loses nothing but is not lifted either.
  // Gains pass unchanged.
  statistics::AddToTeam(call, teamId, statistics::kGroupLevel, std::max(levels, least - before));
}

}  // namespace online::teams
