/*
 * Shows a text layout in the world. The layout reckons in pixels, and Bounds and Draw both bring
 * it to units with the same factor, so that they agree.
 */
#include "engine/render/TextMesh.h"

namespace engine {
namespace {

constexpr float kUnit = 0.01f;

}  // namespace

ENGINE_COMPONENT(TextMesh);

void TextMesh::Fields(engine::Fields& f) {
  Renderer::Fields(f);
  f("text", text);
  f("font", style.font);
  f("size", style.size);
  f("anchor", style.anchor);
  f("color", style.color);
  f("outline", style.outline);
  f("outlineColor", style.outlineColor);
}

void TextMesh::OnCreate() {
  // A font that is already set stays.
  if (!style.font) style.font = Load<Font>("Quicksand-Bold");
  style.wraps = false;
}

// Around the point of the anchor there is no room to wrap in.
TextLayout& TextMesh::Layout() const {
  // Text and style are open to change at any time, so they are handed over anew before each use.
  layout_.Set(text, style, {});
  return layout_;
}

Rect TextMesh::Bounds() const {
  Rect bounds = Layout().Bounds();
  return {bounds.x * kUnit, bounds.y * kUnit, bounds.width * kUnit, bounds.height * kUnit};
}

void TextMesh::Draw(const CanvasPaint& paint) {
  // The scale stands on the right and so acts first, before the object's own map.
  Layout().Draw(paint.painter, paint.map * Affine{kUnit, 0, 0, kUnit, 0, 0}, Tint({}, paint));
}

}  // namespace engine
