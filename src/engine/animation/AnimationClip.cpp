/*
 * Reads clips from JSON, either from a file of their own or as part of something larger, and works
 * out how long they last. The shape of a track's first key decides whether it becomes curves of
 * numbers or steps of arbitrary values.
 */
#include "engine/animation/AnimationClip.h"

#include "engine/resources/AuthoredAsset.h"

namespace engine {
namespace {

constexpr const char* kEnding = ".clip.json";

std::shared_ptr<Asset> LoadClip(const std::string& path) {
  return ReadAuthored<AnimationClip>(ReadJsonResource(path + kEnding), path + kEnding);
}

const bool registered = RegisterAssetLoader(typeid(AnimationClip), kEnding, LoadClip);

}  // namespace

bool AnimationClip::Read(const Json& from, FieldReader& reader) {
  ReadFields(*this, from, reader);
  // Without an authored length the last key or event counts: tracks up to 0.3 and an event at 0.4
  // give 0.4. An authored length wins even if it is shorter.
  length_ = 0;
  for (auto& [address, track] : tracks) length_ = std::max(length_, track.Length());
  for (const Call& call : events) length_ = std::max(length_, call.time);
  length_ = authoredLength_.value_or(length_);
  return true;
}

void AnimationClip::Fields(engine::Fields& f) {
  f("length", authoredLength_);
  f("loop", loop);
  f("tracks", tracks);
  f("events", events);
}

void FieldType<AnimationClip::Track>::Read(AnimationClip::Track& value, const Json& from,
                                           FieldReader& reader) {
  value.steps.clear();
  const Json& first = from.At(0);
  // Counts the numbers after the time in the first key, four at most: [0, 0, -40] makes two
  // curves, and [0, "UI/Leaf"] makes none and so becomes steps.
  std::size_t numbers = 0;
  while (numbers < 4 && first.At(numbers + 1).IsNumber()) ++numbers;
  value.curves.resize(numbers);
  if (numbers == 0) {
    value.steps = {{}};
    return FieldType<Keys<Json>>::Read(value.steps, from, reader);
  }
  // The pointers are taken after the resize, which may move the curves.
  std::vector<Curve*> curves;
  for (Curve& curve : value.curves) curves.push_back(&curve);
  ReadCurves(curves, from, reader);
}

Json FieldType<AnimationClip::Track>::Write(const AnimationClip::Track& value) {
  return value.curves.empty() ? ToJson(value.steps) : ToJson(value.curves);
}

void FieldType<AnimationClip::Call>::Read(AnimationClip::Call& value, const Json& from, FieldReader& reader) {
  if (!from.At(0).IsNumber() || !from.At(1).IsText() || from.Size() > 3)
    return reader.Problem("is no event: [time, method, argument]");
  value.time = static_cast<float>(from.At(0).AsDouble());
  value.method = from.At(1).AsText();
  value.argument = from.At(2);
}

Json FieldType<AnimationClip::Call>::Write(const AnimationClip::Call& value) {
  return Json::MakeArray({value.time, value.method, value.argument});
}

}  // namespace engine
