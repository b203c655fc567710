/*
 * Shows one item of goods as a picture, a text and an optional costume mark. A template may leave
 * these parts unset, and the setters then skip them. Show switches the object on and fills picture
 * and text, but leaves the costume mark as it was, so a caller that reuses slots has to call
 * SetCostumeIcon too.
 */
#include "store/contents/CoinStoreButtonBundleItem.h"

#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/render/Sprite.h"
#include "engine/resources/Template.h"

namespace game {

ENGINE_COMPONENT(CoinStoreButtonBundleItem);

void CoinStoreButtonBundleItem::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_itemImage", m_itemImage);
  f("m_textQuantity", m_textQuantity);
  f("costumeIcon", costumeIcon);
}

void CoinStoreButtonBundleItem::SetSprite(std::shared_ptr<engine::Sprite> sprite, bool fixPivot) {
  if (!m_itemImage) return;
  // The sprite is read here and tested below before the last line moves it away, after which the
  // pointer is empty.
  if (fixPivot && sprite) engine::RectTransform::Of(m_itemImage->Object()).SetPivot(sprite->pivot);
  // An image without a sprite would be a white box.
  m_itemImage->SetEnabled(sprite != nullptr);
  m_itemImage->SetSprite(std::move(sprite));
}

void CoinStoreButtonBundleItem::SetCostumeIcon(bool isCostume) {
  if (costumeIcon) costumeIcon->SetActive(isCostume);
}

void CoinStoreButtonBundleItem::SetQuantity(const std::string& text) {
  if (!m_textQuantity) return;
  m_textQuantity->SetText(text);
  m_textQuantity->SetEnabled(true);
}

void CoinStoreButtonBundleItem::Show(std::shared_ptr<engine::Sprite> sprite, const std::string& text) {
  Object().SetActive(true);
  SetSprite(std::move(sprite));
  SetQuantity(text);
}

CoinStoreButtonBundleItem& CoinStoreButtonBundleItem::Add(const std::shared_ptr<engine::Template>& item,
                                                          engine::GameObject& container,
                                                          std::shared_ptr<engine::Sprite> sprite,
                                                          const std::string& text) {
  // The template has to carry this component, as the result of Get is dereferenced at once.
  auto& added = *engine::Instantiate(item, &container).Get<CoinStoreButtonBundleItem>();
  added.Show(std::move(sprite), text);
  return added;
}

}  // namespace game
