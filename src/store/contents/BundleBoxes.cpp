/*
 * Draws a bundle's contents into fixed slots: one box for characters and decorations, one for
 * boosters, one for currencies. Each box binds its own field names to the base class's roots_,
 * icons_ and texts_, which run in parallel by slot. SetData hides the slots before it fills any,
 * so nothing of the previous item stays. Booster icons and the questions about content go to
 * m_rootButton, which has to be set and stand for the same item.
 */
#include "store/contents/BundleBoxes.h"

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/records/GoodsText.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Text.h"
#include "engine/render/Sprite.h"
#include "foundation/logging/LogIt.h"
#include "store/buttons/CoinStoreButton.h"

namespace game {

ENGINE_COMPONENT(CoinStoreButtonBundleNpcBox);
ENGINE_COMPONENT(CoinStoreButtonBundleBoosterBox);
ENGINE_COMPONENT(CoinStoreButtonCurrencyBox);

void BundleBox::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_rootButton", m_rootButton);
}

void BundleBox::HideSlots() {
  for (const auto& root : roots_) root->SetActive(false);
}

void BundleBox::Show(std::size_t slot, std::shared_ptr<engine::Sprite> picture, const std::string& text) {
  // Each list is checked by itself, because their lengths may differ: the character box binds no
  // texts at all.
  if (slot < roots_.size()) roots_[slot]->SetActive(true);
  if (slot < icons_.size()) icons_[slot]->SetSprite(std::move(picture));
  if (slot < texts_.size()) texts_[slot]->SetText(text);
}

void BundleBox::Show(std::size_t slot, BoosterType kind, int amount) {
  Show(slot, m_rootButton->iconDatabase()->GetIcon(kind), QuantityText(kind, amount));
}

bool BundleBox::ShowLives(std::size_t slot, const StoreItemData& item) {
  // Extra hearts win when an item has both kinds, as there is one slot for lives.
  for (BoosterType lives : {BoosterType::ExtraHearts, BoosterType::UnlimitedHearts}) {
    if (const int* amount = item.boosterQuantityData.Find(lives)) {
      Show(slot, lives, *amount);
      return true;
    }
  }
  return false;
}

// --- characters and decorations ---

void CoinStoreButtonBundleNpcBox::Fields(engine::Fields& f) {
  BundleBox::Fields(f);
  f("m_bonusBanner", m_bonusBanner);
  f("m_npcRoot", roots_);
  f("m_npcIcons", icons_);
}

void CoinStoreButtonBundleNpcBox::OnEnable() {
  // Draws the remembered item again; before the first SetData there is none.
  if (m_storeItemData) SetData(*m_storeItemData);
}

int CoinStoreButtonBundleNpcBox::GetItemCount() const {
  return m_rootButton->HasContentOfType(CoinStoreButton::Wumple) +
         m_rootButton->HasContentOfType(CoinStoreButton::Decor);
}

void CoinStoreButtonBundleNpcBox::SetData(const StoreItemData& item) {
  m_hasMissingDecorSprite = false;
  m_storeItemData = item;
  HideSlots();
  if (m_bonusBanner) m_bonusBanner->SetActive(true);
  if (GetItemCount() == 2) {
    ShowOrComplain(1, CharacterPicture(), false, "WUMPLE");
    ShowOrComplain(2, DecorationPicture(), true, "DECOR");
  } else if (GetItemCount() == 1) {
    const bool isDecoration = m_rootButton->HasContentOfType(CoinStoreButton::Decor);
    ShowOrComplain(0, isDecoration ? DecorationPicture() : CharacterPicture(), isDecoration, "DECOR/WUMPLE");
  }
}

std::shared_ptr<engine::Sprite> CoinStoreButtonBundleNpcBox::CharacterPicture() const {
  const std::vector<std::string> ids = m_storeItemData->CharacterIds();
  return ids.empty() ? nullptr : m_rootButton->thumbnailDatabase()->GetSprite(ids.front());
}

std::shared_ptr<engine::Sprite> CoinStoreButtonBundleNpcBox::DecorationPicture() {
  // Decorations with counts come first. Without them DecorationIds must have an entry, as at(0)
  // throws on an empty list.
  const auto& counted = m_storeItemData->decorationIdList;
  auto picture = CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(
      counted.empty() ? m_storeItemData->DecorationIds().at(0) : counted.begin()->first);
  m_hasMissingDecorSprite = !picture;
  return picture;
}

void CoinStoreButtonBundleNpcBox::ShowOrComplain(std::size_t slot, std::shared_ptr<engine::Sprite> picture,
                                                 bool fixPivot, const std::string& kind) {
  // Without a picture the slot stays hidden, and the error names the item.
  if (!picture)
    return LogIt::Error(
        this, "(CoinStorebuttonBundleNpcBox) `" + m_storeItemData->id + "` has no valid " + kind + " icon!");
  // Needed because icons_ is indexed directly below, without the checks that Show makes.
  if (slot >= icons_.size()) return;
  icons_[slot]->SetKeepAspect(true);
  // The pivot has to be read before the last line moves the picture away.
  if (fixPivot) engine::RectTransform::Of(icons_[slot]->Object()).SetPivot(picture->pivot);
  Show(slot, std::move(picture));
}

// --- boosters ---

void CoinStoreButtonBundleBoosterBox::Fields(engine::Fields& f) {
  BundleBox::Fields(f);
  f("m_boosterRoot", roots_);
  f("m_boosterIcons", icons_);
  f("m_boosterQuantityText", texts_);
}

void CoinStoreButtonBundleBoosterBox::SetData(const StoreItemData& item) {
  HideSlots();
  // Without slots, roots_.size() - 1 would wrap around and roots_.back() would be undefined.
  if (roots_.empty()) return;
  std::size_t slot = 0;
  for (const auto& [kind, amount] : item.boosterQuantityData) {
    // Four kinds go to slots 0, 1, 3 and 4: slot 2 is skipped once two are shown.
    Show(slot++, kind, amount);
    // Four stand two above two.
    if (slot == 2 && item.boosterQuantityData.size() == 4) ++slot;
  }
  // Comes after the loop, so that lives replace whatever it put in the last slot; without lives
  // that slot is hidden.
  if (!ShowLives(roots_.size() - 1, item)) roots_.back()->SetActive(false);
}

// --- currencies ---

void CoinStoreButtonCurrencyBox::Fields(engine::Fields& f) {
  BundleBox::Fields(f);
  f("m_allowHearts", m_allowHearts);
  f("m_currencyRoot", roots_);
  f("m_currencyIcons", icons_);
  f("m_currencyQuantityText", texts_);
  f("m_coinIcon", m_coinIcon);
  f("m_berryIcon", m_berryIcon);
}

void CoinStoreButtonCurrencyBox::SetData(const StoreItemData& item) {
  HideSlots();
  // Moves on only past what is shown, leaving no gap: 0 coins and 50 berries put the berries in
  // slot 0 and the lives in slot 1.
  std::size_t slot = 0;
  if (item.coinValue > 0) Show(slot++, m_coinIcon, Localization::ConvertInt(item.coinValue));
  if (item.wumpleberryValue > 0) Show(slot++, m_berryIcon, Localization::ConvertInt(item.wumpleberryValue));
  if (m_allowHearts) ShowLives(slot, item);
}

}  // namespace game
