#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/objects/GameObject.h"

namespace engine {

// What changes during a tween.
class TweenMotion {
 public:
  virtual ~TweenMotion() = default;
  // Once, when the delay is over: time to read where things stand.
  virtual void Begin() = 0;
  virtual void Apply(float share) = 0;
};

// A change that runs by itself, in game time, once it has been made:
//
//   ScaleTo(card, 1.2f, 0.3f).With(Ease::OutBack).After(0.1f).OnEnd([this] { Open(); });
//
// It ends silently when its target is gone. This is its handle, which can be dropped.
class Tween {
 public:
  Tween() = default;
  Tween(const Trackable& target, float seconds, std::unique_ptr<TweenMotion> motion);

  Tween& With(Ease ease, float overshoot = kOvershoot, float period = 0.3f);
  Tween& With(Curve curve);
  Tween& After(float seconds);
  // There and back, until it is stopped.
  Tween& BackAndForth();
  // Called when it has reached its end by itself or by Complete; not when it is stopped. Not called either
  // once the owner, if one is given, is gone.
  Tween& OnEnd(std::function<void()> call, const Trackable* owner = nullptr);

  bool IsRunning() const;
  void Stop();
  // Goes to the end at once.
  void Complete();

 private:
  friend struct TweenList;
  struct State;
  std::shared_ptr<State> state_;
};

// All that run on a target; on an object also those of its components.
void StopTweens(const Trackable& target);
void CompleteTweens(const Trackable& target);

// A tween of one's own: `start` answers what `step(started, share)` gets at every step.
template <class Start, class Step>
Tween MakeTween(const Trackable& target, float seconds, Start start, Step step) {
  struct Motion final : TweenMotion {
    Motion(Start start, Step step) : start(std::move(start)), step(std::move(step)) {}
    void Begin() override { started = start(); }
    void Apply(float share) override { step(started, share); }
    Start start;
    Step step;
    std::invoke_result_t<Start> started{};
  };
  return Tween(target, seconds, std::make_unique<Motion>(std::move(start), std::move(step)));
}

// Calls `step` with each value on the way.
template <class T>
Tween TweenValue(const Trackable& target, T from, T to, float seconds,
                 std::type_identity_t<std::function<void(T)>> step) {
  return MakeTween(
      target, seconds, [from] { return from; },
      [to, step = std::move(step)](const T& start, float share) {
        if constexpr (std::is_integral_v<T>) {
          step(static_cast<T>(std::lround(Lerp(static_cast<float>(start), static_cast<float>(to), share))));
        } else {
          step(Lerp(start, to, share));
        }
      });
}

// In the destination of a move: leaves this axis alone.
inline constexpr float kKeep = std::numeric_limits<float>::quiet_NaN();

namespace detail {
// `now` where the destination leaves an axis alone.
Vec3 Toward(Vec3 from, Vec3 to, Vec3 now, float share);
}  // namespace detail

Tween MoveTo(GameObject& object, Vec3 position, float seconds);
Tween LocalMoveTo(GameObject& object, Vec3 position, float seconds);
// By an offset. Several at once add up.
Tween MoveBy(GameObject& object, Vec3 offset, float seconds);
Tween LocalMoveBy(GameObject& object, Vec3 offset, float seconds);
Tween ScaleTo(GameObject& object, Vec2 scale, float seconds);
inline Tween ScaleTo(GameObject& object, float scale, float seconds) {
  return ScaleTo(object, {scale, scale}, seconds);
}
// The short way round.
Tween RotateTo(GameObject& object, float degrees, float seconds);

// In arcs of a height.
Tween JumpTo(GameObject& object, Vec3 position, float height, int jumps, float seconds);
// A swing beyond the present scale that dies away; the elasticity says how far it swings back, from 0 to 1.
Tween PunchScale(GameObject& object, Vec2 amount, float seconds, int vibrations = 10, float elasticity = 1);

struct Shake {
  float strength = 1;     // Units or degrees.
  int vibrations = 10;    // In a second.
  float randomness = 90;  // How far each swing may turn away from straight back, in degrees.
  bool fadeOut = true;
};
Tween ShakePosition(GameObject& object, float seconds, Shake shake = {});
Tween ShakeRotation(GameObject& object, float seconds, Shake shake = {.strength = 90});

// The field "color" of an image, a text or a sprite. For a component that lacks it, an error in the log; the
// tween then only takes its time.
Tween ColorTo(Component& component, Color color, float seconds);
// The field "alpha", or else that of the colour.
Tween AlphaTo(Component& component, float alpha, float seconds);
// A scroll view's normalized position.
template <class View>
Tween ScrollTo(View& scrollView, Vec2 position, float seconds) {
  View* view = &scrollView;
  return MakeTween(
      scrollView, seconds, [=] { return view->NormalizedPosition(); },
      [=](Vec2 from, float share) {
        view->SetNormalizedPosition(detail::Toward(from, position, view->NormalizedPosition(), share));
      });
}

}  // namespace engine
