/*
 * Sends the team calls of a game as any client could and checks who may do what. Small builders
 * make requests in which names stand for ids; the fixture fills these in, adds the caller's
 * ticket, sends the request over the web layer and reduces the answer to an error name and a
 * result. Effects are then read back by further calls or straight from the database. The size of
 * the database's log tells whether a request wrote anything. The clock is set by hand, so expiry
 * can be tested to the moment.
 */
#include "engine/web/Web.h"
#include "online/codec/PayloadCodec.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"
#include "support/Crowd.h"
#include "support/RunUntil.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"

namespace online {
namespace {

using namespace engine;
using namespace testing;

// A call as anybody can send it, without the game. In its body "$ann" stands for the id of the player or team
// ann, "&ann" for the entity id, and "@ann" for the entity key. A name with "/" is a call, any other a
// function.
struct Request {
  // A name the fixture knows. Any other, such as "nobody", is sent with an empty ticket.
  std::string caller;
  std::string name;
  std::string body;
};

struct Reply {
  // The refusal's name; empty for none.
  std::string error;
  // The answer's "result" if it has one, else the whole answer, as calls and refusals have none.
  Json result;
};

std::string Protected(const Json& record) {
  return PayloadCodec::ForTeams().Encode(record);
}

// Ends the test with an exception if the text cannot be read, so no check runs on an empty record.
Json Unprotected(const Json& row) {
  return PayloadCodec::ForTeams().TryRead<Json>(row["RawData"].AsText()).value();
}

// Gives the text of a JSON object. Marks in it are replaced later, so they may stand in any value
// that is a string.
std::string Object(Json::Object members) {
  return Json::MakeObject(std::move(members)).Write();
}

Request OnRow(std::string caller, std::string function, std::string table, std::string key,
              std::string data = "") {
  // One form serves reading, writing and deleting a row; where no data is needed it goes along
  // empty.
  return {caller, function, Object({{"tableID", table}, {"rowKey", key}, {"rawData", data}})};
}

// The record makes false claims, an owner "nobody" and nine members. The server has to put in the
// founder and a count of one, and keep the icon.
Request Found(std::string caller, std::string name, std::string description = "") {
  Json record =
      ToJson(teams::Team{.ownerId = "nobody", .description = description, .memberCount = 9, .icon = 4});
  return {caller, "CreateClanFunction", Object({{"Name", name}, {"CustomData", Protected(record)}})};
}

// Both functions for joining take the same description of the player.
Request Join(std::string caller, std::string function, std::string team, std::string player = "",
             int role = 0) {
  // Naming another player lets a test try to bring in somebody other than the caller.
  if (player.empty()) player = caller;
  return {caller, function,
          Object({{"ClanId", "$" + team},
                  {"ClanID", "$" + team},
                  {"PlayerId", "$" + player},
                  {"EntityID", "&" + player},
                  {"Role", role},
                  {"Level", 30},
                  {"Score", 0},
                  {"BackgroundIndex", 1},
                  {"FrameIndex", 2},
                  {"ProfileIndex", 3}})};
}

// Spaces without a width.
constexpr char kUnseen[] = "\u200B\u200B\u200B\u200B\u200B";

// Closes the team and asks for a new name as well, which the server does not take over: the team
// is still "Foxes" afterwards.
Request Edit(std::string caller, int minimumLevel = 50) {
  return {caller, "UpdateClanData",
          R"({"ClanId":"$foxes","TeamName":"Wolves","Open":0,"Background":1,"Frame":2,"Icon":3,
              "Description":"New","MinimumLevel":)" +
              std::to_string(minimumLevel) + "}"};
}

// Always claims role 2. The row takes the name, level and score, but the role has to stay as it
// was.
Request WriteMember(std::string caller, std::string player, int level = 77, int score = 5,
                    std::string name = "Renamed") {
  return {caller, "UpdateClanMemberData",
          Object({{"ClanId", "$foxes"},
                  {"PlayerId", "$" + player},
                  {"UserName", name},
                  {"Role", 2},
                  {"Level", level},
                  {"Score", score},
                  {"Background", 1},
                  {"Frame", 1},
                  {"Profile", 1}})};
}

// Roles are 0 for a member, 1 for an admin and 2 for the owner. Another statistic than ClanRole
// shows that this function changes nothing else in somebody else's name.
Request SetRole(std::string caller, std::string player, int role, std::string statistic = "ClanRole") {
  return {
      caller, "UpdatePlayerStatistic",
      Object(
          {{"ClanId", "$foxes"}, {"PlayerId", "$" + player}, {"StatisticName", statistic}, {"Value", role}})};
}

// The score is what the sender wants taken off the team's level. The server stops at the sum of
// the levels of those who remain.
Request Kick(std::string caller, std::string player, int score = 7) {
  return {caller, "RemoveClanMember",
          Object({{"ClanId", "$foxes"}, {"PlayerId", "$" + player}, {"Score", score}})};
}

// Carries the player both alone and as a list, so one body suits calls that read either. It is
// written by hand because "@" becomes a JSON object and must not stand in quotes.
Request About(std::string caller, std::string call, std::string player) {
  return {caller, call, R"({"group":@foxes,"entity":@)" + player + R"(,"members":[@)" + player + "]}"};
}

// The same write has two meanings: in one's own row it asks for lives, in a mate's row it gives
// one.
Request WriteLives(std::string caller, std::string asker, std::string data = "") {
  return OnRow(caller, "UpdateTableData", "LiveRequestsDataTable$foxes", "$" + asker, data);
}

// The list goes as a text that contains JSON, as the function expects it.
Request SendStatistic(std::string caller, std::string player, std::string name, int value) {
  Json statistic = Json::MakeObject({{"StatisticName", name}, {"StatisticValue", value}});
  return {caller, "UpdateStatisticListByPlayerID",
          Object({{"PlayerID", "$" + player}, {"Statistics", Json::MakeArray({statistic}).Write()}})};
}

// The entity is JSON within a text, so only "$" works in it: "@" would bring in quotes that are
// not escaped.
Request TeamStatistic(std::string caller, std::string name, int value) {
  const Json statistic =
      Json::MakeObject({{"Name", name}, {"Scores", Json::MakeArray({std::to_string(value)})}});
  return {caller, "UpdateEntityStatistic",
          Object({{"Entity", R"({"Id":"$foxes","Type":"group"})"},
                  {"Statistics", Json::MakeArray({statistic}).Write()}})};
}

Request OnFriend(std::string caller, std::string function, std::string other) {
  return {caller, function, Object({{"friendID", "$" + other}})};
}

// The open team "foxes" has owner, admin, member and mate; "rival" owns the closed "owls"; "ann" and "bob"
// have no team.
class TeamServerTest : public WorldTest {
 protected:
  // The clock is set first, so that the teams and players are created at start_ and not at the
  // real time.
  TeamServerTest() {
    SetDate(start_);
    // The crowd returns the owner first and the admin second, and the names are given in that
    // order.
    AddTeam("foxes", {.name = "Foxes", .members = 4}, {"owner", "admin", "member", "mate"});
    AddTeam("owls", {.name = "Night Owls", .members = 1, .isOpen = false}, {"rival"});
    for (const char* name : {"ann", "bob"}) Know(name, crowd_.AddPlayer({name}));
  }

