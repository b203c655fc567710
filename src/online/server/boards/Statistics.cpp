/*
 * Keeps the statistics of players and teams on Boards and adds the rules on top: versions, upper
 * limits, receipts and rankings. A player's statistic is looked up under the version that its
 * schedule gives for call.now, so a reset deletes nothing; older entries just no longer match.
 * Team statistics follow no schedule here, and Rank copies each change of one to its ranking
 * board.
 */
#include "online/server/boards/Statistics.h"

#include <algorithm>

#include "online/server/boards/StatisticDefinitions.h"

namespace online::statistics {
namespace {

constexpr char kTables[] = R"(
  CREATE TABLE earned (
    player TEXT NOT NULL REFERENCES players, receipt TEXT NOT NULL, version INTEGER NOT NULL,
    points INTEGER NOT NULL, PRIMARY KEY (player, receipt, version)
  );
  CREATE INDEX earned_under ON earned (receipt);
)";

int VersionOf(PlayerCall& call, std::string_view name) {
  return StatisticDefinition::OfPlayers(name).PeriodAt(call.now).version;
}

std::vector<Statistic> Current(PlayerCall& call, std::vector<Board::Entry> entries) {
  std::vector<Statistic> current;
  std::map<std::string, int> versions;  // Of the schedules.
  for (Board::Entry& entry : entries) {
    // One version serves all statistics of a schedule; those without any share the empty key and
    // version 1.
    const auto [version, isNew] = versions.try_emplace(StatisticDefinition::OfPlayers(entry.board).schedule);
    if (isNew) version->second = VersionOf(call, entry.board);
    if (entry.version == version->second)
      current.push_back({std::move(entry.board), entry.score.value, entry.version});
  }
  return current;
}

Board TeamsBoardOf(PlayerCall& call, std::string_view name) {
  return {call.db, BoardKind::TeamStatistic, name};
}

// Copies a team's statistic to the board on which it is ranked, if it has one.
void Rank(PlayerCall& call, std::string_view teamId, std::string_view name) {
  const StatisticDefinition* definition = StatisticDefinition::OfTeams(name);
  if (!definition || definition->rankedOn.empty()) return;
  // Throws if the team has no entry, so callers add to the board first, if only 0.
  const Score score = TeamsBoardOf(call, name).Find(teamId).value();
  Board ranking(call.db, BoardKind::TeamRanking, definition->rankedOn);
  ranking.Set(teamId, score.value, call.now.UnixMilliseconds());
  ranking.SetMetadata(teamId, score.metadata);
}

// A device that was open when the board was reset still knows the last bracket, and another the new one.
void BringFromOtherBrackets(PlayerCall& call, std::string_view playerId, std::string_view name, int version) {
  // Moves what the player won this round on other boards of the same bracket to this one. A
  // statistic with no bracket gets an empty list and nothing happens.
  for (const std::string& other :
       StatisticDefinition::BracketsOf(StatisticDefinition::OfPlayers(name).bracketOf)) {
    Board board(call.db, BoardKind::PlayerStatistic, other, version);
    const std::optional<Score> won = board.Find(playerId);
    if (!won || other == name) continue;
    AddWon(call, playerId, name, won->value);
    board.Remove(playerId);
  }
}

}  // namespace

Schema Tables() {
  return {"statistics", {kTables}};
}

Board BoardOf(PlayerCall& call, std::string_view name) {
  return {call.db, BoardKind::PlayerStatistic, name, VersionOf(call, name)};
}

std::vector<Statistic> AllOf(PlayerCall& call, std::string_view playerId) {
  return Current(call, Board::LatestOf(call.db, BoardKind::PlayerStatistic, playerId));
}

std::vector<Statistic> ShownOf(PlayerCall& call, std::string_view playerId) {
  return Current(call, Board::LatestOf(call.db, BoardKind::PlayerStatistic, playerId,
                                       StatisticDefinition::ListedNames()));
}

void RequireHonest(std::string_view name, int value) {
  Require(value <= StatisticDefinition::OfPlayers(name).most, BackendErrorCode::LimitReached,
          "Nobody gets so far");
}

