#include "engine/animation/AnimationClip.h"

namespace engine {
namespace {

constexpr const char* kEnding = ".clip.json";

std::shared_ptr<Asset> LoadClip(const std::string& path) {
  Json json = ReadJsonResource(path + kEnding);
  if (json.IsNull()) return nullptr;
  auto clip = std::make_shared<AnimationClip>();
  FieldReader reader(FieldReader::Source::Authored, path + kEnding);
  clip->Read(json, reader);
  LogProblems(reader);
  return clip;
}

const bool registered = RegisterAssetLoader(typeid(AnimationClip), kEnding, LoadClip);

}  // namespace

void AnimationClip::Read(const Json& from, FieldReader& reader) {
  ReadFields(*this, from, reader);
  length_ = 0;
  for (auto& [address, track] : tracks) length_ = std::max(length_, track.Length());
  for (const Call& call : events) length_ = std::max(length_, call.time);
  length_ = authoredLength_.value_or(length_);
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
  std::size_t numbers = 0;
  while (numbers < 4 && first.At(numbers + 1).IsNumber()) ++numbers;
  value.curves.resize(numbers);
  if (numbers == 0) {
    value.steps = {{}};
    return FieldType<Keys<Json>>::Read(value.steps, from, reader);
  }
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
