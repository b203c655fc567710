/*
 * Keeps a pointer with three directions and blasts a wedge of cells the way it points. Both
 * setters end in UpdateTheArt(), which brings the index into range and then turns the art to
 * match. The blast reads the same index for its cells and for the place where its effect starts,
 * so what the player sees and what is hit agree.
 */
#include "rules/blasts/ThreeWayBlastBubble.h"

#include <cmath>

#include "engine/animation/Tween.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "rules/blasts/ThreeWayBubbleArt.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::VectorHex;

ENGINE_COMPONENT(ThreeWayBlastBubble);

namespace {
constexpr int kUp = 0, kRight = 1;
}

void ThreeWayBlastBubble::Fields(engine::Fields& f) {
  BlastBubble::Fields(f);
  f("m_startDelay", m_startDelay);
  f("m_intervalDelay", m_intervalDelay);
  f("m_blastVFX", m_blastVFX);
  f("m_blastSFX", m_blastSFX);
  f("m_obstacleRoateSFX", m_obstacleRoateSFX);
}

void ThreeWayBlastBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p(BlastIndexKey, *this, &ThreeWayBlastBubble::BlastIndex, &ThreeWayBlastBubble::SetBlastIndex);
  p(RotationIndexKey, *this, &ThreeWayBlastBubble::RotationDirection,
    &ThreeWayBlastBubble::SetRotationDirection);
}

void ThreeWayBlastBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  // Set before the index, because UpdateTheArt() reads the direction.
  m_rotationDirection = 1;
  SetBlastIndex(kUp);
}

void ThreeWayBlastBubble::OnDespawn() {
  // A turn may still be running, and it must not go on with the art after the bubble has left.
  if (BubbleArt()) engine::StopTweens(*BubbleArt());
  BaseBubble::OnDespawn();
}

// --- the pointer ---

void ThreeWayBlastBubble::SetBlastIndex(int blastIndex) {
  m_blastIndex = blastIndex;
  UpdateTheArt();
}

void ThreeWayBlastBubble::SetRotationDirection(int direction) {
  // Just the sign counts, and 0 is taken as forwards.
  m_rotationDirection = direction < 0 ? -1 : 1;
  UpdateTheArt();
}

// Forwards the index runs -1, 0, 1, and the 2 that follows is stored as -1. Backwards it runs 2,
// 1, 0, and the -1 that follows is stored as 2. Changing the direction while it points left swaps
// the two values as well.
void ThreeWayBlastBubble::UpdateTheArt() {
  // So that the next step leads on to one of the other two.
  if (m_blastIndex != kUp && m_blastIndex != kRight) m_blastIndex = m_rotationDirection < 0 ? 2 : -1;
  engine::GameObject* art = BubbleArt();
  if (!art) return;
  TurnPointer(*art);
  if (auto* arrow = art->Get<ThreeWayBlastEditorScript>())
    m_rotationDirection < 1 ? arrow->RotateArrowLeft() : arrow->RotateArrowRight();
  HandleOnScreenEnter();
}

void ThreeWayBlastBubble::TurnPointer(engine::GameObject& art) {
  const float degrees = m_blastIndex == kUp ? 0 : m_blastIndex == kRight ? 225 : -225;
  engine::StopTweens(art);
  // While it is being loaded.
  if (!IsOnBoard()) return art.transform.SetLocalRotation(degrees);
  // Read after the old tween has stopped, so a new turn goes on from wherever the art is.
  const float from = art.transform.LocalRotation();
  // The remainder lies between -180 and 180, which picks the shorter way round. From 0 to 225 it
  // is -135, so the art turns by 135 degrees and not by 225.
  engine::RotateTo(art, from + std::remainder(degrees - from, 360.0f), 0.2f);
  if (m_obstacleRoateSFX && IsOnScreen()) AudioManager::Instance().PlaySoundEffect(m_obstacleRoateSFX);
}

// --- the blast ---

std::array<VectorHex, 2> ThreeWayBlastBubble::GetBlastDirectionVectors(int blastIndex) {
  if (blastIndex == kUp) return {VectorHex::UpLeft, VectorHex::UpRight};
  if (blastIndex == kRight) return {VectorHex::Right, VectorHex::DownRight};
  return {VectorHex::Left, VectorHex::DownLeft};
}

std::vector<VectorHex> ThreeWayBlastBubble::CellsInReach() const {
  constexpr int kDepth = 3;
  const auto [first, second] = GetBlastDirectionVectors(m_blastIndex);
  std::vector<VectorHex> cells;
  // Each distance has one cell more than its number. At 2 these are two steps along the first
  // edge, one along each, and two along the second. In all that makes 2 + 3 + 4 = 9.
  for (int distance = 1; distance <= kDepth; ++distance)
    for (int across = 0; across <= distance; ++across)
      cells.push_back(Position() + (distance - across) * first + across * second);
  return cells;
}

float ThreeWayBlastBubble::DelayOf(VectorHex cell) const {
  // The nearest cells wait for the start delay alone. With the defaults the three distances go at
  // 0.25, 0.5 and 0.75.
  return m_startDelay + m_intervalDelay * static_cast<float>(cell.Distance(Position()) - 1);
}

engine::GameObject* ThreeWayBlastBubble::BlastPosition() const {
  const auto* art = BubbleArt() ? BubbleArt()->Get<ThreeWayBubbleArtPoolable>() : nullptr;
  if (!art) return nullptr;
  return m_blastIndex == kUp      ? art->TopPosition()
         : m_blastIndex == kRight ? art->RightPosition()
                                  : art->LeftPosition();
}

engine::Routine ThreeWayBlastBubble::PopAnimationSequence() {
  if (m_blastSFX) AudioManager::Instance().PlaySoundEffect(m_blastSFX);
  Vanish();
  if (!m_blastVFX) co_return;
  if (engine::GameObject* art = BubbleArt()) {
    // The tween is stopped first, as it would otherwise go on changing the rotation that is set
    // next.
    engine::StopTweens(*art);
    art->transform.SetLocalRotation(0);
  }
  co_await PlayEffect(m_blastVFX, {}, false, BlastPosition());
}

}  // namespace game
