/*
 * Shows an amount of coins or berries as a number, with a picture chosen by its size. SetData
 * first puts the default picture back and then calls Draw for the two item types it handles. Draw
 * replaces that default when the range of a thumb holds the amount.
 */
#include "store/contents/CoinStoreCurrencyImage.h"

#include "content/records/StoreItemData.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Text.h"
#include "engine/render/Sprite.h"
#include "foundation/texts/Localization.h"

namespace game {

ENGINE_COMPONENT(CoinStoreCurrencyImage);

void StoreItemThumb::Fields(engine::Fields& f) {
  f("minValue", minValue);
  f("maxValue", maxValue);
  f("spriteName", spriteName);
  f("spriteScale", spriteScale);
  f("spritePosition", spritePosition);
}

void CoinStoreCurrencyImage::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_iconDatabase", m_iconDatabase);
  f("m_itemImage", m_itemImage);
  f("m_quantityText", m_quantityText);
  f("m_spritesCoins", m_spritesCoins);
  f("m_spritesBerries", m_spritesBerries);
  f("m_defaultSprite", m_defaultSprite);
  f("m_defaultPosition", m_defaultPosition);
  f("m_defaultScale", m_defaultScale);
}

void CoinStoreCurrencyImage::SetData(const StoreItemData& item) {
  Reset();
  if (item.dataType == StoreItemData::DataType::COIN_CONVERSION) DrawBerries(item.wumpleberryValue);
  if (item.dataType == StoreItemData::DataType::COIN_PACK) DrawCoins(item.coinValue);
}

// Puts back the picture, its scale and its position but not the number, which stays as last
// written.
void CoinStoreCurrencyImage::Reset() {
  Show(m_defaultSprite, m_defaultScale, m_defaultPosition);
}

// Both ends of a range count and the first match wins: with ranges 1 to 100 and 100 to 500, an
// amount of 100 takes the first. Without a match the current picture stays, which is the default
// after SetData but may be an earlier pile after a direct DrawCoins or DrawBerries.
void CoinStoreCurrencyImage::Draw(const std::vector<StoreItemThumb>& thumbs, int amount) {
  m_quantityText->SetText(Localization::ConvertInt(amount));
  for (const StoreItemThumb& thumb : thumbs)
    if (thumb.minValue <= amount && amount <= thumb.maxValue)
      return Show(m_iconDatabase->GetIcon(thumb.spriteName), thumb.spriteScale, thumb.spritePosition);
}

void CoinStoreCurrencyImage::Show(std::shared_ptr<engine::Sprite> sprite, float scale,
                                  engine::Vec2 position) {
  m_itemImage->SetSprite(std::move(sprite));
  m_itemImage->GetTransform().SetLocalScale({scale, scale});
  engine::RectTransform::Of(m_itemImage->Object()).SetAnchoredPosition(position);
}

}  // namespace game
