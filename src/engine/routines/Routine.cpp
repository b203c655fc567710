#include "engine/routines/Routine.h"

#include <limits>
#include <vector>

#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"
#include "engine/routines/Task.h"

namespace engine {
namespace detail {

struct Run : Trackable {
  Ref<Component> owner;
  std::optional<Routine> routine;
  std::coroutine_handle<> task;
  std::coroutine_handle<> leaf;  // The innermost routine, the one that goes on next.
  std::function<bool()> condition;
  Promise* root = nullptr;
  std::size_t place = 0;
  bool running = false;
  bool goOn = false;  // The leaf changed and can go on at once.
  bool ended = false;

  explicit Run(Component* owner) : owner(owner) {
    if (owner) ++owner->routines_;
  }
  ~Run() override {
    if (task) task.destroy();
  }
  // Unwinding may look at this run, or stop it once more.
  void Unwind() {
    EndLife();
    if (owner) --owner->routines_;
    auto unwound = std::move(routine);
    routine.reset();
    if (task) std::exchange(task, nullptr).destroy();
  }
  void Begin(Routine started) {
    routine.emplace(std::move(started));
    Promise& promise = routine->handle_.promise();
    Begin(promise, routine->handle_);
  }
  void Begin(Promise& promise, std::coroutine_handle<> handle) {
    promise.run = this;
    root = &promise;
    leaf = handle;
  }
};

namespace {

constexpr double kNever = std::numeric_limits<double>::infinity();

// Kept apart from the runs, so that a frame with thousands of waiting routines reads one short stretch of
// memory.
struct Slot {
  Run* run;
  WaitKind kind;
  double until;
};

std::vector<Slot> slots;
bool wokeSome = false;
int resuming = 0;

void Describe(const Run& run, std::exception_ptr error) {
  std::string who = run.owner ? run.owner->ToText() : "a routine";
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& thrown) {
    Log::Error(who + ": " + thrown.what());
  } catch (...) {
    Log::Error(who + ": unknown error");
  }
}

// Even no time at all takes until the next frame.
double After(double now, double seconds) {
  return seconds > 0 ? now + seconds : std::nextafter(now, kNever);
}

void Remove(Run& run) {
  slots[run.place].run = nullptr;
  run.Unwind();
  delete &run;
}

void Resume(Run& run) {
  run.running = true;
  do {
    run.goOn = false;
    run.leaf.resume();
  } while (run.goOn && !run.ended);
  run.running = false;
  if (!run.ended) return;
  if (run.root && run.root->error) Describe(run, run.root->error);
  Remove(run);
}

// The condition may end what waits for it.
bool Holds(Run& run) {
  run.running = true;
  bool holds = false;
  try {
    holds = run.condition();
  } catch (...) {
    Describe(run, std::current_exception());
    run.ended = true;
  }
  run.running = false;
  if (!run.ended) return holds;
  Remove(run);
  return false;
}

Run& Add(Component* owner) {
  Run* run = new Run(owner);
  run->place = slots.size();
  slots.push_back({run, WaitKind::Frame, kNever});
  return *run;
}

void Stop(Run& run) {
  if (run.ended) return;
  run.ended = true;
  run.root = nullptr;
  // One that stops itself unwinds at its next wait.
  if (!run.running) Remove(run);
}

void Tidy() {
  if (resuming > 0) return;
  std::size_t kept = 0;
  for (Slot& slot : slots) {
    if (!slot.run) continue;
    slot.run->place = kept;
    slots[kept++] = slot;
  }
  slots.resize(kept);
}

}  // namespace

void Suspend(Run& run, std::coroutine_handle<> at, WaitKind kind, double amount) {
  run.leaf = at;
  Slot& slot = slots[run.place];
  slot.kind = kind;
  switch (kind) {
    case WaitKind::Frame:
      slot.until = static_cast<double>(Time::Frame()) + amount;
      break;
    case WaitKind::GameTime:
      slot.until = After(Time::Now(), amount);
      break;
    case WaitKind::RealTime:
      slot.until = After(Time::Real(), amount);
      break;
    default:
      slot.until = 0;
  }
}

void Suspend(Run& run, std::coroutine_handle<> at, std::function<bool()> condition) {
  run.leaf = at;
  run.condition = std::move(condition);
  slots[run.place].kind = WaitKind::Condition;
}

void Enter(Run& run, std::coroutine_handle<> at) {
  run.leaf = at;
  run.goOn = true;
}

void Finish(Promise& promise) {
  Run& run = *promise.run;
  if (promise.caller) return Enter(run, promise.caller);
  run.ended = true;
}

void StartTask(std::coroutine_handle<> handle, Promise& promise) {
  Run& run = Add(nullptr);
  run.task = handle;
  run.Begin(promise, handle);
  Resume(run);
}

void Promised::Await(Run& run, std::coroutine_handle<> at) {
  seen_ = true;
  run.leaf = at;
  slots[run.place].kind = WaitKind::Task;
  waiting_.emplace_back(&run);
}

void Promised::Complete(std::exception_ptr error) {
  done_ = true;
  error_ = error;
  for (const Ref<Trackable>& waiting : std::exchange(waiting_, {})) {
    auto* run = static_cast<Run*>(waiting.Get());
    if (!run) continue;
    slots[run->place] = {run, WaitKind::Woken, 0};
    wokeSome = true;
  }
}

Promised::~Promised() {
  if (error_ && !seen_) Describe(Run(nullptr), error_);
}

}  // namespace detail

