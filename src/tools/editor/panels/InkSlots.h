#pragma once

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
}

namespace game {

class IPaintable;
class LevelEditor;

// Shows which tool the left mouse button holds, and which the right one.
class InkSlots : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  void Show(IPaintable* tool, engine::ImageView& slot) const;

  engine::Ref<LevelEditor> levelEditor;  // That of the scene, where none is named.
  engine::Ref<engine::ImageView> slot1Image;
  engine::Ref<engine::ImageView> slot2Image;
};

}  // namespace game
