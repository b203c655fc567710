/*
 * Passes team statistics and leaderboard requests on to the Backend singleton, together with the
 * caller's success and failure callbacks. The six reads have call kinds of their own and send the
 * request as it came. The two writes pack their fields into a Json parameter and run a named
 * function through kRunFunction. No method here checks its request or keeps state between calls.
 */
#include "account/statistics/FabProgression.h"

#include "account/statistics/PlayfabUtils.h"
#include "online/backend/client/Backend.h"

namespace game {

using engine::Json;
using namespace online;

void FabProgression::GetLeaderboard(const EntityLeaderboardRequest& request, OnRows onSuccess,
                                    OnFailed onError) {
  Backend::Instance().Call(calls::kGetEntityLeaderboard, request, std::move(onSuccess), std::move(onError));
}

void FabProgression::GetLeaderboardForEntities(const EntityListRequest& request, OnRows onSuccess,
                                               OnFailed onError) {
  Backend::Instance().Call(calls::kGetLeaderboardForEntities, request, std::move(onSuccess),
                           std::move(onError));
}

void FabProgression::GetLeaderboardAroundEntity(const AroundEntityRequest& request, OnRows onSuccess,
                                                OnFailed onError) {
  Backend::Instance().Call(calls::kGetLeaderboardAroundEntity, request, std::move(onSuccess),
                           std::move(onError));
}

void FabProgression::UpdateLeaderboardEntries(const UpdateLeaderboardEntriesRequest& request,
                                              OnFunction onSuccess, OnFailed onError) {
  // The leaderboard name travels inside the parameter, next to the entries, since the call itself
  // names only the function to run.
  const Json parameter = Json::MakeObject(
      {{"Entries", PlayfabUtils::ToJson(request.Entries)}, {"LeaderboardName", request.LeaderboardName}});
  // An answer shows that the call came back, not that the function worked: FunctionAnswer carries
  // an error of its own, which onSuccess has to test.
  Backend::Instance().Call(calls::kRunFunction, {functions::kUpdateLeaderboardEntries, parameter},
                           std::move(onSuccess), std::move(onError));
}

void FabProgression::GetFriendLeaderboardForEntity(const AroundEntityRequest& request, OnRows onSuccess,
                                                   OnFailed onError) {
  Backend::Instance().Call(calls::kGetFriendLeaderboardForEntity, request, std::move(onSuccess),
                           std::move(onError));
}

void FabProgression::UpdateStatistics(const UpdateStatisticsRequest& request, OnFunction onUpdate,
                                      OnFailed onFailed) {
  const Json entity = Json::MakeObject({{"Id", request.Entity.id}, {"Type", request.Entity.type}});
  // Entity goes in as the output of Write(), while Statistics goes in just as PlayfabUtils::ToJson
  // returns it. Keep this difference when adding fields.
  const Json parameter = Json::MakeObject(
      {{"Entity", entity.Write()}, {"Statistics", PlayfabUtils::ToJson(request.Statistics)}});
  Backend::Instance().Call(calls::kRunFunction, {functions::kUpdateEntityStatistic, parameter},
                           std::move(onUpdate), std::move(onFailed));
}

void FabProgression::GetStatistics(const EntityRequest& request, OnAnswer<EntityStatisticsAnswer> onSuccess,
                                   OnFailed onError) {
  Backend::Instance().Call(calls::kGetEntityStatistics, request, std::move(onSuccess), std::move(onError));
}

void FabProgression::GetStatisticsForEntities(const EntitiesRequest& request,
                                              OnAnswer<EntitiesStatisticsAnswer> onSuccess,
                                              OnFailed onError) {
  Backend::Instance().Call(calls::kGetStatisticsForEntities, request, std::move(onSuccess),
                           std::move(onError));
}

}  // namespace game
