#pragma once

#include <span>
#include <vector>

#include "engine/animation/Easing.h"
#include "engine/base/Fields.h"

namespace engine {

// An authored course of a number over time: an easing from 0 to 1, or keys. Before its first key and after
// its last it keeps their values.
//
//   "OutBack"                              an easing by its name
//   [[0, 0], [0.4, 1], [1, 0]]             [time, value]; smooth, never beyond the values around it
//   [[0, 0, "InQuad"], [1, 1, "Hold"]]     an easing to the next key, or no change until its time
//   [[0, 0, 2], [1, 0, -2, 0]]             with a slope, or one before and one after the key
class Curve {
 public:
  // How a key goes on to the next one.
  enum class Course { Smooth, Eased, Hold };
  struct Key {
    float time = 0;
    float value = 0;
    Course course = Course::Smooth;
    Ease ease = Ease::Linear;
    float slopeBefore = 0;
    float slopeAfter = 0;
    bool authoredSlope = false;
  };

  Curve(Ease ease = Ease::Linear) : ease_(ease) {}
  // Slopes that were not authored are chosen here.
  explicit Curve(std::vector<Key> keys);

  float Evaluate(float time) const;
  // The time of the last key; 1 for an easing.
  float Length() const { return keys_.empty() ? 1 : keys_.back().time; }
  const std::vector<Key>& Keys() const { return keys_; }
  Ease GetEase() const { return ease_; }

 private:
  std::vector<Key> keys_;
  Ease ease_ = Ease::Linear;
};

// Reads one list of keys [time, value, value, ..., course] into a curve for each value. A key with a single
// value gives it to all of them.
void ReadCurves(std::span<Curve* const> curves, const Json& keys, FieldReader& reader);

template <>
struct FieldType<Curve> {
  static void Read(Curve& value, const Json& from, FieldReader& reader);
  static Json Write(const Curve& value);
};

}  // namespace engine
