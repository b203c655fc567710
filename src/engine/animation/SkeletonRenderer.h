#pragma once

#include "engine/animation/SkeletonView.h"
#include "engine/render/Renderer.h"

namespace engine {

// Shows a skeleton with its origin at the object's place:
//
//   "SkeletonRenderer": { "data": "Characters/Wenla/Wenla", "skin": "_Default", "animation": "idle" }
//
// On a canvas, where a unit is a pixel, an object's scale of 100 shows it in the size of its drawings.
class SkeletonRenderer : public Renderer, public SkeletonView {
 public:
  SkeletonRenderer() : SkeletonView(this) {}

  // Wide enough for every pose; not exact.
  Rect Bounds() const override { return bounds_; }
  void Fields(engine::Fields& f) override;
  void OnFieldsChanged() override { ApplyFields(); }

 protected:
  void OnEnable() override;
  void Draw(const CanvasPaint& paint) override;
  void OnDressed(const Skeleton& skeleton) override;

 private:
  std::vector<std::shared_ptr<Sprite>> pictures_;  // For each piece, in the present skin.
  Rect bounds_;
};

}  // namespace engine
