/*
 * Passes coin amounts on to a number text, triggers the animations for collected coins and reports
 * taps on the shop button. Init comes first, as it sets the starting number and hooks up the
 * button. The text must be set; the button, animators and icon may be missing.
 */
#include "ui/meters/CoinCountHud.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "ui/meters/UITextInteger.h"

namespace game {

ENGINE_COMPONENT(CoinCountHud);

void CoinCountHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_countText", m_countText);
  f("m_shopButton", m_shopButton);
  f("m_collectAnim", m_collectAnim);
  f("m_collectAnimName", m_collectAnimName);
  f("m_coinCountBounceAnimator", m_coinCountBounceAnimator);
  f("coinIconTransform", coinIconTransform);
}

void CoinCountHud::Init(int initialAmount) {
  HandleNewCoinCount(initialAmount, false);
  if (m_shopButton) m_shopButton->Clicked.AddIfNew(this, &CoinCountHud::HandleShopButtonClick);
}

void CoinCountHud::HandleNewCoinCount(int newCount) {
  m_countText->SetAmount(newCount);
}

void CoinCountHud::HandleNewCoinCount(int newCount, bool isAnimating) {
  m_countText->SetAmount(newCount);
  // Without animation the text is also told to start from the new number, so that nothing is left
  // to count.
  if (!isAnimating) m_countText->SetInitialValue(newCount);
}

void CoinCountHud::PlayCoinCollectAnim() {
  if (m_collectAnim) m_collectAnim->SetTrigger(m_collectAnimName);
  if (m_coinCountBounceAnimator) m_coinCountBounceAnimator->SetTrigger("Bounce");
}

engine::GameObject& CoinCountHud::GetIcon() const {
  return coinIconTransform ? *coinIconTransform : Object();
}

}  // namespace game
