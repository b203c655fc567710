/*
 * Moves the fields and transforms of an object tree along the tracks of a clip. Starting a clip
 * resolves each track's address once into a target and, for a blend, notes the value found there;
 * each step then advances the clock, writes the targets and calls the events that have come due.
 * Writing and calling both run foreign code that may start another clip on this same player. A
 * counter of starts reveals that, and the loops over targets and events stop as soon as it has
 * moved on, because their targets and times are no longer the present ones.
 */
#include "engine/animation/ClipPlayer.h"

#include <algorithm>
#include <set>

#include "engine/base/Log.h"
#include "engine/objects/Methods.h"

namespace engine {
namespace {

// A looping clip would tell the same thing for ever.
void ErrorOnce(std::string text) {
  // Shared by all players, so the same text from two of them is logged once.
  static std::set<std::string> told;
  if (told.insert(text).second) Log::Error(text);
}

int AxisOf(std::string_view name) {
  return name == "x" ? 0 : name == "y" ? 1 : name == "z" ? 2 : -1;
}

// Colours are authored as text, but pass into each other.
std::vector<Curve> ColorCurves(const Keys<Json>& steps, FieldReader& reader) {
  // Each colour is split into its four channels, one curve for each, so that a colour passes
  // through the same number arithmetic as other values.
  std::vector<Curve::Key> channels[4];
  for (auto& [time, value] : steps) {
    Color color;
    FieldType<Color>::Read(color, value, reader);
    const float numbers[] = {color.r, color.g, color.b, color.a};
    for (int i = 0; i < 4; ++i) channels[i].push_back({time, numbers[i], Curve::Course::Eased});
  }
  std::vector<Curve> curves;
  for (auto& keys : channels) curves.emplace_back(std::move(keys));
  return curves;
}

}  // namespace

// An address is "path:member.part". "Panel/Icon:position.x" leads to the object "Panel/Icon", to
// Place::Position and to axis 0 with one number; ":scale" is the scale of the top object itself,
// with two. Names of places are tried before components, so a component type called "position"
// could not be reached. Without a colon there is nothing to move and the answer is false.
bool ClipPlayer::Target::Find(GameObject& top, std::string_view address) {
  std::size_t colon = std::min(address.rfind(':'), address.size());
  std::string_view path = address.substr(0, colon);
  object = path.empty() ? &top : top.Find(path);
  if (!object || colon == address.size()) return false;

  std::string_view member = address.substr(colon + 1);
  std::size_t dot = std::min(member.find('.'), member.size());
  std::string_view rest = member.substr(std::min(dot + 1, member.size()));
  member = member.substr(0, dot);
  constexpr std::pair<std::string_view, Place> kPlaces[] = {{"position", Place::Position},
                                                            {"rotation", Place::Rotation},
                                                            {"scale", Place::Scale},
                                                            {"active", Place::Active}};
  for (auto& [name, kind] : kPlaces) {
    if (name != member) continue;
    place = kind;
    axis = AxisOf(rest);
    count = axis >= 0                 ? 1
            : kind == Place::Position ? 3
            : kind == Place::Scale    ? 2
            : kind == Place::Rotation ? 1
                                      : 0;
    // An unknown part, as in "position.w", has no axis and is refused rather than taken for the
    // whole position.
    return rest.empty() || axis >= 0;
  }
  // The first component of that type is taken, even if it lacks the field.
  for (Component* candidate : object->Components()) {
    if (candidate->Type().name != member) continue;
    component = candidate;
    field = FindField(*candidate, rest);
    // A field of another type gets 0 and is written in steps instead of being interpolated.
    count = field.As<float>() ? 1 : field.As<Vec2>() ? 2 : field.As<Vec3>() ? 3 : field.As<Color>() ? 4 : 0;
    return bool(field);
  }
  return false;
}

bool ClipPlayer::Target::Take(const AnimationClip::Track& from) {
  // Points into the clip, which the player keeps alive for as long as it has these targets.
  track = &from;
  // A copy, since a lone scale curve is doubled below and the clip itself must stay as it is.
  curves = from.curves;
  if (curves.empty()) {
    // A track without curves has steps only. They suit values that cannot be interpolated, and
    // colours, whose steps are turned into curves here.
    if (!field.As<Color>()) return count == 0;
    FieldReader reader(FieldReader::Source::Authored);
    curves = ColorCurves(from.steps, reader);
    return reader.Problems().empty();
  }
  // Heights are seldom animated, and a uniform scale is one number.
  if (place == Place::Position && curves.size() == 2) count = 2;
  if (place == Place::Scale && axis < 0 && curves.size() == 1) curves.push_back(curves[0]);
  // A value with a count of 0 still needs one curve, whose result is rounded when written.
  return static_cast<int>(curves.size()) == std::max(count, 1);
}

ClipPlayer::Numbers ClipPlayer::Target::Get() const {
  Numbers numbers{};
  const Transform& transform = object->transform;
  if (place == Place::Position) {
    Vec3 position = transform.LocalPosition();
    numbers = {position.x, position.y, position.z};
  } else if (place == Place::Rotation) {
    numbers = {transform.LocalRotation()};
  } else if (place == Place::Scale) {
    numbers = {transform.LocalScale().x, transform.LocalScale().y};
  } else if (place == Place::None) {
    std::copy_n(static_cast<const float*>(field.value), count, numbers.begin());
  }
  // A single axis travels in the first number, where Set expects it: for "position.y" the y moves
  // from index 1 to 0.
  if (axis > 0) numbers[0] = numbers[axis];
  return numbers;
}

// Answers true only for a changed component field, because that is what OnFieldsChanged has to
// follow; transforms need no such call and answer false.
bool ClipPlayer::Target::Set(const Numbers& numbers) {
  Transform& transform = object->transform;
  // Parts that the track does not cover keep their present value: a position with two curves
  // leaves z alone.
  auto on = [&](int index, float now) {
    if (axis >= 0) return index == axis ? numbers[0] : now;
    return index < count ? numbers[index] : now;
  };
  if (place == Place::Position) {
    Vec3 now = transform.LocalPosition();
    transform.SetLocalPosition({on(0, now.x), on(1, now.y), on(2, now.z)});
  } else if (place == Place::Rotation) {
    transform.SetLocalRotation(numbers[0]);
  } else if (place == Place::Scale) {
    Vec2 now = transform.LocalScale();
    transform.SetLocalScale({on(0, now.x), on(1, now.y)});
  } else {
    float* values = static_cast<float*>(field.value);
    // An unchanged value is not reported, so a curve at rest does not trigger OnFieldsChanged in
    // every frame.
    if (std::equal(values, values + count, numbers.begin())) return false;
    std::copy_n(numbers.begin(), count, values);
    return true;
  }
  return false;
}

bool ClipPlayer::Target::SetStep(const Json& value) {
  if (place == Place::Active) {
    object->SetActive(FromJson<bool>(value));
    return false;
  }
  FieldReader reader(FieldReader::Source::Authored, component->ToText());
  reader.owner = component.Get();
  field.ops->read(field.value, value, reader);
  for (const std::string& problem : reader.Problems()) ErrorOnce(problem);
  return true;
}

// The weight is the share of the blend that is over; from 1 on, the clip's value counts alone.
bool ClipPlayer::Target::Write(float time, float weight) {
  if (!object || (place == Place::None && !component)) return false;
  if (count == 0) {
    // Whole numbers and flags may follow a curve, too.
    long now = curves.empty() ? &KeyAt(track->steps, time) - track->steps.data()
                              : std::lround(curves[0].Evaluate(time));
    // Written only when the step changes, so what other code sets in between stays until the next
    // one. A curve going from 1.4 to 1.6 passes from 1 to 2. The first write is never skipped, as
    // no step is noted yet.
    if (std::exchange(step, now) == now) return false;
    return SetStep(curves.empty() ? track->steps[now].value : Json(now));
  }
  Numbers numbers{};
  for (int i = 0; i < count; ++i) numbers[i] = curves[i].Evaluate(time);
  if (weight < 1)
    for (int i = 0; i < count; ++i) numbers[i] = Lerp(from[i], numbers[i], weight);
  return Set(numbers);
}

void ClipPlayer::Start(GameObject& object, std::shared_ptr<const AnimationClip> clip, float blend) {
  // Tells a Write or CallBetween that is still running further up the stack that its clip has been
  // replaced.
  ++starts_;
  clip_ = std::move(clip);
  object_ = &object;
  time_ = 0;
  // Below 0, so that events at time 0 are called in the first step; the comparison there leaves
  // out its lower bound.
  told_ = -1;
  blend_ = blend;
  blended_ = 0;
  targets_.clear();
  if (!clip_) return;
  for (auto& [address, track] : clip_->tracks) {
    Target target;
    if (!target.Find(object, address) || !target.Take(track)) {
      ErrorOnce("Clip \"" + clip_->Path() + "\" on " + object.Name() + ": \"" + address +
                "\" leads to nothing that such keys could move");
      continue;
    }
    // Values written in steps have nothing to blend from and switch at once.
    if (blend > 0 && target.count > 0) target.from = target.Get();
    targets_.push_back(std::move(target));
  }
}

void ClipPlayer::Step(float seconds) {
  if (!clip_ || !object_) return;
  time_ += seconds;
  blended_ += seconds;
  double length = clip_->Length();
  // A loop wraps round, so with a length of 2 a time of 5 is written as 1. Otherwise the time
  // stops at the length and the last values stay. The clock itself runs on, as CallEvents tells
  // rounds apart by it.
  Write(static_cast<float>(clip_->loop && length > 0 ? std::fmod(time_, length) : std::min(time_, length)));
  CallEvents();
}

void ClipPlayer::Write(float time) {
  // Blending implies that blend_ is greater than blended_, so the division is never by 0.
  float weight = IsBlending() ? blended_ / blend_ : 1;
  // Switching objects on may start this player anew.
  unsigned start = starts_;
  bool changed = false;
  for (std::size_t i = 0; i < targets_.size(); ++i) {
    // Taken before the write, which may replace the list of targets.
    Ref<Component> component = targets_[i].component;
    changed |= targets_[i].Write(time, weight);
    if (starts_ != start) return;
    // Neighbouring targets of one component share a single OnFieldsChanged, called after the last
    // of them if one or more have changed. It so sees the new values together.
    bool last = i + 1 == targets_.size() || !(targets_[i + 1].component == component);
    if (last && std::exchange(changed, false) && component) component->OnFieldsChanged();
  }
}

void ClipPlayer::CallEvents() {
  // The new mark is set before the calls, so that an event which starts a clip or sets the time
  // has the last word on it.
  double told = std::exchange(told_, time_);
  // Holds the clip while its events run, since one of them may end it here.
  std::shared_ptr<const AnimationClip> clip = clip_;
  if (clip->events.empty()) return;
  double length = clip->Length();
  if (!clip->loop || length <= 0) {
    CallBetween(*clip, told, time_);
    return;
  }
  double now = time_;
  // Goes through each round touched since the last call, in times relative to that round. With a
  // length of 2, from 3.5 to 4.5, the round at 2 covers 1.5 to 2.5 and the round at 4 covers -0.5
  // to 0.5, so events at the end and at the start are both called.
  for (double round = std::max(std::floor(told / length), 0.0) * length; round <= now; round += length)
    if (!CallBetween(*clip, told - round, now - round)) return;
}

bool ClipPlayer::CallBetween(const AnimationClip& clip, double from, double to) {
  unsigned start = starts_;
  for (const AnimationClip::Call& event : clip.events) {
    // The lower bound is left out and the upper one included, so successive steps call an event at
    // their common border once.
    if (event.time <= from || event.time > to) continue;
    if (!CallMethod(*object_, event.method, event.argument))
      ErrorOnce("Clip \"" + clip.Path() + "\" on " + object_->Name() + ": nothing there has a method \"" +
                event.method + "\"");
    if (starts_ != start || !object_) return false;
  }
  return true;
}

}  // namespace engine
