/*
 * Lays a bundle out by switching on fixed boxes that the button already holds. SetData first hides
 * them, then derives the content flags, which ShowBoxes reads to pick a layout; ShowBox hands the
 * item to the BundleBox parts inside a box. Heading and banner follow from the item's name key and
 * saleBanner.
 */
#include "store/buttons/CoinStoreButtonBundle.h"

#include "content/records/StoreItemData.h"
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/Strings.h"
#include "store/contents/BundleBoxes.h"

namespace game {

ENGINE_COMPONENT(CoinStoreButtonBundle);

void CoinStoreButtonBundle::Fields(engine::Fields& f) {
  CoinStoreButton::Fields(f);
  f("m_left8Box", m_left8Box);
  f("m_left6Box", m_left6Box);
  f("m_left3Box", m_left3Box);
  f("m_left2Box", m_left2Box);
  f("m_right1Box", m_right1Box);
  f("m_right2Box", m_right2Box);
  f("m_whole3Box", m_whole3Box);
  f("m_headerBox", m_headerBox);
  f("m_headerText", m_headerText);
  f("m_mostPopularBanner", m_mostPopularBanner);
  f("m_bestValueBanner", m_bestValueBanner);
  f("m_bestDealBanner", m_bestDealBanner);
  f("m_specialOfferBanner", m_specialOfferBanner);
  f("m_saleBanner", m_saleBanner);
  f("m_designBooster3", m_designBooster3);
  f("m_designBooster5", m_designBooster5);
}

void CoinStoreButtonBundle::SetData(const Item& item) {
  CoinStoreButton::SetData(item);
  if (!item) return;
  // ShowBoxes only switches boxes on, so the layout of an earlier item has to go first.
  for (const Part& part : {m_left8Box, m_left6Box, m_left3Box, m_left2Box, m_right1Box, m_right2Box,
                           m_whole3Box, m_designBooster3, m_designBooster5})
    part->SetActive(false);
  EvaluateBundleContentType();
  m_headerBox->SetActive(!item->storeItemNameKey.empty());
  if (!item->storeItemNameKey.empty()) m_headerText->SetText(Localization::GetText(item->storeItemNameKey));
  ShowBoxes(*item);
  ShowBanner(ToLower(item->saleBanner));
}

void CoinStoreButtonBundle::ShowBoxes(const StoreItemData& item) {
  const bool hasBoosters = HasContentOfType(Boosters);
  // With no characters, costumes or decorations, m_right2Box goes with a booster box; without
  // boosters m_whole3Box stands alone.
  if (!HasAnyContentOfType(Wumple | Decor)) {
    ShowBox(hasBoosters ? m_right2Box : m_whole3Box, item);
    if (hasBoosters) ShowBoosters(item);
    return;
  }
  ShowBox(m_right1Box, item);
  // Asked once ShowBox has filled the box. A missing decoration picture hides the whole button,
  // though the layout still goes on.
  if (m_right1Box->GetInChildren<CoinStoreButtonBundleNpcBox>()->HasMissingDecorSprite())
    Object().SetActive(false);
  // Beside m_right1Box comes m_left2Box without boosters, a booster box for boosters alone, or
  // m_left8Box for boosters with coins or berries.
  if (!hasBoosters) return ShowBox(m_left2Box, item);
  if (!HasAnyContentOfType(Coins | Berries)) return ShowBoosters(item);
  ShowBox(m_left8Box, item);
  m_designBooster5->SetActive(true);
}

void CoinStoreButtonBundle::ShowBoosters(const StoreItemData& item) {
  // Three entries still go into m_left3Box with m_designBooster3; a fourth brings m_left6Box and
  // m_designBooster5.
  const bool areMany = item.boosterQuantityData.size() > 3;
  ShowBox(areMany ? m_left6Box : m_left3Box, item);
  (areMany ? m_designBooster5 : m_designBooster3)->SetActive(true);
}

void CoinStoreButtonBundle::ShowBox(const Part& box, const StoreItemData& item) {
  box->SetActive(true);
  for (BundleBox* part : box->GetAllInChildren<BundleBox>()) part->SetData(item);
}

// Compares with lower case, which SetData sees to. Any other value, the empty one included, hides
// all five.
void CoinStoreButtonBundle::ShowBanner(const std::string& saleBanner) {
  m_mostPopularBanner->SetActive(saleBanner == "mostpopular");
  m_bestValueBanner->SetActive(saleBanner == "bestvalue");
  m_bestDealBanner->SetActive(saleBanner == "bestdeal");
  m_specialOfferBanner->SetActive(saleBanner == "specialoffer");
  m_saleBanner->SetActive(saleBanner == "sale");
}

}  // namespace game
