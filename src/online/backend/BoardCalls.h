#pragma once

#include "online/backend/GroupCalls.h"

// The back-end's leaderboards. Every statistic of the players is one, under its own name; teams have
// statistics and boards of their own. Anybody who is signed in may read them. Without a version a request
// means the current one, and who has no entry has no rows.
namespace online {

inline constexpr int kMostBoardRows = 100;

struct LeaderboardRequest {
  std::string statistic;
  // From 0.
  int start = 0;
  // More than kMostBoardRows count as that many.
  int count = 10;
  std::optional<int> version;
  // Without it the rows have no profile.
  std::optional<ProfileView> profile;

  void Fields(engine::Fields& f);
};

struct AroundPlayerRequest {
  std::string statistic;
  // Empty for the caller.
  std::string playerId;
  // Rows in all, with the player's in the middle.
  int count = 10;
  std::optional<int> version;
  std::optional<ProfileView> profile;

  void Fields(engine::Fields& f);
};

struct LeaderboardRow {
  std::string playerId;
  std::string displayName;
  // From 0.
  int position = 0;
  int value = 0;
  std::optional<PlayerProfile> profile;

  void Fields(engine::Fields& f);
};

struct LeaderboardAnswer {
  std::vector<LeaderboardRow> rows;
  // The one that was read.
  int version = 0;
  std::optional<engine::DateTime> nextReset;

  void Fields(engine::Fields& f);
};

struct StatisticName {
  std::string statistic;

  void Fields(engine::Fields& f);
};

struct StatisticVersions {
  // The current one first.
  std::vector<int> versions;

  void Fields(engine::Fields& f);
};

// --- teams ---

struct EntityLeaderboardRequest {
  std::string leaderboardName;
  int pageSize = 10;
  // From 1.
  std::optional<int> startingPosition;
  std::optional<int> version;

  void Fields(engine::Fields& f);
};

struct EntityListRequest {
  std::string leaderboardName;
  std::vector<std::string> entityIds;
  std::optional<int> version;

  void Fields(engine::Fields& f);
};

struct AroundEntityRequest {
  std::string leaderboardName;
  EntityKey entity;
  // Rows in all, with the entity's in the middle.
  int maxSurroundingEntries = 1;
  std::optional<int> version;

  void Fields(engine::Fields& f);
};

struct EntityLeaderboardRow {
  std::string displayName;
  EntityKey entity;
  engine::DateTime lastUpdated;
  std::string metadata;
  // From 1.
  int rank = 0;
  // A decimal number for each column.
  std::vector<std::string> scores;

  void Fields(engine::Fields& f);
};

struct LeaderboardColumn {
  std::string name;
  bool isDescending = true;
  std::string linkedStatistic;
  std::string linkedColumn;

  void Fields(engine::Fields& f);
};

struct EntityLeaderboardAnswer {
  std::vector<EntityLeaderboardRow> rankings;
  std::vector<LeaderboardColumn> columns;
  int version = 0;

  void Fields(engine::Fields& f);
};

struct EntityStatisticValue {
  std::string name;
  std::vector<std::string> scores;
  std::string metadata;
  int version = 0;

  void Fields(engine::Fields& f);
};

struct StatisticColumn {
  std::string name;
  // "Last" or "Sum".
  std::string aggregation;

  void Fields(engine::Fields& f);
};

// By the statistic's name.
using StatisticColumns = std::map<std::string, std::vector<StatisticColumn>>;

struct EntityStatisticsAnswer {
  std::map<std::string, EntityStatisticValue> statistics;
  StatisticColumns columnDetails;

  void Fields(engine::Fields& f);
};

struct EntitiesRequest {
  std::vector<EntityKey> entities;

  void Fields(engine::Fields& f);
};

struct EntityStatistics {
  EntityKey entity;
  std::vector<EntityStatisticValue> statistics;

  void Fields(engine::Fields& f);
};

struct EntitiesStatisticsAnswer {
  std::vector<EntityStatistics> entitiesStatistics;
  StatisticColumns columnDetails;

  void Fields(engine::Fields& f);
};

// --- what travels in the parameters of the server's functions ---

struct PlayerStatistic {
  std::string StatisticName;
  int StatisticValue = 0;
  // With it, the value is taken only while that version lasts.
  std::optional<int> Version;
  // For points that are won on several devices: so many in all under the receipt. The server adds those that
  // it has not counted yet, and ignores the value.
  std::optional<int> Earned;
  // Gifted lives are taken under one too, so that of two devices only one gets them.
  std::string Receipt;

  void Fields(engine::Fields& f);
};

struct StatisticUpdate {
  std::string Name;
  std::vector<std::string> Scores;
  std::string Metadata;
  std::optional<int> Version;

  void Fields(engine::Fields& f);
};

struct LeaderboardEntryUpdate {
  std::string EntityId;
  std::string Metadata;
  std::vector<std::string> Scores;

  void Fields(engine::Fields& f);
};

namespace functions {

// Its result is a StatisticList: those that were sent, as they now stand in their current versions.
inline constexpr char kUpdateStatisticsOfPlayer[] = "UpdateStatisticListByPlayerID";
inline constexpr char kUpdateEntityStatistic[] = "UpdateEntityStatistic";
inline constexpr char kUpdateLeaderboardEntries[] = "UpdateLeaderboardEntries";

}  // namespace functions

namespace calls {

inline constexpr BackendCall<LeaderboardRequest, LeaderboardAnswer> kGetLeaderboard{"GetLeaderboard"};
inline constexpr BackendCall<AroundPlayerRequest, LeaderboardAnswer> kGetLeaderboardAroundPlayer{
    "GetLeaderboardAroundPlayer"};
// The caller and the accepted friends, ranked among themselves.
inline constexpr BackendCall<LeaderboardRequest, LeaderboardAnswer> kGetFriendLeaderboard{
    "GetFriendLeaderboard"};
inline constexpr BackendCall<StatisticName, StatisticVersions> kGetStatisticVersions{"GetStatisticVersions"};

inline constexpr BackendCall<EntityLeaderboardRequest, EntityLeaderboardAnswer> kGetEntityLeaderboard{
    "GetEntityLeaderboard"};
inline constexpr BackendCall<EntityListRequest, EntityLeaderboardAnswer> kGetLeaderboardForEntities{
    "GetLeaderboardForEntities"};
inline constexpr BackendCall<AroundEntityRequest, EntityLeaderboardAnswer> kGetLeaderboardAroundEntity{
    "GetLeaderboardAroundEntity"};
// The entity and the teams of the caller's friends, ranked among themselves.
inline constexpr BackendCall<AroundEntityRequest, EntityLeaderboardAnswer> kGetFriendLeaderboardForEntity{
    "GetFriendLeaderboardForEntity"};
// For the owner, and the own team.
inline constexpr BackendCall<EntityListRequest, Nothing> kDeleteLeaderboardEntries{
    "DeleteLeaderboardEntries"};
inline constexpr BackendCall<EntityRequest, EntityStatisticsAnswer> kGetEntityStatistics{
    "GetEntityStatistics"};
inline constexpr BackendCall<EntitiesRequest, EntitiesStatisticsAnswer> kGetStatisticsForEntities{
    "GetStatisticsForEntities"};

}  // namespace calls
}  // namespace online
