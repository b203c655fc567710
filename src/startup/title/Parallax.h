#pragma once

#include <vector>

#include "engine/canvas/RectTransform.h"

namespace game {

// Gives depth to a picture that is painted in layers. They drift by themselves, and lean away from the
// pointer, or to where the device is tilted: the nearer a layer, the farther.
//
//   "Parallax": { "layers": [{ "layer": "Sky", "reach": 6 }, { "layer": "Trees", "reach": 30 }] }
class Parallax : public engine::Component {
 public:
  struct Layer {
    engine::Ref<engine::RectTransform> layer;
    float reach = 0;  // How far it may go, in the canvas's units.
    void Fields(engine::Fields& f);
  };

  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  // From where the picture is seen, each axis from -1 to 1.
  engine::Vec2 Aim();

  std::vector<Layer> layers;
  engine::Vec2 view_;
  engine::Vec2 usualTilt_;
};

}  // namespace game