  // The date is copied into the clock, which then stands still until the next call of SetDate.
  void SetDate(DateTime date) {
    server_.SetClock([date] { return date; });
  }

  // Stores what the marks in a body and the request's header need. A later player of the same name
  // replaces the earlier one.
  void Know(const std::string& name, const Crowd::Player& player) {
    ids_[name] = player.id;
    entities_[name] = player.entity;
    tickets_[name] = player.session.sessionTicket;
  }

  // The team's name is known under ids_ and entities_ but gets no ticket, as a team cannot call.
  // Members without a name here exist but cannot be addressed.
  void AddTeam(const std::string& name, const Crowd::TeamPlan& plan,
               const std::vector<std::string>& members = {}) {
    Crowd::Team team = crowd_.AddTeam(plan);
    ids_[name] = team.id;
    entities_[name] = team.entity;
    for (std::size_t i = 0; i < members.size(); ++i) Know(members[i], team.members[i]);
  }

  // Replaces the marks of each known name. No name may begin with another, or "$ann" would also be
  // replaced within "$anna". Each name in entities_ needs its id in ids_, since at() throws
  // otherwise.
  std::string Filled(std::string body) const {
    auto replace = [&](const std::string& mark, const std::string& text) {
      // Searches from the start after each replacement, so a text that contained its own mark
      // would never come to an end.
      for (std::size_t at; (at = body.find(mark)) != std::string::npos;) body.replace(at, mark.size(), text);
    };
    for (const auto& [name, entity] : entities_) {
      replace("$" + name, ids_.at(name));
      replace("&" + name, entity.id);
      replace("@" + name, ToJson(entity).Write());
    }
    return body;
  }

  // All are on their way before the first is answered.
  std::vector<Reply> AtOnce(const std::vector<Request>& requests) {
    // Sends everything first and waits afterwards, so the requests compete at the server. Replies
    // keep the order of the requests, whichever is answered first.
    std::vector<WebTransfer> transfers;
    for (const auto& [caller, name, body] : requests) {
      bool isCall = name.starts_with('/');
      // A call's body goes out as it is. A function's body is parsed and wrapped with its name, so
      // it has to be valid JSON once the marks are filled in.
      transfers.push_back(
          Web::Send({.url = server_.Address() + "/backend" + (isCall ? name : "/RunFunction"),
                     .headers = {{"Authorization", "Bearer " + tickets_[caller]}},
                     .body = isCall ? Filled(body)
                                    : Object({{"name", name}, {"parameter", Json::Parse(Filled(body))}})}));
    }
    std::vector<Reply> replies;
    for (const WebTransfer& transfer : transfers) {
      RunUntil([&] { return transfer.IsDone(); });
      Json answer = Json::Parse(transfer.Answer().Result().body);
      // An error is either a text or an object with a name. The inner value is the fallback for
      // the object, and on success both are empty.
      const Json& error = answer["error"];
      replies.push_back(
          {error.AsText(error["name"].AsText()), answer.Has("result") ? answer["result"] : answer});
    }
    return replies;
  }

  std::string ErrorOf(const Request& request) { return AtOnce({request})[0].error; }

  std::vector<std::string> ErrorsOf(const std::vector<Request>& requests) {
    std::vector<std::string> errors;
    for (const Reply& reply : AtOnce(requests)) errors.push_back(reply.error);
    return errors;
  }

  // For steps that have to succeed. A refusal is reported together with the request, but the test
  // goes on with the result it got.
  Json Do(const Request& request) {
    Reply reply = AtOnce({request})[0];
    EXPECT_EQ(reply.error, "") << request.caller << " " << request.name << " " << request.body;
    return reply.result;
  }

