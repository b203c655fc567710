#include <atomic>
#include <climits>
#include <filesystem>
#include <thread>

#include "engine/device/Settings.h"
#include "online/backend/BoardCalls.h"
#include "online/codec/PayloadCodec.h"
#include "online/identity/IdentityStore.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"
#include "support/Crowd.h"
#include "support/Line.h"
#include "support/ProcessorTime.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"

namespace online {
namespace {

using namespace engine;
using namespace testing;

// What goes beyond one forbidden call (see TeamsTest.cpp): somebody on the same network who has read the
// game's code, and sends whatever does the most harm.
class DishonestPlayerTest : public WorldTest {
 protected:
  Json Ask(const std::string& path, const std::string& body, const std::string& ticket = {},
           std::uint64_t source = 0) {
    return Json::Parse(server_
                           ->Answer({.method = "POST",
                                     .path = path,
                                     .headers = {{"Authorization", "Bearer " + ticket},
                                                 {"APIKey", Settings::Get("CONSENT_API_KEY")},
                                                 {"dataSubjectIdentifier", "ann"}},
                                     .body = body,
                                     .source = source})
                           .body);
  }

  // The function's answer.
  Json Run(const Crowd::Player& caller, const std::string& function, Json::Object parameter) {
    return Ask("/backend/RunFunction", CallOf(function, std::move(parameter)), caller.session.sessionTicket);
  }
  static std::string CallOf(const std::string& function, Json::Object parameter) {
    return Json::MakeObject({{"name", function}, {"parameter", Json::MakeObject(std::move(parameter))}})
        .Write();
  }
  static Json::Object Row(const std::string& table, const std::string& key, const std::string& data = {}) {
    return {{"tableID", table}, {"rowKey", key}, {"rawData", data}};
  }

  Json SignIn(const std::string& id, const std::string& identityToken, std::uint64_t source = 0,
              const Json& devices = {}) {
    return Ask(
        "/backend/SignIn",
        Json::MakeObject(
            {{"titleId", Settings::Get("BACKEND_TITLE_ID")},
             {"createAccount", true},
             {"credential",
              Json::MakeObject({{"value", id}, {"identityToken", identityToken}, {"devices", devices}})}})
            .Write(),
        {}, source);
  }
  Crowd::Player Player(const std::string& id, const std::string& identityToken) {
    const Json answer = SignIn(id, identityToken);
    return {.id = answer["playerId"].AsText(), .session = FromJson<SessionContext>(answer["context"])};
  }
  std::string ErrorOf(const std::string& call, const std::string& name, const std::string& password,
                      std::uint64_t source = 0) {
    const Json body = Json::MakeObject(
        {{"titleId", Settings::Get("BACKEND_TITLE_ID")}, {"userName", name}, {"password", password}});
    return Ask("/backend/" + call, body.Write(), {}, source)["error"].AsText();
  }
  void Befriend(const Crowd::Player& asker, const Crowd::Player& asked) {
    Run(asker, "SendFriendRequest", {{"friendID", asked.id}});
    Run(asked, "AcceptFriend", {{"friendID", asker.id}});
  }

  // As the game protects its record.
  static std::string Save(const std::string& body) {
    return CompressionTool::SaveData(Bytes(body.begin(), body.end()));
  }
  static Json ManyZeros(int count) { return Json::MakeArray(Json::Array(count, 0)); }

  TestFolder folder_;
  std::optional<Server> server_{std::in_place, ServerOptions{.folder = folder_.Path("server")}};
  Crowd crowd_{*server_};
};

TEST_F(DishonestPlayerTest, AnIdThatAFriendHasSeenOpensNoAccount) {
  // Who has played alone has an id that another server issued.
  const std::string own = SignIn("ann", "ann's token")["playerId"].AsText();
  for (const char* token : {"", "made up", "another's token"})
    EXPECT_EQ(SignIn("ann", token)["error"].AsText(), "InvalidToken") << token;
  EXPECT_EQ(SignIn("ann", "ann's token")["playerId"].AsText(), own);
  EXPECT_EQ(SignIn("bob", "ann's token")["error"].AsText(), "InvalidToken") << "it stands for another";
  // Nor by an account that is said to have been the owner's on another server.
  std::string account;
  crowd_.As(own, [&](PlayerCall& call) {
    account = IdentityStore(call.db, call.now).IssueToken(Issuer::Social, "thief");
  });
  const Json said = Ask("/identity/SignInWithCredential",
                        R"({"provider": "social", "before": {"userId": "ann", "account": "social/thief"},
                            "token": ")" +
                            account + R"("})",
                        "made up");
  EXPECT_EQ(said["account"].AsText(), "social/thief");
  EXPECT_NE(said["userId"].AsText(), "ann");
}

