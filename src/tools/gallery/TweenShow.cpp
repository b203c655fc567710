/*
 * Plays a sample tween on a component's object. OnStart asks Start for the tween that the enum
 * field selects, then gives it the chosen ease and sends it back and forth.
 */
#include "engine/animation/Tween.h"
#include "engine/canvas/Graphic.h"

namespace game {

enum class Shown { Move, Scale, Rotate, Punch, Shake, Swing, Fade, Color };
ENGINE_ENUM(Shown, Move, Scale, Rotate, Punch, Shake, Swing, Fade, Color)

// Repeats one kind of tween on its object for as long as it is looked at.
class TweenShow : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("tween", tween);
    f("ease", ease);
    f("graphic", graphic);
  }

 protected:
  void OnStart() override { Start().With(ease).BackAndForth(); }

 private:
  engine::Tween Start() {
    engine::GameObject& object = Object();
    switch (tween) {
      case Shown::Move:
        return LocalMoveBy(object, {120, 0}, 1);
      case Shown::Scale:
        return ScaleTo(object, 0.5f, 1);
      case Shown::Rotate:
        return RotateTo(object, 120, 1);
      case Shown::Punch:
        return PunchScale(object, {0.3f, 0.3f}, 1);
      case Shown::Shake:
        return ShakePosition(object, 1, {.strength = 12});
      case Shown::Swing:
        return ShakeRotation(object, 1, {.strength = 30, .vibrations = 5});
      case Shown::Fade:
        return AlphaTo(*graphic, 0.1f, 1);
      case Shown::Color:
        return ColorTo(*graphic, {0.9f, 0.28f, 0.3f, 1}, 1);
    }
    // Each enumerator has returned by now, so this default-made tween is only for a value outside
    // the enum.
    return {};
  }

  Shown tween = Shown::Move;
  engine::Ease ease = engine::kDefaultEase;
  // Start dereferences it for Fade and Color alone. Those two need it set, while the other kinds
  // work on Object().
  engine::Ref<engine::Graphic> graphic;
};
ENGINE_COMPONENT(TweenShow);

}  // namespace game
