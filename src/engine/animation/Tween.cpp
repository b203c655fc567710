/*
 * Runs timed changes on objects and components. Making a Tween puts its shared state into one
 * running list, which a frame step walks in the order of making; the state turns elapsed time into
 * a share of the way, eases it and hands it to a TweenMotion. Handle and list own the state
 * together, so dropping the handle stops nothing. Stopping only clears a flag, and the list sheds
 * such states at the end of its step. The functions further down supply the motions: some set a
 * value between start and destination, others add differences to what is there.
 */
#include "engine/animation/Tween.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Guarded.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"

namespace engine {

struct Tween::State {
  Ref<const Trackable> target;
  const GameObject* object = nullptr;  // Of a target that is a component; only compared.
  std::unique_ptr<TweenMotion> motion;

  float seconds = 0;
  float delay = 0;
  bool isEndless = false;
  Curve curve = kDefaultEase;
  float overshoot = kOvershoot;
  float period = 0.3f;
  std::function<void()> onEnd;
  Ref<const Trackable> owner;
  // Tells a call-back without an owner from one whose owner is gone, as both leave `owner` empty.
  bool owned = false;

  float time = 0;
  bool running = true;
  bool begun = false;
  long long madeIn = Time::Frame();

  bool Concerns(const Trackable& sought) const { return target == &sought || object == &sought; }

  void Step(float delta);
  void Apply(float share);
  void Finish();
};

// All that run, in the order in which they were made.
struct TweenList {
  static std::vector<std::shared_ptr<Tween::State>>& Running() {
    static std::vector<std::shared_ptr<Tween::State>> running;
    return running;
  }

  static void Step() {
    auto& running = Running();
    // What a call-back starts has its first step in the next frame.
    for (std::size_t i = 0, count = running.size(); i < count; ++i) {
      // By index and up to the first count, since a call-back may make tweens and so move the
      // vector's storage; the state itself stays where it is.
      Tween::State& state = *running[i];
      if (!state.running || state.madeIn == Time::Frame()) continue;
      if (!Guarded([] { return "A tween's call-back"; }, [&] { state.Step(Time::Delta()); }))
        state.running = false;
    }
    std::erase_if(running, [](auto& state) { return !state->running; });
  }

