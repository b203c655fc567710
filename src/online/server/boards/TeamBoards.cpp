/*
 * Answers the calls on teams' statistics and on the boards that rank them. It translates between
 * the requests, with entities, scores as text and positions from 1, and Board, with ids, whole
 * numbers and positions from 0. Calls that read a leaderboard open it with BoardOf and pass its
 * scores to AnswerTo. Calls that write check the caller's role in each team before they change it,
 * and new levels and points go through the teams functions.
 */
#include "online/server/boards/TeamBoards.h"

#include <algorithm>
#include <charconv>

#include "online/backend/service/Friends.h"
#include "online/server/boards/StatisticDefinitions.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"

namespace online::teamboards {

using enum BackendErrorCode;

namespace {

// Every statistic and board has this one column.
constexpr char kColumn[] = "Score";

// The reference points into entity, so a caller that passes a temporary must copy the id in the
// same statement.
const std::string& TeamOf(const EntityKey& entity) {
  Require(entity.type == kGroupEntityType, MalformedCall, "The entity is no team");
  return entity.id;
}

int OnlyScoreOf(const std::vector<std::string>& scores) {
  Require(scores.size() == 1, MalformedCall, "There must be one score");
  const char* end = scores[0].data() + scores[0].size();
  int score = 0;
  const auto read = std::from_chars(scores[0].data(), end, score);
  // Both tests are needed: "12a" reads as 12 but stops before the end, and a number too large for
  // an int sets ec. Negative numbers pass, and callers decide on them.
  Require(read.ec == std::errc() && read.ptr == end, MalformedCall, "A score must be a whole number");
  return score;
}

const std::string& StatisticRankedOn(const std::string& boardName) {
  const std::string* statistic = StatisticDefinition::RankedOn(boardName);
  Require(statistic, ItemNotFound, "There is no such leaderboard");
  return *statistic;
}

Board BoardOf(PlayerCall& call, const std::string& name, std::optional<int> version = {}) {
  // Called for its check alone: an unknown name is refused before a Board is made of it.
  StatisticRankedOn(name);
  return {call.db, BoardKind::TeamRanking, name, version.value_or(1)};
}

// The version answered is the one asked for, or else 1; this default must stay the same as in
// BoardOf. Position 0 on the board becomes rank 1.
template <class Request>
EntityLeaderboardAnswer AnswerTo(const Request& request, const std::vector<Score>& scores) {
  EntityLeaderboardAnswer answer{
      .columns = {{kColumn, true, StatisticRankedOn(request.leaderboardName), kColumn}},
      .version = request.version.value_or(1)};
  for (const Score& score : scores)
    answer.rankings.push_back({.entity = {score.holder, kGroupEntityType},
                               .lastUpdated = engine::DateTime::FromUnixMilliseconds(score.reached),
                               .metadata = score.metadata,
                               .rank = score.position + 1,
                               .scores = {std::to_string(score.value)}});
  return answer;
}

// Also enters their columns.
std::vector<EntityStatisticValue> StatisticsOf(PlayerCall& call, const EntityKey& entity,
                                               StatisticColumns& columns) {
  std::vector<EntityStatisticValue> values;
  for (const auto& [name, score] : statistics::AllOfTeam(call, TeamOf(entity))) {
    values.push_back({name, {std::to_string(score.value)}, score.metadata, 1});
    // One map serves all teams of a request, so a column that several of them have is entered
    // once.
    columns[name] = {{kColumn, "Sum"}};
  }
  return values;
}

}  // namespace

EntityStatisticsAnswer GetStatistics(PlayerCall& call, const EntityRequest& request) {
  EntityStatisticsAnswer answer;
  // StatisticsOf fills answer.columnDetails on the way, as it takes it by reference.
  for (const EntityStatisticValue& value : StatisticsOf(call, request.entity, answer.columnDetails))
    answer.statistics.emplace(value.name, value);
  return answer;
}

EntitiesStatisticsAnswer GetStatisticsOfSeveral(PlayerCall& call, const EntitiesRequest& request) {
  RequireSize("The number of entities", request.entities.size(), kMostBoardRows);
  EntitiesStatisticsAnswer answer;
  // A single entity that is no team refuses the whole request.
  for (const EntityKey& entity : request.entities)
    answer.entitiesStatistics.push_back({entity, StatisticsOf(call, entity, answer.columnDetails)});
  return answer;
}

engine::Json UpdateStatistics(PlayerCall& call, const engine::Json& parameter) {
  const engine::Json entity = ParseMember(parameter, "Entity");
  const std::string teamId = TeamOf({entity["Id"].AsText(""), entity["Type"].AsText("")});
  teams::RequireRole(call, teamId);
  const auto updates = ReadRequest<std::vector<StatisticUpdate>>(ParseMember(parameter, "Statistics"));
  RequireSize("The number of statistics", updates.size(), kMostBoardRows);
  for (const StatisticUpdate& update : updates) {
    const StatisticDefinition* definition = StatisticDefinition::OfTeams(update.Name);
    Require(definition, ItemNotFound, "Teams have no such statistic");
    const int score = OnlyScoreOf(update.Scores);
    // The limit is on the amount that one update adds, not on the total.
    Require(score <= definition->most, LimitReached, "Nobody has so much to add");
    if (update.Name == statistics::kGroupLevel) {
      // Levels may be taken away, so a negative score passes here.
      teams::AddLevels(call, teamId, score);
    } else {
      Require(score >= 0, Forbidden, "Nobody takes points off their team");
      teams::AddPoints(call, teamId, score);
    }
  }
  return {};
}

EntityLeaderboardAnswer GetPage(PlayerCall& call, const EntityLeaderboardRequest& request) {
  const int first = request.startingPosition.value_or(1);
  Require(first >= 1, MalformedCall, "Positions count from 1");
  const Board board = BoardOf(call, request.leaderboardName, request.version);
  return AnswerTo(request, board.Page(first - 1, std::min(request.pageSize, kMostBoardRows)));
}

EntityLeaderboardAnswer GetEntries(PlayerCall& call, const EntityListRequest& request) {
  RequireSize("The number of entities", request.entityIds.size(), kMostBoardRows);
  const Board board = BoardOf(call, request.leaderboardName, request.version);
  std::vector<Score> scores = board.Among(request.entityIds);
  // The rank answered for each team is the one that Ranked gives, in place of the position from
  // Among.
  for (Score& score : scores) score = board.Ranked(score.holder).value();
  return AnswerTo(request, scores);
}

EntityLeaderboardAnswer GetAroundTeam(PlayerCall& call, const AroundEntityRequest& request) {
  const Board board = BoardOf(call, request.leaderboardName, request.version);
  return AnswerTo(
      request, board.Around(TeamOf(request.entity), std::min(request.maxSurroundingEntries, kMostBoardRows)));
}

EntityLeaderboardAnswer GetFriends(PlayerCall& call, const AroundEntityRequest& request) {
  // Begins with the team that the request names. Friends without a team are left out, and the
  // positions from Among are kept, unlike in GetEntries.
  std::vector<std::string> teamIds{TeamOf(request.entity)};
  for (const std::string& playerId : friends::AcceptedOf(call, call.playerId))
    if (const auto member = teams::MemberOf(call, playerId)) teamIds.push_back(member->teamId);
  return AnswerTo(request, BoardOf(call, request.leaderboardName, request.version).Among(std::move(teamIds)));
}

engine::Json UpdateEntries(PlayerCall& call, const engine::Json& parameter) {
  const std::string statistic = StatisticRankedOn(parameter["LeaderboardName"].AsText(""));
  const auto entries = ReadRequest<std::vector<LeaderboardEntryUpdate>>(ParseMember(parameter, "Entries"));
  RequireSize("The number of entries", entries.size(), kMostBoardRows);
  for (const LeaderboardEntryUpdate& entry : entries) {
    teams::RequireRole(call, entry.EntityId, teams::Role::Owner);
    const int score = OnlyScoreOf(entry.Scores);
    // The request gives the new total while AddLevels takes a difference: 12 sent with 9 stored
    // adds 3. A negative total counts as 0.
    teams::AddLevels(call, entry.EntityId,
                     std::max(score, 0) - statistics::GetOfTeam(call, entry.EntityId, statistic));
    // Adds nothing, but makes Rank copy the statistic to its board, which can bring back an entry
    // that DeleteEntries removed.
    statistics::AddToTeam(call, entry.EntityId, statistic, 0);
  }
  return {};
}

// Takes teams off the ranking only. The statistic itself stays, and the next change to it enters
// the team again.
Nothing DeleteEntries(PlayerCall& call, const EntityListRequest& request) {
  RequireSize("The number of entities", request.entityIds.size(), kMostBoardRows);
  Board board = BoardOf(call, request.leaderboardName, request.version);
  for (const std::string& teamId : request.entityIds) {
    teams::RequireRole(call, teamId, teams::Role::Owner);
    board.Remove(teamId);
  }
  return {};
}

}  // namespace online::teamboards