using detail::Run;
using detail::Slot;
using detail::WaitKind;

RoutineHandle StartRoutine(Routine routine, Component* owner) {
  RoutineHandle handle;
  bool isGone = owner && !Ref<Component>(owner);
  if (isGone || (owner && !owner->Object().IsActive())) {
    Log::Error(owner->ToText() + ": a routine can't start while its object is " +
               (isGone ? "destroyed" : "switched off"));
    return handle;
  }
  Run& run = detail::Add(owner);
  handle.life_ = &run;
  run.Begin(std::move(routine));
  detail::Resume(run);
  return handle;
}

void RoutineHandle::Stop() {
  if (life_) detail::Stop(static_cast<Run&>(*life_));
}

void ResumeRoutines(RoutinePhase phase) {
  using detail::slots;
  auto isDue = [phase, frame = static_cast<double>(Time::Frame())](const Slot& slot) {
    switch (slot.kind) {
      case WaitKind::Woken:
        return phase == RoutinePhase::Frame;
      case WaitKind::Frame:
        return phase == RoutinePhase::Frame && frame >= slot.until;
      case WaitKind::GameTime:
        return phase == RoutinePhase::Frame && Time::Now() >= slot.until;
      case WaitKind::RealTime:
        return phase == RoutinePhase::Frame && Time::Real() >= slot.until;
      case WaitKind::FixedStep:
        return phase == RoutinePhase::FixedStep;
      case WaitKind::EndOfFrame:
        return phase == RoutinePhase::EndOfFrame;
      case WaitKind::Condition:
        return phase == RoutinePhase::Frame && detail::Holds(*slot.run);
      case WaitKind::Task:
        return false;
    }
    return false;
  };
  ++detail::resuming;
  for (std::size_t i = 0, count = slots.size(); i < count; ++i)
    if (slots[i].run && !slots[i].run->running && isDue(slots[i])) detail::Resume(*slots[i].run);
  // Who awaits a task that was answered meanwhile goes on in the same frame.
  while (phase == RoutinePhase::Frame && std::exchange(detail::wokeSome, false)) {
    for (std::size_t i = 0; i < slots.size(); ++i)
      if (slots[i].run && !slots[i].run->running && slots[i].kind == WaitKind::Woken)
        detail::Resume(*slots[i].run);
  }
  --detail::resuming;
  detail::Tidy();
}

void StopRoutinesOf(Component& owner) {
  if (owner.routines_ == 0) return;
  for (std::size_t i = 0; i < detail::slots.size(); ++i)
    if (Run* run = detail::slots[i].run; run && run->owner == &owner) detail::Stop(*run);
}

void StopAllRoutines() {
  for (std::size_t i = 0; i < detail::slots.size(); ++i)
    if (Run* run = detail::slots[i].run) detail::Stop(*run);
  detail::Tidy();
}

}  // namespace engine
