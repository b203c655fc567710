#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"

namespace engine {
class Fields;
}

namespace game {

enum class BoosterType;
struct StoreItemData;

// A product that is on sale for a time: when it runs, where and how it is shown, and what it gives.
struct SpecialSaleData {
  // Of its dates, which are UTC.
  static constexpr const char* DATE_FORMAT = "MM/dd/yyyy,HH:mm:ss";

  // The amounts above 0, in the order in which they are shown and granted.
  engine::OrderedMap<BoosterType, int> GetItemsFromSale() const;
  // As a bundle of the catalogue, which every seller knows how to show and grant.
  StoreItemData ToStoreItem() const;
  // "Never" where the record doesn't tell.
  engine::DateTime Start() const;
  engine::DateTime End() const;
  engine::DateTime EndByDate() const;

  void Fields(engine::Fields& f);

  std::string offerId;  // Also the name of its campaign.
  bool mustShowMessagePopUp = false;
  std::string sku;          // Without the store's prefix.
  std::string originalSku;  // The product whose price is shown as the old one.

  bool isTimeOffer = false;  // Runs for durationInMinutes, once levelToUnlock is reached.
  int levelToUnlock = 0;
  std::int64_t startedTime = -1;  // Ticks, UTC; -1 until it starts.
  int durationInMinutes = 0;
  bool isGeneralOffer = false;  // Runs from startDate up to endDate.
  std::string startDate = DATE_FORMAT;
  std::string endDate = DATE_FORMAT;

  std::string titleLocalization;
  std::string mainTextLocalization;
  std::string secondaryTextLocalization;

  bool mustShowGamePopUp = false;
  std::string gamePopUpId;
  bool mustShowInCollectionShop = false;
  bool mustShowInGamePlayShop = false;
  bool longViewOffer = false;
  bool shortViewOffer = false;
  int shopElementPriority = 0;  // Lowest first.
  std::string shopTemplateId;
  bool isHomePlacement = false;
  int homeElementPriority = 0;  // Highest first.
  std::string homeButtonId;
  bool isLevelPlacement = false;
  std::string levelTemplateId;
  bool isWumpleCollectionPlacement = false;
  std::string wumpleCollectionTemplateId;
  bool isWardrobeCollectionPlacement = false;

  std::string backGroundImageUrl;
  std::string storeBackGroundImageUrl;
  std::string homeButtonImageUrl;
  std::string collectionImageUrl;
  std::string levelInfoImageUrl;
  std::string backGroundTextUrl;
  std::string storeBackGroundTextUrl;
  std::string homeButtonTextUrl;
  std::string collectionTextUrl;
  std::string levelInfoTextUrl;
  std::string backGroundNameUrl;
  std::string storeBackGroundNameUrl;
  std::string homeButtonNameUrl;
  std::string collectionNameUrl;
  std::string levelInfoNameUrl;

  int coinsAmount = 0;
  int wumpleBerriesAmount = 0;
  int verticalZapAmount = 0;
  int horizontalZapAmount = 0;
  int colorClearAmount = 0;
  int rainbowBubbleAmount = 0;
  int starShowerAmount = 0;
  int moreBubblesAmount = 0;
  int superFillAmount = 0;
  int extraLivesAmount = 0;
  int infiniteLivesHoursAmount = 0;
  std::vector<std::string> npcUnlock;  // An id with "Decor" in it is a decoration.
  std::vector<std::string> costumes;
};

}  // namespace game
