/*
 * Asks for the product ids, passes them to PurchaseService::InitService and takes the result in a
 * callback. A failure starts a routine that waits and goes back to Attempt, so the attempts go
 * round in a loop without a limit until one reports success. The wait in seconds is the state that
 * one attempt leaves to the next.
 */
#include "store/purchases/PurchaseServiceInitializer.h"

#include <algorithm>

#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "store/catalogue/StoreItemManager.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseService.h"

namespace game {

ENGINE_COMPONENT(VuvavedPurchaseServiceInitializer);

void BasePurchaseServiceInitializer::OnStart() {
  engine::KeepAcrossScenes(Object());
  Attempt();
}

void BasePurchaseServiceInitializer::Attempt() {
  // The answer may come when this object is gone, so the callback keeps a Ref and tests it before
  // the call.
  const auto answer = [self = engine::Ref(this)](bool success) {
    if (self) self->HandleInitResult(success);
  };
  PurchaseService::Instance().InitService(Skus(), false, answer, *this);
}

void BasePurchaseServiceInitializer::HandleInitResult(bool success) {
  if (success) return;
  LogIt::Error(this, "Error initializing IAP.");
  StartRoutine(WaitThenAttemptInitializingAgain());
}

engine::Routine BasePurchaseServiceInitializer::WaitThenAttemptInitializingAgain() {
  LogIt::Log(this,
             "Waiting " + std::to_string(secondsToWait) + " before attempting IAP initialization again.");
  co_await engine::RealSeconds(static_cast<float>(secondsToWait));
  // Grows by a minute after each wait and stops at fifteen: 60, 120, 180 and so on up to 900.
  secondsToWait = std::min(secondsToWait + 60, 900);
  LogIt::Log(this, "Attempting IAP initialization again.");
  Attempt();
}

void VuvavedPurchaseServiceInitializer::CreateInstance() {
  if (Instance()) return;
  SetInstance(&engine::NewObject<VuvavedPurchaseServiceInitializer>("VuvavedPurchaseServiceInitializer"));
  engine::KeepAcrossScenes(Instance()->Object());
}

std::vector<std::string> VuvavedPurchaseServiceInitializer::Skus() const {
  std::vector<std::string> skus = StoreItemManager::GetIAPSkus();
  // The store delivers only what it is asked for, and these may be paid for though the list has lost them.
  for (const ProductOrder& order : Orders::Open()) AddOnce(skus, order.productId);
  return skus;
}

}  // namespace game