  // Every committed change lengthens the log of so small a database.
  std::uintmax_t LogSize() const { return std::filesystem::file_size(server_.Folder() + "/server.db-wal"); }

  // Also serves for requests that succeed without effect, with an empty error. Comparing the log's
  // size finds a write in any table, without knowing which.
  void ExpectNoChange(const Request& request, const std::string& error) {
    SCOPED_TRACE(request.caller + " " + request.name + " " + request.body);
    auto before = LogSize();
    EXPECT_EQ(ErrorOf(request), error);
    EXPECT_EQ(LogSize(), before);
  }

  // Reads as ann, who usually is no member, since a team's record is open to other players.
  Json Record(const std::string& team) {
    return Unprotected(Do(OnRow("ann", "GetDataFromTable", "ClanDataTable", "$" + team)));
  }

  // Gives null for a player who is not in the team, from which ExpectRole makes -1.
  Json MemberRow(const std::string& player, const std::string& team = "foxes") {
    // The list is declared in the loop's head, which keeps it alive while its elements are
    // visited.
    for (Json rows = Do({"ann", "GetClanMembers", Object({{"ClanID", "$" + team}})});
         const Json& row : rows.Elements())
      if (row["RowKey"] == ids_[player]) return Unprotected(row);
    return {};
  }

  // Reads the database directly, so no rule about who may see a statistic gets in the way.
  int StatisticOf(const std::string& player, const char* name) {
    int value = 0;
    crowd_.As("", [&](PlayerCall& call) { value = statistics::Get(call, ids_[player], name); });
    return value;
  }

  int FoxesLevel() {
    int value = 0;
    crowd_.As("",
              [&](PlayerCall& call) { value = statistics::GetOfTeam(call, ids_["foxes"], "GroupLevel"); });
    return value;
  }

  // The member's row and all that mirrors it. No team is role -1.
  void ExpectRole(const std::string& player, int role, const std::string& team = "foxes") {
    SCOPED_TRACE(player);
    EXPECT_EQ(MemberRow(player, team)["playerRole"].AsInt(-1), role);
    // A role is stored in several places that have to agree: the row, two statistics and the
    // profile. A change that misses one of them fails here.
    EXPECT_EQ(StatisticOf(player, "ClanRole"), role);
    EXPECT_EQ(StatisticOf(player, "IsOnGroup"), role >= 0);
    // The profile's avatarUrl carries the team's name. Without a team the record is not read, as
    // the team may have been dissolved.
    EXPECT_EQ(Do({player, "/GetProfile", R"({"view":{"avatarUrl":true}})"})["avatarUrl"].AsText(),
              role < 0 ? "" : Record(team)["clanName"].AsText());
  }

  // Asks as the owner, since only members may read the requests.
  Json Lives() { return Do({"owner", "GetRequestLives", R"({"ClanID":"$foxes"})"}); }

  // The server needs the folder and the crowd needs the server, so this order has to stay. start_
  // is ready when the constructor's body sets the clock.
  TestFolder folder_;
  const DateTime start_ = DateTime::FromUnixSeconds(1'800'000'000);
  Server server_{{.folder = folder_.Path("server")}};
  Crowd crowd_{server_};
  std::map<std::string, std::string> ids_, tickets_;
  std::map<std::string, EntityKey> entities_;
};

TEST_F(TeamServerTest, ForbiddenCallsAreRefusedAndChangeNothing) {
  // Asks for level 500, so that ann is kept out by her level and not by a closed door.
  AddTeam("elite", {.members = 1, .minimumLevel = 500});
  // Ann has applied and is invited. Refusals around her below therefore come from who is asking,
  // or from what else is claimed, and not from a lack of either.
  crowd_.Apply(ids_["foxes"], ids_["ann"]);
  crowd_.Invite(ids_["foxes"], ids_["ann"]);
  // Member has an open request, so a try to delete it, even by the owner, meets a real row.
  crowd_.AskForLives(ids_["member"]);
  Do(WriteLives("mate", "member"));
  // Ann asked bob herself, so she cannot accept in his place. Rival has blocked her, so her
  // request to rival is refused.
  Do(OnFriend("ann", "SendFriendRequest", "bob"));
  Do(OnFriend("rival", "BlockUser", "ann"));
  const std::string record = Protected(ToJson(teams::Team{.levelScore = 5}));
  const std::string role = R"({"group":@foxes,"roleId":"admins","roleName":"x","members":[@admin],
                               "destinationRoleId":"admins"})";
  // Tries to write the team's place on the board directly, past the statistic it comes from.
  auto boardEntry = [](std::string caller) {
    return Request{caller, "UpdateLeaderboardEntries",
                   Object({{"LeaderboardName", "GroupLevelScores"},
                           {"Entries", R"([{"EntityId":"$foxes","Scores":["5"]}])"}})};
  };
  const std::string foxesEntry = R"({"leaderboardName":"GroupLevelScores","entityIds":["$foxes"]})";

