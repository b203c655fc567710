#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "engine/data/DateTime.h"
#include "engine/routines/Task.h"

namespace engine {
class Fields;
}

namespace online {

// Over HTTP a call is "POST /scores/<name>", with "<the device's id>:<its secret>" as bearer token. The
// body's "session" is that of the player at the back-end, who has one entry on a board whatever the device.
inline constexpr char kScoresService[] = "scores";

struct ScoreEntry {
  std::string playerId;
  std::string playerName;
  int rank = 0;  // Counted from 0.
  double score = 0;
  // JSON that its player has written, so anything at all. Empty unless it was asked for.
  std::string metadata;

  void Fields(engine::Fields& f);
};

struct ScorePage {
  int offset = 0;
  int limit = 0;
  int total = 0;  // Of the whole board.
  std::vector<ScoreEntry> entries;

  void Fields(engine::Fields& f);
};

struct ScoreVersion {
  std::string versionId;
  engine::DateTime nextReset;

  void Fields(engine::Fields& f);
};

// The leaderboards of the game services, for the account that is signed in there. A board adds up what each
// player sends, and begins a new version on its schedule. Every failure is a GameServicesError.
class ScoreBoards {
 public:
  virtual ~ScoreBoards() = default;

  virtual engine::Task<ScorePage> GetScores(std::string board, int offset, int limit, bool withMetadata) = 0;
  // The metadata takes the place of the entry's earlier one.
  virtual engine::Task<> AddPlayerScore(std::string board, double score, engine::Json metadata) = 0;
  // The player, with up to `rangeLimit` entries above and below. Empty for a player without a score.
  virtual engine::Task<std::vector<ScoreEntry>> GetPlayerRange(std::string board, int rangeLimit) = 0;
  // To so much, if it is more than the player has in that version, which may be over.
  virtual engine::Task<> RaisePlayerScore(std::string board, std::string versionId, int total,
                                          engine::Json metadata) = 0;
  // None for a player without a score. An empty version is the live one.
  virtual engine::Task<std::optional<ScoreEntry>> GetPlayerScore(std::string board,
                                                                 std::string versionId) = 0;
  virtual engine::Task<ScoreVersion> GetLiveVersion(std::string board) = 0;
};

}  // namespace online
