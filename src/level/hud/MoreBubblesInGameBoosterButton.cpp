/*
 * A button that offers extra bubbles: its quantity and lock are set from outside, and a press that
 * passes both locks goes out as Clicked.
 */
#include "level/hud/MoreBubblesInGameBoosterButton.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(MoreBubblesInGameBoosterButton);

void MoreBubblesInGameBoosterButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_artObject", m_artObject);
  f("m_bubbleQuantity", m_bubbleQuantity);
}

void MoreBubblesInGameBoosterButton::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OnClick", &MoreBubblesInGameBoosterButton::OnClick);
}

void MoreBubblesInGameBoosterButton::SetDisplayedQuantity(int quantity) {
  // Kept even without a label, so DisplayedQuantity stays right.
  m_displayedQuantity = quantity;
  if (m_bubbleQuantity) m_bubbleQuantity->SetText("+" + std::to_string(quantity));
}

void MoreBubblesInGameBoosterButton::SetIsLocked(bool isLocked) {
  m_islocked = isLocked;
  // Hides the art alone; the component's own object stays active.
  m_artObject->SetActive(!isLocked);
}

void MoreBubblesInGameBoosterButton::OnClick() {
  if (!m_islocked && !shooter::InputLocker::IsLocked(shooter::InputLocker::BOOST)) Clicked();
}

}  // namespace game
