/*
 * Answers the leaderboard calls of HttpScoreBoards from database tables. Each call first becomes a
 * Caller, which proves the device by its secret and finds the player if a session came along. The
 * handlers then work out the board's period and version, and read a Board or change the caller's
 * row through Write. A row belongs to a holder, either a device or a marked player id, and a
 * device's own rows are removed once it writes as a player.
 */
#include <algorithm>
#include <charconv>
#include <cmath>
#include <functional>
#include <limits>
#include <utility>

#include "engine/base/Fields.h"
#include "online/backend/service/Sessions.h"
#include "online/identity/Secrets.h"
#include "online/scores/ScoreBoards.h"
#include "online/server/Server.h"
#include "online/server/boards/Board.h"
#include "online/server/boards/StatisticDefinitions.h"
#include "online/server/teams/Teams.h"

namespace online {
namespace {

using engine::Json;

constexpr int kMostRows = 100;
// In bytes.
constexpr std::size_t kLongestId = 64, kLongestName = 100, kLongestMetadata = 512;

// For input that the client got wrong: answers 400.
void Require(bool holds, const char* message) {
  if (!holds) throw ServiceError(400, "InvalidRequest", message);
}

// A negative number is an error, but one that is too large is cut: a limit of 500 becomes 100.
int NumberIn(const Call& call, const char* name, int most) {
  const std::int64_t number = call.body[name].AsInt();
  Require(number >= 0, "A number is negative");
  // Compared in 64 bits, so that the cast to int can't lose anything.
  return static_cast<int>(std::min<std::int64_t>(number, most));
}

// Devices make their own accounts, so an id belongs to the secret that came with its first score. Who has
// signed in to the back-end scores as that player instead, on whatever device. No device goes by a player's
// id.
struct Caller {
  explicit Caller(Call& call) {
    const std::string token = call.Token();
    const std::size_t colon = token.find(':');
    // With no colon, find gives npos, which is far above 64 and fails the same test as an id that
    // is too long. An empty id or an empty secret is refused too.
    const bool isWellFormed = colon > 0 && colon <= kLongestId && colon + 1 < token.size();
    if (!isWellFormed) Refuse();
    device = token.substr(0, colon);
    secretHash = HashOfSecret(token.substr(colon + 1));
    // A known device has to bring the secret it began with. An unknown one is let in, unless its
    // id is that of a back-end player. It gets its row only when it writes a score, in KeepDevice.
    const std::optional<Row> known =
        call.db.One("SELECT secret_hash FROM score_players WHERE id = ?", device);
    if (known ? known->Text(0) != secretHash
              : call.db.One("SELECT 1 FROM players WHERE id = ?", device).has_value())
      Refuse();

    const std::string& session = call.body["session"].AsText();
    if (!session.empty()) {
      PlayerCall asPlayer{.db = call.db, .now = call.now};
      player = sessions::PlayerOf(asPlayer, session);
    }
  }

  // The mark keeps players' rows apart from devices' on a board, and tells NamedEntry in which
  // table to look for the name.
  std::string Holder() const { return player.empty() ? device : Board::kPlayerMark + player; }

  std::string device;
  std::string secretHash;
  std::string player;  // Empty while nobody has signed in.

