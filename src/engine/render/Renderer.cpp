/*
 * Keeps an enabled renderer in the render queue and a disabled one out of it, and works out what a
 * subclass needs for drawing: bounds in the world, tinted colour and blend. The material may be
 * null throughout, which leaves the colour as it is and blends by alpha.
 */
#include "engine/render/Renderer.h"

#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Painter.h"
#include "engine/render/RenderQueue.h"

namespace engine {

void Renderer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("sortingLayer", sortingLayer_);
  f("sortingOrder", sortingOrder_);
  f("material", material_);
}

void Renderer::OnEnable() {
  RenderQueue::Instance().Add(*this);
}
void Renderer::OnDisable() {
  RenderQueue::Instance().Remove(*this);
}

void Renderer::SetSortingLayer(std::string_view name) {
  if (auto layer = SortingLayer::Find(name)) {
    sortingLayer_ = *layer;
  } else {
    Log::Error(ToText() + ": there is no sorting layer \"" + std::string(name) + "\"");
  }
}

void Renderer::SetSharedMaterial(std::shared_ptr<Material> material) {
  material_ = std::move(material);
}

Material& Renderer::OwnMaterial() {
  // ownMaterial_ is just the address of the copy made here. Further calls return that same copy,
  // until another material is set and the addresses differ.
  if (!material_ || material_.get() != ownMaterial_) {
    material_ = material_ ? std::make_shared<Material>(*material_) : std::make_shared<Material>();
    ownMaterial_ = material_.get();
  }
  return *material_;
}

Rect Renderer::WorldBounds() const {
  return GetTransform().World().Around(Bounds());
}

Color Renderer::Tint(Color own, const CanvasPaint& paint) const {
  Color color = material_ ? material_->Apply(own) : own;
  // The paint's alpha comes on top of the material's result: 0.5 under a paint of 0.5 gives 0.25.
  return color.WithAlpha(color.a * paint.alpha);
}

Blend Renderer::GetBlend() const {
  return material_ && material_->isAdditive ? Blend::Additive : Blend::Alpha;
}

}  // namespace engine
