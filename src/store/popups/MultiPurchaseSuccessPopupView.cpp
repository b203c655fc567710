#include "store/popups/MultiPurchaseSuccessPopupView.h"

#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "store/contents/GoodsText.h"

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

void MultiPurchaseSuccessPopupView::SetViewModel(const MultiPurchaseSuccessPopupViewModel* viewModel) {
  if (!viewModel) return;
  int coins = 0, berries = 0;
  boosterCount_ = 0;
  for (const BoosterUIObject& slot : m_boosterObjects) slot.boosterParentObject->SetActive(false);
  for (const BoosterTouple& entry : viewModel->m_rewardData.boosters) {
    if (entry.booster == BoosterType::CoinsSingle) {
      coins += entry.quantity;
    } else if (entry.booster == BoosterType::WumpleberrySingle) {
      berries += entry.quantity;
    } else if (boosterCount_++ < m_boosterObjects.size()) {
      const BoosterUIObject& slot = m_boosterObjects[boosterCount_ - 1];
      slot.boosterParentObject->SetActive(true);
      slot.boosterImage->SetSprite(m_iconDb->GetIcon(entry.booster));
      // A character or costume comes without a number.
      slot.boosterQty->SetText(QuantityText(entry.booster, std::max(entry.quantity, 1)));
    }
  }
  m_coinsParentObject->SetActive(coins > 0);
  m_coinsText->SetText(QuantityText(BoosterType::CoinsSingle, coins));
  m_wumpleberryParentObject->SetActive(berries > 0);
  m_wumpleberryAmoutText->SetText(QuantityText(BoosterType::WumpleberrySingle, berries));
}

void MultiPurchaseSuccessPopupView::OnIntroStart() {
  ClosePopup::OnIntroStart();
  if (m_boosterAnimator) m_boosterAnimator->SetInt("BoosterNumber", static_cast<int>(boosterCount_));
}

}  // namespace game