  static void EndAll(const Trackable& target, void (Tween::*end)()) {
    auto& running = Running();
    for (std::size_t i = 0, count = running.size(); i < count; ++i) {
      if (!running[i]->running || !running[i]->Concerns(target)) continue;
      Tween tween;
      tween.state_ = running[i];
      (tween.*end)();
    }
  }
};

namespace {

const bool registered = AddFrameStep(FramePhase::Animate, 10, TweenList::Step);

}  // namespace

void Tween::State::Step(float delta) {
  // Comes first, since motions hold bare pointers into the target.
  if (!target) {
    running = false;
    return;
  }
  time += delta;
  if (time < delay) return;
  if (!isEndless && time >= delay + seconds) return Finish();
  // An endless one keeps to its first way there and back, where the clock is exact.
  if (seconds > 0 && time > delay + 2 * seconds) time = delay + std::fmod(time - delay, 2 * seconds);
  // Runs from 0 to 2 for an endless tween, and what exceeds 1 is the way back: with 2 seconds, a
  // delay of 1 and a time of 3.5 it is 1.25, which gives 0.75. An endless tween of no length stays
  // at its end.
  const float share = seconds > 0 ? (time - delay) / seconds : 1;
  Apply(share > 1 ? 2 - share : share);
}

void Tween::State::Apply(float share) {
  // Begin waits for the first Apply, so a tween completed during its delay still reads its start
  // before it goes to the end.
  if (!std::exchange(begun, true)) motion->Begin();
  motion->Apply(curve.Keys().empty() ? Eased(curve.GetEase(), share, overshoot, period)
                                     : curve.Evaluate(share));
}

void Tween::State::Finish() {
  if (!target) running = false;
  if (!running) return;
  Apply(1);
  // The motion may have stopped this tween in Apply(1), and then onEnd is left out. The flag falls
  // before the call, so completing the tween from within its own call-back does nothing.
  if (std::exchange(running, false) && onEnd && (!owned || owner)) onEnd();
}

Tween::Tween(const Trackable& target, float seconds, std::unique_ptr<TweenMotion> motion)
    : state_(std::make_shared<State>()) {
  state_->target = &target;
  // Lets StopTweens and CompleteTweens on an object find the tweens of its components.
  if (auto* component = dynamic_cast<const Component*>(&target)) state_->object = &component->Object();
  state_->seconds = std::max(seconds, 0.0f);
  state_->motion = std::move(motion);
  TweenList::Running().push_back(state_);
}

Tween& Tween::With(Ease ease, float overshoot, float period) {
  state_->curve = ease;
  state_->overshoot = overshoot;
  state_->period = period;
  return *this;
}

Tween& Tween::With(Curve curve) {
  state_->curve = std::move(curve);
  return *this;
}

Tween& Tween::After(float seconds) {
  state_->delay = std::max(seconds, 0.0f);
  return *this;
}

Tween& Tween::BackAndForth() {
  state_->isEndless = true;
  return *this;
}

Tween& Tween::OnEnd(std::function<void()> call, const Trackable* owner) {
  state_->onEnd = std::move(call);
  state_->owner = owner;
  state_->owned = owner != nullptr;
  return *this;
}

bool Tween::IsRunning() const {
  return state_ && state_->running;
}

void Tween::Stop() {
  if (state_) state_->running = false;
}

void Tween::Complete() {
  if (state_) state_->Finish();
}

void StopTweens(const Trackable& target) {
  TweenList::EndAll(target, &Tween::Stop);
}
void CompleteTweens(const Trackable& target) {
  TweenList::EndAll(target, &Tween::Complete);
}

namespace {

// Adds to what is there, so that others may move the same thing; `at` tells how far off it is at each share
// of the way.
template <class Value, class At>
Tween Offset(GameObject& object, float seconds, Value (Transform::*get)() const,
             void (Transform::*set)(Value), At at) {
  // `last` begins at zero and each step adds only the difference: moving by 10, eased shares of
  // 0.25 and then 0.5 add 2.5 each. The steps thus add up to the offset, whatever others have
  // added.
  Transform* transform = &object.transform;
  return MakeTween(
      object, seconds, [] { return Value{}; },
      [=](Value& last, float share) {
        Value now = at(share);
        (transform->*set)((transform->*get)() + (now - last));
        last = now;
      });
}

// A way through points on alternating sides, the first one at an angle.
class Swings {
 public:
  Swings(const Shake& shake, float seconds, float angle) : shake_(shake) {
    // The number of legs between points, at least 2 so that one point lies between the two at
    // zero. 10 vibrations over half a second give 5 legs and 6 points.
    int count = std::max(2, static_cast<int>(std::lround(static_cast<float>(shake.vibrations) * seconds)));
    Random& random = Random::Shared();
    points_.push_back({});
    for (int i = 1; i < count; ++i) {
      angle += 180 + random.Float(-shake.randomness, shake.randomness);
      points_.push_back(Vec2{std::cos(angle * kDegrees), std::sin(angle * kDegrees)} * shake.strength);
    }
    points_.push_back({});
  }
  Vec2 At(float share) const {
    float place = Clamp01(share) * static_cast<float>(points_.size() - 1);
    // With 6 points a share of 0.5 is place 2.5, halfway from point 2 to 3. At a share of 1 the
    // place is 5, and the limit of 4 keeps index + 1 within the points.
    std::size_t index = std::min(static_cast<std::size_t>(place), points_.size() - 2);
    Vec2 offset =
        Lerp(points_[index], points_[index + 1], Eased(Ease::InOutSine, place - static_cast<float>(index)));
    return shake_.fadeOut ? offset * (1 - share) : offset;
  }