  // The key is the refusal that all requests under it must get. It matters which one it is: the
  // member's own role through SetRole is "Forbidden", while a role of 3 sent by the owner is
  // "MalformedCall". Large values use 2147483647, the highest an int can hold.
  const std::map<std::string, std::vector<Request>> refusals = {
      {"NoSession",
       {{"nobody", "GetClanMembers", R"({"ClanID":"$foxes"})"},
        {"nobody", "/GetGroup", R"({"group":@foxes})"},
        {"nobody", "/GetLeaderboard", R"({"statistic":"PlayerLevel"})"}}},
      {"AlreadyInTeam",
       {Found("member", "Wolves"), Join("rival", "AddUserToClan", "foxes"),
        About("rival", "/ApplyToGroup", "rival"), About("admin", "/InviteToGroup", "member")}},
      {"TeamNameTaken", {Found("ann", "Foxes")}},
      {"NameRefused",
       {Found("ann", "Four"), Found("ann", std::string(20, 'x')), Found("ann", "      "),
        Found("ann", kUnseen)}},
      {"NoSuchTeam", {Join("ann", "AddUserToClan", "bob")}},
      {"MalformedCall",
       {Found("ann", "Wolves", std::string(150, 'x')),
        {"ann", "CreateClanFunction", R"({"Name":"Wolves","CustomData":""})"},
        SetRole("owner", "member", 3),
        SetRole("owner", "member", -1),
        WriteLives("member", "member", "{}"),
        WriteMember("member", "member", 77, 5, std::string(26, 'x')),
        OnRow("member", "UpdateTableData", "ClanDataTable", "$foxes", "rubbish")}},
      {"LimitReached",
       {SendStatistic("member", "member", "PlayerLevel", 2147483647),
        SendStatistic("member", "owner", "MemberGroupScore", 2147483647),
        {"member", "/UpdateStatistics", R"({"statistics":[{"name":"PlayerLevel","value":2147483647}]})"},
        WriteMember("member", "member", 2147483647),
        WriteMember("member", "member", 77, 2147483647),
        TeamStatistic("member", "GroupLevel", 2147483647),
        Edit("admin", 2147483647)}},
      {"Forbidden",
       {// Getting in.
        Join("ann", "AddUserToClan", "owls"),
        Join("ann", "AddUserToClan", "elite"),
        Join("ann", "AddUserToClan", "foxes", "bob"),
        Join("ann", "AddUserToClan", "foxes", "ann", 2),
        Join("bob", "AcceptClanInvite", "foxes"),
        Join("bob", "AcceptClanInvite", "foxes", "ann"),
        Join("ann", "AcceptClanInvite", "foxes", "ann", 1),
        About("ann", "/ApplyToGroup", "bob"),
        About("member", "/InviteToGroup", "bob"),
        About("rival", "/InviteToGroup", "bob"),
        About("ann", "/AcceptGroupApplication", "ann"),
        About("member", "/AcceptGroupApplication", "ann"),
        About("owner", "/AcceptGroupApplication", "bob"),
        {"member", "AcceptGroupJoinRequest", R"({"ClanID":"$foxes","PlayerID":"$ann"})"},
        {"owner", "AcceptGroupJoinRequest", R"({"ClanID":"$foxes","EntityID":"&bob"})"},
        About("member", "/RemoveGroupApplication", "ann"),
        About("bob", "/RemoveGroupInvitation", "ann"),
        // Getting out; of a list of members, all go or none.
        Kick("member", "mate"),
        Kick("admin", "owner"),
        Kick("rival", "member"),
        Kick("owner", "owner"),
        About("member", "/RemoveMembers", "admin"),
        {"admin", "/RemoveMembers", R"({"group":@foxes,"members":[@member,@owner]})"},
        OnRow("member", "DeleteTableData", "ClanMembersDataTable$foxes", "$mate"),
        {"admin", "RemoveClan", R"({"ClanID":"$foxes"})"},
        {"rival", "RemoveClan", R"({"ClanID":"$foxes"})"},
        // Roles.
        SetRole("member", "member", 1),
        SetRole("admin", "admin", 2),
        SetRole("admin", "admin", 0),
        SetRole("admin", "owner", 1),
        SetRole("owner", "owner", 0),
        SetRole("rival", "member", 1),
        SetRole("owner", "rival", 0),
        SetRole("owner", "member", 1, "PlayerLevel"),
        {"admin", "/CreateRole", role},
        {"admin", "/UpdateRole", role},
        {"admin", "/ChangeMemberRole", role},
        // Records and tables.
        Edit("member"),
        Edit("rival"),
        WriteMember("member", "mate"),
        WriteMember("ann", "ann"),
        OnRow("rival", "UpdateTableData", "ClanDataTable", "$foxes", record),
        OnRow("member", "InsertDataToTable", "ClanDataTable", "$foxes", record),
        OnRow("admin", "InsertDataToTable", "LiveRequestsDataTable$foxes", "$member"),
        OnRow("owner", "DeleteTableData", "ClanDataTable", "$foxes"),
        OnRow("owner", "InsertDataToTable", "ClansReferenceTable", "Wolves", "$foxes"),
        OnRow("owner", "DeleteTableData", "ClansReferenceTable", "Foxes"),
        OnRow("owner", "UpdateTableData", "ClanMembersDataTable$foxes", "$bob", "{}"),
        OnRow("rival", "UpdateTableData", "TeamMessagesTable", "$member", "Hello"),
        OnRow("mate", "UpdateTableData", "AnyOtherTable", "$member", "Hello"),
        // Lives.
        WriteLives("rival", "member"),
        WriteLives("mate", "admin"),
        WriteLives("ann", "ann", record),
        OnRow("owner", "DeleteTableData", "LiveRequestsDataTable$foxes", "$member"),
        OnRow("rival", "UpdateTableData", "LiveRequestsDataTable$owls", "$member"),
        // What only members, or the player, may read.
        {"rival", "GetRequestLives", R"({"ClanID":"$foxes"})"},
        {"ann", "GetClanJoinRequests", R"({"ClanID":"$foxes"})"},
        About("ann", "/ListGroupApplications", "ann"),
        About("ann", "/ListGroupInvitations", "ann"),
        About("bob", "/ListMembershipOpportunities", "ann"),
        About("bob", "/ListMembership", "owner"),
        {"bob", "listGroupMembershipForThePlayer",
         R"({"entity":{"Id":"&owner","Type":"title_player_account"}})"},
        OnRow("rival", "GetDataFromTableExact", "LiveRequestsDataTable$foxes", ""),
        OnRow("mate", "GetDataFromTable", "TeamMessagesTable", "$member"),
        // Statistics and boards.
        SendStatistic("owner", "member", "PlayerLevel", 1),
        SendStatistic("member", "owner", "BrunkosChallenge", 5),
        SendStatistic("ann", "owner", "MemberGroupScore", 5),
        SendStatistic("member", "owner", "MemberGroupScore", -5),
        SendStatistic("mate", "member", "HeartsToAdd", 1),
        SendStatistic("member", "member", "HeartsToAdd", 1),
        {"member", "/UpdateStatistics", R"({"statistics":[{"name":"HeartsToAdd","value":5}]})"},
        TeamStatistic("rival", "GroupLevel", 5),
        TeamStatistic("member", "MemberGroupScore", -5),
        TeamStatistic("ann", "GroupLevel", 5),
        boardEntry("admin"),
        boardEntry("rival"),
        {"admin", "/DeleteLeaderboardEntries", foxesEntry},
        {"rival", "/DeleteLeaderboardEntries", foxesEntry},
        // Friends.
        OnFriend("ann", "AcceptFriend", "bob"),
        OnFriend("owner", "AcceptFriend", "ann"),
        OnFriend("ann", "SendFriendRequest", "rival"),
        OnFriend("ann", "SendFriendRequest", "ann"),
        OnFriend("ann", "ForceAddFriend", "owner")}}};

