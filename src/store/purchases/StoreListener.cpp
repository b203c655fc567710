/*
 * Turns each call from the platform's store into one event. All of them go through Announce, which
 * logs an error if nobody listens and catches a std::exception from a handler. The two failure
 * calls also log their reason first, as information or as an error depending on what it is.
 */
#include "store/purchases/StoreListener.h"

#include "engine/base/Log.h"
#include "foundation/logging/LogIt.h"

namespace game {

template <class... Args, class... Values>
void StoreListener::Announce(const engine::Event<Args...>& event, const char* unheard, const char* thrown,
                             Values&&... values) {
  // The event isn't kept for a handler that comes later, so without this line in the log it would
  // be lost unnoticed.
  if (!event.HasHandlers()) return LogIt::Error(this, unheard);
  try {
    // Passed on as they are and not forwarded, so that nothing is moved out of the caller's
    // arguments.
    event(values...);
  } catch (const std::exception& error) {
    LogIt::Error(this, std::string(thrown) + " received " + Describe(error) + ": " + error.what());
  }
}

void StoreListener::OnReady(online::PlatformStore& store) {
  Announce(InitializationSucceeded, "Wanted to announce m_InitializationSucceeded but no one was listening",
           "Failed initialization and", store);
}

void StoreListener::OnUnavailable(online::StoreFailure reason, const std::string& message) {
  engine::Log::Info("OnInitializeFailed: " + engine::EnumName(reason) + ", " + message);
  // PurchasingUnavailable falls through all the branches: the line above is its whole log.
  // InitializationFailed is announced whatever the reason.
  if (reason == online::StoreFailure::NoProductsAvailable)
    LogIt::Error(this, "App Store does not recognize any products");
  else if (reason == online::StoreFailure::AppNotKnown)
    LogIt::Error(this, "App Store does not recognize");
  else if (reason != online::StoreFailure::PurchasingUnavailable)
    LogIt::Error(this, "Unrecognized failure " + engine::EnumName(reason));
  Announce(InitializationFailed, "Wanted to announce m_InitializationFailed but no one was listening",
           "Failed initialization and");
}

void StoreListener::OnPurchased(const online::Product& product) {
  Announce(PurchaseSuccess, "Purchase was successful but no one is listening!", "ProcessPurchase", product);
}

void StoreListener::OnPurchaseFailed(const online::Product& product, online::PurchaseFailure reason) {
  // With no handler the reason isn't logged, just the error from Announce.
  if (PurchaseFailed.HasHandlers()) LogFailure(reason);
  Announce(PurchaseFailed, "Purchase failed but no one is listening", "OnPurchaseFailed", product, reason);
}

// What the player or their bank has decided is no error.
void StoreListener::LogFailure(online::PurchaseFailure reason) {
  using enum online::PurchaseFailure;
  // Each case returns, so the line after the switch is reached by values outside the list alone
  // and logs their number. Without a default, a compiler can warn when the enum gets a new value.
  switch (reason) {
    case UserCancelled:
      return engine::Log::Info("Purchase failed due to player cancelling.");
    case PaymentDeclined:
      return engine::Log::Info("Purchase failed due to declined payment.");
    case PurchasingUnavailable:
      return LogIt::Error(this, "Purchase failed due to purchasing unavailable.");
    case ExistingPurchasePending:
      return LogIt::Error(this, "Purchase failed due to existing purchase pending.");
    case ProductUnavailable:
      return LogIt::Error(this, "Purchase failed due to product unavailable.");
    case SignatureInvalid:
      return LogIt::Error(this, "Purchase failed due to invalid signature.");
    case DuplicateTransaction:
      return LogIt::Error(this, "Purchase failed due to duplicate transaction.");
    case Unknown:
      return LogIt::Error(this, "Purchase failed for unknown reasons.");
  }
  LogIt::Error(this, "Purchase failed due to unknown reason " + std::to_string(static_cast<int>(reason)));
}

}  // namespace game
