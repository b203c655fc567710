#pragma once

#include "engine/render/Renderer.h"
#include "engine/render/text/TextLayout.h"

namespace engine {

// Text in the world, anchored at the object's place. Its lengths are pixels of the art, 100 to a unit.
class TextMesh : public Renderer {
 public:
  std::string text;
  TextStyle style;

  Rect Bounds() const override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void Draw(const CanvasPaint& paint) override;

 private:
  TextLayout& Layout() const;
  mutable TextLayout layout_;
};

}  // namespace engine
