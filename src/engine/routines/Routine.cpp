/*
 * Runs coroutines from the frame loop. Each one started gets a Run, which owns its frame, and a
 * Slot, which says what it waits for. A wait records itself through Suspend or Await, and
 * ResumeRoutines later goes through the slots and resumes those that are due in its phase.
 * Routines awaited within a routine share its Run, while a task has its own and wakes its waiters
 * through Promised. The slots are shared without a lock, so all of this belongs on one thread.
 */
#include "engine/routines/Routine.h"

#include <limits>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"
#include "engine/routines/Task.h"

namespace engine {
namespace detail {

struct Run : Trackable {
  Ref<Component> owner;
  Promise* root;  // Its frame is the run's own; each frame holds those that it awaits.
  Promise* leaf;  // Of the innermost routine, the one that goes on next.
  std::function<bool()> condition;
  // Index of its slot; Tidy updates it when slots move.
  std::size_t place = 0;
  bool isTask;
  // True while the coroutine or its condition is being executed. Stop then only sets ended, since
  // destroying the frame under running code would be fatal.
  bool running = false;
  bool goOn = false;  // The leaf changed and can go on at once.
  bool ended = false;

  Run(Promise& promise, Component* owner, bool isTask)
      : owner(owner), root(&promise), leaf(&promise), isTask(isTask) {
    promise.run = this;
    if (owner) ++owner->routines_;
  }
  // Unwinding may look at this run, or stop it once more.
  void Unwind() {
    EndLife();
    if (owner) --owner->routines_;
    root->handle.destroy();
  }
};

namespace {

constexpr double kNever = std::numeric_limits<double>::infinity();

// Kept apart from the runs, so that a frame with thousands of waiting routines reads one short stretch of
// memory.
struct Slot {
  Run* run;
  WaitKind kind;
  // A frame number or a time in seconds, depending on the kind.
  double until;
};

std::vector<Slot> slots;
bool wokeSome = false;
int resuming = 0;

void Describe(const Component* owner, std::exception_ptr error) {
  std::string who = owner ? owner->ToText() : "a routine";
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
  // Seconds(0) at time 5 waits for the next double above 5, so it isn't due while the clock still
  // shows 5.
  return seconds > 0 ? now + seconds : std::nextafter(now, kNever);
}

void Remove(Run& run) {
  // Emptied and not erased, as loops may be going over the slots by index. It comes before
  // unwinding, whose destructors may stop routines and must not find this one again.
  slots[run.place].run = nullptr;
  run.Unwind();
  delete &run;
}

// Enter and Finish only set the leaf and goOn; this loop does the resuming, so nested routines
// don't pile up on the stack.
void Resume(Run& run) {
  run.running = true;
  do {
    run.goOn = false;
    if (run.leaf->IsOrphaned()) {
      // The object of this method is gone, so its code must not go on. Its caller does, if there
      // is one.
      Finish(*run.leaf);
    } else {
      run.leaf->handle.resume();
    }
  } while (run.goOn && !run.ended);
  run.running = false;
  if (!run.ended) return;
  // The error lies in the frame that Remove destroys, so it is logged first. A task has already
  // moved its own out for those who await it.
  if (run.root->error) Describe(run.owner.Get(), run.root->error);
  Remove(run);
}

// The condition may end what waits for it.
bool Holds(Run& run) {
  // The condition may use the destroyed object, so it isn't called; Resume then finishes the
  // routine.
  if (run.leaf->IsOrphaned()) return true;
  run.running = true;
  bool holds = false;
  try {
    holds = run.condition();
  } catch (...) {
    Describe(run.owner.Get(), std::current_exception());
    run.ended = true;
  }
  run.running = false;
  if (!run.ended) return holds;
  Remove(run);
  return false;
}

Run& Add(Promise& promise, Component* owner, bool isTask) {
  Run* run = new Run(promise, owner, isTask);
  run->place = slots.size();
  // Never due by itself: the caller resumes the run at once, and its first wait fills in the slot.
  slots.push_back({run, WaitKind::Frame, kNever});
  return *run;
}

void Stop(Run& run) {
  if (run.ended) return;
  run.ended = true;
  // One that stops itself unwinds at its next wait.
  if (!run.running) Remove(run);
}

void Tidy() {
  // ResumeRoutines is still counting through the slots, and moving them would make it skip some.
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

void Suspend(Promise& at, WaitKind kind, double amount) {
  at.run->leaf = &at;
  Slot& slot = slots[at.run->place];
  slot.kind = kind;
  switch (kind) {
    case WaitKind::Frame:
      // Frames(2) in frame 10 is due from frame 12 on.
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

void Suspend(Promise& at, std::function<bool()> condition) {
  at.run->leaf = &at;
  at.run->condition = std::move(condition);
  slots[at.run->place].kind = WaitKind::Condition;
}

void Enter(Promise& next) {
  next.run->leaf = &next;
  next.run->goOn = true;
}

void Finish(Promise& ended) {
  if (ended.caller) return Enter(*ended.caller);
  ended.run->ended = true;
}

void StartTask(Promise& promise) {
  Resume(Add(promise, dynamic_cast<Component*>(promise.self.Get()), true));
}

void Promised::Await(Promise& at) {
  seen_ = true;
  at.run->leaf = &at;
  // A slot of this kind is never due; Complete turns it into Woken.
  slots[at.run->place].kind = WaitKind::Task;
  waiting_.emplace_back(at.run);
}

void Promised::Complete(std::exception_ptr error) {
  done_ = true;
  error_ = error;
  for (const Ref<Trackable>& waiting : std::exchange(waiting_, {})) {
    auto* run = static_cast<Run*>(waiting.Get());
    // The run was stopped while it waited.
    if (!run) continue;
    slots[run->place] = {run, WaitKind::Woken, 0};
    wokeSome = true;
  }
}

void Promised::Abandon() {
  // A task that reached its end was completed before its frame is destroyed, so only one that was
  // cut short goes on from here.
  if (done_) return;
  // Whoever awaits it has to know; the log needn't.
  seen_ = true;
  Complete(std::make_exception_ptr(std::runtime_error("What was awaited has ended without an answer")));
}

Promised::~Promised() {
  if (error_ && !seen_) Describe(nullptr, error_);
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
  // Takes the frame away from the Routine, whose destructor would otherwise destroy it as well as
  // the run.
  Run& run = detail::Add(std::exchange(routine.handle_, nullptr).promise(), owner, false);
  // Set before the first step, which may already end and delete the run; the handle then shows
  // that.
  handle.life_ = &run;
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
  // Routines started during this pass lie beyond count and have had their first step. Slots are
  // read anew by index, since a resumed routine or a condition may make the vector grow or empty
  // the slot.
  for (std::size_t i = 0, count = slots.size(); i < count; ++i)
    if (slots[i].run && !slots[i].run->running && isDue(slots[i])) detail::Resume(*slots[i].run);
  // Who awaits a task that was answered meanwhile goes on in the same frame.
  while (phase == RoutinePhase::Frame && std::exchange(detail::wokeSome, false)) {
    // One that is woken may answer another task, so this repeats until a pass wakes nobody.
    for (std::size_t i = 0; i < slots.size(); ++i)
      if (slots[i].run && !slots[i].run->running && slots[i].kind == WaitKind::Woken)
        detail::Resume(*slots[i].run);
  }
  --detail::resuming;
  detail::Tidy();
}

void StopRoutinesOf(Component& owner, bool withTasks) {
  if (owner.routines_ == 0) return;
  // Emptied slots stay in place here until the next Tidy.
  for (std::size_t i = 0; i < detail::slots.size(); ++i)
    if (Run* run = detail::slots[i].run; run && run->owner == &owner && (withTasks || !run->isTask))
      detail::Stop(*run);
}

void StopAllRoutines() {
  for (std::size_t i = 0; i < detail::slots.size(); ++i)
    if (Run* run = detail::slots[i].run) detail::Stop(*run);
  detail::Tidy();
}

}  // namespace engine
