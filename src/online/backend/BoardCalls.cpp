/*
 * Lists, for each leaderboard record, its members and the keys they travel under. Backend::Call
 * writes a request to JSON by such a list and reads the answer back by another, so a member that
 * is missing from its list would be neither sent nor filled. Lists nest: an answer names its rows,
 * and these name their entity or profile.
 */
#include "online/backend/BoardCalls.h"

#include "engine/base/Fields.h"

namespace online {

void LeaderboardRequest::Fields(engine::Fields& f) {
  f("statistic", statistic);
  // Counts from 0, as position does in the rows: with a count of 10, the second page starts at 10.
  f("start", start);
  f("count", count);
  f("version", version);
  f("profile", profile);
}

void AroundPlayerRequest::Fields(engine::Fields& f) {
  f("statistic", statistic);
  f("playerId", playerId);
  f("count", count);
  f("version", version);
  f("profile", profile);
}

void LeaderboardRow::Fields(engine::Fields& f) {
  f("playerId", playerId);
  f("displayName", displayName);
  f("position", position);
  f("value", value);
  f("profile", profile);
}

void LeaderboardAnswer::Fields(engine::Fields& f) {
  f("rows", rows);
  f("version", version);
  f("nextReset", nextReset);
}

void StatisticName::Fields(engine::Fields& f) {
  f("statistic", statistic);
}

void StatisticVersions::Fields(engine::Fields& f) {
  f("versions", versions);
}

void EntityLeaderboardRequest::Fields(engine::Fields& f) {
  f("leaderboardName", leaderboardName);
  f("pageSize", pageSize);
  // Counts from 1, unlike the start of a LeaderboardRequest: with a pageSize of 10, the second
  // page starts at 11.
  f("startingPosition", startingPosition);
  f("version", version);
}

void EntityListRequest::Fields(engine::Fields& f) {
  f("leaderboardName", leaderboardName);
  f("entityIds", entityIds);
  f("version", version);
}

void AroundEntityRequest::Fields(engine::Fields& f) {
  f("leaderboardName", leaderboardName);
  f("entity", entity);
  // The default of 1 leaves room for the entity's own row alone.
  f("maxSurroundingEntries", maxSurroundingEntries);
  f("version", version);
}

void EntityLeaderboardRow::Fields(engine::Fields& f) {
  f("displayName", displayName);
  f("entity", entity);
  f("lastUpdated", lastUpdated);
  f("metadata", metadata);
  // The leader has rank 1 here, but position 0 in a LeaderboardRow.
  f("rank", rank);
  f("scores", scores);
}

void LeaderboardColumn::Fields(engine::Fields& f) {
  f("name", name);
  f("isDescending", isDescending);
  f("linkedStatistic", linkedStatistic);
  f("linkedColumn", linkedColumn);
}

void EntityLeaderboardAnswer::Fields(engine::Fields& f) {
  f("rankings", rankings);
  f("columns", columns);
  f("version", version);
}

void EntityStatisticValue::Fields(engine::Fields& f) {
  f("name", name);
  f("scores", scores);
  f("metadata", metadata);
  f("version", version);
}

void StatisticColumn::Fields(engine::Fields& f) {
  f("name", name);
  f("aggregation", aggregation);
}

void EntityStatisticsAnswer::Fields(engine::Fields& f) {
  f("statistics", statistics);
  f("columnDetails", columnDetails);
}

void EntitiesRequest::Fields(engine::Fields& f) {
  f("entities", entities);
}

void EntityStatistics::Fields(engine::Fields& f) {
  f("entity", entity);
  f("statistics", statistics);
}

void EntitiesStatisticsAnswer::Fields(engine::Fields& f) {
  f("entitiesStatistics", entitiesStatistics);
  // Stands once beside all entities, by the statistic's name, and not again with each of them.
  f("columnDetails", columnDetails);
}

void PlayerStatistic::Fields(engine::Fields& f) {
  f("StatisticName", StatisticName);
  f("StatisticValue", StatisticValue);
  f("Version", Version);
  // Goes with Receipt and is a running total, not a step: 5 and later 8 under one receipt add 5
  // and then 3.
  f("Earned", Earned);
  f("Receipt", Receipt);
}

void StatisticUpdate::Fields(engine::Fields& f) {
  f("Name", Name);
  f("Scores", Scores);
  f("Metadata", Metadata);
  f("Version", Version);
}

void LeaderboardEntryUpdate::Fields(engine::Fields& f) {
  f("EntityId", EntityId);
  f("Metadata", Metadata);
  f("Scores", Scores);
}

}  // namespace online
