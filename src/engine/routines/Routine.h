#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Ref.h"

namespace engine {

class Component;
class RoutineHandle;

namespace detail {

enum class WaitKind { Frame, GameTime, RealTime, FixedStep, EndOfFrame, Condition, Task, Woken };

// One started routine with all that it awaits in turn.
struct Run;

// What all coroutines have. One that is the method of something trackable is over once that is destroyed.
struct Promise {
  Promise() = default;
  // The compiler hands in the coroutine's parameters, the object of a method first.
  template <class First, class... Others>
  explicit Promise(First& first, Others&...) {
    if constexpr (requires { static_cast<const Trackable*>(&first); }) {
      self = const_cast<std::remove_const_t<First>*>(&first);
      isMethod = true;
    }
  }
  bool IsOrphaned() const { return isMethod && !self; }
  void unhandled_exception() { error = std::current_exception(); }

  Run* run = nullptr;
  std::coroutine_handle<> handle;
  Promise* caller = nullptr;
  std::exception_ptr error;
  Ref<Trackable> self;
  bool isMethod = false;
};

void Suspend(Promise& at, WaitKind kind, double amount);
void Suspend(Promise& at, std::function<bool()> condition);
void Enter(Promise& next);
void Finish(Promise& ended);

struct AtEnd {
  bool await_ready() noexcept { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> ended) noexcept {
    Finish(ended.promise());
  }
  void await_resume() noexcept {}
};

struct TimeWait {
  WaitKind kind;
  double amount;

  bool await_ready() const { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> at) const {
    Suspend(at.promise(), kind, amount);
  }
  void await_resume() const {}
};

struct ConditionWait {
  std::function<bool()> condition;

  bool await_ready() const { return condition(); }
  template <class P>
  void await_suspend(std::coroutine_handle<P> at) {
    Suspend(at.promise(), std::move(condition));
  }
  void await_resume() const {}
};

}  // namespace detail

// Work that runs over many frames. It begins when it is started or awaited, runs on the main thread, and
// unwinds like any scope when it is stopped. Take parameters by value: the call's references are gone after
// the first wait. A method's routine is over when its object is destroyed; who awaits it goes on.
class [[nodiscard]] Routine {
 public:
  struct promise_type : detail::Promise {
    using Promise::Promise;
    Routine get_return_object() {
      handle = Handle::from_promise(*this);
      return Routine(Handle::from_promise(*this));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    detail::AtEnd final_suspend() noexcept { return {}; }
    void return_void() {}
  };
  using Handle = std::coroutine_handle<promise_type>;

  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  struct Awaiter {
    Handle child;
    bool await_ready() const { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> caller) const {
      child.promise().caller = &caller.promise();
      child.promise().run = caller.promise().run;
      detail::Enter(child.promise());
    }
    void await_resume() const {
      if (child.promise().error) std::rethrow_exception(child.promise().error);
    }
  };
  Awaiter operator co_await() const& { return {handle_}; }
  Awaiter operator co_await() const&& { return {handle_}; }

 private:
  friend class RoutineHandle;
  friend RoutineHandle StartRoutine(Routine routine, Component* owner);
  explicit Routine(Handle handle) : handle_(handle) {}

  Handle handle_;
};

// Tells whether a started routine still runs, and stops it.
class RoutineHandle {
 public:
  bool IsRunning() const { return bool(life_); }
  explicit operator bool() const { return IsRunning(); }
  void Stop();

 private:
  friend RoutineHandle StartRoutine(Routine, Component*);
  Ref<Trackable> life_;
};

// Runs the first step inside the call, up to the first wait. The routine ends with its owner's object, or
// when that is switched off; without an owner it runs to its end.
RoutineHandle StartRoutine(Routine routine, Component* owner = nullptr);

// --- waits ---

inline detail::TimeWait NextFrame() {
  return {detail::WaitKind::Frame, 1};
}
inline detail::TimeWait Frames(int count) {
  return {detail::WaitKind::Frame, double(count)};
}
inline detail::TimeWait Seconds(double seconds) {
  return {detail::WaitKind::GameTime, seconds};
}
inline detail::TimeWait RealSeconds(double seconds) {
  return {detail::WaitKind::RealTime, seconds};
}
// After this frame has been drawn.
inline detail::TimeWait EndOfFrame() {
  return {detail::WaitKind::EndOfFrame, 0};
}
inline detail::TimeWait FixedStep() {
  return {detail::WaitKind::FixedStep, 0};
}
// Tested at once, then once a frame.
inline detail::ConditionWait Until(std::function<bool()> condition) {
  return {std::move(condition)};
}

// --- for the frame loop ---

enum class RoutinePhase { Frame, FixedStep, EndOfFrame };
void ResumeRoutines(RoutinePhase phase);
// With the tasks that are its methods, when it is destroyed.
void StopRoutinesOf(Component& owner, bool withTasks = false);
void StopAllRoutines();

}  // namespace engine
