/*
 * Keeps ranked scores in the database. The ranking reads share one key, negated value, then time
 * reached, then holder, and positions are computed at each read, not stored. Writes go to the
 * scores table alone, and its triggers bring the band counts along, which Size, PositionOf and
 * Page rely on; a change to a trigger must keep the counts equal to the rows. A Board refers to
 * its transaction and must not outlive it.
 */
#include "online/server/boards/Board.h"

#include <algorithm>
#include <climits>

namespace online {
namespace {

// A score is stored negated, so that one ascending key gives a board's whole order. To find a position
// without walking past everybody who is ahead, the triggers count the scores in each band of 16 values.
constexpr char kTables[] = R"(
  CREATE TABLE scores (
    kind INTEGER NOT NULL, board TEXT NOT NULL, version INTEGER NOT NULL, holder TEXT NOT NULL,
    negated INTEGER NOT NULL, reached INTEGER NOT NULL, metadata TEXT NOT NULL DEFAULT '',
    UNIQUE (holder, kind, board, version)
  );
  CREATE INDEX scores_in_order ON scores (kind, board, version, negated, reached, holder);

  CREATE TABLE score_bands (
    kind INTEGER NOT NULL, board TEXT NOT NULL, version INTEGER NOT NULL, band INTEGER NOT NULL,
    size INTEGER NOT NULL, PRIMARY KEY (kind, board, version, band)
  ) WITHOUT ROWID;
  CREATE TRIGGER score_added AFTER INSERT ON scores BEGIN
    INSERT INTO score_bands VALUES (new.kind, new.board, new.version, new.negated >> 4, 1)
      ON CONFLICT DO UPDATE SET size = size + 1;
  END;
  CREATE TRIGGER score_moved AFTER UPDATE OF negated ON scores WHEN new.negated >> 4 != old.negated >> 4 BEGIN
    INSERT INTO score_bands VALUES (new.kind, new.board, new.version, new.negated >> 4, 1)
      ON CONFLICT DO UPDATE SET size = size + 1;
    UPDATE score_bands SET size = size - 1
      WHERE (kind, board, version, band) = (old.kind, old.board, old.version, old.negated >> 4);
  END;
  CREATE TRIGGER score_removed AFTER DELETE ON scores BEGIN
    UPDATE score_bands SET size = size - 1
      WHERE (kind, board, version, band) = (old.kind, old.board, old.version, old.negated >> 4);
  END;

  -- Whoever sends one score after the other would leave a band for each, and every ranking reads them all.
  CREATE TRIGGER band_emptied AFTER UPDATE OF size ON score_bands WHEN new.size = 0 BEGIN
    DELETE FROM score_bands
      WHERE (kind, board, version, band) = (new.kind, new.board, new.version, new.band);
  END;
)";

// Of a row that begins with holder, negated, metadata and reached.
Score ScoreOf(const Row& row) {
  // The minus restores the value. The columns are read by number, so each SELECT that ends here
  // begins with the same four.
  return {row.Text(0), static_cast<int>(-row.Int(1)), row.Text(2), row.Int(3)};
}

std::vector<Score> ScoresOf(const std::vector<Row>& rows) {
  std::vector<Score> scores;
  for (const Row& row : rows) scores.push_back(ScoreOf(row));
  return scores;
}

std::vector<Score> NumberedFrom(int position, std::vector<Score> scores) {
  for (Score& score : scores) score.position = position++;
  return scores;
}

// Widened first, because the lowest int has no positive counterpart: -2147483648 becomes
// 2147483648.
std::int64_t Negated(int value) {
  return -static_cast<std::int64_t>(value);
}

}  // namespace

Schema Board::Tables() {
  return {"boards", {kTables}};
}

int Board::Size() const {
  return static_cast<int>(
      db_.One("SELECT sum(size) FROM score_bands WHERE kind = ? AND board = ? AND version = ?", kind_, name_,
              version_)
          ->Int(0));
}

std::optional<Score> Board::Find(std::string_view holder) const {
  auto row = db_.One(
      "SELECT holder, negated, metadata, reached FROM scores "
      "WHERE kind = ? AND board = ? AND version = ? AND holder = ?",
      kind_, name_, version_, holder);
  return row ? std::optional(ScoreOf(*row)) : std::nullopt;
}

