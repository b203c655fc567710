/*
 * Provides what the palette's tools share: their serialized fields, a preview that is instantiated
 * on demand, and the sorting of clicks by mouse button. The eraser adds only its board action,
 * which it leaves to RemoveBubbles.
 */
#include "tools/editor/paint/BasePaintable.h"

#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "tools/editor/LevelEditor.h"

namespace game {

ENGINE_COMPONENT(RemoveBubblePaintable);

void BasePaintable::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("previewPrefab", previewPrefab);
  f("m_iconKey", m_iconKey);
  f("m_clickOnly", m_clickOnly);
}

engine::GameObject* BasePaintable::Preview() {
  if (!preview_ && previewPrefab) preview_ = &engine::Instantiate(previewPrefab, nullptr);
  return preview_.Get();
}

void BasePaintable::HidePreview() {
  // Preview() makes the object if need be, so the call from OnCreate both creates the preview and
  // hides it.
  if (engine::GameObject* preview = Preview()) preview->SetActive(false);
}

void BasePaintable::OnPointerClick(const engine::PointerEvent& event) {
  if (event.button == engine::MouseButton::Left) OnLeftClick(event);
  if (event.button == engine::MouseButton::Right) OnRightClick(event);
}

void RemoveBubblePaintable::OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) {
  RemoveBubbles(levelEditor.Board(), gridPosition);
}

}  // namespace game
