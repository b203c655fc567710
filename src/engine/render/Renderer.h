#pragma once

#include <memory>
#include <string_view>

#include "engine/canvas/OnCanvas.h"
#include "engine/objects/Component.h"
#include "engine/render/Material.h"
#include "engine/render/SortingLayer.h"

namespace engine {

enum class Blend;

// Something that is seen in the world, through the cameras that look at its object's layer. Drawn by sorting
// layer, then sorting order, then from far to near, then in the order of the scene. On a canvas it is drawn
// in the order of the hierarchy instead.
class Renderer : public Component, public OnCanvas {
 public:
  SortingLayer GetSortingLayer() const { return sortingLayer_; }
  void SetSortingLayer(SortingLayer layer) { sortingLayer_ = layer; }
  // A name that doesn't exist is an error in the log and changes nothing.
  void SetSortingLayer(std::string_view name);
  int SortingOrder() const { return sortingOrder_; }
  void SetSortingOrder(int order) { sortingOrder_ = order; }

  // May be null. A copy of this object has the same one.
  const std::shared_ptr<Material>& SharedMaterial() const { return material_; }
  void SetSharedMaterial(std::shared_ptr<Material> material);
  // For changes that the others who share the material don't follow.
  Material& OwnMaterial();

  // The place in its object's own space, and around it in the world.
  virtual Rect Bounds() const = 0;
  Rect WorldBounds() const;

  void Fields(engine::Fields& f) override;
  void DrawOnCanvas(const CanvasPaint& paint) final { Draw(paint); }

 protected:
  // The map leads from the object's own space to pixels.
  virtual void Draw(const CanvasPaint& paint) = 0;
  // A colour as material and paint change it.
  Color Tint(Color own, const CanvasPaint& paint) const;
  Blend GetBlend() const;

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class RenderQueue;

  std::shared_ptr<Material> material_;
  const Material* ownMaterial_ = nullptr;
  SortingLayer sortingLayer_;
  int sortingOrder_ = 0;
};

}  // namespace engine
