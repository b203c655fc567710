/*
 * Shows how full the super meter is, with its colour and type, and passes presses on.
 * SetSuperValue keeps the meter, the plus icon and the full effect in step, and Empty and Begin go
 * through it. Parts may be left unset, so they are checked before use.
 */
#include "level/hud/SuperMeterHud.h"

#include <bit>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/GameObject.h"
#include "foundation/logging/LogIt.h"
#include "level/hud/HudToolTip.h"
#include "ui/meters/ImageFillMeter.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(SuperMeterHud);

void SuperMeterHud::Fields(engine::Fields& f) {
  static constexpr std::pair<const char*, const char*> kSprites[] = {
      {"m_redSprite", "m_redIcon"},   {"m_yellowSprite", "m_yellowIcon"}, {"m_greenSprite", "m_greenIcon"},
      {"m_blueSprite", "m_blueIcon"}, {"m_purpleSprite", "m_purpleIcon"}, {"m_tealSprite", "m_tealIcon"}};
  Component::Fields(f);
  f("m_fillMeter", m_fillMeter);
  f("m_fullEffect", m_fullEffect);
  f("m_superActivateButton", m_superActivateButton);
  f("m_meterOrb", m_meterOrb);
  f("m_meterOrbImage", m_meterOrbImage);
  f("m_meterIconImage", m_meterIconImage);
  // The index is the number of the colour's bit in BubbleColorMask, by which SetColor picks the
  // pictures. Another order in kSprites would give colours the wrong ones.
  for (size_t bit = 0; bit < orbs_.size(); ++bit) {
    f(kSprites[bit].first, orbs_[bit]);
    f(kSprites[bit].second, icons_[bit]);
  }
  f("superPicture", superPicture_);
  f("superPictures", superPictures_);
  f("m_lockedArt", m_lockedArt);
  f("m_unlockedArt", m_unlockedArt);
  f("m_plusIcon", m_plusIcon);
  f("m_extraSuperAnimator", m_extraSuperAnimator);
  f("m_tooltipPosition", m_tooltipPosition);
}

void SuperMeterHud::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Click", &SuperMeterHud::Click);
}

void SuperMeterHud::Empty() {
  // The meter is set directly as well, since SetSuperValue passes nothing on to it when the stored
  // value is 0 already.
  if (m_fillMeter) m_fillMeter->SetInitialValue(0);
  SetSuperValue(0);
}

void SuperMeterHud::Begin() {
  if (m_fillMeter) m_fillMeter->Begin();
  Empty();
}

void SuperMeterHud::Finish() {
  if (m_fillMeter) m_fillMeter->Finish();
  // The stored value stays as it is until Begin or Empty clears it.
  if (m_fullEffect) m_fullEffect->Stop();
}

void SuperMeterHud::SetSuperValue(float value) {
  // A value of 1.3 becomes 1, so an overfilled meter counts as full.
  value = engine::Clamp01(value);
  // The meter moves only when the value changes. The icon and the effect below are set on every
  // call, so a change of isForSale shows with the next one.
  if (std::exchange(m_superValue, value) != value && m_fillMeter) m_fillMeter->SetFillAmount(value);
  const bool isFull = value >= 1;
  if (m_plusIcon) m_plusIcon->SetActive(isForSale && !isFull);
  if (m_fullEffect) isFull ? m_fullEffect->Play() : m_fullEffect->Stop();
}

bool SuperMeterHud::IsValidSuperColor(shooter::BubbleColorMask color) {
  // Just one colour, up to teal: no colour and mixtures of two fail, as they have no single
  // picture.
  return std::has_single_bit(static_cast<unsigned>(color)) && color <= shooter::BubbleColorMask::teal;
}

void SuperMeterHud::SetColor(shooter::BubbleColorMask color) {
  // The former colour and its pictures stay.
  if (!IsValidSuperColor(color)) return;
  m_color = color;
  // A mask of 4 has two zeros below its bit and so gives index 2, the green pictures.
  const int bit = std::countr_zero(static_cast<unsigned>(color));
  if (m_meterOrbImage) m_meterOrbImage->SetSprite(orbs_[bit]);
  if (m_meterIconImage) m_meterIconImage->SetSprite(icons_[bit]);
}

void SuperMeterHud::SetSuperType(const std::string& superType) {
  const auto* picture = superPictures_.Find(superType);
  // A type without a picture hides the image, so that the one before isn't left showing.
  SetShown(superPicture_, picture != nullptr);
  if (picture && superPicture_) superPicture_->SetSprite(*picture);
}

void SuperMeterHud::SetIsLocked(bool isLocked) {
  m_isLocked = isLocked;
  if (m_unlockedArt) m_unlockedArt->SetActive(!isLocked);
  if (m_lockedArt) m_lockedArt->SetActive(isLocked);
}

void SuperMeterHud::Click() {
  // A locked meter explains itself with the level to beat, which has to be set beforehand; a press
  // during an input lock is dropped silently.
  if (m_isLocked)
    return OpenHudToolTip("BoosterLockedToolTip", "DecorationSubTabLocked_Text", TooltipPosition(),
                          {std::to_string(requiredLevelToBeatToUnlock)});
  if (!shooter::InputLocker::IsLocked(shooter::InputLocker::SUPER)) Clicked();
}

void SuperMeterHud::ActivateExtraSuperFill() {
  if (m_extraSuperAnimator) m_extraSuperAnimator->SetBool("Active", true);
}

engine::GameObject* SuperMeterHud::MeterOrbLocationTransform() const {
  // Null is still returned after the error, so callers have to be ready for it.
  if (!m_meterOrb) LogIt::Error(this, "Meter Orb Image not set. How is this possible..");
  return m_meterOrb.Get();
}

engine::GameObject* SuperMeterHud::SuperButtonTransform() const {
  return m_superActivateButton ? &m_superActivateButton->Object() : nullptr;
}

engine::Vec2 SuperMeterHud::TooltipPosition() const {
  // Without a place of its own the tooltip opens at the HUD's position.
  return engine::Vec2((m_tooltipPosition ? *m_tooltipPosition : Object()).transform.Position());
}

}  // namespace game