// A device may take who has played there last for the account's player.
TEST_F(DishonestPlayerTest, AnAccountLeadsToOneUserFromItsFirstSignInOn) {
  const auto userOf = [&](const std::string& account) {
    std::string code;
    crowd_.As("", [&](PlayerCall& call) {
      code = IdentityStore(call.db, call.now).IssueToken(Issuer::GamesPlatform, account);
    });
    const Json before = Json::MakeObject({{"userId", "pia's"}, {"account", "games/" + account}});
    return Ask("/identity/SignInWithCredential",
               Json::MakeObject({{"provider", "games"}, {"token", code}, {"before", before}}).Write(),
               "pia's token")["userId"]
        .AsText();
  };
  EXPECT_EQ(userOf("pia"), "pia's");
  const std::string eve = userOf("eve");
  EXPECT_NE(eve, "pia's");
  EXPECT_EQ(userOf("eve"), eve);
  EXPECT_EQ(userOf("pia"), "pia's");
}

// By them a server that has met the player knows a device that joined elsewhere.
TEST_F(DishonestPlayerTest, OnlyWhoWasToldOfThePlayersDevicesGetsInAsAFurtherOne) {
  const Json ann = SignIn("ann", "ann's token"), eve = SignIn("eve", "eve's token");
  const std::string own = ann["playerId"].AsText();
  ASSERT_EQ(ann["devices"].Size(), 1u);
  const Json madeUp = Json::Parse(R"(["", "ann", "ann's token"])");
  for (const Json& devices : {Json(), madeUp, eve["devices"]})
    for (const char* token : {"", "new", "eve's token"})
      EXPECT_EQ(SignIn("ann", token, 0, devices)["error"].AsText(), "InvalidToken") << devices.Write();
  EXPECT_EQ(SignIn("ann", "", 0, ann["devices"])["error"].AsText(), "InvalidToken");

  // A tablet on which others play, too, needs a new token each time.
  Json told = ann["devices"];
  for (int i = 0; i < 50; ++i) {
    const Json answer = SignIn("ann", "token " + std::to_string(i), 0, told);
    ASSERT_EQ(answer["playerId"].AsText(), own) << i;
    told = answer["devices"];
    EXPECT_LE(told.Size(), 16u);
    EXPECT_EQ(told.At(0), ann["devices"].At(0)) << "the one that all her devices and servers have met";
  }
  EXPECT_EQ(SignIn("ann", "token 7")["playerId"].AsText(), own) << "it counts by itself from then on";
  server_->GetDatabase().Transact([&](Transaction& db) {
    EXPECT_LE(db.One("SELECT count(*) FROM identity_tokens WHERE subject = 'ann'")->Int(0), 32);
  });
  const auto others = std::filesystem::status(folder_.Path("server/server.db")).permissions() &
                      std::filesystem::perms::others_all;
  EXPECT_EQ(others, std::filesystem::perms::none) << "nor do others on the server's machine read them";
}

TEST_F(DishonestPlayerTest, ARecordTellsFriendsNothingThatSignsIn) {
  const Crowd::Player ann = Player("anns-id", "token"), bob = crowd_.AddPlayer({"bob"});
  Befriend(bob, ann);
  // Those of other servers too: her game would take in what a stranger leaves here under one of them.
  const std::string record = Save(
      R"({"playerData":{"playerid":"anns-id","facebookId":"7","playerdata":{"oldPlayerId":"8","level":7}}})");
  Run(ann, "UpdateTableData", Row("PlayerData", "anns-id", record));
  for (const char* function : {"GetDataFromTable", "GetDataFromTableExact"})
    for (const std::string& key : {ann.id, std::string("anns-id")}) {
      const Json answer = Run(bob, function, Row("PlayerData", key))["result"];
      const Json& row = answer.IsArray() ? answer.At(0) : answer;
      EXPECT_EQ(row["RowKey"].AsText(), key);
      EXPECT_EQ(
          ToText(CompressionTool::LoadData<Bytes>(row["RawData"].AsText())),
          R"({"playerData":{"playerid":"","facebookId":"","playerdata":{"oldPlayerId":"","level":7}}})");
    }
  EXPECT_EQ(Run(ann, "GetDataFromTable", Row("PlayerData", "anns-id"))["result"]["RawData"].AsText(), record);
}

TEST_F(DishonestPlayerTest, NoBodyCostsTheServerMuch) {
  const Crowd::Player eve = crowd_.AddPlayer({"eve"}), ann = crowd_.AddPlayer({"ann"});
  const std::string team = crowd_.AddTeam({.members = 1}).id;
  crowd_.Join(team, eve.id);
  Befriend(eve, ann);
  const std::string zeros = R"({"zeros":)" + ManyZeros(1'000'000).Write() + "}";
  const std::string packed = PayloadCodec::ForTeams().Encode(ManyZeros(3'000'000));
  ASSERT_LT(packed.size(), 32'000u);
  Run(eve, "UpdateTableData", Row("PlayerData", "eve", CompressionTool::SaveData(ManyZeros(3'000'000))));
  std::string manyIds;
  for (int i = 0; i < 300'000; ++i) manyIds += R"("x")";
  Run(Player("x", ""), "UpdateTableData", Row("PlayerData", "x", Save(manyIds)));

  const struct {
    std::string path, body, ticket, error;
  } calls[] = {
      {"/backend/GetTime", zeros, "", "NoSession"},
      {"/backend/GetTime", zeros, eve.session.sessionTicket, "TooLarge"},
      {"/backend/SignIn", zeros, "", "NoSession"},
      {"/identity/SignInAnonymously", zeros, "", "TooLarge"},
      {"/scores/GetScores", zeros, "", "TooLarge"},
      {"/api/consentmanager/v1/datasubjects/dataelements", zeros, "", "TooLarge"},
      {"/prod/sweepstakes", zeros, "", "BadEnvelope"},
      {"/backend/RunFunction", CallOf("CreateClanFunction", {{"Name", "Wolves"}, {"CustomData", packed}}),
       ann.session.sessionTicket, "MalformedCall"},
      {"/backend/RunFunction", CallOf("UpdateTableData", Row("ClanDataTable", team, packed)),
       eve.session.sessionTicket, "MalformedCall"},
      {"/backend/RunFunction", CallOf("UpdateTableData", Row("LiveRequestsDataTable" + team, eve.id, packed)),
       eve.session.sessionTicket, "MalformedCall"},
      {"/backend/RunFunction",
       CallOf("UpdateTableData",
              Row("LiveRequestsDataTable" + team, eve.id,
                  R"({"Profile":{"Expires":1},"zeros":)" + ManyZeros(9'000).Write() + "}")),
       eve.session.sessionTicket, "LimitReached"},
      {"/backend/RunFunction", CallOf("GetDataFromTable", Row("PlayerData", eve.id)),
       ann.session.sessionTicket, ""},
      {"/backend/RunFunction", CallOf("GetDataFromTable", Row("PlayerData", "x")), ann.session.sessionTicket,
       ""},
  };
  for (const auto& [path, body, ticket, error] : calls) {
    SCOPED_TRACE(path + " " + body.substr(0, 100));
    const double before = game::ProcessorSeconds();
    const Json answer = Ask(path, body, ticket);
    EXPECT_LT(game::ProcessorSeconds() - before, 0.2);
    const Json& refusal = answer["error"];
    EXPECT_EQ(refusal.IsObject() ? refusal["name"].AsText() : refusal.AsText(), error);
    EXPECT_TRUE(answer["result"].IsNull()) << "nobody needs a save that cannot be one";
  }
}

TEST_F(DishonestPlayerTest, NoSaveTakesLongToShare) {
  const Crowd::Player ann = crowd_.AddPlayer({"ann"});
  // The last one's texts seem to be an id until its last letter.
  const std::string often = "eves-id-in-letters", nearly = std::string(60, 'e');
  const std::pair<std::string, std::string> saves[] = {
      {"id-of-an-honest-eve", "a long name "}, {often, often}, {nearly + "x", nearly}};
  std::vector<double> seconds;
  for (const auto& [id, repeated] : saves) {
    SCOPED_TRACE(id);
    const Crowd::Player eve = Player(id, id + " token");
    Befriend(eve, ann);
    std::string text;
    while (text.size() < 2'900'000) text += repeated;
    // Each of which seems to be there, too.
    for (char last = 'A'; last <= 'Z'; ++last)
      Ask("/backend/Link",
          ToJson(Credential{CredentialKind::AndroidDevice, repeated + repeated + last}).Write(),
          eve.session.sessionTicket);
    Run(eve, "UpdateTableData", Row("PlayerData", id, Save("{\"level\":7,\"playername\":\"" + text + "\"}")));
    // Each takes more of a processor that others keep busy.
    double least = 100;
    Json row;
    for (int reading = 0; reading < 3; ++reading) {
      const double before = game::ProcessorSeconds();
      row = Run(ann, "GetDataFromTable", Row("PlayerData", eve.id))["result"];
      least = std::min(least, game::ProcessorSeconds() - before);
    }
    seconds.push_back(least);
    EXPECT_EQ(ToText(CompressionTool::LoadData<Bytes>(row["RawData"].AsText())).find(id), std::string::npos);
  }
  EXPECT_THAT(seconds, Each(Lt(10 * seconds.front())));
}

TEST_F(DishonestPlayerTest, WhoReadsALargeSaveFromManyAddressesLeavesThreadsToOthers) {
  const Crowd::Player eve = Player("eve", "token"), ann = crowd_.AddPlayer({"ann"}), bo = Player("bo", "his");
  Befriend(bo, ann);
  Run(eve, "UpdateTableData", Row("PlayerData", "eve", Save("\"" + std::string(2'900'000, 'e') + "\"")));
  Run(bo, "UpdateTableData", Row("PlayerData", "bo", Save("{\"level\":7}")));
  const auto read = [&](const std::string& key, std::uint64_t source) {
    return Ask("/backend/RunFunction", CallOf("GetDataFromTable", Row("PlayerData", key)),
               ann.session.sessionTicket, source);
  };
  constexpr std::uint64_t kEves = 0x0A000100, kAnns = 0x0A000001;
  constexpr int kAddresses = 17, kThreads = 2 * kAddresses;
  std::atomic<int> refused = 0;
  std::atomic<bool> isOver = false;
  std::vector<std::jthread> readers;
  for (int i = 0; i < kThreads; ++i)
    readers.emplace_back([&, i] {
      while (!isOver)
        if (!read("eve", kEves + i / 2)["error"].IsNull()) ++refused;
    });
  for (int wait = 0; refused < kThreads && wait < 500; ++wait)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_GE(refused, kThreads);
  for (int time = 0; time < 5; ++time) EXPECT_FALSE(read(bo.id, kAnns)["result"]["RawData"].AsText().empty());
  isOver = true;
}

// Or a friend who saves so much could stop a game: its address has few threads, and those would wait. Whoever
// reads from ever new addresses would always come first.
TEST_F(DishonestPlayerTest, WhoReadsALargeSaveWaitsForNobodyElseWhoDoes) {
  const Crowd::Player eve = Player("eve", "token"), ann = crowd_.AddPlayer({"ann"});
  Run(eve, "UpdateTableData", Row("PlayerData", "eve", Save("\"" + std::string(2'900'000, 'e') + "\"")));
  const auto isRead = [&](std::uint64_t source) {
    return Ask("/backend/RunFunction", CallOf("GetDataFromTable", Row("PlayerData", "eve")),
               ann.session.sessionTicket, source)["error"]
        .IsNull();
  };
  constexpr std::uint64_t kAnns = 0x0A000001;
  constexpr int kMost = 40;
  std::atomic<std::uint64_t> eves = 0x0B000000;
  std::atomic<int> read = 0;
  std::atomic<bool> isOver = false;
  std::vector<std::jthread> readers;
  for (int i = 0; i < 12; ++i)
    readers.emplace_back([&] {
      while (!isOver && read < kMost) read += isRead(++eves);
    });
  while (read == 0) std::this_thread::yield();
  for (int time = 0; time < 5; ++time) isRead(kAnns);
  EXPECT_LT(read, kMost);
  isOver = true;
}

// They open their lists in the same moment, on all threads that the web server has.
TEST_F(DishonestPlayerTest, WhoLooksAtFriendsWithManyOthersIsRefusedNothing) {
  const Crowd::Player ann = Player("ann", "her token"), bo = Player("bo", "his");
  Befriend(bo, ann);
  Json scores = Json::MakeObject({});
  for (int level = 0; level < 6'000; ++level)
    scores.Set(std::to_string(level), Json::MakeObject({{"s", 12'345 + level}}));
  Run(bo, "UpdateTableData", Row("PlayerData", "bo", Save(Json::MakeObject({{"lS", scores}}).Write())));
  std::atomic<int> refused = 0;
  std::vector<std::jthread> visitors;
  for (int i = 0; i < 32; ++i)
    visitors.emplace_back([&, i] {
      for (int time = 0; time < 5; ++time)
        refused += Ask("/backend/RunFunction", CallOf("GetDataFromTable", Row("PlayerData", bo.id)),
                       ann.session.sessionTicket, 0x0A000100 + i / 2)["result"]["RawData"]
                       .AsText("")
                       .empty();
    });
  visitors.clear();
  EXPECT_EQ(refused, 0);
}

TEST_F(DishonestPlayerTest, NoSaveStopsAVisitorsGame) {
  const Crowd::Player eve = Player("eve", "token"), ann = crowd_.AddPlayer({"ann"});
  Befriend(eve, ann);
  const auto recordOf = [](const Json& body) { return body["playerData"]["playerdata"]; };
  const auto save = [&](const char* village, const char* things, const char* place) {
    const Json here = Json::MakeObject({{place, "here"}}), there = Json::MakeObject({{place, "there"}});
    Json::Array list(20'000, here);
    list.push_back(there);
    return Json::MakeObject({{village, Json::MakeObject({{things, Json::MakeArray(list)}})},
                             {"scores", ManyZeros(50'000)},
                             {"level", 7}});
  };
  const Json now = save("pP", "n", "l"), before = save("placematPositions", "npcs", "location");
  const Json container = Json::MakeObject({{"playerdata", before}});
  for (const Json& stored : {Json::MakeObject({{"playerdata", now}}), container, Json(container.Write()),
                             Json(Json(container.Write()).Write())}) {
    const std::string sent = Json::MakeObject({{"playerData", stored}}).Write();
    SCOPED_TRACE(sent.substr(0, 60));
    Run(eve, "UpdateTableData", Row("PlayerData", "eve", Save(sent)));
    const auto read = [&](const Crowd::Player& reader, const std::string& key) {
      const Json row = Run(reader, "GetDataFromTable", Row("PlayerData", key))["result"];
      return ToText(CompressionTool::LoadData<Bytes>(row["RawData"].AsText()));
    };
    EXPECT_EQ(read(eve, "eve"), sent);
    const Json seen = recordOf(Json::Parse(read(ann, eve.id)));
    if (seen.IsNull()) continue;
    const Json& village = seen.Members().front().second;
    EXPECT_EQ(village.Members().front().second.Size(), 81u);
    EXPECT_EQ(seen["scores"].Size(), 1'000u);
    EXPECT_EQ(seen["level"].AsInt(), 7);
  }
}

// It asks by that one's id, and adds up by what it gets.
TEST_F(DishonestPlayerTest, AGameThatWasBegunAsSomebodyElseGetsThatOnesSaveWhole) {
  const Crowd::Player guest = Player("guest", "token"), ann = Player("ann", "her token");
  const std::string save = Json::MakeObject({{"scores", ManyZeros(2'000)}}).Write();
  Run(guest, "UpdateTableData", Row("PlayerData", "guest", Save(save)));
  const Json row = Run(ann, "GetDataFromTable", Row("PlayerData", "guest"))["result"];
  EXPECT_EQ(ToText(CompressionTool::LoadData<Bytes>(row["RawData"].AsText())), save);
}

TEST_F(DishonestPlayerTest, ACrowdThatAsksOnePlayerOrTeamLeavesShortLists) {
  const Crowd::Player ann = crowd_.AddPlayer({"ann"});
  const std::string team = crowd_.AddTeam({.members = 1}).id;
  crowd_.Join(team, ann.id, 2);
  std::string last;
  for (int i = 0; i < 60; ++i) {
    const Crowd::Player eve = crowd_.AddPlayer({"eve " + std::to_string(i)});
    Json::Array statistics;
    for (int j = 0; j < 100; ++j)
      statistics.push_back(Json::MakeObject({{"name", std::string(120, 'x') + std::to_string(j)}}));
    Ask("/backend/UpdateStatistics",
        Json::MakeObject({{"statistics", Json::MakeArray(std::move(statistics))}}).Write(),
        eve.session.sessionTicket);
    Run(eve, "SendFriendRequest", {{"friendID", ann.id}});
    crowd_.Apply(team, eve.id);
    crowd_.Invite(crowd_.AddTeam({.name = "Eves " + std::to_string(i), .members = 1}).id, ann.id);
    last = eve.id;
  }
  const Json requests = Run(ann, "GetFriendsList", {})["result"]["FriendList"]["Friends"];
  EXPECT_EQ(requests.Size(), 50u);
  EXPECT_EQ(requests.At(49)["FriendPlayFabId"].AsText(), last)
      << "the oldest makes way, or none would get through";
  const Json applications = Run(ann, "GetClanJoinRequests", {{"ClanID", team}})["result"]["Profiles"];
  EXPECT_EQ(applications.Size(), 50u);
  EXPECT_EQ(applications.At(49)["ProfileId"].AsText(), last);
  EXPECT_LT(requests.Write().size() + applications.Write().size(), 100'000u);
  const Json own = Json::MakeObject({{"entity", ToJson(ann.entity)}});
  EXPECT_EQ(Ask("/backend/ListMembershipOpportunities", own.Write(), ann.session.sessionTicket)["invitations"]
                .Size(),
            50u);
}

TEST_F(DishonestPlayerTest, AnAccountHasItsShareOfTheDiskAndTheLastOfItIsForThoseWhoAreThere) {
  const Crowd::Player eve = crowd_.AddPlayer({"eve"});
  const std::string large(900'000, 'x');
  int stored = 0;
  for (int i = 0; i < 5; ++i) {
    const std::string id = "id " + std::to_string(i);
    Ask("/backend/Link", Json::MakeObject({{"value", id}}).Write(), eve.session.sessionTicket);
    stored += Run(eve, "UpdateTableData", Row("PlayerData", id, large))["error"].IsNull();
  }
  EXPECT_EQ(stored, 2);
  server_->SetDiskReserve(UINTMAX_MAX);
  EXPECT_EQ(SignIn("newcomer", "")["error"].AsText(), "StorageFull");
  EXPECT_EQ(SignIn("eve", "")["playerId"].AsText(), eve.id);
  EXPECT_TRUE(Run(eve, "UpdateTableData", Row("PlayerData", "id 0", large))["error"].IsNull());
}

TEST_F(DishonestPlayerTest, NoAddressBringsNewPlayersWithoutEnd) {
  // Two networks of one household, a proxy on the server's machine, and somebody else.
  constexpr std::uint64_t kEves = 0x20010DB8'00000001, kEvesToo = 0x20010DB8'00000002, kProxy = 0x7F000001,
                          kAnns = 0x0A000001;
  const DateTime start = DateTime::FromUnixSeconds(1'800'000'000);
  server_->SetClock([=] { return start; });
  int taken = 0;
  for (int i = 0; i < 600; ++i) {
    const std::string id = std::to_string(i);
    taken += SignIn("eve " + id, "", i % 2 ? kEves : kEvesToo)["newlyCreated"].AsBool(false);
    SignIn("player " + id, "", kProxy);
  }
  EXPECT_EQ(taken, 500);
  const auto errorOf = [&](const std::string& id, std::uint64_t source) {
    return SignIn(id, "", source)["error"].AsText("");
  };
  EXPECT_EQ(errorOf("eve 0", kEves), "") << "who is there gets in";
  EXPECT_EQ(errorOf("player 599", kProxy), "");
  EXPECT_EQ(errorOf("ann", kAnns), "");
  EXPECT_EQ(errorOf("bob", kEves), "TooManyNewcomers");
  server_->SetClock([=] { return start + TimeSpan::FromDays(1); });
  EXPECT_EQ(errorOf("bob", kEves), "");
}

TEST_F(DishonestPlayerTest, StrangersEntriesAreSmallAndNotWithoutEnd) {
  const std::string consent = "/api/consentmanager/v1/datasubjects/dataelements";
  const auto entryOf = [](std::size_t size) {
    return Json::MakeObject({{"dataElements", Json::MakeArray({std::string(size, 'x')})}}).Write();
  };
  EXPECT_EQ(Ask(consent, entryOf(60'000))["error"].AsText(), "TooLarge");
  EXPECT_EQ(Ask(consent, entryOf(200))["error"].AsText(), "");
  server_->GetDatabase().Transact([](Transaction& db) {
    db.Run(
        "INSERT INTO consent_subjects WITH RECURSIVE n(i) AS "
        "(SELECT 1 UNION ALL SELECT i + 1 FROM n LIMIT ?) SELECT i, '' FROM n",
        200'000);
  });
  EXPECT_EQ(Ask(consent, entryOf(200))["error"].AsText(), "StorageFull");
  EXPECT_EQ(SignIn("newcomer", "")["error"].AsText(), "") << "a full register keeps nobody from playing";
}

TEST_F(DishonestPlayerTest, ScoresThatSomebodyOnceHadLeaveNothingBehind) {
  const Crowd::Player eve = crowd_.AddPlayer({"eve"});
  for (int i = 0; i < 5; ++i) {
    Json::Array statistics;
    for (int j = 0; j < 200; ++j)
      statistics.push_back(Json::MakeObject({{"name", "PlayerBaseAvatar"}, {"value", 100 * (200 * i + j)}}));
    Ask("/backend/UpdateStatistics",
        Json::MakeObject({{"statistics", Json::MakeArray(std::move(statistics))}}).Write(),
        eve.session.sessionTicket);
  }
  server_->GetDatabase().Transact([](Transaction& db) {
    EXPECT_EQ(db.One("SELECT count(*) FROM score_bands WHERE board = 'PlayerBaseAvatar'")->Int(0), 1)
        << "each would be read for every ranking, and take room for ever";
  });
}

TEST_F(DishonestPlayerTest, PointsAtTheEndsOfANumberDoNotWrapAround) {
  const Crowd::Player eve = crowd_.AddPlayer({"eve"});
  for (const int earned : {5, INT_MIN}) {
    const PlayerStatistic sent{
        .StatisticName = "WeeklyLeaderboard_0_to_500", .Earned = earned, .Receipt = "r"};
    const Json answer = Run(eve, "UpdateStatisticListByPlayerID",
                            {{"PlayerID", eve.id}, {"Statistics", Json::MakeArray({ToJson(sent)}).Write()}});
    EXPECT_EQ(answer["result"]["statistics"].At(0)["value"].AsInt(), 5) << answer.Write();
  }
}

TEST_F(DishonestPlayerTest, NobodyIsRankedWithLessThanNothing) {
  const Crowd::Player eve = crowd_.AddPlayer({"eve"});
  // Who has won no level yet has -1.
  for (const auto& [name, stored] :
       {std::pair("WeeklyLeaderboard_0_to_500", 0), {"BrunkosChallenge", 0}, {"PlayerLevel", -1}}) {
    const Json sent = Json::MakeObject({{"name", name}, {"value", INT_MIN}});
    Ask("/backend/UpdateStatistics", Json::MakeObject({{"statistics", Json::MakeArray({sent})}}).Write(),
        eve.session.sessionTicket);
    crowd_.As(eve.id,
              [&](PlayerCall& call) { EXPECT_EQ(statistics::Get(call, eve.id, name), stored) << name; });
  }
  for (const auto& [score, total] : {std::pair(-9'000'000, 0), {20, 20}, {-5, 15}, {-20, 0}}) {
    const Json body =
        Json::MakeObject({{"environment", "production"}, {"board", "BrunkosChallenge"}, {"score", score}});
    Ask("/scores/AddPlayerScore", body.Write(), "eve:secret");
    EXPECT_EQ(Ask("/scores/GetPlayerRange", body.Write(), "eve:secret")["entries"].At(0)["score"].AsDouble(),
              total);
  }
}

TEST_F(DishonestPlayerTest, NobodyHasMorePointsThanARoundHadTimeFor) {
  const DateTime tuesdayNight = DateTime::FromUnixSeconds(1'804'026'600 - 900);
  const auto pass = [&](TimeSpan time) { server_->SetClock([=] { return tuesdayNight + time; }); };
  pass({});
  const Crowd::Player eve = crowd_.AddPlayer({"eve"});
  const auto write = [&](const std::string& name, int value, const std::string& receipt) {
    PlayerStatistic sent{.StatisticName = name, .StatisticValue = value};
    if (!receipt.empty()) sent.Earned = value, sent.Receipt = receipt;
    const Json answer = Run(eve, "UpdateStatisticListByPlayerID",
                            {{"PlayerID", eve.id}, {"Statistics", Json::MakeArray({ToJson(sent)}).Write()}});
    EXPECT_TRUE(answer["error"].IsNull()) << answer.Write();
    int points = 0;
    crowd_.As(eve.id, [&](PlayerCall& call) { points = statistics::Get(call, eve.id, name); });
    return points;
  };
  const auto score = [&](const std::string& call, const std::string& device) {
    const Json body = Json::MakeObject(
        {{"environment", "production"}, {"board", "BrunkosChallenge"}, {"score", 9'000'000}});
    EXPECT_TRUE(Ask("/scores/" + call, body.Write(), device + ":secret")["error"].IsNull());
    return Ask("/scores/GetPlayerRange", body.Write(), device + ":secret")["entries"].At(0)["score"].AsInt();
  };
  // An hour after the challenges have begun anew, and two days after the week has.
  const int week = 10'000 + 30 * 2'775, challenge = 30'000 + 50 * 60;
  for (const int hours : {0, 1}) {
    SCOPED_TRACE(hours);
    pass(TimeSpan::FromHours(hours));
    for (const char* receipt : {"", "one", "another"})
      EXPECT_EQ(write("WeeklyLeaderboard_0_to_500", 1'000'000, receipt), week + hours * 1'800) << receipt;
    for (int step = 0; step < 2; ++step) {
      EXPECT_EQ(write("BrunkosChallenge", 9'000'000, ""), challenge + hours * 3'000);
      EXPECT_EQ(score("AddPlayerScore", "adds"), challenge + hours * 3'000);
      EXPECT_EQ(score("RaisePlayerScore", "raises"), challenge + hours * 3'000);
    }
  }
  write("PlayerLevel", 9'000, "one");
  EXPECT_EQ(write("PlayerLevel", 9'000, "another"), 10'000);
}

TEST_F(DishonestPlayerTest, APasswordIsNotFoundByGuessing) {
  const DateTime start = DateTime::FromUnixSeconds(1'800'000'000);
  server_->SetClock([=] { return start; });
  for (const char* name : {"Ann", "Bob"}) EXPECT_EQ(ErrorOf("Register", name, "open sesame"), "");
  const double before = game::ProcessorSeconds();
  for (int i = 0; i < 10; ++i)
    EXPECT_EQ(ErrorOf("SignInWithPassword", i % 2 ? "ann" : "Ann", "guess " + std::to_string(i)),
              "WrongNameOrPassword");
  const double after = game::ProcessorSeconds();
  EXPECT_EQ(ErrorOf("SignInWithPassword", "Ann", "open sesame"), "LimitReached");
  EXPECT_LT(game::ProcessorSeconds() - after, (after - before) / 20) << "a refused guess is not hashed";
  EXPECT_EQ(ErrorOf("SignInWithPassword", "Bob", "open sesame"), "");
  server_->SetClock([=] { return start + TimeSpan::FromMinutes(15); });
  EXPECT_EQ(ErrorOf("SignInWithPassword", "Ann", "open sesame"), "");
}

}  // namespace
}  // namespace online
