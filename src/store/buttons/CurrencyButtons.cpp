/*
 * Keeps the two sizes of a conversion button in step: data and SKUs go to both children, and
 * SetBig picks the one that is shown and that the getters and taps go to.
 */
#include "store/buttons/CurrencyButtons.h"

#include "engine/objects/GameObject.h"
#include "store/contents/CoinStoreCurrencyImage.h"

namespace game {

ENGINE_COMPONENT(CoinStoreButtonSingleItem);
ENGINE_COMPONENT(CoinStoreButtonBerry);

void CoinStoreButtonSingleItem::Fields(engine::Fields& f) {
  CoinStoreButton::Fields(f);
  f("m_imageController", m_imageController);
}

void CoinStoreButtonSingleItem::SetData(const Item& item) {
  CoinStoreButton::SetData(item);
  // An empty item still reaches the base class but leaves the image as it was.
  if (item && m_imageController) m_imageController->SetData(*item);
}

void CoinStoreButtonBerry::Fields(engine::Fields& f) {
  CoinStoreButton::Fields(f);
  f("m_smallButton", m_smallButton);
  f("m_bigButton", m_bigButton);
}

void CoinStoreButtonBerry::SetBig(bool isBig) {
  isBig_ = isBig;
  m_smallButton->Object().SetActive(!isBig);
  m_bigButton->Object().SetActive(isBig);
}

void CoinStoreButtonBerry::SetSKU(const std::string& sku) {
  // Both sizes are filled, so a later SetBig can switch without setting anything again.
  m_smallButton->SetSKU(sku);
  m_bigButton->SetSKU(sku);
}

void CoinStoreButtonBerry::SetSlashedSKU(const std::string& sku) {
  m_smallButton->SetSlashedSKU(sku);
  m_bigButton->SetSlashedSKU(sku);
}

void CoinStoreButtonBerry::SetData(const Item& item) {
  m_smallButton->SetData(item);
  m_bigButton->SetData(item);
}

}  // namespace game
