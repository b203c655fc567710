/*
 * Gives a store button its item, its prices and its tap. SetData keeps the item and at once works
 * out the price and the struck-out one, from the products set beforehand or from the item's coin
 * values. While enabled, the button passes taps to HandleButtonClick. EvaluateBundleContentType
 * turns the item's goods into flags, by which a button can choose its layout.
 */
#include "store/buttons/CoinStoreButton.h"

#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/records/StoreItemData.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/purchases/PurchaseService.h"

namespace game {

ENGINE_COMPONENT(CoinStoreButton);

void CoinStoreButton::Fields(engine::Fields& f) {
  StoreAnimatedButtons::Fields(f);
  f("m_iconDatabase", m_iconDatabase);
  f("m_thumbnailDatabase", m_thumbnailDatabase);
  f("m_defaultSKU", m_defaultSKU);
  f("m_buyButton", m_buyButton);
  f("m_localizedPriceText", m_localizedPriceText);
  f("m_slashedPriceContainer", m_slashedPriceContainer);
  f("m_slashedPriceText", m_slashedPriceText);
  f("m_defaultSlashedSKU", m_defaultSlashedSKU);
}

void CoinStoreButton::OnEnable() {
  // Paired with the Remove in OnDisable; without that, enabling the button again would add the
  // handler a second time.
  if (m_buyButton) m_buyButton->Clicked.Add(this, &CoinStoreButton::HandleButtonClick);
}

void CoinStoreButton::OnDisable() {
  if (m_buyButton) m_buyButton->Clicked.Remove(this, &CoinStoreButton::HandleButtonClick);
}

// An empty product is logged but still stored, and the price then comes from the item's coins.
// Prices already shown stay until the next SetData.
void CoinStoreButton::SetSKU(const std::string& sku) {
  if (sku.empty()) LogIt::Error(this, "Setting SKU to null or empty value!");
  m_defaultSKU = sku;
}

void CoinStoreButton::SetSlashedSKU(const std::string& sku) {
  if (sku.empty()) LogIt::Error(this, "Setting SlashedSKU to null or empty value!");
  m_defaultSlashedSKU = sku;
}

void CoinStoreButton::SetData(const Item& item) {
  m_storeItemData = item;
  // A null item is kept, but leaves the prices as they were.
  if (!item) return;
  ShowPrices();
}

void CoinStoreButton::ShowPrices() {
  const IPurchaseService& store = PurchaseService::Instance();
  const StoreItemData& item = *m_storeItemData;
  std::string price = SKU().empty() ? Localization::ConvertInt(item.coinValue) : store.GetProductPrice(SKU());
  std::string slashed = store.GetProductPrice(SlashedSKU());
  // A coin sale counts only without a slashed product, and then replaces both prices: coinValue
  // 500 with saleCoinValue 400 shows 400, with 500 struck out.
  if (SlashedSKU().empty() && item.saleCoinValue >= 1) {
    price = Localization::ConvertInt(item.saleCoinValue);
    slashed = Localization::ConvertInt(item.coinValue);
  }
  if (m_localizedPriceText) m_localizedPriceText->SetText(price);
  ShowSlashedPrice(slashed);
}

void CoinStoreButton::ShowSlashedPrice(const std::string& price) {
  if (m_slashedPriceContainer) m_slashedPriceContainer->SetActive(m_slashedPriceText && !price.empty());
  if (m_slashedPriceText) m_slashedPriceText->SetText(price);
}

void CoinStoreButton::ValidateData(bool forceActive) {
  const Item item = storeItemData();
  if (!item) return;
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Without a save record nothing counts as owned, so the button shows.
  const bool isOwned = record && item->HasOwnedWumple(record->unlockedNPCs);
  Object().SetActive(forceActive || !isOwned);
}

void CoinStoreButton::EvaluateBundleContentType() {
  if (m_storeItemData) EvaluateBundleContentType(*m_storeItemData);
}

void CoinStoreButton::EvaluateBundleContentType(const StoreItemData& item) {
  const auto& boosters = item.boosterQuantityData;
  // Nothing of an earlier item may be left. The flags add up: coins and boosters with
  // UnlimitedHearts, and nothing else, give 1 + 4 + 8 = 13.
  m_bundleContentType = Unknown;
  if (item.coinValue > 0) m_bundleContentType |= Coins;
  if (item.wumpleberryValue > 0) m_bundleContentType |= Berries;
  if (!boosters.empty()) m_bundleContentType |= Boosters;
  if (boosters.Has(BoosterType::UnlimitedHearts) || boosters.Has(BoosterType::ExtraHearts))
    m_bundleContentType |= Hearts;
  if (!item.CharacterIds().empty() || !item.costumesIdList.empty()) m_bundleContentType |= Wumple;
  if (!item.DecorationIds().empty()) m_bundleContentType |= Decor;
}

}  // namespace game