  // Requests go one at a time, so a write by any of them is found at that request. All see the
  // same state, as none may change it.
  for (const auto& [error, requests] : refusals)
    for (const Request& request : requests) ExpectNoChange(request, error);

  // The counterpart to all the checks above: an allowed change has to lengthen the log, or the
  // equal sizes would prove nothing.
  auto before = LogSize();
  Do(SetRole("owner", "member", 1));
  EXPECT_GT(LogSize(), before) << "a change would have gone unnoticed";
}

TEST_F(TeamServerTest, TheStepsThatTheGameRepeatsSucceedAndChangeNothing) {
  // Sets up an admin's request that mate has already answered, so that the last entry of the list
  // is a true repetition.
  crowd_.AskForLives(ids_["admin"]);
  Do(WriteLives("mate", "admin"));
  // Each asks for what already holds or for what the server settles itself, for example removing
  // somebody who is no member. The game may send these again after a lost answer, so an error
  // would be wrong. A member's claim to ClanRole 2 succeeds as well, but has no effect.
  for (const Request& request :
       std::vector<Request>{Join("member", "AddUserToClan", "foxes"),
                            Join("admin", "AcceptClanInvite", "foxes"),
                            About("admin", "/AcceptGroupApplication", "member"),
                            SetRole("admin", "owner", 2),
                            WriteMember("admin", "member"),
                            Kick("ann", "ann"),
                            Kick("owner", "rival"),
                            About("ann", "/RemoveMembers", "ann"),
                            OnRow("admin", "DeleteTableData", "ClanMembersDataTable$foxes", "$ann"),
                            OnRow("mate", "DeleteTableData", "LiveRequestsDataTable$foxes", "$member"),
                            {"owner", "UpdateAvatarUrl", R"({"PlayerId":"$member","ClanName":""})"},
                            SendStatistic("owner", "ann", "IsOnGroup", 0),
                            SendStatistic("member", "member", "ClanRole", 2),
                            WriteLives("mate", "admin")})
    ExpectNoChange(request, "");
}

TEST_F(TeamServerTest, AFoundedTeamIsFoundByItsNameUntilItIsDissolved) {
  // Contains a letter beyond ASCII and a quote that would break SQL put together from text.
  const std::string name = "Füchse'); --";
  ids_["new"] = Do(Found("ann", name)).AsText();
  // The entity is made up here from the id, so that the marks for "new" can be filled in like
  // those of the other teams.
  entities_["new"] = {ids_["new"], "group"};
  Json record = Record("new");
  // The owner and the count come from the server, not from the record that Found sent with
  // "nobody" and 9. The icon 4 is the founder's choice.
  EXPECT_TRUE(record["clanId"] == ids_["new"] && record["ownerId"] == ids_["ann"] &&
              record["clanMemberCount"] == 1 && record["clanIcon"] == 4)
      << record.Write();
  ExpectRole("ann", 2, "new");
  auto search = [&](std::string key) {
    return Do(OnRow("bob", "GetDataFromTableExact", "ClansReferenceTable", key))["value"];
  };
  EXPECT_EQ(search(name).At(0)["ClanID"].AsText(), ids_["new"]);
  // Only the whole name finds a team: "Fox" finds nothing although "Foxes" exists.
  EXPECT_EQ(search("Fox").Size(), 0u);

  crowd_.Join(ids_["new"], ids_["bob"]);
  crowd_.AskForLives(ids_["ann"]);
  const Request dissolve{"ann", "RemoveClan", R"({"ClanID":"$new"})"};
  // Refused while bob is still a member; once he has left, the same request succeeds.
  ExpectNoChange(dissolve, "Forbidden");
  Do({"bob", "RemoveClanMember", R"({"ClanId":"$new","PlayerId":"$bob"})"});
  Do(dissolve);
  ExpectRole("ann", -1, "new");
  ExpectRole("bob", -1, "new");
  // The row is gone and so is the place on the board, where the two teams of the fixture remain.
  EXPECT_TRUE(Do(OnRow("bob", "GetDataFromTable", "ClanDataTable", "$new")).IsNull());
  EXPECT_EQ(
      Do({"bob", "/GetEntityLeaderboard", R"({"leaderboardName":"GroupLevelScores"})"})["rankings"].Size(),
      2u);
  // The name is free again for somebody else.
  Do(Found("bob", name));
}