 private:
  Shake shake_;
  std::vector<Vec2> points_;
};

template <class T>
Tween ChangeField(Component& component, const std::string& field, T to, float seconds) {
  T* value = FindField(component, field).As<T>();
  if (!value) {
    Log::Error(component.ToText() + " has no field \"" + field + "\" of this kind");
    // A motion without effect, so that the caller still gets a tween whose OnEnd is called in
    // time.
    return MakeTween(component, seconds, [] { return 0; }, [](int, float) {});
  }
  Component* changed = &component;
  return MakeTween(
      component, seconds, [value] { return *value; },
      [=](const T& from, float share) {
        *value = Lerp(from, to, share);
        changed->OnFieldsChanged();
      });
}

}  // namespace

// Answers `now` for a NaN axis rather than `from`, so another tween can move that axis meanwhile.
Vec3 detail::Toward(Vec3 from, Vec3 to, Vec3 now, float share) {
  auto axis = [share](float from, float to, float now) {
    return std::isnan(to) ? now : Lerp(from, to, share);
  };
  return {axis(from.x, to.x, now.x), axis(from.y, to.y, now.y), axis(from.z, to.z, now.z)};
}

Tween ColorTo(Component& component, Color color, float seconds) {
  return ChangeField(component, "color", color, seconds);
}
Tween AlphaTo(Component& component, float alpha, float seconds) {
  return ChangeField(component, FindField(component, "alpha") ? "alpha" : "color.a", alpha, seconds);
}

Tween MoveTo(GameObject& object, Vec3 position, float seconds) {
  Transform* transform = &object.transform;
  return MakeTween(
      object, seconds, [=] { return transform->Position(); },
      [=](Vec3 from, float share) {
        transform->SetPosition(detail::Toward(from, position, transform->Position(), share));
      });
}

Tween LocalMoveTo(GameObject& object, Vec3 position, float seconds) {
  Transform* transform = &object.transform;
  return MakeTween(
      object, seconds, [=] { return transform->LocalPosition(); },
      [=](Vec3 from, float share) {
        transform->SetLocalPosition(detail::Toward(from, position, transform->LocalPosition(), share));
      });
}

Tween MoveBy(GameObject& object, Vec3 offset, float seconds) {
  return Offset<Vec3>(object, seconds, &Transform::Position, &Transform::SetPosition,
                      [=](float share) { return offset * share; });
}

Tween LocalMoveBy(GameObject& object, Vec3 offset, float seconds) {
  return Offset<Vec3>(object, seconds, &Transform::LocalPosition, &Transform::SetLocalPosition,
                      [=](float share) { return offset * share; });
}

Tween ScaleTo(GameObject& object, Vec2 scale, float seconds) {
  Transform* transform = &object.transform;
  return MakeTween(
      object, seconds, [=] { return transform->LocalScale(); },
      [=](Vec2 from, float share) { transform->SetLocalScale(Lerp(from, scale, share)); });
}

Tween RotateTo(GameObject& object, float degrees, float seconds) {
  Transform* transform = &object.transform;
  // The start is shifted by whole turns to within 180 degrees of the destination: from 350 to 10
  // the remainder of -340 is 20, so it runs from -10 to 10.
  return MakeTween(
      object, seconds, [=] { return degrees - std::remainder(degrees - transform->LocalRotation(), 360.0f); },
      [=](float from, float share) { transform->SetLocalRotation(Lerp(from, degrees, share)); });
}

Tween JumpTo(GameObject& object, Vec3 position, float height, int jumps, float seconds) {
  Transform* transform = &object.transform;
  return MakeTween(
      object, seconds, [=] { return transform->Position(); },
      [=](Vec3 from, float share) {
        // How much of the present jump is done. With 2 jumps a share of 0.25 gives 0.5, where 4 *
        // arc * (1 - arc) is 1 and the height full; at a share of 1 it is 0, so the object lands
        // on the position itself.
        float arc = std::fmod(Clamp01(share) * static_cast<float>(std::max(jumps, 1)), 1.0f);
        Vec3 place = Lerp(from, position, share);
        place.y += height * 4 * arc * (1 - arc);
        transform->SetPosition(place);
      });
}

Tween PunchScale(GameObject& object, Vec2 amount, float seconds, int vibrations, float elasticity) {
  return Offset<Vec2>(object, seconds, &Transform::LocalScale, &Transform::SetLocalScale, [=](float share) {
    // Vibrations count half swings, outward and back in turn. With 2 of them and an elasticity of
    // 0.5, a share of 0.25 gives 0.75 of the amount and one of 0.75 gives -0.25, halved to -0.125.
    float swing = std::sin(share * kPi * static_cast<float>(std::max(vibrations, 1))) * (1 - share);
    return amount * (swing < 0 ? swing * elasticity : swing);
  });
}

// Linear, since Swings eases each leg itself.
Tween ShakePosition(GameObject& object, float seconds, Shake shake) {
  return Offset<Vec3>(object, seconds, &Transform::LocalPosition, &Transform::SetLocalPosition,
                      [swings = Swings(shake, seconds, Random::Shared().Float(0, 360))](float share) {
                        return Vec3(swings.At(share));
                      })
      .With(Ease::Linear);
}

// Takes only the x of the swings. From an angle of 0 and without randomness it is -strength and
// +strength in turn.
Tween ShakeRotation(GameObject& object, float seconds, Shake shake) {
  return Offset<float>(object, seconds, &Transform::LocalRotation, &Transform::SetLocalRotation,
                       [swings = Swings(shake, seconds, 0)](float share) { return swings.At(share).x; })
      .With(Ease::Linear);
}

}  // namespace engine
