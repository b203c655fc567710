/*
 * Works out when a sale runs and what it gives, and converts it into a store bundle. Two flags
 * choose the source of the dates: a time offer counts from the moment it started, a general offer
 * reads its two date texts, and a sale with neither has empty dates. ToStoreItem takes its
 * contents from GetItemsFromSale and its period from Start and End, so a bundle holds the state at
 * the time of the call and has to be made again once the offer starts.
 */
#include "content/records/SpecialSaleData.h"

#include "content/records/StoreItemData.h"
#include "engine/base/Fields.h"

namespace game {
namespace {

using engine::DateTime;

DateTime ParseDate(const std::string& text) {
  // Text that can't be parsed gives an empty DateTime instead of an error.
  return DateTime::Parse(text, engine::Zone::Utc).value_or(DateTime());
}

}  // namespace

engine::OrderedMap<BoosterType, int> SpecialSaleData::GetItemsFromSale() const {
  using enum BoosterType;
  // The order of this array becomes the order of the result, so moving a row changes what callers
  // see first.
  const std::pair<BoosterType, int> amounts[] = {
      {CoinsSingle, coinsAmount},           {WumpleberrySingle, wumpleBerriesAmount},
      {ColorClear, colorClearAmount},       {MoreBubbles, moreBubblesAmount},
      {SuperFill, superFillAmount},         {StarShower, starShowerAmount},
      {VerticalZap, verticalZapAmount},     {HorizontalZap, horizontalZapAmount},
      {RainbowBubble, rainbowBubbleAmount}, {UnlimitedHearts, infiniteLivesHoursAmount},
      {ExtraHearts, extraLivesAmount},
  };
  engine::OrderedMap<BoosterType, int> items;
  // Amounts of 0 or less are left out, so a sale without goods gives an empty map.
  for (auto [kind, amount] : amounts)
    if (amount > 0) items[kind] = amount;
  return items;
}

StoreItemData SpecialSaleData::ToStoreItem() const {
  // The type is BUNDLE and not LTO_BUNDLE, so StoreItemData::MarkAsBought writes no mark for it,
  // although it has a sale id and a period.
  StoreItemData item(StoreItemData::DataType::BUNDLE);
  item.id = item.saleId = offerId;
  item.skuSuffix = sku;
  item.saleBanner = shopTemplateId;
  item.boosterQuantityData = GetItemsFromSale();
  // Characters and decorations go over in one list; StoreItemData::IsDecoration tells them apart
  // by id.
  item.wumpleIdList = npcUnlock;
  item.costumesIdList = costumes;
  item.limitedTimeOfferStartTime = Start();
  item.limitedTimeOfferEndTime = End();
  return item;
}

DateTime SpecialSaleData::Start() const {
  // isTimeOffer wins when both flags are set, and the date texts are then ignored. A negative
  // startedTime means that the offer hasn't started.
  if (isTimeOffer) return startedTime < 0 ? DateTime() : DateTime(startedTime, engine::Zone::Utc);
  return isGeneralOffer ? ParseDate(startDate) : DateTime();
}

DateTime SpecialSaleData::End() const {
  if (!isTimeOffer) return isGeneralOffer ? EndByDate() : DateTime();
  // The check keeps the duration from being added to an empty date. An offer of 90 minutes that
  // started at 10:00 ends at 11:30.
  return Start() ? Start() + engine::TimeSpan::FromMinutes(durationInMinutes) : DateTime();
}

// Reads endDate whatever the two flags say, unlike End.
DateTime SpecialSaleData::EndByDate() const {
  return ParseDate(endDate);
}

// Each key equals its member's name, but the text is what the record holds: when renaming a
// member, keep its key. A new member needs a line here to be part of the record.
void SpecialSaleData::Fields(engine::Fields& f) {
  f("offerId", offerId);
  f("mustShowMessagePopUp", mustShowMessagePopUp);
  f("sku", sku);
  f("originalSku", originalSku);
  f("isTimeOffer", isTimeOffer);
  f("levelToUnlock", levelToUnlock);
  // The start time belongs to the record along with the settings, and both Start and End of a time
  // offer depend on it.
  f("startedTime", startedTime);
  f("durationInMinutes", durationInMinutes);
  f("isGeneralOffer", isGeneralOffer);
  f("startDate", startDate);
  f("endDate", endDate);
  f("titleLocalization", titleLocalization);
  f("mainTextLocalization", mainTextLocalization);
  f("secondaryTextLocalization", secondaryTextLocalization);
  f("mustShowGamePopUp", mustShowGamePopUp);
  f("gamePopUpId", gamePopUpId);
  f("mustShowInCollectionShop", mustShowInCollectionShop);
  f("mustShowInGamePlayShop", mustShowInGamePlayShop);
  f("longViewOffer", longViewOffer);
  f("shortViewOffer", shortViewOffer);
  f("shopElementPriority", shopElementPriority);
  f("shopTemplateId", shopTemplateId);
  f("isHomePlacement", isHomePlacement);
  f("homeElementPriority", homeElementPriority);
  f("homeButtonId", homeButtonId);
  f("isLevelPlacement", isLevelPlacement);
  f("levelTemplateId", levelTemplateId);
  f("isWumpleCollectionPlacement", isWumpleCollectionPlacement);
  f("wumpleCollectionTemplateId", wumpleCollectionTemplateId);
  f("isWardrobeCollectionPlacement", isWardrobeCollectionPlacement);
  f("backGroundImageUrl", backGroundImageUrl);
  f("storeBackGroundImageUrl", storeBackGroundImageUrl);
  f("homeButtonImageUrl", homeButtonImageUrl);
  f("collectionImageUrl", collectionImageUrl);
  f("levelInfoImageUrl", levelInfoImageUrl);
  f("backGroundTextUrl", backGroundTextUrl);
  f("storeBackGroundTextUrl", storeBackGroundTextUrl);
  f("homeButtonTextUrl", homeButtonTextUrl);
  f("collectionTextUrl", collectionTextUrl);
  f("levelInfoTextUrl", levelInfoTextUrl);
  f("backGroundNameUrl", backGroundNameUrl);
  f("storeBackGroundNameUrl", storeBackGroundNameUrl);
  f("homeButtonNameUrl", homeButtonNameUrl);
  f("collectionNameUrl", collectionNameUrl);
  f("levelInfoNameUrl", levelInfoNameUrl);
  f("coinsAmount", coinsAmount);
  f("wumpleBerriesAmount", wumpleBerriesAmount);
  f("verticalZapAmount", verticalZapAmount);
  f("horizontalZapAmount", horizontalZapAmount);
  f("colorClearAmount", colorClearAmount);
  f("rainbowBubbleAmount", rainbowBubbleAmount);
  f("starShowerAmount", starShowerAmount);
  f("moreBubblesAmount", moreBubblesAmount);
  f("superFillAmount", superFillAmount);
  f("extraLivesAmount", extraLivesAmount);
  f("infiniteLivesHoursAmount", infiniteLivesHoursAmount);
  f("npcUnlock", npcUnlock);
  f("costumes", costumes);
}

}  // namespace game
