/*
 * Names the reasons for a failed purchase and translates those of the platform into them.
 * ToIapError uses the platform's reason as an index into a table, so the two must keep the same
 * order.
 */
#pragma once

#include "engine/base/Enum.h"
#include "online/store/PlatformStore.h"

namespace game {

// Why a purchase came to nothing, as the analytics are told.
enum class IapError {
  // The numbers are written out and have gaps at 4, 14 and 15. Keep them as they are when adding a
  // reason, or the analytics would mix old and new meanings.
  Unknown = 0,
  MissingCallback = 1,
  SimultaneousIaps = 2,
  InvalidSku = 3,
  TimeOut = 5,
  DuplicateTransaction = 6,
  ExistingPurchasePending = 7,
  PaymentDeclined = 8,
  ProductUnavailable = 9,
  PurchasingUnavailable = 10,
  SignatureInvalid = 11,
  UserCancelled = 12,
  SkuMismatch = 13,
  SkuNotProvided = 16,
  MissingProductData = 17,
};
ENGINE_ENUM(IapError, Unknown, MissingCallback, SimultaneousIaps, InvalidSku, TimeOut, DuplicateTransaction,
            ExistingPurchasePending, PaymentDeclined, ProductUnavailable, PurchasingUnavailable,
            SignatureInvalid, UserCancelled, SkuMismatch, SkuNotProvided, MissingProductData)

inline IapError ToIapError(online::PurchaseFailure reason) {
  using enum IapError;
  // In the order of the platform's reasons.
  constexpr IapError kErrors[] = {PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
                                  SignatureInvalid,      UserCancelled,           PaymentDeclined,
                                  DuplicateTransaction};
  // Index 4 gives UserCancelled. A reason past the seven entries, or a negative one, which becomes
  // huge here, gives Unknown.
  const auto index = static_cast<std::size_t>(reason);
  return index < std::size(kErrors) ? kErrors[index] : Unknown;
}

}  // namespace game
