/*
 * Plays one hostile client against a server that lives inside the test process. Requests go
 * straight to the server's Answer, without a network, and most of the tests judge the JSON that
 * comes back, though a few look at the database, the stored statistics or the file's permissions.
 * Players come either from a real sign-in, where the test picks the id and the identity token, or
 * from the crowd helper. The limits tested concern who may sign in, what others see of a save, and
 * how far a number can be pushed.
 */
#include <climits>
#include <filesystem>

#include "engine/device/Settings.h"
#include "online/backend/BoardCalls.h"
#include "online/codec/PayloadCodec.h"
#include "online/identity/IdentityStore.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "support/Crowd.h"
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
  // The body is parsed whatever the status is, so a refusal is read from the answer's "error" like
  // any other field. Without a ticket the header is still sent, as "Bearer " with nothing behind
  // it.
  Json Ask(const std::string& path, const std::string& body, const std::string& ticket = {}) {
    return Json::Parse(server_
                           ->Answer({.method = "POST",
                                     .path = path,
                                     .headers =
                                         {
                                             {"Authorization", "Bearer " + ticket},
                                         },
                                     .body = body})
                           .body);
  }

  // The function's answer.
  Json Run(const Crowd::Player& caller, const std::string& function, Json::Object parameter) {
    // The parameter travels as a JSON object beside the function's name, and the caller is known
    // to the server only by the session ticket.
    return Ask("/backend/RunFunction", CallOf(function, std::move(parameter)), caller.session.sessionTicket);
  }
  static std::string CallOf(const std::string& function, Json::Object parameter) {
    return Json::MakeObject({{"name", function}, {"parameter", Json::MakeObject(std::move(parameter))}})
        .Write();
  }
  static Json::Object Row(const std::string& table, const std::string& key, const std::string& data = {}) {
    return {{"tableID", table}, {"rowKey", key}, {"rawData", data}};
  }

  // Returns the raw answer rather than a player, so that a test can read the refusal. As
  // createAccount is true, an id that is new to the server is no error in itself.
  Json SignIn(const std::string& id, const std::string& identityToken) {
    return Ask("/backend/SignIn",
               Json::MakeObject(
                   {{"titleId", Settings::Get("BACKEND_TITLE_ID")},
                    {"createAccount", true},
                    {"credential", Json::MakeObject({{"value", id}, {"identityToken", identityToken}})}})
                   .Write());
  }
  // The id in the result is the one the server gave, which differs from the id that was passed in.
  // Tests use both as a row's key: "anns-id" when ann names herself, ann.id when bob asks for her.
  Crowd::Player Player(const std::string& id, const std::string& identityToken) {
    const Json answer = SignIn(id, identityToken);
    return {.id = answer["playerId"].AsText(), .session = FromJson<SessionContext>(answer["context"])};
  }

  // Takes both steps, as a request alone makes no friendship. Afterwards asked lets asker see the
  // shortened record.
  void Befriend(const Crowd::Player& asker, const Crowd::Player& asked) {
    Run(asker, "SendFriendRequest", {{"friendID", asked.id}});
    Run(asked, "AcceptFriend", {{"friendID", asker.id}});
  }

  // As the game protects its record.
  static std::string Save(const std::string& body) {
    return CompressionTool::SaveData(Bytes(body.begin(), body.end()));
  }

  static Json ManyZeros(int count) { return Json::MakeArray(Json::Array(count, 0)); }

  // Members are built in this order and destroyed in reverse: the server needs the folder, and the
  // crowd holds on to the server. Changing the order would let one use another that does not exist
  // yet.
  TestFolder folder_;
  std::optional<Server> server_{std::in_place, ServerOptions{.folder = folder_.Path("server")}};
  Crowd crowd_{*server_};
};

