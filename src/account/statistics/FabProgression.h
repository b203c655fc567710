/*
 * Forms the boundary between the game's team statistics and the backend: an interface of
 * callback-based calls and the class that carries them out. A caller fills a request and passes
 * two callbacks; the methods return nothing, so results and failures arrive through those
 * callbacks. Reads take the backend's request types directly, while the two writes use the structs
 * declared here, which are turned into Json when sent.
 */
#pragma once

#include "account/backend/FabExecuter.h"
#include "online/backend/BoardCalls.h"

namespace game {

// Both fields end up in one Json parameter, under keys spelled like the field names.
struct UpdateLeaderboardEntriesRequest {
  std::string LeaderboardName;
  std::vector<online::LeaderboardEntryUpdate> Entries;
};

struct UpdateStatisticsRequest {
  // The id and type are sent together as one field. For a team, PfProgressions pairs the team id
  // with kGroupEntityType.
  online::EntityKey Entity;
  std::vector<online::StatisticUpdate> Statistics;
};

// The calls for the statistics and leaderboards of teams.
class IFabProgression {
 public:
  using OnRows = OnAnswer<online::EntityLeaderboardAnswer>;
  using OnFunction = OnAnswer<online::FunctionAnswer>;

  // Lets an implementation be destroyed through a pointer to this interface.
  virtual ~IFabProgression() = default;

  virtual void GetLeaderboard(const online::EntityLeaderboardRequest& request, OnRows onSuccess,
                              OnFailed onError) = 0;
  virtual void GetLeaderboardForEntities(const online::EntityListRequest& request, OnRows onSuccess,
                                         OnFailed onError) = 0;
  virtual void GetLeaderboardAroundEntity(const online::AroundEntityRequest& request, OnRows onSuccess,
                                          OnFailed onError) = 0;
  // onSuccess also receives answers whose function failed, so test FunctionAnswer's error before
  // taking the entries as written.
  virtual void UpdateLeaderboardEntries(const UpdateLeaderboardEntriesRequest& request, OnFunction onSuccess,
                                        OnFailed onError) = 0;
  // Shares its request type with GetLeaderboardAroundEntity, but PfProgressions leaves the number
  // of surrounding entries unset for this call.
  virtual void GetFriendLeaderboardForEntity(const online::AroundEntityRequest& request, OnRows onSuccess,
                                             OnFailed onError) = 0;
  // onUpdate has the same duty as the success callback of UpdateLeaderboardEntries: an answer can
  // still carry an error.
  virtual void UpdateStatistics(const UpdateStatisticsRequest& request, OnFunction onUpdate,
                                OnFailed onFailed) = 0;
  virtual void GetStatistics(const online::EntityRequest& request,
                             OnAnswer<online::EntityStatisticsAnswer> onSuccess, OnFailed onError) = 0;
  virtual void GetStatisticsForEntities(const online::EntitiesRequest& request,
                                        OnAnswer<online::EntitiesStatisticsAnswer> onSuccess,
                                        OnFailed onError) = 0;
};

// Declares no fields of its own. PfProgressions reaches the object through FabExecuter::Get
// instead of constructing one.
class FabProgression : public FabExecuter, public IFabProgression {
 public:
  void GetLeaderboard(const online::EntityLeaderboardRequest& request, OnRows onSuccess,
                      OnFailed onError) override;
  void GetLeaderboardForEntities(const online::EntityListRequest& request, OnRows onSuccess,
                                 OnFailed onError) override;
  void GetLeaderboardAroundEntity(const online::AroundEntityRequest& request, OnRows onSuccess,
                                  OnFailed onError) override;
  void UpdateLeaderboardEntries(const UpdateLeaderboardEntriesRequest& request, OnFunction onSuccess,
                                OnFailed onError) override;
  void GetFriendLeaderboardForEntity(const online::AroundEntityRequest& request, OnRows onSuccess,
                                     OnFailed onError) override;
  void UpdateStatistics(const UpdateStatisticsRequest& request, OnFunction onUpdate,
                        OnFailed onFailed) override;
  void GetStatistics(const online::EntityRequest& request, OnAnswer<online::EntityStatisticsAnswer> onSuccess,
                     OnFailed onError) override;
  void GetStatisticsForEntities(const online::EntitiesRequest& request,
                                OnAnswer<online::EntitiesStatisticsAnswer> onSuccess,
                                OnFailed onError) override;
};

}  // namespace game
