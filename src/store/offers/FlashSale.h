#pragma once

#include <memory>
#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

enum class BoosterType;
struct StoreItemData;

// A short offer of coins and boosters, which a device shows and sells only so many times.
struct FlashSaleIAMData {
  // The device's counters, shared by all flash sales.
  static constexpr const char* kViewCountKey = "FlashSaleIAMViewCount";
  static constexpr const char* kPurchaseCountKey = "FlashSaleIAMPurchaseCount";

  bool IsAllowedToBeShown() const;
  // As a bundle of the catalogue, which every seller knows how to grant.
  StoreItemData ToStoreItem() const;

  engine::DateTimeOffset activeStartDate, activeEndDate;
  std::string sku;  // Without the store's prefix.
  int coins = 0;
  std::string discountKey;
  engine::OrderedMap<BoosterType, int> boosterRewards;
  int maxViewCount = 0;
  int maxPuchaseCount = 0;
};

// Holds the flash sale for the village to offer. No service supplies one at present.
class IAMSaleManager : public engine::Component, public Singleton<IAMSaleManager> {
 public:
  static void CreateInstance();

  std::shared_ptr<FlashSaleIAMData> ActiveFlashSaleIAM;

 protected:
  void OnCreate() override { BecomeInstance(); }
};

}  // namespace game
