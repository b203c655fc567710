#include "online/scores/HttpScoreBoards.h"

#include "engine/base/Fields.h"
#include "online/GameServices.h"
#include "online/ServiceCall.h"

namespace online {
namespace {

using engine::Json;
using engine::Task;

constexpr int kUnauthorized = 401;

template <class Record>
Record Read(const Json& answer) {
  engine::FieldReader reader(engine::FieldReader::Source::Stored);
  Record record;
  engine::ReadFields(record, answer, reader);
  if (!reader.Problems().empty())
    throw GameServicesError(GameServicesError::Kind::Request, 0, "The answer cannot be read");
  return record;
}

}  // namespace

Task<Json> HttpScoreBoards::Ask(std::string call, std::string board, Json::Object arguments) {
  const Account account = account_();
  Json body = Json::MakeObject(std::move(arguments));
  body.Set("environment", account.environment);
  body.Set("board", board);
  body.Set("playerName", account.playerName);
  const ServiceAnswer answer = co_await CallService({.service = kScoresService,
                                                     .call = call,
                                                     .body = body,
                                                     .token = account.playerId + ":" + account.secret});
  if (answer.IsSuccess()) co_return answer.body;
  using Kind = GameServicesError::Kind;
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

Task<std::optional<ScoreEntry>> HttpScoreBoards::GetPlayerScore(std::string board, std::string versionId,
                                                                std::vector<std::string> others) {
  const ScorePage page = Read<ScorePage>(
      co_await Ask("GetPlayerRange", board,
                   {{"versionId", versionId}, {"others", Json::MakeArray({others.begin(), others.end()})}}));
  if (page.entries.empty()) co_return std::nullopt;
  co_return page.entries.front();
}

Task<ScoreVersion> HttpScoreBoards::GetLiveVersion(std::string board) {
  co_return Read<ScoreVersion>(co_await Ask("GetLiveVersion", board, {}));
}

}  // namespace online
