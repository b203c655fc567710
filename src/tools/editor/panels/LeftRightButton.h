#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Pointers.h"
#include "engine/objects/Component.h"

namespace engine {
class ImageView;
}

namespace game {

// An arrow that a click turns round. Its picture is drawn pointing right.
class LeftRightButton : public engine::Component, public engine::PointerClickHandler {
 public:
  bool IsRight() const { return m_isRight; }
  void SetIsRight(bool isRight);
  engine::Event<bool> DirectionChangedEvent;

  void Fields(engine::Fields& f) override;
  void OnPointerClick(const engine::PointerEvent& event) override;

 protected:
  void OnCreate() override { SetIsRight(m_isRight); }

 private:
  engine::Ref<engine::ImageView> image;
  bool m_isRight = false;
};

}  // namespace game
