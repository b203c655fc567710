#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
}

namespace game {

// A part of the HUD that can leave the screen, as it does for the celebration of a win.
class GameplayHudSlide : public engine::Component {
 public:
  static void SlideIn() { SlideInEvent(); }
  static void SlideOut() { SlideOutEvent(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnSlideIn() { Slide(!m_animValueToSlideOut); }
  void OnSlideOut() { Slide(m_animValueToSlideOut); }
  void Slide(bool value);

  static inline engine::Event<> SlideInEvent;
  static inline engine::Event<> SlideOutEvent;

  engine::Ref<engine::Animator> m_slideAnimation;
  std::string m_animBoolName = "SlideOut";
  bool m_animValueToSlideOut = true;
};

}  // namespace game
