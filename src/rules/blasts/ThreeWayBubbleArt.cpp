/*
 * Binds the three effect positions and the designer's arrow to their saved fields, and shows the
 * arrow in the level editor alone.
 */
#include "rules/blasts/ThreeWayBubbleArt.h"

#include "BubbleShooterFramework/loading/LevelEditorScene.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(ThreeWayBubbleArtPoolable);
ENGINE_COMPONENT(ThreeWayBlastEditorScript);

void ThreeWayBubbleArtPoolable::Fields(engine::Fields& f) {
  BubbleArtPoolable::Fields(f);
  f("m_topPosition", m_topPosition);
  f("m_leftPosition", m_leftPosition);
  f("m_rightPosition", m_rightPosition);
}

void ThreeWayBlastEditorScript::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_arrow", m_arrow);
}

void ThreeWayBlastEditorScript::OnEnable() {
  // Decided at each enable, so it doesn't matter how the arrow was saved.
  if (m_arrow) m_arrow->SetActive(IsInLevelEditor());
}

void ThreeWayBlastEditorScript::Turn(float degrees) {
  // Sets the angle outright, so repeating a call changes nothing.
  if (m_arrow) m_arrow->transform.SetLocalRotation(degrees);
}

}  // namespace game
