#pragma once

#include "account/backend/PfModule.h"
#include "engine/routines/Task.h"
#include "online/backend/BoardCalls.h"

namespace game {

struct GetLeaderboardResult {
  bool IsSuccess = false;
  std::vector<online::EntityLeaderboardRow> Rankings;
  std::vector<online::LeaderboardColumn> Columns;
  // Not of a page.
  std::optional<int> Version;
  SimpleError Error;
};

struct GetStatisticsResult {
  bool IsSuccess = false;
  std::map<std::string, online::EntityStatisticValue> Statistics;
  online::StatisticColumns ColumnsDetails;
  SimpleError Error;

  // The first score of that statistic; 0 without one.
  int ScoreOf(const std::string& name) const;
};

struct GetStatisticsForEntitiesResult {
  bool IsSuccess = false;
  std::vector<online::EntityStatistics> EntitiesStatistics;
  online::StatisticColumns ColumnsDetails;
  SimpleError Error;
};

// The statistics and leaderboards of teams. Positions count from 1.
class IPfProgression {
 public:
  virtual ~IPfProgression() = default;

  // A page with the teams' names: "Unknown" for a team that is gone, empty where a name could not be read.
  virtual void GetGroupLeaderboard(const std::string& leaderboardName, std::optional<int> startingPosition,
                                   int maxResults, OnResult<GetLeaderboardResult> onSuccess) = 0;
  virtual void GetLeaderboardForEntities(const std::string& leaderboardName,
                                         const std::vector<std::string>& entityIds,
                                         OnResult<GetLeaderboardResult> onSuccess) = 0;
  virtual void GetLeaderboardAroundEntity(const std::string& leaderboardName, const online::EntityKey& entity,
                                          int maxSurroundingEntries, int version,
                                          OnResult<GetLeaderboardResult> onSuccess) = 0;
  virtual void UpdateLeaderboardEntries(const std::string& leaderboardName,
                                        const std::vector<online::LeaderboardEntryUpdate>& entries,
                                        OnResult<bool> onSuccess = {}) = 0;
  virtual void GetFriendLeaderboardForEntity(const std::string& leaderboardName,
                                             const online::EntityKey& entity, int version,
                                             OnResult<GetLeaderboardResult> onSuccess) = 0;
  // The back-end adds the scores to what it has.
  virtual void UpdateStatistics(const online::EntityKey& entity,
                                const std::vector<online::StatisticUpdate>& statistics,
                                OnResult<bool> onSuccess = {}) = 0;
  virtual void GetStatistics(const online::EntityKey& entity, OnResult<GetStatisticsResult> onSuccess) = 0;
  virtual void GetStatisticsForEntities(const std::vector<online::EntityKey>& entities,
                                        OnResult<GetStatisticsForEntitiesResult> onSuccess) = 0;
};

class PfProgressions : public PfModule, public IPfProgression {
 public:
  void GetGroupLeaderboard(const std::string& leaderboardName, std::optional<int> startingPosition,
                           int maxResults, OnResult<GetLeaderboardResult> onSuccess) override;
  void GetLeaderboardForEntities(const std::string& leaderboardName,
                                 const std::vector<std::string>& entityIds,
                                 OnResult<GetLeaderboardResult> onSuccess) override;
  void GetLeaderboardAroundEntity(const std::string& leaderboardName, const online::EntityKey& entity,
                                  int maxSurroundingEntries, int version,
                                  OnResult<GetLeaderboardResult> onSuccess) override;
  void UpdateLeaderboardEntries(const std::string& leaderboardName,
                                const std::vector<online::LeaderboardEntryUpdate>& entries,
                                OnResult<bool> onSuccess = {}) override;
  void GetFriendLeaderboardForEntity(const std::string& leaderboardName, const online::EntityKey& entity,
                                     int version, OnResult<GetLeaderboardResult> onSuccess) override;
  void UpdateStatistics(const online::EntityKey& entity,
                        const std::vector<online::StatisticUpdate>& statistics,
                        OnResult<bool> onSuccess = {}) override;
  void GetStatistics(const online::EntityKey& entity, OnResult<GetStatisticsResult> onSuccess) override;
  void GetStatisticsForEntities(const std::vector<online::EntityKey>& entities,
                                OnResult<GetStatisticsForEntitiesResult> onSuccess) override;

  // A page without names.
  void GetLeaderboard(const std::string& leaderboardName, std::optional<int> startingPosition, int maxResults,
                      OnResult<GetLeaderboardResult> onSuccess);
  // The row with its team's name, "Unknown" for one that is gone. Empty without an answer.
  engine::Task<online::EntityLeaderboardRow> GetGroupInfoAsync(online::EntityLeaderboardRow rank);
  // Of these two nobody hears how they ended.
  void DeleteEntriesErrorLog(const std::string& leaderboardName,
                             const std::vector<online::EntityLeaderboardRow>& toDelete);
  // Adds to the total of a team's levels, and gives that the team's logo; without one it keeps what it has.
  void AddToGroupLevel(const std::string& teamId, int levels, const std::string& logo = {},
                       OnResult<bool> onSuccess = {});
  // For the player's own team, if there is one.
  void UpdateGroupLevelScore(int score);

 private:
  engine::Task<> NameTeams(GetLeaderboardResult page, int firstRank,
                           OnResult<GetLeaderboardResult> onSuccess);
};

}  // namespace game
