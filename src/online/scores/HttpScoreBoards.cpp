/*
 * Turns each leaderboard call into a request to the scores service and its JSON answer into a
 * record. The public methods go through Ask, which fetches the account, sends the call and, if the
 * back-end session has ended, has it renewed and sends once more. Failures that Ask or Read finds
 * are thrown as a GameServicesError, so callers see one type of exception.
 */
#include "online/scores/HttpScoreBoards.h"

#include "engine/base/Fields.h"
#include "online/GameServices.h"
#include "online/ServiceCall.h"
#include "online/backend/client/Backend.h"

namespace online {
namespace {

using engine::Json;
using engine::Task;

constexpr int kUnauthorized = 401;

template <class Record>
Record Read(const Json& answer) {
  // The reader gathers problems instead of returning them, so they have to be looked at before the
  // record is used.
  engine::FieldReader reader(engine::FieldReader::Source::Stored);
  Record record;
  engine::ReadFields(record, answer, reader);
  if (!reader.Problems().empty())
    throw GameServicesError(GameServicesError::Kind::Request, 0, "The answer cannot be read");
  return record;
}

// The back-end's client signs in again when a call of its own finds the session ended.
Task<> RenewSession() {
  engine::TaskSource<> answered;
  // Both outcomes complete the task, since the time itself doesn't matter. Whether there is a new
  // session shows when the account is asked for again.
  Backend::Instance().Call(
      calls::kGetTime, {}, [answered](const auto&) { answered.Set(); },
      [answered](const BackendError&) { answered.Set(); });
  return answered.GetTask();
}

}  // namespace

Task<ServiceAnswer> HttpScoreBoards::Send(const Account& account, std::string call, Json body) {
  body.Set("environment", account.environment);
  body.Set("playerName", account.playerName);
  // Without a session the service takes the score as the device's own.
  if (account.session) body.Set("session", account.session->sessionTicket);
  return CallService({.service = kScoresService,
                      .call = std::move(call),
                      .body = std::move(body),
                      .token = account.deviceId + ":" + account.secret});
}

Task<Json> HttpScoreBoards::Ask(std::string call, std::string board, Json::Object arguments) {
  Json body = Json::MakeObject(std::move(arguments));
  body.Set("board", board);
  // Throws while nobody is signed in, before anything is sent. The copy also keeps the old session
  // and player for the comparison after the renewal.
  const Account account = account_();
  // The call and body are copied rather than moved, as the second attempt needs them again.
  ServiceAnswer answer = co_await Send(account, call, body);
  // A call that had no session is not repeated, and the second answer stands whatever it is, so
  // there is no loop.
  if (account.session && answer.code == static_cast<int>(BackendErrorCode::NoSession)) {
    co_await RenewSession();
    const Account renewed = account_();
    // Somebody else may have signed in meanwhile.
    if (renewed.session && renewed.session->playerId == account.session->playerId)
      answer = co_await Send(renewed, call, body);
  }
  if (answer.IsSuccess()) co_return answer.body;
  using Kind = GameServicesError::Kind;
  // Only a 401 says that the sign-in was refused; other failures count as a fault of the request.
  throw GameServicesError(answer.status == kUnauthorized ? Kind::Authentication : Kind::Request,
                          answer.status, answer.message);
}

Task<ScorePage> HttpScoreBoards::GetScores(std::string board, int offset, int limit, bool withMetadata) {
  co_return Read<ScorePage>(co_await Ask(
      "GetScores", board, {{"offset", offset}, {"limit", limit}, {"withMetadata", withMetadata}}));
}

Task<> HttpScoreBoards::AddPlayerScore(std::string board, double score, Json metadata) {
  co_await Ask("AddPlayerScore", board, {{"score", score}, {"metadata", metadata}});
}

Task<std::vector<ScoreEntry>> HttpScoreBoards::GetPlayerRange(std::string board, int rangeLimit) {
  co_return Read<ScorePage>(co_await Ask("GetPlayerRange", board, {{"rangeLimit", rangeLimit}})).entries;
}

Task<> HttpScoreBoards::RaisePlayerScore(std::string board, std::string versionId, int total, Json metadata) {
  co_await Ask("RaisePlayerScore", board,
               {{"versionId", versionId}, {"score", total}, {"metadata", metadata}});
}

Task<std::optional<ScoreEntry>> HttpScoreBoards::GetPlayerScore(std::string board, std::string versionId) {
  // The same call as GetPlayerRange, but with no range, so the page should hold the player's row
  // alone, or nothing. The first entry is taken without a look at whose it is.
  const ScorePage page = Read<ScorePage>(co_await Ask("GetPlayerRange", board, {{"versionId", versionId}}));
  if (page.entries.empty()) co_return std::nullopt;
  co_return page.entries.front();
}

Task<ScoreVersion> HttpScoreBoards::GetLiveVersion(std::string board) {
  co_return Read<ScoreVersion>(co_await Ask("GetLiveVersion", board, {}));
}

}  // namespace online
