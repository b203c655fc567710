#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/objects/GameObject.h"

namespace engine {

// Plays one clip after another on an object. What a clip has changed stays so when the next one leaves it
// alone.
class ClipPlayer {
 public:
  // From the clip's start. The blend takes so many seconds to lead from how things stand to the clip. Null
  // ends what plays. A track that leads to nothing is an error in the log, told once.
  void Start(GameObject& object, std::shared_ptr<const AnimationClip> clip, float blend = 0);

  // Moves on, writes the values and calls the clip's events, the last of which may start another clip.
  void Step(float seconds);

  const AnimationClip* Clip() const { return clip_.get(); }
  // Seconds since the start, over all rounds of a loop.
  double Time() const { return time_; }
  // Passes over the events until then.
  void SetTime(double seconds) { time_ = told_ = seconds; }
  bool IsBlending() const { return clip_ && blended_ < blend_; }
  // Nothing will change any more.
  bool IsAtRest() const { return !clip_ || (!clip_->loop && time_ >= clip_->Length() && !IsBlending()); }

 private:
  static constexpr int kMostNumbers = 4;
  using Numbers = std::array<float, kMostNumbers>;
  enum class Place { None, Position, Rotation, Scale, Active };

  // What a track moves: the place of an object or a field of a component.
  struct Target {
    Ref<GameObject> object;
    Ref<Component> component;
    Place place = Place::None;
    int axis = -1;  // Of the place; -1 for all.
    FieldPointer field;
    int count = 1;  // Decimal numbers that the value is made of; 0 for a value of another kind.

    const AnimationClip::Track* track = nullptr;
    std::vector<Curve> curves;
    Numbers from{};
    std::optional<long> step;  // The last one written.

    bool Find(GameObject& top, std::string_view address);
    bool Take(const AnimationClip::Track& track);
    Numbers Get() const;
    // Answers whether anything has changed.
    bool Set(const Numbers& numbers);
    bool SetStep(const Json& value);
    bool Write(float time, float weight);
  };

  void Write(float time);
  void CallEvents();
  bool CallBetween(const AnimationClip& clip, double from, double to);

  std::shared_ptr<const AnimationClip> clip_;
  Ref<GameObject> object_;
  std::vector<Target> targets_;
  double time_ = 0;
  double told_ = 0;  // Up to when events have been called.
  float blend_ = 0;
  float blended_ = 0;
  unsigned starts_ = 0;
};

}  // namespace engine