TEST_F(TeamServerTest, ATeamGetsTheIdThatItsFounderProposesUnlessThatIsTakenOrNone) {
  // Makes a new player for each try, because a founder is in a team afterwards and could not found
  // another.
  const auto found = [&](const std::string& id) {
    std::string given;
    crowd_.As(crowd_.AddPlayer({}).id, [&](PlayerCall& call) {
      given = teams::Found(call, {.id = id, .name = "Team of " + call.playerId.substr(0, 8)}, call.playerId);
    });
    return given;
  };
  const std::string id = "0123456789ABCDEF";
  EXPECT_EQ(found(id), id);
  // In turn: the id that was just taken, one in lower case, an empty one and one of 17 characters.
  // Each time the founding succeeds with another id of 16 characters.
  for (const std::string& refused : {id, std::string("0123456789abcdef"), std::string(), id + "0"})
    EXPECT_THAT(found(refused), AllOf(SizeIs(16), Ne(refused)));
}

TEST_F(TeamServerTest, ProfilesAndTheRecordFollowTheMembership) {
  Do(About("ann", "/ApplyToGroup", "ann"));
  // A second application, at another team. Joining the foxes has to remove this one too, which the
  // empty list of opportunities shows below.
  crowd_.Apply(ids_["owls"], ids_["ann"]);
  Json applicant = Do({"member", "GetClanJoinRequests", R"({"ClanID":"$foxes"})"})["Profiles"].At(0);
  EXPECT_EQ(applicant["PlayerProfile"]["displayName"].AsText(), "ann");
  // Uses the entity id from the list of requests, as the game does when it accepts somebody from
  // there.
  Do({"admin", "AcceptGroupJoinRequest",
      Object({{"ClanID", "$foxes"}, {"EntityID", applicant["EntityId"]}})});
  ExpectRole("ann", 0);
  EXPECT_EQ(MemberRow("ann")["entityID"].AsText(), entities_["ann"].id);
  Do(TeamStatistic("admin", "GroupLevel", StatisticOf("ann", "PlayerLevel")));
  EXPECT_EQ(Do(About("ann", "/ListMembershipOpportunities", "ann"))["applications"].Size(), 0u);

  Do(SetRole("admin", "ann", 1));
  // Ann is an admin now, and one admin cannot remove another.
  EXPECT_EQ(ErrorOf(Kick("admin", "ann")), "Forbidden");
  Do(SetRole("owner", "admin", 0));
  // A team has one owner, so giving role 2 away makes the previous owner an admin and changes the
  // record's ownerId.
  Do(SetRole("owner", "ann", 2));
  ExpectRole("admin", 0);
  ExpectRole("ann", 2);
  ExpectRole("owner", 1);
  EXPECT_EQ(Record("foxes")["ownerId"].AsText(), ids_["ann"]);

  // Has to be worked out before the two leave. Kick sends a score of 7, which is taken off for the
  // owner; RemoveMembers sends none, so mate's own level is taken off.
  const int level = FoxesLevel() - 7 - StatisticOf("mate", "PlayerLevel");
  Do(Kick("owner", "owner"));
  Do(About("ann", "/RemoveMembers", "mate"));
  ExpectRole("owner", -1);
  ExpectRole("mate", -1);
  EXPECT_EQ(FoxesLevel(), level);
  // Four at the start, ann joined, owner and mate left: 4 + 1 - 2 = 3.
  EXPECT_EQ(Record("foxes")["clanMemberCount"].AsInt(), 3);
}

TEST_F(TeamServerTest, ATeamsLevelIsNeverBelowThatOfItsMembers) {
  const int level = FoxesLevel();
  const int own = StatisticOf("member", "PlayerLevel");
  // Whatever the 30 adds, -9000 brings the level down only to the sum of the members' levels,
  // which is where it began. The last 1 is added to that.
  for (int levels : {30, -9000, 1}) Do(TeamStatistic("member", "GroupLevel", levels));
  EXPECT_EQ(FoxesLevel(), level + 1) << "what a member's game corrects, and no more";
  // Asks for 9000 to be taken off. The level stops at the sum of the three who remain, so the
  // extra 1 from above is gone as well.
  Do(Kick("member", "member", 9000));
  EXPECT_EQ(FoxesLevel(), level - own);
}

