/*
 * Lists the members of an offer for the engine's field visitor, each under a text key that is
 * spelled like the member.
 */
#include "store/offers/SpecialSaleData.h"

#include "engine/base/Fields.h"

namespace game {

// The keys are plain strings and don't follow a renamed member: whatever supplies fields by name
// depends on their exact spelling, including the capital G in "backGround".
void SpecialSaleData::Fields(engine::Fields& f) {
  f("offerId", offerId);
  f("mustShowMessagePopUp", mustShowMessagePopUp);
  f("sku", sku);
  // May be empty: the store button then sets no slashed product id from it.
  f("originalSku", originalSku);
  f("isTimeOffer", isTimeOffer);
  f("levelToUnlock", levelToUnlock);
  f("startedTime", startedTime);
  f("durationInMinutes", durationInMinutes);
  f("isGeneralOffer", isGeneralOffer);
  f("startDate", startDate);
  f("endDate", endDate);
  // A localization key rather than the text itself. The home and store buttons show an empty title
  // when it is empty.
  f("titleLocalization", titleLocalization);
  f("mainTextLocalization", mainTextLocalization);
  f("secondaryTextLocalization", secondaryTextLocalization);
  // The home button asks this flag first, then mustShowInCollectionShop, then
  // isWumpleCollectionPlacement, so the first one set decides what a click opens.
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
  // The image, text and name addresses of one placement belong together: the home button, the
  // store button and the level panel each pass their three to ShowArt. The popup uses
  // backGroundImageUrl alone.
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
  // Together with the costumes and the items of the sale, these entries count towards the popup's
  // limit of four before it changes to its big containers.
  f("npcUnlock", npcUnlock);
  f("costumes", costumes);
}

}  // namespace game