TEST_F(DishonestPlayerTest, AnIdThatAFriendHasSeenOpensNoAccount) {
  // Who has played alone has an id that another server issued.
  const std::string own = SignIn("ann", "ann's token")["playerId"].AsText();
  // The first sign-in bound "ann" to "ann's token". From then on the id alone is not enough, nor
  // is it with an empty token.
  for (const char* token : {"", "made up", "another's token"})
    EXPECT_EQ(SignIn("ann", token)["error"].AsText(), "InvalidToken") << token;
  EXPECT_EQ(SignIn("ann", "ann's token")["playerId"].AsText(), own);
  EXPECT_EQ(SignIn("bob", "ann's token")["error"].AsText(), "InvalidToken") << "it stands for another";
  // Keeps only the permission bits for others, so bits for the owner and the group do not affect
  // the comparison.
  const auto others = std::filesystem::status(folder_.Path("server/server.db")).permissions() &
                      std::filesystem::perms::others_all;
  EXPECT_EQ(others, std::filesystem::perms::none) << "nobody else on the server's machine reads the tokens";
}

TEST_F(DishonestPlayerTest, AnAccountLeadsToOneUserFromItsFirstSignInOn) {
  std::string token;
  // Issues a code for the account directly in the store, then exchanges it through the public
  // call. The token of the previous sign-in goes along as the ticket; it is empty the first time.
  const auto userOf = [&](const std::string& account) {
    std::string code;
    crowd_.As("", [&](PlayerCall& call) {
      code = IdentityStore(call.db, call.now).IssueToken(Issuer::GamesPlatform, account);
    });
    const Json answer = Ask("/identity/SignInWithCredential",
                            Json::MakeObject({{"provider", "games"}, {"token", code}}).Write(), token);
    // Kept for the next call, so that eve's first sign-in arrives with pia's token. If the server
    // went by that token instead of the account, both would end up as the same user.
    token = answer["token"].AsText();
    return answer["userId"].AsText();
  };
  // On one phone, which brings the token of who has played there last.
  const std::string pia = userOf("pia"), eve = userOf("eve");
  EXPECT_NE(pia, eve);
  EXPECT_EQ(userOf("eve"), eve);
  EXPECT_EQ(userOf("pia"), pia);
}

TEST_F(DishonestPlayerTest, FriendsSeeOfARecordWhatAVillageShowsAndNothingThatSignsIn) {
  // Ann signs in by the call because the test needs her own id, "anns-id", in the record and as
  // the row's key.
  const Crowd::Player ann = Player("anns-id", "token"), bob = crowd_.AddPlayer({"bob"});
  Befriend(bob, ann);
  // Of these fields only cCLId may reach a friend. Both ids and the hearts have to be gone from
  // what bob reads below.
  const std::string record = Save(
      R"({"playerData":{"playerid":"anns-id","playerdata":{"oldPlayerId":"8","hearts":5,"cCLId":"gym"}}})");
  Run(ann, "UpdateTableData", Row("PlayerData", "anns-id", record));
  for (const char* function : {"GetDataFromTable", "GetDataFromTableExact"}) {
    const Json answer = Run(bob, function, Row("PlayerData", ann.id))["result"];
    // The answer may be one row or a list of rows, so the first of a list is taken and both
    // functions pass the same checks.
    const Json& row = answer.IsArray() ? answer.At(0) : answer;
    EXPECT_EQ(row["RowKey"].AsText(), ann.id);
    EXPECT_EQ(ToText(CompressionTool::LoadData<Bytes>(row["RawData"].AsText())),
              R"({"playerData":{"playerdata":{"cCLId":"gym"}}})");
  }
  // The owner gets the stored text back unchanged, character for character, so the shortening
  // happens on reading for others and not on saving.
  EXPECT_EQ(Run(ann, "GetDataFromTable", Row("PlayerData", "anns-id"))["result"]["RawData"].AsText(), record);
}