 private:
  [[noreturn]] static void Refuse() {
    throw ServiceError(401, "InvalidToken", "The token is not that of a player");
  }
};

const StatisticDefinition& DefinitionOf(const Call& call) {
  const StatisticDefinition& definition = StatisticDefinition::OfPlayers(call.body["board"].AsText());
  // Other statistics of players share these definitions, but can't be reached through this
  // service.
  if (!definition.isGameServicesBoard) throw ServiceError(404, "NoSuchBoard", "There is no such leaderboard");
  return definition;
}

Period PeriodOf(Call& call) {
  return DefinitionOf(call).PeriodAt(call.now);
}

// Doesn't check the board's name. The handlers call PeriodOf first, which throws for a board that
// doesn't exist.
Board BoardOf(Call& call, int version) {
  const std::string& environment = call.body["environment"].AsText();
  Require(environment == "production" || environment == "staging", "There is no such environment");
  // The environment is part of the board's name, so scores from staging and production never meet.
  return {call.db, BoardKind::GameServices, environment + "/" + call.body["board"].AsText(), version};
}

int VersionAskedFor(const Call& call, const Period& live) {
  const std::string& id = call.body["versionId"].AsText();
  if (id.empty()) return live.version;
  int version = 0;
  const char* end = std::from_chars(id.data(), id.data() + id.size(), version).ptr;
  // The whole id must be a number: "12a" stops short of the end. One too large for an int leaves
  // version at 0 and is refused with "0" and the negative ones. A version later than the live one
  // passes, so RaisePlayerScore checks for that itself.
  if (end != id.data() + id.size() || version < 1)
    throw ServiceError(404, "NoSuchVersion", "The leaderboard has no such version");
  return version;
}

// As all others know the player.
ScoreEntry NamedEntry(Transaction& db, const std::string& holder) {
  // A holder who is no longer in the table gets an empty name, not an error.
  if (!holder.starts_with(Board::kPlayerMark)) {
    const auto device = db.One("SELECT name FROM score_players WHERE id = ?", holder);
    return {.playerId = holder, .playerName = device ? device->Text(0) : ""};
  }
  const std::string id = holder.substr(std::string_view(Board::kPlayerMark).size());
  const auto player = db.One("SELECT display_name FROM players WHERE id = ?", id);
  return {.playerId = id, .playerName = player ? player->Text(0) : ""};
}

std::vector<ScoreEntry> EntriesOf(Call& call, const std::vector<Score>& scores) {
  const bool withMetadata = call.body["withMetadata"].AsBool();
  std::vector<ScoreEntry> entries;
  // Each row costs a query for its name. The handlers' limits keep that to about a hundred.
  for (const Score& score : scores) {
    ScoreEntry& entry = entries.emplace_back(NamedEntry(call.db, score.holder));
    entry.rank = score.position;
    entry.score = static_cast<double>(score.value);
    // Left out unless asked for, as ScoreEntry promises.
    if (withMetadata) entry.metadata = score.metadata;
  }
  return entries;
}

Json GetScores(Call& call, const Caller&) {
  const Board board = BoardOf(call, VersionAskedFor(call, PeriodOf(call)));
  // The bound leaves room for the largest limit, so offset plus limit still fits an int.
  const int offset = NumberIn(call, "offset", std::numeric_limits<int>::max() - kMostRows);
  const int limit = NumberIn(call, "limit", kMostRows);
  return engine::WriteFields(
      ScorePage{offset, limit, board.Size(), EntriesOf(call, board.Page(offset, limit))});
}

Json GetPlayerRange(Call& call, const Caller& caller) {
  // Half the usual limit, since the range counts on both sides of the player.
  const int range = NumberIn(call, "rangeLimit", kMostRows / 2);
  const int version = VersionAskedFor(call, PeriodOf(call));
  const Board board = BoardOf(call, version);
  const std::string holder = caller.Holder();
  // A range of 2 asks for 5 rows. If the player is at position 0 and the rows are 0 to 4, those at
  // 3 and 4 are dropped below.
  std::vector<Score> scores = board.Around(holder, 2 * range + 1);
  // At the board's ends, nothing makes up for the rows that one side lacks.
  if (const auto own = std::ranges::find(scores, holder, &Score::holder); own != scores.end())
    std::erase_if(scores, [range, middle = own->position](const Score& score) {
      return std::abs(score.position - middle) > range;
    });
  // Offset, limit and total stay 0 here; the client uses just the entries.
  return engine::WriteFields(ScorePage{.entries = EntriesOf(call, scores)});
}

Json GetLiveVersion(Call& call, const Caller&) {
  const Period period = PeriodOf(call);
  // A board that never resets sends a default DateTime.
  return engine::WriteFields(
      ScoreVersion{std::to_string(period.version), period.nextReset.value_or(engine::DateTime())});
}

std::string MetadataOf(const Call& call) {
  const Json& metadata = call.body["metadata"];
  // Measured as written JSON, the form in which it is stored. Null becomes an empty text.
  std::string text = metadata.IsNull() ? "" : metadata.Write();
  Require(text.size() <= kLongestMetadata, "The metadata is too long");
  return text;
}

// A player stands on a board once. What a device has scored for itself, before it told whose it is, goes with
// its row: the player's game knows all points.
void KeepDevice(Call& call, const Caller& caller) {
  const std::string& name = call.body["playerName"].AsText();
  Require(name.size() <= kLongestName, "The name is too long");
  // On a conflict only the name changes. The secret's hash stays that of the first score, which
  // Caller has already compared.
  call.db.Run(
      "INSERT INTO score_players VALUES (?, ?, ?) ON CONFLICT (id) DO UPDATE SET name = excluded.name",
      caller.device, caller.secretHash, name);
  if (!caller.player.empty()) Board::RemoveEverywhere(call.db, BoardKind::GameServices, caller.device);
}

// Answers how many of the points no row had.
int Write(Call& call, const Caller& caller, int version,
          const std::function<double(int before)>& pointsAfter) {
  Require(call.body["score"].IsNumber(), "The score is no number");
  const std::string metadata = MetadataOf(call), holder = caller.Holder();
  Board board = BoardOf(call, version);
  // Both rows are read before KeepDevice, which may delete the device's. For a device without a
  // player they are the same row.
  const std::optional<Score> known = board.Find(holder), devices = board.Find(caller.device);
  KeepDevice(call, caller);

  const int before = known.value_or(Score()).value;
  // pointsAfter works in doubles, so a huge sum is cut to the board's range before it becomes an
  // int, and a negative one ends at 0.
  const int points = static_cast<int>(std::clamp<double>(pointsAfter(before), 0, DefinitionOf(call).most));
  board.Set(holder, points, call.now.UnixMilliseconds());
  board.SetMetadata(holder, metadata);
  // With 50 in the player's row, 80 in the device's and a new total of 100, the answer is 20: the
  // device's points don't count again. A lower total gives 0.
  return std::max(0, points - std::max(before, devices.value_or(Score()).value));
}

Json AddPlayerScore(Call& call, const Caller& caller) {
  const double score = call.body["score"].AsDouble();
  const Period live = PeriodOf(call);
  // Goes to the live version whatever versionId says. Fractions are dropped towards zero, so 2.7
  // adds 2. The points gained are ignored, so a team gets nothing from this call.
  Write(call, caller, live.version, [&](int before) { return before + std::trunc(score); });
  return Json::MakeObject();
}

void GiveToTeam(Call& call, const std::string& player, int points) {
  PlayerCall asPlayer{.db = call.db, .now = call.now, .playerId = player};
  // A player without a team is no error; the points then count on the board alone.
  if (const auto member = teams::MemberOf(asPlayer, player))
    teams::AddPoints(asPlayer, member->teamId, points);
}

// To all that the player has in that version, which may be over: points count though they arrive late, and
// once though they come again. So they do for the player's team.
Json RaisePlayerScore(Call& call, const Caller& caller) {
  const Period live = PeriodOf(call);
  const int version = VersionAskedFor(call, live);
  // A version of another server.
  if (version > live.version) return Json::MakeObject();
  const double total = call.body["score"].AsDouble();
  // From 30, a total of 50 gains 20; the same total sent again gains 0. The metadata is replaced
  // either way.
  const int gained =
      Write(call, caller, version, [&](int before) { return std::max<double>(before, total); });
  if (!caller.player.empty()) GiveToTeam(call, caller.player, gained);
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
    ForPlayers("AddPlayerScore", AddPlayerScore);
    ForPlayers("RaisePlayerScore", RaisePlayerScore);
    ForPlayers("GetLiveVersion", GetLiveVersion);
    ForPlayers("GetPlayerRange", GetPlayerRange);
    ForPlayers("GetScores", GetScores);
  }

 private:
  void ForPlayers(std::string name, Json (*handler)(Call&, const Caller&)) {
    // The Caller is built before the handler runs, so a bad token ends the call before any handler
    // reads or writes.
    On(std::move(name), [handler](Call& call) { return handler(call, Caller(call)); });
  }
};

}  // namespace

std::unique_ptr<Service> MakeScoresService(Server& server) {
  return std::make_unique<ScoresService>(server);
}

}  // namespace online