TEST_F(TeamServerTest, MembersAddPointsToTheirTeam) {
  // Both send points for the owner, whose statistic adds them up: 300 + 300 = 600.
  for (const char* player : {"mate", "member"}) Do(SendStatistic(player, "owner", "MemberGroupScore", 300));
  EXPECT_EQ(StatisticOf("owner", "MemberGroupScore"), 600) << "the owner's are the team's";
  Do(Kick("owner", "member"));
  // The right to add points ends with the membership.
  EXPECT_EQ(ErrorOf(SendStatistic("member", "owner", "MemberGroupScore", 1)), "Forbidden");
}

TEST_F(TeamServerTest, AWriteTakesOnlyWhatItsSenderMaySet) {
  // Read before the edit, so it still has the old description and the open door, like the copy in
  // a game that has not refreshed.
  Json stale = Record("foxes");
  Do(Edit("admin"));
  stale.Set("clanLevelScore", 299);
  stale.Set("ownerId", ids_["member"]);
  // Of this record only the level score is taken. The old description must not undo the admin's
  // edit, and the new ownerId must not make the sender the owner.
  Do(OnRow("member", "UpdateTableData", "ClanDataTable", "$foxes", Protected(stale)));
  Json record = Record("foxes");
  EXPECT_TRUE(record["clanLevelScore"] == 299 && record["clanName"] == "Foxes" &&
              record["clanDescription"] == "New" && record["ownerId"] == ids_["owner"] &&
              record["isOpen"] == false)
      << record.Write();
  // The metadata contains background 1, frame 2 and icon 3 as Edit sent them, so the old record
  // has not reset the look either.
  EXPECT_EQ(
      Do(About("ann", "/GetEntityStatistics", "foxes"))["statistics"]["GroupLevel"]["metadata"].AsText(),
      R"({"1":1,"2":2,"3":3})");

  Do(WriteMember("member", "member"));
  EXPECT_EQ(MemberRow("member")["playerLevel"].AsInt(), 77);
  // A level that arrives as a statistic also has to reach the member's row, or the two would
  // differ.
  Do(SendStatistic("member", "member", "PlayerLevel", 78));
  EXPECT_EQ(MemberRow("member")["playerLevel"].AsInt(), 78) << "mates add up the levels of all";
  // A name of nothing but unseen characters is stored as empty.
  Do(WriteMember("member", "member", 77, 5, kUnseen));
  EXPECT_EQ(MemberRow("member")["displayName"].AsText(), "") << "for which the game has a word";
  // Both calls succeed for the owner, but a role named "Owner" gives no rights: member stays at
  // role 0.
  Do({"owner", "/CreateRole", R"({"group":@foxes,"roleId":"Owner","roleName":"Leader"})"});
  Do({"owner", "/ChangeMemberRole", R"({"group":@foxes,"members":[@member],"destinationRoleId":"Owner"})"});
  ExpectRole("member", 0);

  Do(OnRow("mate", "UpdateTableData", "TeamMessagesTable", "$member", "Hello"));
  EXPECT_EQ(Do(OnRow("member", "GetDataFromTable", "TeamMessagesTable", "$member"))["RawData"].AsText(),
            "Hello");
}

TEST_F(TeamServerTest, APlayerWithoutAWinTakesAnInvitationAndKeepsTheRowFresh) {
  // Takes the request by value and changes only the copy's body. The marks are still in it, as
  // they are filled in when it is sent.
  auto withoutAWin = [](Request request) {
    Json body = Json::Parse(request.body);
    body.Set("Level", -1);
    body.Set("Score", -1);
    request.body = body.Write();
    return request;
  };
  crowd_.Invite(ids_["foxes"], ids_["ann"]);
  Do(withoutAWin(Join("ann", "AcceptClanInvite", "foxes")));
  Do(withoutAWin(WriteMember("ann", "ann")));
  const Json row = MemberRow("ann");
  // The -1 is accepted and stored as 0, so it does not lower a sum of levels.
  EXPECT_TRUE(row["displayName"] == "Renamed" && row["playerLevel"] == 0) << row.Write();
}

TEST_F(TeamServerTest, AnInvitationOpensAClosedTeamOnceAndForAWeek) {
  // Edit closes the team and asks for level 50. Ann gets in by her invitation all the same.
  Do(Edit("owner"));
  for (const char* player : {"ann", "bob"}) Do(About("admin", "/InviteToGroup", player));
  Do(Join("ann", "AcceptClanInvite", "foxes"));
  ExpectRole("ann", 0);
  Do(Kick("admin", "ann"));
  // The invitation was used up by joining, so after the removal it does not open the team again.
  EXPECT_EQ(ErrorOf(Join("ann", "AcceptClanInvite", "foxes")), "Forbidden");

  EXPECT_EQ(Do(About("member", "/ListGroupInvitations", "bob"))["invitations"].Size(), 1u);
  // Exactly seven days later the invitation has ended: it is no longer listed and no longer lets
  // bob in.
  SetDate(start_ + TimeSpan::FromDays(7));
  EXPECT_EQ(Do(About("member", "/ListGroupInvitations", "bob"))["invitations"].Size(), 0u);
  EXPECT_EQ(ErrorOf(Join("bob", "AcceptClanInvite", "foxes")), "Forbidden");
}

