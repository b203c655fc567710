/*
 * Fills the popup that lists a bought reward. SetViewModel takes the coins and berries out of the
 * reward's entries, shows their sums in places of their own, and puts what is left into the slots
 * in order. It also keeps the number of entries left, which OnIntroStart passes to the animator,
 * so the view model has to be set before the intro starts.
 */
#include "store/popups/MultiPurchaseSuccessPopupView.h"

#include <algorithm>

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/records/GoodsText.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/render/Sprite.h"
#include "playerdata/record/CostumesManager.h"

namespace game {

ENGINE_COMPONENT(MultiPurchaseSuccessPopupView);

void MultiPurchaseSuccessPopupView::BoosterUIObject::Fields(engine::Fields& f) {
  f("boosterParentObject", boosterParentObject);
  f("boosterImage", boosterImage);
  f("boosterQty", boosterQty);
}

void MultiPurchaseSuccessPopupView::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_iconDb", m_iconDb);
  f("m_coinsParentObject", m_coinsParentObject);
  f("m_coinsText", m_coinsText);
  f("m_wumpleberryParentObject", m_wumpleberryParentObject);
  f("m_wumpleberryAmoutText", m_wumpleberryAmoutText);
  f("m_boosterObjects", m_boosterObjects);
  f("m_boosterAnimator", m_boosterAnimator);
}

void MultiPurchaseSuccessPopupView::SetViewModel(IMultiPurchaseSuccessPopupViewModel* viewModel) {
  if (!viewModel) return;
  std::vector<BoosterTouple>& entries = viewModel->GetRewardData().boosters;
  // Adds up the entries of one currency and removes them. Two entries of 100 and 50 coins give
  // 150, and neither takes up a slot.
  const auto takeAll = [&](BoosterType currency) {
    int amount = 0;
    std::erase_if(entries, [&](const BoosterTouple& entry) {
      if (entry.booster != currency) return false;
      amount += entry.quantity;
      return true;
    });
    return amount;
  };
  const int coins = takeAll(BoosterType::CoinsSingle), berries = takeAll(BoosterType::WumpleberrySingle);
  // Counted once both currencies are out. It may exceed the number of slots: 7 entries with 5
  // slots are kept as 7.
  boosterCount_ = entries.size();
  for (std::size_t i = 0; i < m_boosterObjects.size(); ++i) {
    const BoosterUIObject& slot = m_boosterObjects[i];
    slot.boosterParentObject->SetActive(i < entries.size());
    // The slot has just been hidden, and entries[i] would lie past the end of the list.
    if (i >= entries.size()) continue;
    slot.boosterImage->SetSprite(PictureOf(entries[i]));
    // A character or costume comes without a number.
    slot.boosterQty->SetText(QuantityText(entries[i].booster, std::max(entries[i].quantity, 1)));
  }
  m_coinsParentObject->SetActive(coins > 0);
  m_coinsText->SetText(QuantityText(BoosterType::CoinsSingle, coins));
  m_wumpleberryParentObject->SetActive(berries > 0);
  m_wumpleberryAmoutText->SetText(QuantityText(BoosterType::WumpleberrySingle, berries));
}

// The first lookup that finds a sprite wins. The same NPCID is tried as a villager and then as a
// decoration, and the icon of the booster's kind is what remains if neither has one.
std::shared_ptr<engine::Sprite> MultiPurchaseSuccessPopupView::PictureOf(const BoosterTouple& entry) const {
  auto own = CostumesManager::GetCostumeThumbnail(entry.costumeId);
  if (!own) own = WumpleThumbnailIconDatabase::Instance().GetSprite(entry.NPCID);
  if (!own) own = CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(entry.NPCID);
  return own ? own : m_iconDb->GetIcon(entry.booster);
}

void MultiPurchaseSuccessPopupView::OnIntroStart() {
  ClosePopup::OnIntroStart();
  if (m_boosterAnimator) m_boosterAnimator->SetInt("BoosterNumber", static_cast<int>(boosterCount_));
}

}  // namespace game
