#pragma once

#include <utility>

#include "engine/base/Event.h"
#include "foundation/logging/LogIt.h"
#include "online/store/PlatformStore.h"

namespace game {

// For one handler at a time: a second would buy or start everything twice. It is added all the same.
template <class... Args>
class StoreEvent : public engine::Event<Args...> {
 public:
  explicit StoreEvent(const char* complaint) : complaint_(complaint) {}

  template <class... Handler>
  auto Add(Handler&&... handler) {
    if (this->HasHandlers()) LogIt::Error("StoreListener", complaint_);
    return engine::Event<Args...>::Add(std::forward<Handler>(handler)...);
  }

 private:
  const char* complaint_;
};

// Logs what the platform's store says and hands it on as events. Nothing that a handler throws gets back to
// the store.
class StoreListener : public engine::Trackable, public online::PlatformStore::Listener {
 public:
  StoreEvent<online::PlatformStore&> InitializationSucceeded{
      "Why are we double adding to InitializationSucceeded?"};
  StoreEvent<> InitializationFailed{"Why are we double adding to InitializationFailed"};
  StoreEvent<const online::Product&> PurchaseSuccess{"Why are we double adding to PurchaseSuccess?"};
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
