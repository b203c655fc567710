/*
 * Moves a rect's anchored height to and fro in one endless routine. Each turn starts an eased
 * tween to one end, sleeps for half of m_floatDuration, then swaps direction. Enabling starts the
 * routine, and disabling stops both it and the tween it left running.
 */
#include "engine/animation/Tween.h"
#include "engine/canvas/RectTransform.h"

namespace game {

// Lets a piece of a cutscene's art bob up and down for ever.
class CutsceneFloatTween : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_floatMaxOffset", m_floatMaxOffset);
    f("m_floatMinOffset", m_floatMinOffset);
    f("m_floatDuration", m_floatDuration);
    f("m_floatUpDown", m_floatUpDown);
  }

 protected:
  void OnEnable() override { floating_ = StartRoutine(Float()); }

  void OnDisable() override {
    floating_.Stop();
    engine::StopTweens(*this);
  }

 private:
  engine::Routine Float() {
    engine::RectTransform& rect = engine::RectTransform::Of(Object());
    // Both offsets count from the height found here, when the routine begins. With a start of 100,
    // a maximum of 5 and a minimum of 3, it goes to 105, then 97, then 105 again.
    const float start = rect.AnchoredPosition().y, half = m_floatDuration / 2;
    const auto setHeight = [&rect](float y) { rect.SetAnchoredPosition({rect.AnchoredPosition().x, y}); };
    for (bool down = m_floatUpDown;; down = !down) {
      const float to = down ? start - m_floatMinOffset : start + m_floatMaxOffset;
      engine::TweenValue(*this, rect.AnchoredPosition().y, to, half, setHeight).With(engine::Ease::InOutQuad);
      co_await engine::Seconds(half);
    }
  }

  float m_floatMaxOffset = 0;  // Above where it starts.
  float m_floatMinOffset = 0;  // Below.
  float m_floatDuration = 0.2f;
  bool m_floatUpDown = false;  // Downwards first.
  engine::RoutineHandle floating_;
};

ENGINE_COMPONENT(CutsceneFloatTween);

}  // namespace game
