#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/AnimationClip.h"

namespace engine {

class Animator;

// Something that a state does besides its clip. One instance serves all animators, so it keeps nothing of
// theirs.
class AnimatorBehaviour {
 public:
  virtual ~AnimatorBehaviour() = default;
  virtual void Fields(engine::Fields&) {}
  virtual void OnStateEnter(Animator&) {}
  virtual void OnStateExit(Animator&) {}
};

enum class ParameterKind { Bool, Int, Float, Trigger };
ENGINE_ENUM(ParameterKind, Bool, Int, Float, Trigger)

// Two parameters of one name but of different kinds are two parameters.
struct AnimatorParameter {
  std::string name;
  ParameterKind kind = ParameterKind::Bool;
  float value = 0;
};

// A state machine that an Animator follows, in "<path>.animator.json":
//
//   { "bools": {"isOn": false}, "ints": {"State": 0}, "floats": {"Fill": 0}, "triggers": ["Hit"],
//     "states": {                                    // the first one is entered first
//       "Off":   { "next": [{"to": "Intro", "when": "isOn"}] },
//       "Intro": { "clip": "Popups/In",              // a clip's path, or the clip itself
//                  "behaviours": {"AnimatorPopupIntro": {}},
//                  "next": [{"to": "On"}] },         // no condition: when the clip has ended
//       "On":    { "skeleton": "idle", "loop": true, // an animation of the object's skeleton
//                  "next": [{"to": "Off", "when": "!isOn, State > 1", "blend": 0.2, "after": 0.5}] } },
//     "any": [{"to": "Intro", "when": "Hit"}],       // from every state
//     "layers": {"Glow": {"states": {"Dim": {}}}} }  // run beside the states above and cover them
//
// A condition is a bool or a trigger, "!" before a bool, or a comparison (=, !=, <, >); of several, all must
// hold. Where a trigger and a bool share a name, "Glow" is the trigger and "Glow = true" the bool. "after" is
// the share of the clip that must be over. A transition from any state leads into the present one again only
// by a trigger.
class AnimatorController : public Asset {
 public:
  struct Condition {
    int parameter = -1;
    char compare = '=';  // '!' for unequal.
    float value = 1;
  };
  struct Transition {
    std::string to;
    std::string when;
    std::optional<float> after;
    float blend = 0;
    void Fields(engine::Fields& f);

    int target = -1;
    std::vector<Condition> conditions;
  };
  struct State {
    std::shared_ptr<const AnimationClip> clip;
    std::string skeleton;
    bool loop = false;
    float speed = 1;
    std::vector<std::shared_ptr<AnimatorBehaviour>> behaviours;
    std::vector<Transition> next;
    void Fields(engine::Fields& f);

    std::string name;
  };
  struct Layer {
    OrderedMap<std::string, State> named;
    std::vector<Transition> any;
    void Fields(engine::Fields& f);

    std::string name;
    const State& At(int index) const { return named.begin()[index].second; }
    // By "State" or "Layer.State"; -1 for none.
    int Find(std::string_view state) const;
  };

  // Answers false when the reader has got problems from it.
  bool Read(const Json& from, FieldReader& reader);
  int FindParameter(std::string_view name, ParameterKind kind) const;

  std::vector<AnimatorParameter> parameters;
  std::vector<Layer> layers;  // The first is named "Base Layer".

 private:
  void Link(Layer& layer, Transition& transition, FieldReader& reader) const;
  bool ReadCondition(std::string_view text, Condition& condition) const;
};

namespace detail {
bool RegisterAnimatorBehaviour(std::string name, std::shared_ptr<AnimatorBehaviour> (*create)());
}  // namespace detail

}  // namespace engine

// In the class's .cpp file, in its namespace: makes the behaviour known to authored controllers.
#define ENGINE_ANIMATOR_BEHAVIOUR(Type)                                                               \
  [[maybe_unused]] static const bool Type##_registered = ::engine::detail::RegisterAnimatorBehaviour( \
      #Type, []() -> std::shared_ptr<::engine::AnimatorBehaviour> { return std::make_shared<Type>(); })
