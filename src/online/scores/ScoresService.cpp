#include <algorithm>
#include <charconv>
#include <limits>
#include <ranges>

#include "engine/base/Fields.h"
#include "online/identity/Secrets.h"
#include "online/scores/ScoreBoards.h"
#include "online/server/Newcomers.h"
#include "online/server/Server.h"
#include "online/server/boards/Board.h"
#include "online/server/boards/StatisticDefinitions.h"

namespace online {
namespace {

using engine::Json;

constexpr int kMostRows = 100;
constexpr std::size_t kMostAccounts = 20;
// In bytes.
constexpr std::size_t kLongestId = 64, kLongestName = 100, kLongestMetadata = 512;

void Require(bool holds, const char* message) {
  if (!holds) throw ServiceError(400, "InvalidRequest", message);
}

int NumberIn(const Call& call, const char* name, int most) {
  const std::int64_t number = call.body[name].AsInt();
  Require(number >= 0, "A number is negative");
  return static_cast<int>(std::min<std::int64_t>(number, most));
}

// Devices make their own accounts, so an id belongs to the secret that came with its first score.
struct Caller {
  explicit Caller(Call& call) {
    const std::string token = call.Token();
    const std::size_t colon = token.find(':');
    const bool isWellFormed = colon > 0 && colon <= kLongestId && colon + 1 < token.size();
    if (isWellFormed) {
      id = token.substr(0, colon);
      secretHash = HashOfSecret(token.substr(colon + 1));
      const std::optional<Row> known = call.db.One("SELECT secret_hash FROM score_players WHERE id = ?", id);
      isNew = !known;
      if (isNew || known->Text(0) == secretHash) return;
    }
    throw ServiceError(401, "InvalidToken", "The token is not that of a player");
  }

