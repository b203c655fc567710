/*
 * Gives a number for a time, either from a bare easing or from a list of keys in order of time.
 * Reading checks all keys before it hands out curves; the constructor then works out the slopes
 * that were not authored, so that evaluation only has to find the two keys around a time and go
 * between them. Writing gives back the same form and leaves out worked-out slopes, which come out
 * anew on reading.
 */
#include "engine/animation/Curve.h"

#include <algorithm>

namespace engine {
namespace {

// Two keys may share a time to make a jump; the slope there counts as 0 instead of dividing by 0.
float SlopeBetween(const Curve::Key& a, const Curve::Key& b) {
  return b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
}

// Rest at a turning point and at the ends, else the harmonic mean: so the curve never leaves the range
// between two keys.
float SmoothSlope(const std::vector<Curve::Key>& keys, std::size_t i) {
  if (i == 0 || i + 1 == keys.size()) return 0;
  float before = SlopeBetween(keys[i - 1], keys[i]), after = SlopeBetween(keys[i], keys[i + 1]);
  return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

float Hermite(const Curve::Key& from, const Curve::Key& to, float time) {
  // Slopes are per unit of time while t runs from 0 to 1, so they are multiplied by the span.
  // Halfway from 0 to 10 with both slopes 0, the result is 5.
  float span = to.time - from.time, t = (time - from.time) / span;
  float t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * span * from.slopeAfter +
         (3 * t2 - 2 * t3) * to.value + (t3 - t2) * span * to.slopeBefore;
}

// What may follow the values of a key: nothing, a course by name, or one or two slopes.
bool ReadCourse(const Json& key, std::size_t at, Curve::Key& to) {
  std::size_t rest = key.Size() - at;
  if (rest == 0) return true;
  if (key.At(at).IsText()) {
    const std::string& name = key.At(at).AsText();
    to.course = name == "Hold" ? Curve::Course::Hold : Curve::Course::Eased;
    return rest == 1 && (name == "Hold" || ParseEnum(name, to.ease));
  }
  if (rest > 2 || !key.At(at).IsNumber() || !key.At(at + rest - 1).IsNumber()) return false;
  to.authoredSlope = true;
  to.slopeBefore = static_cast<float>(key.At(at).AsDouble());
  // With a single number this is the same element as before, so one slope serves both sides; with
  // two, the first leads into the key and the second out of it.
  to.slopeAfter = static_cast<float>(key.At(at + rest - 1).AsDouble());
  return true;
}

}  // namespace

Curve::Curve(std::vector<Key> keys) : keys_(std::move(keys)) {
  for (std::size_t i = 0; i < keys_.size(); ++i)
    if (!keys_[i].authoredSlope) keys_[i].slopeBefore = keys_[i].slopeAfter = SmoothSlope(keys_, i);
}

float Curve::Evaluate(float time) const {
  if (keys_.empty()) return Eased(ease_, time);
  // Finds the first key later than the time. Of several keys at the same time the last one
  // therefore counts: with 0 and then 5 at time 1, the answer at 1 is 5. It also means that the
  // span between the two keys is never 0.
  auto next = std::ranges::upper_bound(keys_, time, {}, &Key::time);
  if (next == keys_.begin()) return next->value;
  const Key& from = next[-1];
  if (next == keys_.end() || from.course == Course::Hold) return from.value;
  if (from.course == Course::Smooth) return Hermite(from, *next, time);
  return Lerp(from.value, next->value, Eased(from.ease, (time - from.time) / (next->time - from.time)));
}

// Fills several curves from one list, as for the axes of a position. Needs at least one curve.
// They are assigned at the very end, so a refused list leaves them as they were.
void ReadCurves(std::span<Curve* const> curves, const Json& keys, FieldReader& reader) {
  if (!keys.IsArray() || keys.Size() == 0) return reader.Problem("is no list of keys");
  std::vector<std::vector<Curve::Key>> read(curves.size());
  for (const Json& key : keys.Elements()) {
    std::size_t values = 0;
    while (values < curves.size() && key.At(1 + values).IsNumber()) ++values;
    // Several curves share no slopes, so a lone number is the value of all.
    bool whole = values == curves.size() || values == 1;
    Curve::Key made;
    made.time = static_cast<float>(key.At(0).AsDouble());
    // For two curves, [1, 4, 5] gives each its value and [1, 4] gives both 4, but [1, 4, 5, 6] is
    // refused, as the 6 would be a slope.
    if (!key.At(0).IsNumber() || !whole || !ReadCourse(key, 1 + values, made) ||
        (made.authoredSlope && curves.size() > 1)) {
      return reader.Problem(key.Write() + " is no key: [time, value] and how it goes on");
    }
    if (!read[0].empty() && made.time < read[0].back().time) return reader.Problem("has keys out of order");
    for (std::size_t i = 0; i < curves.size(); ++i) {
      made.value = static_cast<float>(key.At(1 + std::min(i, values - 1)).AsDouble());
      read[i].push_back(made);
    }
  }
  for (std::size_t i = 0; i < curves.size(); ++i) *curves[i] = Curve(std::move(read[i]));
}

void FieldType<Curve>::Read(Curve& value, const Json& from, FieldReader& reader) {
  if (from.IsText()) {
    Ease ease{};
    // An unknown name leaves the curve unchanged.
    if (!ParseEnum(from.AsText(), ease)) return reader.Problem("\"" + from.AsText() + "\" is no easing");
    value = ease;
    return;
  }
  Curve* curve = &value;
  ReadCurves({&curve, 1}, from, reader);
}

Json FieldType<Curve>::Write(const Curve& value) {
  if (value.Keys().empty()) return EnumName(value.GetEase());
  Json keys = Json::MakeArray();
  for (const Curve::Key& key : value.Keys()) {
    Json& written = keys.Add(Json::MakeArray({key.time, key.value}));
    if (key.course == Curve::Course::Hold) written.Add("Hold");
    if (key.course == Curve::Course::Eased) written.Add(EnumName(key.ease));
    if (!key.authoredSlope) continue;
    written.Add(key.slopeBefore);
    written.Add(key.slopeAfter);
  }
  return keys;
}

}  // namespace engine
