/*
 * Runs a bubble that rides on another, takes on its colour and carries a signed amount for the
 * super meter. The start of a turn finds the bubble beneath and decides whether this one pops
 * along with it. The sign of the amount picks the art and, after an ordinary shot, the pop effect.
 * The meter itself isn't touched here: SuperManager reads FillAmount when it counts the bubble.
 */
#include "rules/supers/SuperFillBubble.h"

#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "rules/supers/PopEffectNegativeBubbleArt.h"
#include "rules/supers/SuperManager.h"

namespace game {

using shooter::BubbleColorMask;

ENGINE_COMPONENT(SuperFillBubble);

void SuperFillBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_FillAmount", m_FillAmount);
  f("m_ArtPrefabPositive", m_ArtPrefabPositive);
  f("m_ArtPrefabNegative", m_ArtPrefabNegative);
  f("m_PopEffectPositive", m_PopEffectPositive);
  f("m_PopEffectNegative", m_PopEffectNegative);
  f("m_PopEffectDropped", m_PopEffectDropped);
}

void SuperFillBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  // Bound to the setter rather than the field, so that a loaded amount goes through the check for
  // zero and brings the art up to date.
  p(saveDataFillAmountKey, *this, &SuperFillBubble::FillAmount, &SuperFillBubble::SetFillAmount);
}

void SuperFillBubble::Load(const shooter::SaveData& saveData) {
  BaseBubble::Load(saveData);
  if (saveData.Find(saveDataFillAmountKey)) return;
  LogIt::Warn(this, "SuperFillBubble has invalid amount. Defaulting to 2.");
  SetFillAmount(DEFAULT_FILL_AMOUNT);
}

void SuperFillBubble::OnCreate() {
  BaseBubble::OnCreate();
  // SetFillAmount overwrites m_FillAmount, so the authored amount is kept apart for OnSpawn to go
  // back to.
  authoredFillAmount_ = m_FillAmount;
}

void SuperFillBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  // Cleared before SetFillAmount, whose art update reads this colour if there is no bubble
  // beneath.
  m_SavedColorMask = BubbleColorMask::colorless;
  SetFillAmount(authoredFillAmount_);
}

void SuperFillBubble::SetFillAmount(int fillAmount) {
  if (fillAmount == 0)
    LogIt::Warn(this, "m_FillAmount is zero. Defaulting to 1. (You might want to change this)");
  m_FillAmount = fillAmount == 0 ? 1 : fillAmount;
  UpdateArt();
}

// --- the bubble beneath ---

void SuperFillBubble::SetAffectedBubble(IBubble* bubble) {
  RidingBubble::SetAffectedBubble(bubble);
  // A new bubble beneath cancels popping along until the next OnTurnStart. That method therefore
  // sets the flag after this call, not before.
  popsWithBubble_ = false;
}

void SuperFillBubble::OnTurnStart() {
  IBubble* under = FindAffectedBubble();
  SetAffectedBubble(under);
  if (!under) return;
  m_SavedColorMask = under->GetBubbleColorMask();
  const SuperManager* supers = SuperManager::Current();
  const bool hasSuperColor = supers && m_SavedColorMask == supers->superColor;
  // Over a bubble of the super colour, or one that isn't a ColoredBubble, the flag stays false and
  // OnAffectedBubblePopped does nothing. The masks are compared whole, so a mix of colours that
  // contains the super colour doesn't count as it.
  popsWithBubble_ = dynamic_cast<shooter::ColoredBubble*>(under) && !hasSuperColor;
  UpdateArtColor();
}

BubbleColorMask SuperFillBubble::GetBubbleColorMask() const {
  return AffectedBubble() ? AffectedBubble()->GetBubbleColorMask() : m_SavedColorMask;
}

void SuperFillBubble::SetBubbleColorMask(BubbleColorMask mask) {
  // Colouring the rider colours the bubble beneath too, as GetBubbleColorMask reads from there
  // first.
  if (AffectedBubble()) AffectedBubble()->SetBubbleColorMask(mask);
  m_SavedColorMask = mask;
}

// --- its looks ---

void SuperFillBubble::UpdateArt() {
  SetArt(m_FillAmount < 0 ? m_ArtPrefabNegative : m_ArtPrefabPositive, ArtPlacement());
}

void SuperFillBubble::SetArt(const Prefab& prefab, engine::GameObject* placement) {
  BaseBubble::SetArt(prefab, placement);
  if (!prefab) return;
  IBubble* under = FindAffectedBubble();
  // Set only if it differs: SetAffectedBubble clears popsWithBubble_, so without the check a mere
  // change of art would stop this bubble from popping along.
  if (under != AffectedBubble()) SetAffectedBubble(under);
  UpdateArtColor();
}

void SuperFillBubble::UpdateArtColor() {
  if (auto* art = BubbleArt() ? BubbleArt()->Get<PopEffectNegativeBubbleArt>() : nullptr)
    art->SetParticleColor(GetBubbleColorMask());
}

SuperFillBubble::Prefab SuperFillBubble::PopEffectPrefab() const {
  const SuperManager* supers = SuperManager::Current();
  // Agrees with CanFillSuperMeter: a drop, or a pop after a super, adds nothing to the meter and
  // so doesn't get a filling or draining effect.
  if (IsDropped() || !supers || !supers->IsLastShotOrdinary()) return m_PopEffectDropped;
  return m_FillAmount < 0 ? m_PopEffectNegative : m_PopEffectPositive;
}

}  // namespace game
