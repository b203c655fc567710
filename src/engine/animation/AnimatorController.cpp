/*
 * Turns authored JSON into a state machine that works with indexes instead of names. Loading reads
 * the whole text into a raw form, copies the parameters out of it, builds the layers and links
 * last: a transition then gets the index of its target state, and a condition that of its
 * parameter. That order matters, since the indexes are right only once parameters and states stand
 * in their final places. Mistakes in conditions, targets or behaviour names go to the reader as
 * problems and loading carries on, so one pass can report several.
 */
#include "engine/animation/AnimatorController.h"

#include <algorithm>
#include <map>

#include "engine/resources/AuthoredAsset.h"

namespace engine {
namespace {

constexpr const char* kEnding = ".animator.json";

using MakeBehaviour = std::shared_ptr<AnimatorBehaviour> (*)();
// The map lives inside a function because behaviours register from static initializers in their
// own .cpp files, whose order among each other is not fixed. Whoever calls first creates it.
std::map<std::string, MakeBehaviour, std::less<>>& BehaviourKinds() {
  static std::map<std::string, MakeBehaviour, std::less<>> kinds;
  return kinds;
}

// The path comes without its ending, which is added here.
std::shared_ptr<Asset> LoadController(const std::string& path) {
  return ReadAuthored<AnimatorController>(ReadJsonResource(path + kEnding), path + kEnding);
}

const bool registered = RegisterAssetLoader(typeid(AnimatorController), kEnding, LoadController);

// Takes off blanks at both ends, but not tabs. A text of nothing but blanks is empty after the
// first line; the last search then finds npos, and npos + 1 wraps to 0, so the result is empty
// too.
std::string_view Trim(std::string_view text) {
  text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
  return text.substr(0, text.find_last_not_of(' ') + 1);
}

// The file as it is written.
struct AuthoredController : AnimatorController::Layer {
  OrderedMap<std::string, bool> bools;
  OrderedMap<std::string, int> ints;
  OrderedMap<std::string, float> floats;
  std::vector<std::string> triggers;
  OrderedMap<std::string, AnimatorController::Layer> layers;

