/*
 * Runs a controller's states, one current state per layer, and plays their clips, skeletons and
 * behaviours on the object. Each step advances a layer's time and then follows transitions until
 * none is due, leaving one state through Go and entering the next through Begin. Parameters and
 * layers are empty until they are needed, and stand for the controller's defaults and first states
 * until then. Behaviours may call back into the animator at any point, so code that runs them
 * checks afterwards whether its own change still holds.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/SkeletonView.h"
#include "engine/base/Log.h"
#include "engine/objects/Methods.h"

namespace engine {

ENGINE_COMPONENT(Animator);

void Animator::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("controller", controller_);
  f("speed", speed);
}

void Animator::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("SetTrigger", &Animator::SetTrigger);
}

void Animator::SetController(std::shared_ptr<AnimatorController> controller) {
  controller_ = std::move(controller);
  Reset();
  mover_.Wake();
}

void Animator::Reset() {
  // Tells a Go or Begin further up the stack that the state it was working on is gone.
  ++changes_;
  parameters_.clear();
  layers_.clear();
}

void Animator::OnDisable() {
  // Switching off just this component keeps the states, so it can go on from where it was;
  // switching off the object starts it afresh.
  if (!Object().IsActive()) Reset();
}

// --- parameters ---

const std::vector<AnimatorParameter>& Animator::Parameters() const {
  static const std::vector<AnimatorParameter> none;
  // The controller's own list serves until the first change, when Set makes a copy for this
  // animator.
  return !parameters_.empty() ? parameters_ : controller_ ? controller_->parameters : none;
}

void Animator::Set(std::string_view name, ParameterKind kind, float value) {
  int index = controller_ ? controller_->FindParameter(name, kind) : -1;
  // An unknown name is ignored, and an unchanged value doesn't wake the mover.
  if (index < 0 || Parameters()[index].value == value) return;
  // The controller may be shared, so its defaults must not be written to.
  if (parameters_.empty()) parameters_ = controller_->parameters;
  parameters_[index].value = value;
  mover_.Wake();
}

float Animator::Get(std::string_view name, ParameterKind kind) const {
  int index = controller_ ? controller_->FindParameter(name, kind) : -1;
  return index < 0 ? 0 : Parameters()[index].value;
}

// --- states ---

const Animator::State* Animator::StateOf(int layer) const {
  if (!controller_ || layer < 0 || layer >= static_cast<int>(controller_->layers.size())) return nullptr;
  return &controller_->layers[layer].At(layers_.empty() ? 0 : layers_[layer]->state);
}

const std::string& Animator::StateName(int layer) const {
  static const std::string none;
  const State* state = StateOf(layer);
  return state ? state->name : none;
}

bool Animator::IsInState(std::string_view name, int layer) const {
  const State* state = StateOf(layer);
  // Compares the places that Find gives and not the texts. An unknown name gives a negative place
  // and matches no state.
  return state && controller_->layers[layer].Find(name) == controller_->layers[layer].Find(state->name);
}

float Animator::NormalizedTime(int layer) const {
  if (!StateOf(layer) || layers_.empty()) return 0;
  const Running& running = *layers_[layer];
  // The time isn't wrapped in a loop, so the whole part counts the rounds: 1.5 seconds of a clip
  // of 0.5 give 3. A state without length counts as finished.
  return running.length > 0 ? static_cast<float>(running.time / running.length) : 1;
}

bool Animator::IsInTransition(int layer) const {
  return StateOf(layer) && !layers_.empty() && layers_[layer]->time < layers_[layer]->blend;
}

void Animator::Play(std::string_view state, int layer, float normalizedTime) {
  if (!StateOf(layer)) return;
  int found = controller_->layers[layer].Find(state);
  if (found < 0) return;
  Prepare();
  // Nothing is entered on an object that is switched off.
  if (!Object().IsActive()) {
    // Only the choice is stored. The next step enters the state from its beginning, so
    // normalizedTime has no effect here.
    layers_[layer]->state = found;
    return;
  }
  Go(layer, found, 0, normalizedTime);
  mover_.Wake();
}

void Animator::UpdateNow(float seconds) {
  if (IsActiveAndEnabled()) Step(seconds);
}

// --- running ---

void Animator::Prepare() {
  if (!layers_.empty()) return;
  // Each layer's Running is shared so that StepLayer can hold on to it while a call-back clears
  // the list.
  for (std::size_t i = 0; i < controller_->layers.size(); ++i) layers_.push_back(std::make_shared<Running>());
}

bool Animator::Step(float seconds) {
  if (!controller_) return false;
  Prepare();
  // The size is read anew in each round, as a behaviour may empty the list by a reset.
  for (std::size_t i = 0; i < layers_.size(); ++i) StepLayer(static_cast<int>(i), seconds * speed);
  // True while some layer still has something to play. Once all are at rest, Set, Play or
  // SetController has to wake the mover.
  return !std::ranges::all_of(layers_, [this](auto& running) { return IsAtRest(*running); });
}

bool Animator::IsAtRest(const Running& running) const {
  return running.entered && !running.loops && running.time >= running.length && running.time >= running.blend;
}

void Animator::StepLayer(int layer, float seconds) {
  std::shared_ptr<Running> running = layers_[layer];
  if (!running->entered) {
    // The first step only enters the state at time 0; its seconds aren't played.
    Begin(layer, running->state, 0, 0);
  } else {
    seconds *= StateOf(layer)->speed;
    // IsDue needs the time before this step to see whether a loop has just passed the place of a
    // transition.
    running->before = running->time;
    running->time += seconds;
    running->player.Step(seconds);
  }
  // Several transitions may follow each other within one step, so states that wait for nothing are
  // passed through at once. The limit ends a ring of states whose conditions all hold.
  constexpr int kMostAtOnce = 16;
  for (int i = 0; i < kMostAtOnce; ++i) {
    // A call-back may have switched the object off or set another controller.
    if (layer >= static_cast<int>(layers_.size()) || layers_[layer] != running) return;
    const Transition* due = FindDue(layer);
    if (!due) return;
    // Triggers are used up before the state changes. Otherwise the same one could fire again in
    // the next round, and one set by a behaviour during Go would be lost.
    for (const AnimatorController::Condition& condition : due->conditions)
      if (Parameters()[condition.parameter].kind == ParameterKind::Trigger)
        parameters_[condition.parameter].value = 0;
    Go(layer, due->target, due->blend);
  }
  Log::Error(ToText() + ": the states around \"" + StateName(layer) + "\" lead into each other without end");
}

const Animator::Transition* Animator::FindDue(int layer) const {
  // Transitions from any state go before the state's own, and within each list the first that is
  // due wins.
  for (const Transition& transition : controller_->layers[layer].any) {
    // One that leads back to the current state needs a trigger, which is used up. With a lasting
    // condition it would restart the state again and again.
    bool again = transition.target == layers_[layer]->state;
    bool byTrigger = std::ranges::any_of(transition.conditions, [this](auto& condition) {
      return Parameters()[condition.parameter].kind == ParameterKind::Trigger;
    });
    if ((!again || byTrigger) && IsDue(layer, transition)) return &transition;
  }
  for (const Transition& transition : StateOf(layer)->next)
    if (IsDue(layer, transition)) return &transition;
  return nullptr;
}

bool Animator::IsDue(int layer, const Transition& transition) const {
  if (!std::ranges::all_of(transition.conditions, [this](auto& condition) { return Holds(condition); }))
    return false;
  const Running& running = *layers_[layer];
  if (!transition.after || running.length <= 0) return true;
  // Both are in rounds. With a length of 2 and a transition after 0.25, a loop stepping from 2.4
  // to 2.6 seconds goes from 1.2 to 1.3 rounds; less 0.25 that is 0.95 and 1.05, so the whole part
  // rises and the transition is due. The next step starts at 1.05 and doesn't fire again in this
  // round.
  double after = *transition.after, now = running.time / running.length;
  if (!running.loops) return now >= after;
  // In a loop, at this place of any round.
  return now >= after && std::floor(now - after) > std::floor(running.before / running.length - after);
}

bool Animator::Holds(const AnimatorController::Condition& condition) const {
  float value = Parameters()[condition.parameter].value;
  switch (condition.compare) {
    case '<':
      return value < condition.value;
    case '>':
      return value > condition.value;
    case '!':
      return value != condition.value;
    default:
      return value == condition.value;
  }
}

void Animator::Go(int layer, int state, float blend, float normalizedTime) {
  // Call-backs see the new state already, and may change it or end this controller's run.
  std::shared_ptr<AnimatorController> controller = controller_;
  // Taken before the change below, after which StateOf would give the new state.
  const State& left = *StateOf(layer);
  if (layers_[layer]->entered) {
    layers_[layer]->state = state;
    // A behaviour that starts another state or resets the animator raises the count. This change
    // is then out of date and must not go on to Begin.
    unsigned changes = ++changes_;
    for (auto& behaviour : left.behaviours) {
      behaviour->OnStateExit(*this);
      if (changes_ != changes) return;
    }
  }
  Begin(layer, state, blend, normalizedTime);
}

float Animator::PlaySkeleton(const State& state, int layer) {
  if (state.skeleton.empty()) return 0;
  auto* view = Object().GetInChildren<SkeletonView>(Inactive::Include);
  // A skeleton that is absent or can't play the animation gives the length 0, as if the state had
  // none.
  if (!view || !view->Play(state.skeleton, state.loop, layer)) return 0;
  return view->Data()->FindAnimation(state.skeleton)->length;
}

void Animator::Begin(int layer, int state, float blend, float normalizedTime) {
  // Keeps begun valid if a behaviour sets another controller.
  std::shared_ptr<AnimatorController> controller = controller_;
  const State& begun = controller->layers[layer].At(state);
  std::shared_ptr<Running> running = layers_[layer];
  running->state = state;
  running->entered = true;
  running->blend = blend;
  running->loops = begun.loop || (begun.clip && begun.clip->loop);
  float skeletonLength = PlaySkeleton(begun, layer);
  // With both a clip and a skeleton, the clip alone sets the length that transitions are measured
  // by.
  running->length = begun.clip ? begun.clip->Length() : skeletonLength;
  // Starting both at the same time keeps a loop entered midway from counting places it never
  // passed: 0.5 of a length of 2 starts at 1 second.
  running->before = running->time = normalizedTime * running->length;
  running->player.Start(Object(), begun.clip, blend);
  if (normalizedTime > 0) running->player.SetTime(running->time);

  unsigned changes = ++changes_;
  for (auto& behaviour : begun.behaviours) {
    behaviour->OnStateEnter(*this);
    // The layer has one Running for all its states, so by now its player may belong to a newer
    // state and must not be stepped from here.
    if (changes_ != changes) return;
  }
  running->player.Step(0);
}

}  // namespace engine
