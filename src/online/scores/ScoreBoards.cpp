/*
 * Gives the score records their names in JSON, which the scores service writes and HttpScoreBoards
 * reads, so a name changed here changes the protocol for both.
 */
#include "online/scores/ScoreBoards.h"

#include "engine/base/Fields.h"

namespace online {

void ScoreEntry::Fields(engine::Fields& f) {
  f("playerId", playerId);
  f("playerName", playerName);
  f("rank", rank);
  f("score", score);
  f("metadata", metadata);
}

void ScorePage::Fields(engine::Fields& f) {
  f("offset", offset);
  f("limit", limit);
  f("total", total);
  f("entries", entries);
}

void ScoreVersion::Fields(engine::Fields& f) {
  f("versionId", versionId);
  f("nextReset", nextReset);
}

}  // namespace online
