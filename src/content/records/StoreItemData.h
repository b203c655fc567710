#pragma once

#include <limits>
#include <string>
#include <vector>

#include "content/records/BoosterType.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"

namespace game {

// What the platform's store calls a product of the catalogue.
std::string ProductIdOf(const std::string& skuSuffix);

// One thing that the store sells.
struct StoreItemData {
  enum class DataType { LTO_BUNDLE, BUNDLE, COIN_PACK, COIN_CONVERSION };

  explicit StoreItemData(DataType dataType) : dataType(dataType) {}

  // Among the ids of `wumpleIdList`, which holds both.
  static bool IsDecoration(const std::string& id) { return id.find("Decor") != std::string::npos; }
  std::vector<std::string> CharacterIds() const;
  std::vector<std::string> DecorationIds() const;

  bool IsBundle() const { return dataType == DataType::BUNDLE || dataType == DataType::LTO_BUNDLE; }
  // Of a conversion, in coins.
  int ConversionPrice() const { return saleCoinValue >= 1 ? saleCoinValue : coinValue; }

  // Puts into each slot of `wumpleIdList` the first candidate that the player lacks. True when there is a
  // slot without one, so that the bundle is not for this player.
  bool HasOwnedWumple(const std::vector<std::string>& unlockedNpcs);

  // These three are for limited-time bundles. The mark is a preference, which the caller saves.
  bool IsOnOffer(engine::DateTime utcNow) const;
  bool IsMarkedAsBought() const;
  void MarkAsBought() const;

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
