/*
 * Puts players and teams into a server's database by calling the backend's own services directly,
 * without web requests. The public methods go through As, which opens a transaction and names the
 * player who acts; the two Make methods and Admit then work inside that call. Names, levels,
 * scores and logos are worked out from running numbers, with no chance in them. The numbers for
 * players and teams start at the count of rows already there, so later calls go on where earlier
 * ones ended.
 */
#include "support/Crowd.h"

#include <iterator>

#include "online/backend/GroupCalls.h"
#include "online/backend/service/Accounts.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/backend/service/Profiles.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/LifeRequests.h"
#include "online/server/teams/Opportunities.h"

namespace online {
namespace {

using engine::Json;

constexpr const char* kPlayerNames[] = {"Ada",   "Bruno",      "Clementine", "Dario", "Elke",
                                        "Fenna", "Gustav",     "Hana",       "Ivo",   "Józefa",
                                        "Kit",   "Maximilian", "Noor"};
constexpr const char* kTeamNames[] = {"Berry Pickers", "Foxes",        "Moon Hoppers", "Night Owls",
                                      "Pop Stars",     "River Otters", "Acorn Club"};

// The names in turn, and then again with a number.
template <std::size_t Size>
std::string MadeUp(const char* const (&names)[Size], std::size_t index) {
  // With 13 names, index 12 gives "Noor", 13 gives "Ada 2" and 26 gives "Ada 3".
  return names[index % Size] + (index < Size ? "" : " " + std::to_string(index / Size + 1));
}

int NextPlayer(PlayerCall& call) {
  return static_cast<int>(call.db.One("SELECT count(*) FROM players")->Int(0));
}

int NextTeam(PlayerCall& call) {
  return static_cast<int>(call.db.One("SELECT count(*) FROM teams")->Int(0));
}

int LevelOf(int index) {
  // From 20 to 419: index 1 gives 57, and index 11 gives 20 + 407 % 400 = 27. As 37 and 400 share
  // no factor, 400 players in a row all differ in level.
  return 20 + index * 37 % 400;
}

// As the game does it: who joins adds the own level to the team's.
void Admit(PlayerCall& call, const std::string& teamId, const std::string& playerId, teams::Role role) {
  // One who is in the team already isn't joined again, but the role and the team's level are still
  // brought up to date below.
  teams::Member member = teams::Newcomer(call, teamId, playerId);
  if (!teams::MemberIn(call, teamId, playerId)) teams::Join(call, member);
  teams::SetRole(call, member, role);
  statistics::AddToTeam(call, teamId, statistics::kGroupLevel, member.level);
}

}  // namespace

Crowd::Crowd(Server& server) : server_(server) {
  server_.Prepare();
}

Crowd::Player Crowd::AddPlayer(const PlayerPlan& plan) {
  Player player;
  // Nobody acts yet, as the player is only made by signing in within Make.
  As("", [&](PlayerCall& call) { player = Make(call, plan, NextPlayer(call)); });
  return player;
}

std::vector<Crowd::Player> Crowd::AddPlayers(int count, const std::vector<std::string>& boards) {
  std::vector<Player> players;
  // One transaction holds them all, so the index is read from the table once and then counted up
  // here.
  As("", [&](PlayerCall& call) {
    for (int index = NextPlayer(call); std::ssize(players) < count; ++index) {
      PlayerPlan plan{.level = LevelOf(index)};
      // Scores run from 1 to 997: index 1 gives 614, index 2 gives 1 + 1226 % 997 = 230. As 997 is
      // prime, 997 players in a row have different scores. The first remainder keeps the product
      // small. A player's score is the same on each board.
      for (const std::string& board : boards) plan.statistics.push_back({board, 1 + index % 997 * 613 % 997});
      players.push_back(Make(call, plan, index));
    }
  });
  return players;
}

Crowd::Team Crowd::AddTeam(const TeamPlan& plan) {
  Team team;
  As("", [&](PlayerCall& call) { team = Make(call, plan); });
  return team;
}

std::vector<Crowd::Team> Crowd::AddTeams(int count) {
  std::vector<Team> made;
  As("", [&](PlayerCall& call) {
    // The sizes run 1, 4, 7, 3, 6, 2, 5 and then repeat. They depend on the place in this call,
    // not on the teams already there.
    for (int i = 0; i < count; ++i)
      made.push_back(Make(call, {.members = 1 + i * 3 % 7, .isOpen = i % 3 != 2}));
  });
  return made;
}

void Crowd::Join(const std::string& teamId, const std::string& playerId, int role) {
  As(playerId, [&](PlayerCall& call) { Admit(call, teamId, playerId, static_cast<teams::Role>(role)); });
}

void Crowd::Apply(const std::string& teamId, const std::string& playerId) {
  As(playerId, [&](PlayerCall& call) { teams::applications.Open(call, teamId, playerId); });
}

void Crowd::Invite(const std::string& teamId, const std::string& playerId) {
  As(playerId, [&](PlayerCall& call) { teams::invitations.Open(call, teamId, playerId); });
}

void Crowd::AskForLives(const std::string& playerId) {
  // The player must be in a team, or there is no member to ask for. The profile is read in the
  // same call, so it shows the name and statistics of that moment.
  As(playerId, [&](PlayerCall& call) {
    PlayerProfile profile = profiles::GetProfile(call, {.view = {.displayName = true, .statistics = true}});
    Json asker = Json::MakeObject({{"Expires", (call.now + engine::TimeSpan::FromDays(1)).Ticks()},
                                   {"PlayerProfile", engine::ToJson(profile)}});
    teams::lives::Ask(call, teams::MemberOf(call, playerId).value(),
                      Json::MakeObject({{"Profile", asker}, {"requestType", 2}}));
  });
}

void Crowd::SendLife(const std::string& playerId) {
  // This opens a transaction of its own, so it stands before the others. Each step below needs a
  // call of its own too, because the acting player changes: the sender requests, the receiver
  // accepts, and only then does the sender, now a friend, send the life.
  const std::string sender = AddPlayer({}).id;
  const Json toPlayer = Json::MakeObject({{"friendID", playerId}});
  As(sender, [&](PlayerCall& call) { friends::SendRequest(call, toPlayer); });
  As(playerId, [&](PlayerCall& call) { friends::Accept(call, Json::MakeObject({{"friendID", sender}})); });
  As(sender, [&](PlayerCall& call) { mail::SendLife(call, toPlayer); });
}

void Crowd::As(const std::string& playerId, const std::function<void(PlayerCall&)>& work) {
  server_.GetDatabase().Transact([&](Transaction& db) {
    // The call refers to the open transaction and ends with it, so the work mustn't keep it. Its
    // time is read once, and all of the work sees the same.
    PlayerCall call{db, server_.Now(), playerId};
    work(call);
  });
}

Crowd::Player Crowd::Make(PlayerCall& call, PlayerPlan plan, int index) {
  if (plan.name.empty()) {
    // Only made-up names are checked against those in use; a name from the plan is taken as it is,
    // and signs in under that.
    plan.name = MadeUp(kPlayerNames, index);
    // A test may have given this name to a player of its own.
    if (call.db.One("SELECT 1 FROM credentials WHERE kind = 0 AND subject = ?", plan.name))
      plan.name += " Jr";
  }
  SignInAnswer account = accounts::SignIn(call, {{.value = plan.name}, true});
  // It is given no id and works on the player of the call, so it has to follow the sign-in.
  profiles::UpdateDisplayName(call, {plan.name});
  // These go in front, so a plan's own statistics are set after them. Index 13 gives 5, 1 and 65 %
  // 12 = 5 for the three below the level.
  plan.statistics.insert(plan.statistics.begin(), {{statistics::kPlayerLevel, plan.level},
                                                   {"PlayerBaseShield", index % 8},
                                                   {"PlayerFrameShield", index % 6},
                                                   {"PlayerBaseAvatar", index * 5 % 12}});
  for (const Statistic& statistic : plan.statistics)
    statistics::Set(call, account.playerId, statistic.name, statistic.value);
  return {account.playerId, plan.name, account.entity, account.context};
}

Crowd::Team Crowd::Make(PlayerCall& call, TeamPlan plan) {
  // Taken before the team is founded, while the count is still the number of teams made earlier.
  const int index = NextTeam(call);
  Team team{.name = plan.name.empty() ? MadeUp(kTeamNames, index) : plan.name};
  for (int player = NextPlayer(call); std::ssize(team.members) < plan.members; ++player)
    team.members.push_back(Make(call, {.level = LevelOf(player)}, player));
  // The members are made first because founding needs the owner's id. A plan without members
  // throws at this at(0).
  team.id = teams::Found(call,
                         {.name = team.name,
                          .description = "We pop every day and share our lives.",
                          .isOpen = plan.isOpen,
                          .minimumLevel = plan.minimumLevel,
                          .background = index % 6,
                          .frame = index % 5,
                          .icon = index * 5 % 12},
                         team.members.at(0).id);
  team.entity = {team.id, kGroupEntityType};
  // Places 0, 1, 2 and 3 get the roles 2, 1, 0 and 0. The owner goes through Admit as well, so
  // that the team's level counts every member.
  for (int place = 0; place < plan.members; ++place)
    Admit(call, team.id, team.members[place].id, static_cast<teams::Role>(std::max(2 - place, 0)));
  return team;
}

}  // namespace online