  // Reading the base part first lets "states" and "any" stand at the top of the file: the
  // outermost object is itself the first layer.
  void Fields(engine::Fields& f) {
    Layer::Fields(f);
    f("bools", bools);
    f("ints", ints);
    f("floats", floats);
    f("triggers", triggers);
    f("layers", layers);
  }
};

}  // namespace

namespace detail {
// A later registration under the same name replaces the earlier one. The answer is there so that a
// static constant can be initialized by the call.
bool RegisterAnimatorBehaviour(std::string name, MakeBehaviour create) {
  BehaviourKinds()[std::move(name)] = create;
  return true;
}
}  // namespace detail

// A clip's path, or the clip itself where no other controller needs it.
template <>
struct FieldType<std::shared_ptr<const AnimationClip>> {
  static void Read(std::shared_ptr<const AnimationClip>& value, const Json& from, FieldReader& reader) {
    // Text and everything else that is no object goes through the ordinary asset reader, which
    // fills a pointer to a non-const clip; hence the local in between.
    if (!from.IsObject()) {
      std::shared_ptr<AnimationClip> loaded;
      FieldType<std::shared_ptr<AnimationClip>>::Read(loaded, from, reader);
      value = std::move(loaded);
      return;
    }
    auto clip = std::make_shared<AnimationClip>();
    clip->Read(from, reader);
    value = std::move(clip);
  }
  static Json Write(const std::shared_ptr<const AnimationClip>& value) {
    return value ? Json(value->Path()) : Json();
  }
};

template <>
struct FieldType<std::vector<std::shared_ptr<AnimatorBehaviour>>> {
  static void Read(std::vector<std::shared_ptr<AnimatorBehaviour>>& value, const Json& from,
                   FieldReader& reader) {
    // An unknown name is reported and skipped, and the entries after it are still read. What the
    // list already holds stays, as new instances are only added.
    for (const auto& [name, fields] : from.Members()) {
      FieldReader::Inside inside(reader, name);
      auto kind = BehaviourKinds().find(name);
      if (kind == BehaviourKinds().end()) {
        reader.Problem("there is no such behaviour");
        continue;
      }
      value.push_back(kind->second());
      ReadFields(*value.back(), fields, reader);
    }
  }
  static Json Write(const std::vector<std::shared_ptr<AnimatorBehaviour>>&) { return {}; }
};

void AnimatorController::Transition::Fields(engine::Fields& f) {
  f("to", to);
  f("when", when);
  f("after", after);
  f("blend", blend);
}

void AnimatorController::State::Fields(engine::Fields& f) {
  f("clip", clip);
  f("skeleton", skeleton);
  f("loop", loop);
  f("speed", speed);
  f("behaviours", behaviours);
  f("next", next);
}

void AnimatorController::Layer::Fields(engine::Fields& f) {
  f("states", named);
  f("any", any);
}

// The layer's name is cut off only when a dot follows it: in the layer "Glow", "Glow.Dim" becomes
// "Dim", while "Glowing" stays whole. The result counts entries of the map and is the index that
// At takes.
int AnimatorController::Layer::Find(std::string_view state) const {
  if (state.starts_with(name) && state.substr(name.size()).starts_with('.'))
    state.remove_prefix(name.size() + 1);
  auto found = std::ranges::find(named, state, [](auto& entry) { return std::string_view(entry.first); });
  return found == named.end() ? -1 : static_cast<int>(found - named.begin());
}

bool AnimatorController::Read(const Json& from, FieldReader& reader) {
  // The reader may hold earlier problems, so success means that their number has not grown.
  std::size_t problems = reader.Problems().size();
  AuthoredController authored;
  ReadFields(authored, from, reader);
  // Parameters must be complete before the first Link, as conditions keep indexes into this list.
  for (auto& [name, value] : authored.bools)
    parameters.push_back({name, ParameterKind::Bool, value ? 1.0f : 0.0f});
  for (auto& [name, value] : authored.ints)
    parameters.push_back({name, ParameterKind::Int, static_cast<float>(value)});
  for (auto& [name, value] : authored.floats) parameters.push_back({name, ParameterKind::Float, value});
  for (auto& name : authored.triggers) parameters.push_back({name, ParameterKind::Trigger, 0});

  authored.name = "Base Layer";
  // Moves only the Layer part out of the authored form. Its map of further layers belongs to the
  // derived part and is still whole for the loop below.
  layers.push_back(std::move(authored));
  for (auto& [name, layer] : authored.layers) {
    layer.name = name;
    layers.push_back(std::move(layer));
  }
  // By now each layer has its name, which Find needs to understand a target written as
  // "Layer.State".
  for (Layer& layer : layers) {
    FieldReader::Inside inside(reader, layer.name);
    if (layer.named.empty()) reader.Problem("has no state");
    for (Transition& transition : layer.any) Link(layer, transition, reader);
    for (auto& [name, state] : layer.named) {
      FieldReader::Inside one(reader, name);
      state.name = name;
      for (Transition& transition : state.next) Link(layer, transition, reader);
    }
  }
  return reader.Problems().size() == problems;
}

void AnimatorController::Link(Layer& layer, Transition& transition, FieldReader& reader) const {
  // Targets are sought in the transition's own layer only; a state of another layer counts as
  // missing.
  transition.target = layer.Find(transition.to);
  if (transition.target < 0) reader.Problem("there is no state \"" + transition.to + "\" to go to");
  std::string_view rest = transition.when;
  while (!rest.empty()) {
    // Without a further comma the piece reaches to the end and the rest becomes empty, which ends
    // the loop. "!isOn, State > 1" gives "!isOn" and then "State > 1".
    std::size_t comma = std::min(rest.find(','), rest.size());
    std::string_view text = Trim(rest.substr(0, comma));
    rest.remove_prefix(std::min(comma + 1, rest.size()));
    Condition condition;
    if (!ReadCondition(text, condition)) reader.Problem("\"" + std::string(text) + "\" is no condition here");
    // Added even when it could not be read, so a faulty condition does not make the transition
    // look like one without conditions.
    transition.conditions.push_back(condition);
  }
  // With neither condition nor share given, the transition waits for the end of the clip. An
  // authored "after" is kept.
  if (transition.conditions.empty() && !transition.after) transition.after = 1;
}

bool AnimatorController::ReadCondition(std::string_view text, Condition& condition) const {
  // The search starts at the second character, so the "!" of "!isOn" is not taken for a
  // comparison, while the one in "State != 1" is found.
  std::size_t sign = text.find_first_of("=<>!", 1);
  if (sign == text.npos) {
    bool negated = text.starts_with('!');
    if (negated) text = Trim(text.substr(1));
    condition.value = negated ? 0 : 1;
    // A plain name is tried as a trigger and then as a bool. A negated one skips the triggers,
    // since only a bool can be asked for being off.
    condition.parameter = negated ? -1 : FindParameter(text, ParameterKind::Trigger);
    if (condition.parameter < 0) condition.parameter = FindParameter(text, ParameterKind::Bool);
    return condition.parameter >= 0;
  }
  std::string_view name = Trim(text.substr(0, sign));
  condition.compare = text[sign];
  // "!=" is two characters long and the other signs one. "State <= 1" leaves "= 1" as the value,
  // which is no number, so it is refused below.
  std::string_view value = Trim(text.substr(sign + (condition.compare == '!' ? 2 : 1)));
  if (value == "true" || value == "false") {
    condition.parameter = FindParameter(name, ParameterKind::Bool);
    condition.value = value == "true" ? 1 : 0;
    return condition.parameter >= 0;
  }
  // Where an int and a float share a name, the int is compared.
  condition.parameter = FindParameter(name, ParameterKind::Int);
  if (condition.parameter < 0) condition.parameter = FindParameter(name, ParameterKind::Float);
  // The number must fill the whole text: "1x" stops at the "x" and is refused, as is an empty
  // value.
  auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), condition.value);
  return condition.parameter >= 0 && error == std::errc() && end == value.data() + value.size();
}

int AnimatorController::FindParameter(std::string_view name, ParameterKind kind) const {
  for (std::size_t i = 0; i < parameters.size(); ++i)
    if (parameters[i].kind == kind && parameters[i].name == name) return static_cast<int>(i);
  return -1;
}

}  // namespace engine
