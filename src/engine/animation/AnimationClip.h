#pragma once

#include <optional>

#include "engine/animation/Curve.h"
#include "engine/animation/Keys.h"
#include "engine/resources/Asset.h"

namespace engine {

// What an animation does to an object and all below it, in "<path>.clip.json" or within an animator
// controller:
//
//   { "loop": true, "length": 0.5,                           // or the last key's time
//     "tracks": {
//       "Panel:scale": [[0, 0.8], [0.3, 1, "OutBack"]],      // keys as in a Curve
//       "Panel:position": [[0, 0, -40], [0.3, 0, 0]],
//       "Panel/Icon:Image.color.a": [[0, 0], [0.2, 1]],      // a field of a component
//       ":Image.sprite": [[0, "UI/Leaf"], [0.2, "UI/Berry"]],
//       "Panel/Glow:active": [[0, false], [0.3, true]] },
//     "events": [[0.3, "PlayUnlockSFX"], [0.4, "PlayAudioClip", "Sounds/Chest"]] }
//
// The place of an object has the names position, rotation and scale, or "position.y" for a part of it.
// Numbers and colours pass into each other; a value of another kind stands from its time on. An event calls a
// method of a component of the object, with an argument where one is given.
class AnimationClip : public Asset {
 public:
  struct Track {
    // One for each number of the value, or none where it has steps.
    std::vector<Curve> curves;
    Keys<Json> steps;

    float Length() const { return curves.empty() ? steps.back().time : curves[0].Length(); }
  };
  struct Call {
    float time = 0;
    std::string method;
    Json argument;
  };

  // What is wrong goes to the reader; the rest of the clip can be played.
  bool Read(const Json& from, FieldReader& reader);
  void Fields(engine::Fields& f);

  float Length() const { return length_; }

  bool loop = false;
  OrderedMap<std::string, Track> tracks;  // By "path:field".
  std::vector<Call> events;

 private:
  std::optional<float> authoredLength_;
  float length_ = 0;
};

template <>
struct FieldType<AnimationClip::Track> {
  static void Read(AnimationClip::Track& value, const Json& from, FieldReader& reader);
  static Json Write(const AnimationClip::Track& value);
};
template <>
struct FieldType<AnimationClip::Call> {
  static void Read(AnimationClip::Call& value, const Json& from, FieldReader& reader);
  static Json Write(const AnimationClip::Call& value);
};

}  // namespace engine