int AddWon(PlayerCall& call, std::string_view playerId, std::string_view name, int points) {
  const int before = Get(call, playerId, name);
  // With 9'999'990 stored and a most of 10'000'000, 25 points add 10.
  const int added = std::min(points, StatisticDefinition::OfPlayers(name).most - before);
  // Also done when nothing is added, which puts the player on the board with 0.
  Set(call, playerId, name, before + added);
  return added;
}

int Get(PlayerCall& call, std::string_view playerId, std::string_view name) {
  return BoardOf(call, name).Find(playerId).value_or(Score()).value;
}

void Set(PlayerCall& call, std::string_view playerId, std::string_view name, int value) {
  BoardOf(call, name).Set(playerId, value, call.now.UnixMilliseconds());
}

void Add(PlayerCall& call, std::string_view playerId, std::string_view name, int amount) {
  BoardOf(call, name).Add(playerId, amount, call.now.UnixMilliseconds());
}

void AddEarned(PlayerCall& call, std::string_view playerId, std::string_view name, int points,
               std::string_view receipt) {
  const int version = VersionOf(call, name);
  // Comes before the early returns, so that points are gathered on this board even if the receipt
  // brings nothing new.
  BringFromOtherBrackets(call, playerId, name, version);
  // With no matching row the maximum is null, which is taken as 0. Another player's points under
  // this receipt count only if they are from an earlier version.
  const auto known =
      call.db.One("SELECT max(points) FROM earned WHERE receipt = ? AND (player = ? OR version < ?)", receipt,
                  playerId, version);
  const int counted = static_cast<int>(known->Int(0));
  // Sending 0 goes on, so that AddWon enters the player on the board.
  if (points != 0 && points <= counted) return;
  // If 30 are counted and 50 sent, 20 are added. If there is room for only 5, 35 is recorded
  // below, not 50.
  const int added = AddWon(call, playerId, name, std::max(points - counted, 0));
  if (added == 0) return;
  // The version is part of the key, so this replaces only the current round's row and keeps older
  // ones for the query above.
  call.db.Run("REPLACE INTO earned (player, receipt, version, points) VALUES (?, ?, ?, ?)", playerId, receipt,
              version, counted + added);
}

std::map<std::string, Score> AllOfTeam(PlayerCall& call, std::string_view teamId) {
  std::map<std::string, Score> all;
  for (const Board::Entry& entry : Board::LatestOf(call.db, BoardKind::TeamStatistic, teamId))
    all.emplace(entry.board, entry.score);
  return all;
}

int GetOfTeam(PlayerCall& call, std::string_view teamId, std::string_view name) {
  return TeamsBoardOf(call, name).Find(teamId).value_or(Score()).value;
}

void AddToTeam(PlayerCall& call, std::string_view teamId, std::string_view name, int amount) {
  // With 5 stored, -8 becomes -5. An amount of 0 leaves the value and just has Rank copy it again.
  amount = std::max(amount, -GetOfTeam(call, teamId, name));
  TeamsBoardOf(call, name).Add(teamId, amount, call.now.UnixMilliseconds());
  Rank(call, teamId, name);
}

void SetTeamLogo(PlayerCall& call, std::string_view teamId, int background, int frame, int icon) {
  Board levels = TeamsBoardOf(call, kGroupLevel);
  // Adding 0 makes sure that there is an entry to carry the metadata and for Rank to find.
  levels.Add(teamId, 0, call.now.UnixMilliseconds());
  levels.SetMetadata(teamId,
                     engine::Json::MakeObject({{"1", background}, {"2", frame}, {"3", icon}}).Write());
  Rank(call, teamId, kGroupLevel);
}

void RemoveTeam(PlayerCall& call, std::string_view teamId) {
  Board::RemoveEverywhere(call.db, BoardKind::TeamStatistic, teamId);
  // Rankings are copies, so they have to be removed on their own.
  Board::RemoveEverywhere(call.db, BoardKind::TeamRanking, teamId);
}

}  // namespace online::statistics
