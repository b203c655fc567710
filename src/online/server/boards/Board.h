#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "online/server/Database.h"

namespace online {

// Whose scores a board holds. Boards of different kinds may have the same name. The numbers are stored.
enum class BoardKind {
  PlayerStatistic = 0,
  TeamStatistic = 1,
  TeamRanking = 2,
  GameServices = 3,
};

struct Score {
  // A player's or a team's id.
  std::string holder;
  int value = 0;
  std::string metadata;
  // Milliseconds since 1970; of two equal scores the earlier is ahead.
  std::int64_t reached = 0;
  // From 0. Only the reads that rank set it.
  int position = 0;
};

// One version of one list of scores, highest first, for the length of a transaction. It asks for no rights.
class Board {
 public:
  // Of this and of the resets. Who uses either defines them.
  static Schema Tables();

  Board(Transaction& db, BoardKind kind, std::string_view name, int version = 1)
      : db_(db), kind_(static_cast<int>(kind)), name_(name), version_(version) {}

  int Version() const { return version_; }
  int Size() const;
  std::optional<Score> Find(std::string_view holder) const;
  std::optional<Score> Ranked(std::string_view holder) const;
  // That of a score, whether or not it is on the board.
  int PositionOf(const Score& score) const;
  std::vector<Score> Page(int start, int count) const;
  // So many rows with the holder's in the middle, as far as the board's ends allow; none if it has no score.
  std::vector<Score> Around(std::string_view holder, int count) const;
  // Those of the holders who have a score, ranked among themselves.
  std::vector<Score> Among(std::vector<std::string> holders) const;

  // The same value again keeps its place. Neither touches the metadata.
  void Set(std::string_view holder, int value, std::int64_t nowMs);
  // The sum stops at the ends of an int.
  void Add(std::string_view holder, int amount, std::int64_t nowMs);
  // Of a holder who has a score.
  void SetMetadata(std::string_view holder, std::string_view metadata);
  void Remove(std::string_view holder);

  struct Entry {
    std::string board;
    int version = 0;
    Score score;
  };
  // The holder's latest score on each board of a kind, sorted by the boards' names. With a list of names in
  // JSON, on those boards alone.
  static std::vector<Entry> LatestOf(Transaction& db, BoardKind kind, std::string_view holder,
                                     const std::optional<std::string>& boards = {});
  // From all boards and versions of a kind.
  static void RemoveEverywhere(Transaction& db, BoardKind kind, std::string_view holder);
  // Before a player's id, as a holder among devices there. No device's has a colon.
  static constexpr char kPlayerMark[] = "player:";

 private:
  std::vector<Score> Ahead(const Score& score, int count) const;
  std::vector<Score> Behind(const Score& score, int count) const;

  Transaction& db_;
  int kind_;
  std::string name_;
  int version_;
};

}  // namespace online