  std::string id;
  std::string secretHash;
  bool isNew = false;
};

Period PeriodOf(Call& call) {
  const StatisticDefinition& definition = StatisticDefinition::OfPlayers(call.body["board"].AsText());
  if (!definition.isGameServicesBoard) throw ServiceError(404, "NoSuchBoard", "There is no such leaderboard");
  return definition.PeriodAt(call.db, call.now);
}

Board BoardOf(Call& call, int version) {
  const std::string& environment = call.body["environment"].AsText();
  Require(environment == "production" || environment == "staging", "There is no such environment");
  return {call.db, BoardKind::GameServices, environment + "/" + call.body["board"].AsText(), version};
}

int VersionAskedFor(Call& call) {
  const int live = PeriodOf(call).version;
  const std::string& id = call.body["versionId"].AsText();
  if (id.empty()) return live;
  int version = 0;
  const char* end = std::from_chars(id.data(), id.data() + id.size(), version).ptr;
  if (end != id.data() + id.size() || version < 1)
    throw ServiceError(404, "NoSuchVersion", "The leaderboard has no such version");
  return version;
}

std::vector<ScoreEntry> EntriesOf(Call& call, const std::vector<Score>& scores) {
  const bool withMetadata = call.body["withMetadata"].AsBool();
  std::vector<ScoreEntry> entries;
  for (const Score& score : scores) {
    const std::optional<Row> player =
        call.db.One("SELECT name FROM score_players WHERE id = ?", score.holder);
    entries.push_back({.playerId = score.holder,
                       .playerName = player ? player->Text(0) : "",
                       .rank = score.position,
                       .score = static_cast<double>(score.value),
                       .metadata = withMetadata ? score.metadata : ""});
  }
  return entries;
}

Json GetScores(Call& call, const Caller&) {
  const Board board = BoardOf(call, VersionAskedFor(call));
  const int offset = NumberIn(call, "offset", std::numeric_limits<int>::max() - kMostRows);
  const int limit = NumberIn(call, "limit", kMostRows);
  return engine::WriteFields(
      ScorePage{offset, limit, board.Size(), EntriesOf(call, board.Page(offset, limit))});
}

// Of the caller's and those that it names as the same player's, the newest last. All may read all scores.
std::string BestAccount(Call& call, const Board& board, const std::string& own) {
  std::vector<std::string> accounts = {own};
  for (const Json& other : std::views::reverse(call.body["others"].Elements()))
    if (accounts.size() < kMostAccounts) accounts.push_back(other.AsText());
  const std::vector<Score> scores = board.Among(std::move(accounts));
  return scores.empty() ? own : scores.front().holder;
}

Json GetPlayerRange(Call& call, const Caller& caller) {
  const int range = NumberIn(call, "rangeLimit", kMostRows / 2);
  const Board board = BoardOf(call, VersionAskedFor(call));
  const std::string holder = BestAccount(call, board, caller.id);
  std::vector<Score> scores = board.Around(holder, 2 * range + 1);
  // At the board's ends, nothing makes up for the rows that one side lacks.
  if (const auto own = std::ranges::find(scores, holder, &Score::holder); own != scores.end())
    std::erase_if(scores, [range, middle = own->position](const Score& score) {
      return std::abs(score.position - middle) > range;
    });
  return engine::WriteFields(ScorePage{.entries = EntriesOf(call, scores)});
}

Json GetLiveVersion(Call& call, const Caller&) {
  const Period period = PeriodOf(call);
  return engine::WriteFields(
      ScoreVersion{std::to_string(period.version), period.nextReset.value_or(engine::DateTime())});
}

Json AddPlayerScore(Call& call, const Caller& caller) {
  const Json& metadata = call.body["metadata"];
  const std::string metadataText = metadata.IsNull() ? "" : metadata.Write();
  const std::string& name = call.body["playerName"].AsText();
  Require(call.body["score"].IsNumber(), "The score is no number");
  Require(metadataText.size() <= kLongestMetadata, "The metadata is too long");
  Require(name.size() <= kLongestName, "The name is too long");

  Board board = BoardOf(call, PeriodOf(call).version);
  RequireRoom(call.hasRoom || board.Find(caller.id));
  call.db.Run(
      "INSERT INTO score_players VALUES (?, ?, ?) ON CONFLICT (id) DO UPDATE SET name = excluded.name",
      caller.id, caller.secretHash, name);
  const double score = call.body["score"].AsDouble();
  const auto requireHonest = [](double points) {
    Require(std::abs(points) <= StatisticDefinition().most, "Nobody gets so far");
  };
  requireHonest(score);
  // Nobody has less than nothing.
  const int before = board.Find(caller.id).value_or(Score()).value;
  board.Add(caller.id, std::max(static_cast<int>(score), -before), call.now.UnixMilliseconds());
  requireHonest(board.Find(caller.id)->value);
  board.SetMetadata(caller.id, metadataText);
  return Json::MakeObject();
}

// The leaderboards of the game services: what ScoreBoards asks for. A player writes only the own entry.
class ScoresService : public JsonService {
 public:
  explicit ScoresService(Server& server) : JsonService(server) {
    server.GetDatabase().Define(Board::Tables());
    server.GetDatabase().Define(
        {"scores",
         {"CREATE TABLE score_players (id TEXT PRIMARY KEY, secret_hash TEXT NOT NULL, name TEXT NOT NULL)"
          " WITHOUT ROWID"}});
    On("AddPlayerScore", [this](Call& call) {
      const Caller caller(call);
      if (caller.isNew) newcomers_.Admit(call.request.source, call.now);
      return AddPlayerScore(call, caller);
    });
    ForPlayers("GetLiveVersion", GetLiveVersion);
    ForPlayers("GetPlayerRange", GetPlayerRange);
    ForPlayers("GetScores", GetScores);
  }

 private:
  void ForPlayers(std::string name, Json (*handler)(Call&, const Caller&)) {
    On(std::move(name), [handler](Call& call) { return handler(call, Caller(call)); });
  }

  Newcomers newcomers_;
};

}  // namespace

std::unique_ptr<Service> MakeScoresService(Server& server) {
  return std::make_unique<ScoresService>(server);
}

}  // namespace online
