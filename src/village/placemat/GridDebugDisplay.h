#pragma once

#include "engine/canvas/OnCanvas.h"
#include "engine/objects/Component.h"

namespace game {

class PlacematViewModel;

// Outlines what items cover, for a developer who has asked for it before the village opened.
class GridDebugDisplay : public engine::Component, public engine::OnCanvas {
 public:
  void DrawOnCanvas(const engine::CanvasPaint& paint) override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Ref<PlacematViewModel> m_grid;
};

}  // namespace game
