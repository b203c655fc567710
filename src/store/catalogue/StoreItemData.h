#pragma once

#include <limits>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/machine/DateTime.h"
#include "rules/boosters/BoosterType.h"

namespace game {

// One thing that the store sells.
struct StoreItemData {
  enum class DataType { LTO_BUNDLE, BUNDLE, COIN_PACK, COIN_CONVERSION };

  explicit StoreItemData(DataType dataType) : dataType(dataType) {}

  bool isEnabled = false;
  std::string id;
  // The product id without the package prefix, at the regular price and on sale.
  std::string skuSuffix;
  std::string saleSkuSuffix;
  // What the item gives; for a conversion, what it costs.
  int coinValue = 0;
  int saleCoinValue = 0;
  int wumpleberryValue = 0;
  std::string saleBanner;
  std::string storeItemNameKey;
  engine::OrderedMap<BoosterType, int> boosterQuantityData;
  std::vector<std::string> wumpleIdList;
  std::vector<std::string> costumesIdList;
  // Lists of characters to give instead, for a player who has those of an earlier list.
  std::vector<std::vector<std::string>> wumpleIdBackups;
  engine::OrderedMap<std::string, int> decorationIdList;
  DataType dataType;
  engine::DateTimeOffset limitedTimeOfferStartTime;
  engine::DateTimeOffset limitedTimeOfferEndTime;
  // The regular bundle that a limited-time one stands in for.
  std::string replaceBundlePackId;
  std::string saleId;
  int ltoSlot = std::numeric_limits<int>::max();
  int ltoSlotPriority = std::numeric_limits<int>::max();
};

}  // namespace game
