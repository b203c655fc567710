/*
 * Each constructor starts its request and leaves a callback that copies the answer into the object
 * and sets `isDone` last. `Wait` looks at that flag once a frame. The callbacks hold a `Ref` to
 * the object, which they test before they write.
 */
#include "account/cloud/Yieldables.h"

#include "engine/objects/World.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

engine::Routine CloudYieldable::Wait(double limit) {
  // With the default limit the end is infinite, so only `isDone` ends the loop. After a finite
  // limit the caller has to look at `isDone` to tell an answer from a time-out.
  const double end = engine::Time::Real() + limit;
  while (!isDone && engine::Time::Real() < end) co_await engine::NextFrame();
}

LoadPlayerYieldable::LoadPlayerYieldable(VuvavedDynamoDB& client, const std::string& id, bool isFacebookId,
                                         bool isAppleId) {
  auto onLoaded = [self = engine::Ref<LoadPlayerYieldable>(this)](const LoadFromAzureResult& result) {
    if (!self) return;
    // Assigns just the base part, so all the fields of the answer are taken over together and
    // `isDone` is left alone.
    static_cast<LoadFromAzureResult&>(*self) = result;
    self->isDone = true;
  };
  // The answer can come before this call returns, as for an empty id; `Wait` then ends without
  // waiting a frame.
  client.LoadPlayerById(onLoaded, id, isFacebookId, isAppleId);
}

SavePlayerYieldable::SavePlayerYieldable(VuvavedDynamoDB& client, const VuvavedPlayerData& record,
                                         std::optional<std::string> rowKey,
                                         std::optional<std::string> revision) {
  auto onSaved = [self = engine::Ref<SavePlayerYieldable>(this)](const PfSaveRowResult& result) {
    if (!self) return;
    self->isSuccessful = result.IsSuccess;
    self->isOutdated = result.IsOutdated;
    self->isDone = true;
  };
  client.SavePlayer(onSaved, &record, std::move(rowKey), std::move(revision));
}

SyncPlayerDataYieldable::SyncPlayerDataYieldable(VuvavedSaveService& service) {
  auto onSynced = [self = engine::Ref<SyncPlayerDataYieldable>(this)](bool isSuccessful, const std::string&) {
    if (!self) return;
    self->isSuccessful = isSuccessful;
    self->isDone = true;
  };
  service.SyncPlayerData(onSynced);
}

}  // namespace game
