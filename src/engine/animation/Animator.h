#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Mover.h"

namespace engine {

// Follows a controller: parameters are set from outside, its clips move the object and all below it. A change
// of state takes effect in the same frame. Parameters that the controller lacks are read as nothing and never
// set. When its object is switched off it goes back to its first state and parameters; what is set from then
// on counts.
class Animator : public Component {
 public:
  void SetBool(std::string_view name, bool value) { Set(name, ParameterKind::Bool, value ? 1.0f : 0.0f); }
  void SetInt(std::string_view name, int value) { Set(name, ParameterKind::Int, static_cast<float>(value)); }
  void SetFloat(std::string_view name, float value) { Set(name, ParameterKind::Float, value); }
  // Stays set until a transition takes it.
  void SetTrigger(std::string_view name) { Set(name, ParameterKind::Trigger, 1); }
  void ResetTrigger(std::string_view name) { Set(name, ParameterKind::Trigger, 0); }
  bool GetBool(std::string_view name) const { return Get(name, ParameterKind::Bool) != 0; }
  int GetInt(std::string_view name) const { return static_cast<int>(Get(name, ParameterKind::Int)); }
  float GetFloat(std::string_view name) const { return Get(name, ParameterKind::Float); }

  // With their present values.
  const std::vector<AnimatorParameter>& Parameters() const;

  // Empty without a controller.
  const std::string& StateName(int layer = 0) const;
  // By "IdleOut" or "Base Layer.IdleOut".
  bool IsInState(std::string_view name, int layer = 0) const;
  // The share of the state's clip that is over; counts on from 1 in the further rounds of a loop. A state
  // without a clip is over at once.
  float NormalizedTime(int layer = 0) const;
  // While things still pass over into the present state.
  bool IsInTransition(int layer = 0) const;
  // Jumps to a state; does nothing when there is none of that name.
  void Play(std::string_view state, int layer = 0, float normalizedTime = 0);

  // Moves on by so many seconds and takes the transitions that are due, without waiting for the frame.
  void UpdateNow(float seconds = 0);

  const std::shared_ptr<AnimatorController>& Controller() const { return controller_; }
  // Starts from its first state and parameters.
  void SetController(std::shared_ptr<AnimatorController> controller);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  float speed = 1;

 protected:
  void OnEnable() override { mover_.Wake(); }
  void OnDisable() override;

 private:
  friend class Mover;
  using State = AnimatorController::State;
  using Transition = AnimatorController::Transition;

  // What one layer of the controller does at present.
  struct Running {
    int state = 0;
    bool entered = false;
    double time = 0;    // Since the state was entered.
    double before = 0;  // The same before the last step.
    float length = 0;
    bool loops = false;
    float blend = 0;
    ClipPlayer player;
  };

  bool Step(float seconds);
  void StepLayer(int layer, float seconds);
  void Prepare();
  const Transition* FindDue(int layer) const;
  bool IsDue(int layer, const Transition& transition) const;
  bool Holds(const AnimatorController::Condition& condition) const;
  void Go(int layer, int state, float blend, float normalizedTime = 0);
  void Begin(int layer, int state, float blend, float normalizedTime);
  // Answers how long the animation takes; 0 without one.
  float PlaySkeleton(const State& state, int layer);
  bool IsAtRest(const Running& running) const;
  const State* StateOf(int layer) const;

  void Set(std::string_view name, ParameterKind kind, float value);
  float Get(std::string_view name, ParameterKind kind) const;
  void Reset();

  std::shared_ptr<AnimatorController> controller_;
  std::vector<AnimatorParameter> parameters_;  // Empty until one is set.
  // Empty until the first step. Shared, since a call-back may end what called it.
  std::vector<std::shared_ptr<Running>> layers_;
  unsigned changes_ = 0;  // Of states, to notice those that a call-back makes.
  Mover mover_{*this, *this, Mover::Turn::Animator};
};

}  // namespace engine
