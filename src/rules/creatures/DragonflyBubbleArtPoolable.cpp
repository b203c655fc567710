/*
 * Drives the look of a dragonfly: its skin by colour, its looping pose, its turn towards a target
 * and a last flight clip. The skeleton and the clip may each be missing, and a call that needs the
 * missing one does nothing.
 */
#include "rules/creatures/DragonflyBubbleArtPoolable.h"

#include <cmath>

#include "engine/animation/SimpleAnimation.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/data/Random.h"
#include "engine/objects/GameObject.h"

namespace game {

using engine::Vec2;

ENGINE_COMPONENT(DragonflyBubbleArtPoolable);

namespace {

// Skins are named for what is seen.
const char* SkinOf(shooter::BubbleColorMask color) {
  switch (color) {
    using enum shooter::BubbleColorMask;
    case red:
      return "red";
    case yellow:
      return "orange";
    case green:
      return "green";
    case blue:
      return "blue";
    case purple:
      return "purple";
    case teal:
      return "yellow";
    default:
      return "white";
  }
}

}  // namespace

void DragonflyBubbleArtPoolable::Fields(engine::Fields& f) {
  BubbleArtPoolable::Fields(f);
  f("m_skeleton", m_skeleton);
  f("m_animation", m_animation);
}

void DragonflyBubbleArtPoolable::SetColor(shooter::BubbleColorMask color) {
  engine::SkeletonPlayer* player = m_skeleton ? m_skeleton->Player() : nullptr;
  if (!player) return;
  m_skeleton->SetSkin(SkinOf(color));
  // So that no two beat their wings in step.
  if (const auto* animation = m_skeleton->Data()->FindAnimation(player->Playing(0)))
    player->SetTime(0, engine::Random::Shared().Float(0, animation->length));
}

void DragonflyBubbleArtPoolable::ChangePose(std::string_view animationName) {
  if (m_skeleton) m_skeleton->Play(animationName, true);
}

Vec2 DragonflyBubbleArtPoolable::FaceTarget(Vec2 worldTarget) {
  const Vec2 direction = (Vec2(GetTransform().Position()) - worldTarget).Normalized();
  SetRotationViaNormal(direction);
  return direction;
}

// The normal points from the target to the art. A target to the right gives (-1, 0): atan2 makes
// that 180 degrees, which alone would leave the art upside down, so y is mirrored. One to the left
// gives (1, 0), with no turn and no mirroring.
void DragonflyBubbleArtPoolable::SetRotationViaNormal(Vec2 direction) {
  GetTransform().SetLocalRotation(std::atan2(direction.y, direction.x) / engine::kDegrees);
  GetTransform().SetLocalScale({1, direction.x <= 0 ? -1.0f : 1.0f});
}

engine::Routine DragonflyBubbleArtPoolable::PlayFlyAnim() {
  if (!m_animation) co_return;
  // Rewound first, so that art used before starts its clip from the beginning.
  m_animation->Rewind();
  m_animation->Play();
  while (m_animation && m_animation->IsPlaying()) co_await engine::NextFrame();
}

}  // namespace game
