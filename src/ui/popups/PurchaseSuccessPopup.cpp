/*
 * Fills a popup with an icon, a count and a sound that starts with the intro. SetQuantity and
 * SetPrefixWithX may come in either order, as each stores its value and has ShowQuantity build the
 * text anew. The extra button raises the same close event as the popup's own way out. The widgets
 * and the sound are optional, and are checked before use.
 */
#include "ui/popups/PurchaseSuccessPopup.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/sound/AudioClip.h"
#include "foundation/texts/Localization.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(PurchaseSuccessPopup);

void PurchaseSuccessPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_extraCloseButton", m_extraCloseButton);
  f("m_coinQuantityText", m_coinQuantityText);
  f("m_itemImage", m_itemImage);
  f("m_purchaseSFX", m_purchaseSFX);
  f("m_prefixWithX", m_prefixWithX);
}

void PurchaseSuccessPopup::SetQuantity(int quantity) {
  m_coinQuantity = quantity;
  ShowQuantity();
}

void PurchaseSuccessPopup::SetPrefixWithX(bool prefixWithX) {
  m_prefixWithX = prefixWithX;
  ShowQuantity();
}

std::shared_ptr<engine::Sprite> PurchaseSuccessPopup::ProductIcon() const {
  return m_itemImage ? m_itemImage->GetSprite() : nullptr;
}

void PurchaseSuccessPopup::SetProductIcon(std::shared_ptr<engine::Sprite> icon) {
  if (m_itemImage) m_itemImage->SetSprite(std::move(icon));
}

// A count of 5 reads as the localized 5, with an x before it if the prefix is on. For 1 or less
// the text's object is switched off, and a later higher count switches it on again.
void PurchaseSuccessPopup::ShowQuantity() {
  if (!m_coinQuantityText) return;
  m_coinQuantityText->SetText((m_prefixWithX ? "x" : "") + Localization::ConvertInt(m_coinQuantity));
  m_coinQuantityText->Object().SetActive(m_coinQuantity > 1);
}

void PurchaseSuccessPopup::OnEnable() {
  if (m_extraCloseButton) m_extraCloseButton->Clicked.Add(this, &PurchaseSuccessPopup::DispatchCloseEvent);
  ClosePopup::OnEnable();
}

void PurchaseSuccessPopup::OnDisable() {
  ClosePopup::OnDisable();
  // Undoes what OnEnable added; otherwise a popup shown twice would raise the close event twice
  // for one click.
  if (m_extraCloseButton) m_extraCloseButton->Clicked.Remove(this, &PurchaseSuccessPopup::DispatchCloseEvent);
}

void PurchaseSuccessPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  if (m_purchaseSFX) AudioManager::Instance().PlaySoundEffect(m_purchaseSFX);
}

}  // namespace game
