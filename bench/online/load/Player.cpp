/*
 * Plays the part of one game client: it writes the HTTP requests of a start, a village visit and
 * then level after level. Player::Next walks through numbered steps and CallAt turns each into a
 * request, while Client::OnAnswer picks the ids and the ticket out of the sign-in answers for
 * later requests. The steps before sign-in must therefore keep their order.
 */
#include "Player.h"

#include "engine/base/Fields.h"
#include "engine/data/Crypto.h"
#include "engine/data/Format.h"
#include "engine/device/Settings.h"
#include "online/backend/BackendCalls.h"
#include "online/backend/BoardCalls.h"

namespace load {
namespace {

using engine::Json;
using engine::ToJson;
using namespace online;

// Seconds in the village or a level, on average. Those of life are longer.
constexpr double kScene = 20;
// Steps 0 to 15 are the title and 16 to 21 the village; from 22 on, each four make a level. The
// cases in CallAt and the pauses in Next both rest on these counts.
constexpr int kTitleCalls = 16, kVillageCalls = 6, kLevelCalls = 4;

// Base64 writes 3 bytes as 4 characters, so a size of 2000 takes 1500 random bytes.
std::string RecordOf(std::size_t size) {
  return engine::ToBase64(engine::RandomBytes(size * 3 / 4));
}

}  // namespace

void Client::OnAnswer(const std::string& body) {
  // Once there is a ticket, later answers are passed over, which spares parsing big pages. The cut
  // word finds both "token" and "Token".
  if (!ticket_.empty() || !body.starts_with('{') || body.find("oken") == body.npos) return;
  const Json answer = Json::Parse(body);
  // The anonymous sign-in's answer has these at the top and the backend's has the context, so this
  // runs for both: the first leaves the ticket empty, and the second fills it.
  if (answer["userId"].IsText()) {
    userId_ = answer["userId"].AsText();
    identityToken_ = answer["token"].AsText();
  }
  ticket_ = answer["context"]["sessionTicket"].AsText("");
  playerId_ = answer["context"]["playerId"].AsText("");
}

Caller::Call Client::Get(const std::string& path) const {
  return {.request = "GET " + path + " HTTP/1.1\r\nHost: valley\r\nAccept: */*\r\n\r\n"};
}

Caller::Call Client::Post(const std::string& path, const Json& body) const {
  // Until the ticket is known the header is left out altogether, as for both sign-ins.
  const std::string text = body.Write(),
                    session = ticket_.empty() ? "" : "Authorization: Bearer " + ticket_ + "\r\n";
  return {.request = engine::Format("POST {0} HTTP/1.1\r\nHost: valley\r\nAccept: */*\r\nContent-Type: "
                                    "application/json\r\n{1}Content-Length: {2}\r\n\r\n",
                                    path, session, text.size()) +
                     text};
}

Caller::Call Client::Function(const std::string& name, Json parameter) const {
  return Post("/backend/RunFunction", ToJson(FunctionRequest{name, std::move(parameter)}));
}

Caller::Call Client::SignInAnonymously() const {
  return Post("/identity/SignInAnonymously", Json::MakeObject({}));
}

Caller::Call Client::SignIn() const {
  return Post(
      "/backend/SignIn",
      ToJson(SignInRequest{
          .credential = {.value = userId_, .identityToken = identityToken_},
          .createAccount = true,
          .extras = {.accountInfo = true, .userData = true, .statistics = true, .profile = {{true, true}}},
          .titleId = engine::Settings::Get("BACKEND_TITLE_ID")}));
}

Caller::Call Client::Save(const std::string& record) const {
  return Function(
      "UpdateTableData",
      Json::MakeObject(
          {{"tableID", "PlayerData"}, {"rowKey", userId_}, {"partitionKey", ""}, {"rawData", record}}));
}

Caller::Call Player::Next() {
  Call call = CallAt(step_++);
  // The first call waits for the start time given to the constructor. Others go out at once,
  // unless the call before them set a pause.
  call.pause = std::exchange(pause_, 0);
  // By now step_ counts the calls handed out, so the pause set below belongs to the next one:
  // before step 16, and before 22, 26 and so on. It lasts from 10 to just under 30 seconds; a
  // random byte of 64 gives 20 * 0.75 = 15.
  const int level = step_ - kTitleCalls - kVillageCalls;
  if (step_ == kTitleCalls || (level >= 0 && level % kLevelCalls == 0))
    pause_ = kScene * (0.5 + static_cast<double>(engine::RandomBytes(1)[0]) / 256);
  return call;
}

Caller::Call Player::CallAt(int step) const {
  auto ownRecord = [&] {
    return Function("GetDataFromTable", Json::MakeObject({{"tableID", "PlayerData"},
                                                          {"nTop", 1},
                                                          {"partitionKey", ""},
                                                          {"rowKey", userId_},
                                                          {"ExactCoincidence", true}}));
  };
  auto statistics = [&](const char* name, int value) {
    Json list = Json::MakeArray();
    // Sent as text inside the parameter, so the list is JSON within JSON.
    list.Add(Json::MakeObject({{"StatisticName", name}, {"StatisticValue", value}}));
    return Function("UpdateStatisticListByPlayerID",
                    Json::MakeObject({{"PlayerID", playerId_}, {"Statistics", list.Write()}}));
  };
  // Only the second call of a level uses it: step 23 reports 6, step 27 reports 7, and so on, one
  // more each time.
  const int level = 1 + step / kLevelCalls;
  switch (step) {
    // The title.
    case 0:
      return Get("/Production/TOC.json");
    case 1: {
      Call call = Get("/?nocache=" + std::to_string(step));
      // With the usual 200, each player would add a refusal here and the whole run would fail.
      call.expected = 404;
      return call;
    }
    case 2:
      return Get("/prod/getconsenttranslations?lastUpdate=1&lang=ENGLISH");
    case 3:
      // Has to come before SignIn, which sends the user id and token from this answer.
      return SignInAnonymously();
    case 4:
      return SignIn();
    case 5:
      return Post("/backend/GetTitleData", ToJson(KeyList{}));
    case 6:
      return Get("/RemoteConfig/production.json");
    case 7:
      return Function("GetFriendsList", Json::MakeObject({}));
    case 8:
      return Post("/backend/UpdateDisplayName", ToJson(DisplayName{"PluckyRobin69"}));
    case 9:
      return ownRecord();
    case 10:
      return statistics("PlayerLevel", 1);
    case 11:
      return Save(RecordOf(2000));
    case 12:
      return Get("/Production/IAPSKUs.json?alt=media");
    case 13:
      return Get("/Production/LocationConfigDatabase.json?alt=media");
    case 14:
      return Get("/Production/RewardDatabaseV3.json?alt=media");
    case 15:
      return Get("/Production/QuestDatabaseV2.json?alt=media");
    // The village.
    case 16:
      return Function("GetInboxMessages", Json::MakeObject({{"device", userId_}}));
    case 17:
      return ownRecord();
    case 18:
      return statistics("ClanFrameIndex", 11);
    case 19:
      return Save(RecordOf(3500));
    case 20:
      return Post(
          "/backend/GetLeaderboard",
          ToJson(LeaderboardRequest{.statistic = "PlayerLevel", .count = 100, .profile = {{true, true}}}));
    case 21:
      return Post(
          "/backend/GetFriendLeaderboard",
          ToJson(LeaderboardRequest{.statistic = "PlayerLevel", .count = 100, .profile = {{true, true}}}));
  }
  // A level, and the save after it.
  switch ((step - kTitleCalls - kVillageCalls) % kLevelCalls) {
    case 0:
      return ownRecord();
    case 1:
      return statistics("PlayerLevel", level);
    case 2:
      return Post(
          "/backend/GetLeaderboardAroundPlayer",
          ToJson(AroundPlayerRequest{.statistic = "PlayerLevel", .count = 10, .profile = {{true, true}}}));
    default:
      // Remainder 3, as at step 25; Next sets the pause that follows it.
      return Save(RecordOf(5000));
  }
}

}  // namespace load
