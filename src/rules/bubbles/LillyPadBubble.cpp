/*
 * Runs a pad that lies on layer 1 of two cells, while the bubbles it carries lie on layer 0. Each
 * half knows only its heading; the partner's cell, the way back and the rotation of the art are
 * looked up from that in one table. A turn's end arms the swap, or pops both halves if nothing is
 * carried. A later turn's start exchanges the bubbles in the grid first and then lets GlideToCell
 * show the move.
 */
#include "rules/bubbles/LillyPadBubble.h"

#include <typeinfo>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/animation/Animator.h"
#include "engine/objects/Time.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "rules/bubbles/Glide.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::IBubble;
using shooter::VectorHex;

ENGINE_COMPONENT(LillyPadBubble);
ENGINE_COMPONENT(LillyPadDummyBubble);
ENGINE_COMPONENT(LillypadBubbleArtPoolable);

namespace {

struct Heading {
  VectorHex step;
  LillyPadOrientation reversed;
  float rotation;
};

const Heading& HeadingOf(LillyPadOrientation orientation) {
  using enum LillyPadOrientation;
  // A row is found by the number of the orientation, so the rows must keep the order of the enum.
  // The row that steps Right, for instance, is reversed by left and leaves the art unrotated.
  static constexpr Heading kHeadings[] = {
      {VectorHex::UpRight, downLeft, -300}, {VectorHex::Right, left, 0},
      {VectorHex::DownRight, upLeft, -60},  {VectorHex::DownLeft, upRight, -120},
      {VectorHex::Left, right, -180},       {VectorHex::UpLeft, downRight, -240}};
  const auto index = static_cast<std::size_t>(orientation);
  // A number outside the table falls back to the first row, up right.
  return kHeadings[index < std::size(kHeadings) ? index : 0];
}

}  // namespace

// --- both halves ---

VectorHex LillyPadHalf::GetConnectedPosition(VectorHex position, LillyPadOrientation orientation) {
  return position + HeadingOf(orientation).step;
}

LillyPadOrientation LillyPadHalf::GetReversedOrientation(LillyPadOrientation orientation) {
  return HeadingOf(orientation).reversed;
}

void LillyPadHalf::SetOrientation(LillyPadOrientation orientation) {
  m_orientation = orientation;
  if (ArtPlacement()) ArtPlacement()->transform.SetLocalRotation(HeadingOf(orientation).rotation);
}

std::vector<IBubble*> LillyPadHalf::GetConnectedBubbles() const {
  if (!Board()) return {};
  std::vector<IBubble*> bubbles = Board()->GetCells(GetConnectedPosition(Position(), m_orientation));
  // Drops halves of this bubble's own class too, so a pad finds dummies and a dummy finds pads.
  std::erase_if(bubbles, [this](const IBubble* bubble) {
    return !dynamic_cast<const LillyPadHalf*>(bubble) || typeid(*bubble) == typeid(*this);
  });
  return bubbles;
}

void LillyPadHalf::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p(lillyPadOrientationKey, *this, &LillyPadHalf::Orientation, &LillyPadHalf::SetOrientation);
}

void LillyPadHalf::OnSpawn() {
  BaseBubble::OnSpawn();
  SetOrientation(LillyPadOrientation::upRight);
}

void LillyPadHalf::OnTurnStart() {
  if (engine::Collider* collider = Collider2d()) collider->SetEnabled(false);
}

// --- the pad ---

void LillyPadBubble::Fields(engine::Fields& f) {
  LillyPadHalf::Fields(f);
  f("m_popDelay", m_popDelay);
  f("m_lillySwitchSFX", m_lillySwitchSFX);
}

void LillyPadBubble::OnSpawn() {
  // A pad that is spawned again must sit out its first turn start; the first turn end sets this.
  shouldSwap_ = false;
  LillyPadHalf::OnSpawn();
}

std::array<IBubble*, 2> LillyPadBubble::Carried() const {
  const auto [own, other] = GetOccupiedPositions();
  return {Board()->GetCell(own, 0), Board()->GetCell(other, 0)};
}

void LillyPadBubble::OnUpdate() {
  if (!IsOnBoard()) return;
  constexpr engine::Vec2 kCarriedScale{0.8f, 0.8f};
  // Closes part of the gap to 0.8 each frame: at 0.02 s a fifth, so a scale of 1 becomes 0.96. The
  // clamp stops frames over 0.1 s from overshooting.
  const float share = engine::Clamp01(10 * engine::Time::Delta());
  for (const IBubble* bubble : Carried())
    if (engine::GameObject* art = bubble ? bubble->BubbleArt() : nullptr)
      art->transform.SetLocalScale(Lerp(art->transform.LocalScale(), kCarriedScale, share));
}

void LillyPadBubble::OnTurnStart() {
  LillyPadHalf::OnTurnStart();
  if (shouldSwap_) StartSwap();
}

void LillyPadBubble::StartSwap() {
  constexpr float kSeconds = 0.67f;
  const Positions cells = GetOccupiedPositions();
  const auto carried = Carried();
  // A pad that reaches over the edge would lose its bubble there.
  if ((!carried[0] && !carried[1]) || !Board()->IsValidGridPosition(cells[1])) return;
  // Both must be out of the grid before either is set down, or the first would go into a cell that
  // the second still holds.
  for (const IBubble* bubble : carried)
    if (bubble) Board()->RemoveCell(bubble->Position(), 0);
  for (const int from : {0, 1}) {
    if (!carried[from]) continue;
    Board()->SetCell(cells[1 - from], carried[from], 0);
    StartRoutine(
        GlideToCell(carried[from], Board()->GetLocalPosition(cells[from]), kSeconds, engine::Ease::Linear));
  }
  if (auto* art = BubbleArt() ? BubbleArt()->Get<LillypadBubbleArtPoolable>() : nullptr) art->PlaySwap();
  if (m_lillySwitchSFX) AudioManager::Instance().PlaySFXOnceWithinOneSecond(m_lillySwitchSFX);
}

void LillyPadBubble::OnTurnEnd() {
  shouldSwap_ = true;
  if (const auto [own, other] = Carried(); own || other) return;
  // Gathered before the pad pops, because the search needs its board and position.
  const std::vector<IBubble*> dummies = GetConnectedBubbles();
  ForcePop();
  // Pop does nothing on a half, hence ForcePop. The cast holds since GetConnectedBubbles returns
  // halves only.
  for (IBubble* dummy : dummies) static_cast<LillyPadHalf*>(dummy)->ForcePop();
}

engine::Routine LillyPadBubble::PopAnimationSequence() {
  if (!IsOnScreen()) co_return;
  co_await engine::Seconds(m_popDelay);
  PlayPopSfx();
  Vanish();
  if (PopEffectPrefab()) co_await PlayEffect(PopEffectPrefab(), {}, false, ArtPlacement());
}

void LillypadBubbleArtPoolable::PlaySwap() {
  if (auto* animator = Object().Get<engine::Animator>()) animator->SetTrigger("Swap");
}

}  // namespace game