TEST_F(TeamServerTest, OfTwoWhoTakeTheLastPlaceOrOneNameOneIsRefused) {
  // Leaves one place free for the two who come at the same time.
  AddTeam("crowded", {.members = teams::kMostMembers - 1});
  // Either may be first, so the order of the two answers is left open.
  EXPECT_THAT(ErrorsOf({Join("ann", "AddUserToClan", "crowded"), Join("bob", "AddUserToClan", "crowded")}),
              UnorderedElementsAre("", "TeamFull"));
  EXPECT_EQ(Record("crowded")["clanMemberCount"].AsInt(), teams::kMostMembers);
  EXPECT_EQ(StatisticOf("ann", "IsOnGroup") + StatisticOf("bob", "IsOnGroup"), 1);

  // Both have to leave their team first, or they would be refused for being in one and not for the
  // name.
  for (const char* player : {"member", "mate"}) Do(Kick(player, player));
  EXPECT_THAT(ErrorsOf({Found("member", "Wolves"), Found("mate", "Wolves")}),
              UnorderedElementsAre("", "TeamNameTaken"));
  EXPECT_EQ(StatisticOf("member", "IsOnGroup") + StatisticOf("mate", "IsOnGroup"), 1);
}

TEST_F(TeamServerTest, MatesWhoAnswerAtOnceEachGiveALifeUpToThree) {
  // Makes five members, so four mates can answer ann, one more than a request takes.
  crowd_.Join(ids_["foxes"], ids_["ann"]);
  const DateTime expiry = start_ + TimeSpan::FromHours(1);
  // Builds a request with false contents: another player's profile and a life already given. The
  // server has to put in ann's own profile and begin at 0.
  const auto requestUntil = [](DateTime end) {
    return Protected(Json::MakeObject(
        {{"Profile", Json::MakeObject({{"ProfileId", "another"},
                                       {"Expires", end.Ticks()},
                                       {"PlayerProfile", Json::MakeObject({{"displayName", "another"}})}})},
         {"Lives", 1}}));
  };
  const std::string request = requestUntil(expiry);
  // The first number is what the current request has received, the second the total that ann's
  // game still has to add. The total goes on growing across requests.
  auto expectLives = [&](int inRequest, int toAdd) {
    EXPECT_EQ(Unprotected(Lives().At(0))["Lives"].AsInt(), inRequest);
    EXPECT_EQ(StatisticOf("ann", "HeartsToAdd"), toAdd);
  };
  Do(WriteLives("ann", "ann", request));
  const Json asker = Unprotected(Lives().At(0))["Profile"];
  EXPECT_EQ(asker["ProfileId"].AsText(), ids_["ann"]);
  EXPECT_EQ(asker["PlayerProfile"]["displayName"].AsText(), "ann");
  expectLives(0, 0);

  // Both answers arrive together and both have to count. If each read the old number and wrote it
  // back raised by one, a life would be lost.
  EXPECT_THAT(ErrorsOf({WriteLives("owner", "ann", request), WriteLives("admin", "ann", request)}), Each(""));
  expectLives(2, 2);
  // Two lives are given and one is missing, so one of these mates gets in and the other is
  // refused.
  EXPECT_THAT(ErrorsOf({WriteLives("member", "ann", request), WriteLives("mate", "ann", request)}),
              UnorderedElementsAre("", "Forbidden"));
  // Owner has already given. Repeating it is no error, but adds nothing, so the numbers stay at
  // three.
  EXPECT_EQ(ErrorOf(WriteLives("owner", "ann", request)), "") << "the answer may have been lost";
  expectLives(3, 3);

  // Asking again, as another device may, neither forgets what was given nor gains time.
  const DateTime later = expiry + TimeSpan::FromHours(1);
  Do(WriteLives("ann", "ann", requestUntil(later)));
  expectLives(3, 3);
  // The request keeps its first end, although the second one asked for an hour more.
  EXPECT_EQ(Unprotected(Lives().At(0))["Profile"]["Expires"].AsInt(), expiry.Ticks());

  // By the server's clock the request ends, and a new one starts over.
  SetDate(expiry);
  Do(WriteLives("ann", "ann", requestUntil(later)));
  Do(WriteLives("owner", "ann", request));
  // The new request has one life. The total is 3 + 1 = 4, as the earlier ones are still to be
  // added. Owner may give again, since this is another request.
  expectLives(1, 4);
  SetDate(later);
  // The second request ends exactly at this moment, so it takes no more lives.
  EXPECT_EQ(ErrorOf(WriteLives("admin", "ann", request)), "Forbidden");
  // A request that has ended may be cleared away by any mate, while a running one may not, even by
  // the owner.
  Do(OnRow("mate", "DeleteTableData", "LiveRequestsDataTable$foxes", "$ann"));
  EXPECT_EQ(Lives().Size(), 0u);

  // One from before the server's clock was put right doesn't stand until the wrong date.
  SetDate(start_ + TimeSpan::FromDays(20));
  // Made while the clock was twenty days ahead. Once the clock is back, the request counts as gone
  // and does not block a new one.
  Do(WriteLives("ann", "ann", requestUntil(start_ + TimeSpan::FromDays(21))));
  SetDate(start_);
  EXPECT_EQ(Lives().Size(), 0u);
  Do(WriteLives("ann", "ann", request));
  // The new request has its own end, not the one of day 21.
  EXPECT_EQ(Unprotected(Lives().At(0))["Profile"]["Expires"].AsInt(), expiry.Ticks());

  crowd_.AskForLives(ids_["ann"]);
  // Leaving drops the open request, so it is not there again when ann comes back.
  Do(Kick("ann", "ann"));
  Do(Join("ann", "AddUserToClan", "foxes"));
  EXPECT_EQ(Lives().Size(), 0u);
}

}  // namespace
}  // namespace online