std::optional<Score> Board::Ranked(std::string_view holder) const {
  std::optional<Score> score = Find(holder);
  if (score) score->position = PositionOf(*score);
  return score;
}

int Board::PositionOf(const Score& score) const {
  // Counts who is ahead in four steps: whole bands before this one, higher scores within the band,
  // equal scores reached earlier, and those of the same moment with a smaller holder. For a value
  // of 100, negated -100, the band is -7 and begins at -112: the bands give everybody above 112,
  // and the second count those from 101 to 112.
  auto ahead = db_.One(
      "SELECT (SELECT ifnull(sum(size), 0) FROM score_bands "
      "        WHERE kind = ?1 AND board = ?2 AND version = ?3 AND band < ?4 >> 4) + "
      "       (SELECT count(*) FROM scores WHERE kind = ?1 AND board = ?2 AND version = ?3 "
      "        AND negated >= ?4 >> 4 << 4 AND negated < ?4) + "
      "       (SELECT count(*) FROM scores WHERE kind = ?1 AND board = ?2 AND version = ?3 "
      "        AND negated = ?4 AND reached < ?5) + "
      "       (SELECT count(*) FROM scores WHERE kind = ?1 AND board = ?2 AND version = ?3 "
      "        AND negated = ?4 AND reached = ?5 AND holder < ?6)",
      kind_, name_, version_, Negated(score.value), score.reached, score.holder);
  return static_cast<int>(ahead->Int(0));
}

std::vector<Score> Board::Page(int start, int count) const {
  // Finds the band that holds row start, its lowest key and the number of scores before it. With
  // bands of 5 and 8 scores, start 7 lies in the second, and the next query skips 7 - 5 = 2 rows
  // instead of 7. A start beyond the last score finds no band.
  const auto band = db_.One(
      "SELECT band << 4, upto - size FROM (SELECT band, size, sum(size) OVER (ORDER BY band) AS upto "
      "  FROM score_bands WHERE kind = ? AND board = ? AND version = ?) WHERE upto > ?",
      kind_, name_, version_, start);
  if (!band || count <= 0) return {};
  const std::vector<Row> rows = db_.All(
      "SELECT holder, negated, metadata, reached FROM scores WHERE kind = ? AND board = ? AND version = ? "
      "AND negated >= ? ORDER BY negated, reached, holder LIMIT ? OFFSET ?",
      kind_, name_, version_, band->Int(0), count, start - band->Int(1));
  return NumberedFrom(start, ScoresOf(rows));
}

std::vector<Score> Board::Around(std::string_view holder, int count) const {
  const std::optional<Score> own = Ranked(holder);
  if (!own || count <= 0) return {};
  const int others = count - 1;
  // Up to half of the rows go ahead, fewer when the holder is near the top, and the rest behind.
  // With 10 scores and a count of 5, position 1 asks for 4 - 1 = 3 behind and gets 1 ahead;
  // position 9 asks for 2 behind, finds none, and so takes 4 ahead.
  const std::vector<Score> behind = Behind(*own, others - std::min(own->position, count / 2));
  std::vector<Score> scores = Ahead(*own, others - static_cast<int>(behind.size()));
  const int first = own->position - static_cast<int>(scores.size());
  // Ahead gives the nearest first, while the result runs from the top down.
  std::ranges::reverse(scores);
  scores.push_back(*own);
  scores.insert(scores.end(), behind.begin(), behind.end());
  return NumberedFrom(first, std::move(scores));
}

// The nearest first.
std::vector<Score> Board::Ahead(const Score& score, int count) const {
  // The three columns compare as one key, so ties are settled and the holder's own row stays out.
  // All run backwards, or the limit would keep the top of the board.
  return ScoresOf(db_.All(
      "SELECT holder, negated, metadata, reached FROM scores WHERE kind = ? AND board = ? AND version = ? "
      "AND (negated, reached, holder) < (?, ?, ?) ORDER BY negated DESC, reached DESC, holder DESC LIMIT ?",
      kind_, name_, version_, Negated(score.value), score.reached, score.holder, count));
}

