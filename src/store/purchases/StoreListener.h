#pragma once

#include "foundation/objects/SoleListenerEvent.h"
#include "online/store/PlatformStore.h"

namespace game {

// Logs what the platform's store says and hands it on as events. Nothing that a handler throws gets back to
// the store.
class StoreListener : public engine::Trackable, public online::PlatformStore::Listener {
 public:
  // A second handler would buy or start everything twice.
  SoleListenerEvent<online::PlatformStore&> InitializationSucceeded{
      [] { return "Why are we double adding to InitializationSucceeded?"; }};
  SoleListenerEvent<> InitializationFailed{[] { return "Why are we double adding to InitializationFailed"; }};
  SoleListenerEvent<const online::Product&> PurchaseSuccess{
      [] { return "Why are we double adding to PurchaseSuccess?"; }};
  engine::Event<const online::Product&, online::PurchaseFailure> PurchaseFailed;

  void OnReady(online::PlatformStore& store) override;
  void OnUnavailable(online::StoreFailure reason, const std::string& message) override;
  void OnPurchased(const online::Product& product) override;
  void OnPurchaseFailed(const online::Product& product, online::PurchaseFailure reason) override;

 private:
  template <class... Args, class... Values>
  void Announce(const engine::Event<Args...>& event, const char* unheard, const char* thrown,
                Values&&... values);
  void LogFailure(online::PurchaseFailure reason);
};

}  // namespace game