TEST_F(DishonestPlayerTest, NoSaveStopsAVisitorsGame) {
  const Crowd::Player eve = Player("eve", "token"), ann = crowd_.AddPlayer({"ann"});
  Befriend(eve, ann);
  // Each array holds the outer key, the key of the list within it and the key inside each entry.
  // The server has to shorten the list under both sets of names.
  for (const auto& [village, things, place] :
       {std::array{"pP", "n", "l"}, {"placematPositions", "npcs", "location"}}) {
    SCOPED_TRACE(village);
    // Makes 20,001 entries, 20,000 alike and one that differs. Ann receives 81 of them, so the
    // size of eve's save does not decide how much a visitor's game has to load.
    Json::Array list(20'000, Json::MakeObject({{place, "here"}}));
    list.push_back(Json::MakeObject({{place, "there"}}));
    const Json record =
        Json::MakeObject({{village, Json::MakeObject({{things, Json::MakeArray(std::move(list))}})}});
    const Json container = Json::MakeObject({{"playerdata", record}});
    Run(eve, "UpdateTableData",
        Row("PlayerData", "eve", Save(Json::MakeObject({{"playerData", container}}).Write())));
    const Json row = Run(ann, "GetDataFromTable", Row("PlayerData", eve.id))["result"];
    const Json seen = Json::Parse(ToText(CompressionTool::LoadData<Bytes>(row["RawData"].AsText())));
    EXPECT_EQ(seen["playerData"]["playerdata"][village][things].Size(), 81u);
  }
}

// It asks by that one's id, and adds up by what it gets.
TEST_F(DishonestPlayerTest, AGameThatWasBegunAsSomebodyElseGetsThatOnesSaveWhole) {
  // The two are not friends and Ann asks with the sign-in id "guest", not with the server's id for
  // that player. The 2,000 zeros would show any shortening.
  const Crowd::Player guest = Player("guest", "token"), ann = Player("ann", "her token");
  const std::string save = Json::MakeObject({{"scores", ManyZeros(2'000)}}).Write();
  Run(guest, "UpdateTableData", Row("PlayerData", "guest", Save(save)));
  const Json row = Run(ann, "GetDataFromTable", Row("PlayerData", "guest"))["result"];
  EXPECT_EQ(ToText(CompressionTool::LoadData<Bytes>(row["RawData"].AsText())), save);
}

TEST_F(DishonestPlayerTest, ScoresThatSomebodyOnceHadLeaveNothingBehind) {
  const Crowd::Player eve = crowd_.AddPlayer({"eve"});
  // Sends 1,000 different scores in five calls of 200, from 0 up to 100 * (200 * 4 + 199) =
  // 99,900. Each one replaces the score before it.
  for (int i = 0; i < 5; ++i) {
    Json::Array statistics;
    for (int j = 0; j < 200; ++j)
      statistics.push_back(Json::MakeObject({{"name", "PlayerBaseAvatar"}, {"value", 100 * (200 * i + j)}}));
    Ask("/backend/UpdateStatistics",
        Json::MakeObject({{"statistics", Json::MakeArray(std::move(statistics))}}).Write(),
        eve.session.sessionTicket);
  }
  server_->GetDatabase().Transact([](Transaction& db) {
    // A count yields a row even for an empty table, so the result can be dereferenced. One row may
    // remain, that of the last score.
    EXPECT_EQ(db.One("SELECT count(*) FROM score_bands WHERE board = 'PlayerBaseAvatar'")->Int(0), 1)
        << "each would be read for every ranking, and take room for ever";
  });
}

TEST_F(DishonestPlayerTest, PointsAtTheEndsOfANumberDoNotWrapAround) {
  const Crowd::Player eve = crowd_.AddPlayer({"eve"});
  // INT_MIN has no positive counterpart in an int, so arithmetic that negates it would overflow.
  // The value has to be 5 after the first round and still 5 after the second, which carries the
  // same receipt.
  for (const int earned : {5, INT_MIN}) {
    const PlayerStatistic sent{
        .StatisticName = "WeeklyLeaderboard_0_to_500", .Earned = earned, .Receipt = "r"};
    // Statistics is a text that itself contains JSON, hence the Write() inside the parameter.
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
  // Scores add up over the rounds and stop at zero: -9,000,000 gives 0, then 20 gives 20, -5 gives
  // 15, and -20 gives 0 instead of -5.
  for (const auto& [score, total] : {std::pair(-9'000'000, 0), {20, 20}, {-5, 15}, {-20, 0}}) {
    const Json body =
        Json::MakeObject({{"environment", "production"}, {"board", "BrunkosChallenge"}, {"score", score}});
    // These calls get "eve:secret" in place of a session ticket. It must stay the same in all
    // rounds, as the totals build on one another.
    Ask("/scores/AddPlayerScore", body.Write(), "eve:secret");
    EXPECT_EQ(Ask("/scores/GetPlayerRange", body.Write(), "eve:secret")["entries"].At(0)["score"].AsDouble(),
              total);
  }
}

}  // namespace
}  // namespace online
