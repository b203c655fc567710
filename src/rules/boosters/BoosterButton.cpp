/*
 * Shows the state of one booster and passes on the clicks that count. The owner pushes in the
 * quantity, the lock and the highlight, and listens to Clicked. The lock and the quantity together
 * decide what is visible, so both setters go through ShowQuantity() and may be called in either
 * order.
 */
#include "rules/boosters/BoosterButton.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "engine/canvas/Button.h"
#include "foundation/logging/LogIt.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(BoosterButton);

void BoosterButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_button", m_button);
  f("m_quantityText", m_quantityText);
  f("m_buyMorePlus", m_buyMorePlus);
  f("m_quantityBackground", m_quantityBackground);
  f("m_boosterActiveHighlight", m_boosterActiveHighlight);
  f("freeBanner", freeBanner);
  f("m_lockedArt", m_lockedArt);
  f("m_unlockedArt", m_unlockedArt);
  f("m_lockedTooltipPosition", m_lockedTooltipPosition);
}

void BoosterButton::OnEnable() {
  m_button->Clicked.Add(this, &BoosterButton::HandleClick);
  // An enabled button starts without highlight and banner, so the owner has to set them after
  // this.
  SetShown(m_boosterActiveHighlight, false);
  ToggleFreeBanner(false);
}

void BoosterButton::OnDisable() {
  if (m_button) m_button->Clicked.Remove(this, &BoosterButton::HandleClick);
}

void BoosterButton::SetQuantity(int quantity) {
  m_quantity = quantity;
  ShowQuantity();
}

void BoosterButton::SetIsLocked(bool isLocked) {
  m_isLocked = isLocked;
  SetShown(m_lockedArt, isLocked);
  SetShown(m_unlockedArt, !isLocked);
  ShowQuantity();
}

void BoosterButton::ShowQuantity() {
  if (m_quantity < 0) LogIt::Error("BoosterButton", "m_quantity is " + std::to_string(m_quantity));
  // At 0 the plus is shown, at 3 the number. A locked button shows neither. A negative quantity is
  // logged and then treated like 0.
  SetShown(m_buyMorePlus, !m_isLocked && m_quantity < 1);
  SetShown(m_quantityBackground, !m_isLocked && m_quantity > 0);
  SetShown(m_quantityText, !m_isLocked && m_quantity > 0);
  SetLabel(m_quantityText, std::to_string(m_quantity));
}

bool BoosterButton::IsBoosterActive() const {
  // The highlight object is itself the record of this state; there is no separate flag to keep in
  // step.
  return m_boosterActiveHighlight->IsActiveSelf();
}

void BoosterButton::SetIsBoosterActive(bool isActive) {
  SetShown(m_boosterActiveHighlight, isActive);
}

void BoosterButton::ToggleFreeBanner(bool enabled) {
  SetShown(freeBanner, enabled);
}

engine::Vec3 BoosterButton::TooltipPosition() const {
  // Without a place of its own, the tooltip goes to the button.
  return (m_lockedTooltipPosition ? *m_lockedTooltipPosition : Object()).transform.Position();
}

void BoosterButton::HandleClick() {
  // Tested before the input lock, so a locked booster explains itself even while boosters can't be
  // used.
  if (m_isLocked) return OpenLockedToolTip();
  if (!shooter::InputLocker::IsLocked(shooter::InputLocker::BOOST)) Clicked();
}

void BoosterButton::OpenLockedToolTip() {
  ToolTipService* service = ToolTipService::Instance();
  auto* tip = service ? service->GetToolTip<ToolTipText>("BoosterLockedToolTip") : nullptr;
  // With no tooltip service or no such tooltip, the click does nothing.
  if (!tip) return;
  tip->toolTipText->fields = {std::to_string(requiredLevelToBeatToUnlock)};
  tip->toolTipText->SetId("DecorationSubTabLocked_Text");
  const engine::Vec3 place = TooltipPosition();
  service->OpenAt(tip, {place.x, place.y});
}

}  // namespace game
