/*
 * Turns the cloud's callbacks into objects that a routine can wait for. Each constructor starts
 * its request, the callback stores the outcome and sets isDone, and Wait looks at that flag once a
 * frame. Running into the limit cancels nothing, so isDone tells an answer from a timeout.
 */
#include "playerdata/cloud/Yieldables.h"

#include "engine/objects/World.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

template <class Yieldable>
auto SuccessTo(Yieldable* yieldable) {
  // Holds a Ref and tests it, as the answer may come after the yieldable has gone.
  return [self = engine::Ref<Yieldable>(yieldable)](bool isSuccessful, const auto&...) {
    if (!self) return;
    self->isSuccessful = isSuccessful;
    self->isDone = true;
  };
}

}  // namespace

engine::Routine CloudYieldable::Wait(double limit) {
  const double end = engine::Time::Real() + limit;
  while (!isDone && engine::Time::Real() < end) co_await engine::NextFrame();
}

LoadPlayerYieldable::LoadPlayerYieldable(VuvavedDynamoDB& client, const std::string& id, bool isFacebookId,
                                         bool isAppleId) {
  auto onLoaded = [self = engine::Ref<LoadPlayerYieldable>(this)](const LoadFromAzureResult& result) {
    if (!self) return;
    static_cast<LoadFromAzureResult&>(*self) = result;
    self->isDone = true;
  };
  client.LoadPlayerById(onLoaded, id, isFacebookId, isAppleId);
}

SavePlayerYieldable::SavePlayerYieldable(VuvavedDynamoDB& client, const VuvavedPlayerData& record,
                                         std::optional<std::string> rowKey) {
  client.SavePlayer(SuccessTo(this), &record, std::move(rowKey));
}

SyncPlayerDataYieldable::SyncPlayerDataYieldable(VuvavedSaveService& service) {
  // While another sync runs, the service answers false at once, so this can be done before its
  // constructor returns.
  service.SyncPlayerData(SuccessTo(this));
}

}  // namespace game