std::vector<Score> Board::Behind(const Score& score, int count) const {
  return ScoresOf(db_.All(
      "SELECT holder, negated, metadata, reached FROM scores WHERE kind = ? AND board = ? AND version = ? "
      "AND (negated, reached, holder) > (?, ?, ?) ORDER BY negated, reached, holder LIMIT ?",
      kind_, name_, version_, Negated(score.value), score.reached, score.holder, count));
}

std::vector<Score> Board::Among(std::vector<std::string> holders) const {
  // Sorted for unique, which removes only neighbours, and for the stable sort below, which leaves
  // holders with the same value and time in this order, as the index does.
  std::ranges::sort(holders);
  holders.erase(std::unique(holders.begin(), holders.end()), holders.end());
  std::vector<Score> scores;
  for (const std::string& holder : holders)
    if (std::optional<Score> score = Find(holder)) scores.push_back(std::move(*score));
  std::ranges::stable_sort(scores, {},
                           [](const Score& score) { return std::pair(Negated(score.value), score.reached); });
  return NumberedFrom(0, std::move(scores));
}

// If the latest to reach the value did so at 1000 and it is 1000 or earlier now, this holder gets
// 1001. The last WHERE skips the update for an unchanged value, so its older time, and with it the
// place, remains.
void Board::Set(std::string_view holder, int value, std::int64_t nowMs) {
  // Behind all who have that value, also within one millisecond or after the clock was set back.
  db_.Run(
      "INSERT INTO scores (kind, board, version, holder, negated, reached) VALUES (?1, ?2, ?3, ?4, ?5, "
      "  max(?6, 1 + ifnull((SELECT max(reached) FROM scores "
      "                      WHERE kind = ?1 AND board = ?2 AND version = ?3 AND negated = ?5), 0))) "
      "ON CONFLICT DO UPDATE SET negated = excluded.negated, reached = excluded.reached "
      "WHERE negated != excluded.negated",
      kind_, name_, version_, holder, Negated(value), nowMs);
}

void Board::Add(std::string_view holder, int amount, std::int64_t nowMs) {
  // Who has no score starts from 0, and gets a row even when the amount is 0. In 64 bits, since
  // 2147483647 + 1 would overflow an int before the clamp.
  const std::int64_t sum = std::int64_t{Find(holder).value_or(Score()).value} + amount;
  Set(holder, static_cast<int>(std::clamp<std::int64_t>(sum, INT_MIN, INT_MAX)), nowMs);
}

void Board::SetMetadata(std::string_view holder, std::string_view metadata) {
  db_.Run("UPDATE scores SET metadata = ? WHERE kind = ? AND board = ? AND version = ? AND holder = ?",
          metadata, kind_, name_, version_, holder);
}

void Board::Remove(std::string_view holder) {
  db_.Run("DELETE FROM scores WHERE kind = ? AND board = ? AND version = ? AND holder = ?", kind_, name_,
          version_, holder);
}

std::vector<Board::Entry> Board::LatestOf(Transaction& db, BoardKind kind, std::string_view holder,
                                          const std::optional<std::string>& boards) {
  // With a lone max() SQLite takes the other columns from the row that has the maximum, so the
  // score belongs to the latest version.
  std::vector<Entry> entries;
  // The "+" keeps the library from going through the kind, which is everybody's, in the order of the boards.
  for (const Row& row : db.All(
           "SELECT holder, negated, metadata, reached, board, max(version) FROM scores "
           "WHERE holder = ?1 AND +kind = ?2 AND (?3 IS NULL OR board IN (SELECT value FROM json_each(?3))) "
           "GROUP BY board ORDER BY board",
           holder, static_cast<int>(kind), boards))
    entries.push_back({row.Text(4), static_cast<int>(row.Int(5)), ScoreOf(row)});
  return entries;
}

void Board::RemoveEverywhere(Transaction& db, BoardKind kind, std::string_view holder) {
  // The delete trigger runs for each row, so the bands of every board concerned shrink along.
  db.Run("DELETE FROM scores WHERE holder = ? AND kind = ?", holder, static_cast<int>(kind));
}

}  // namespace online
