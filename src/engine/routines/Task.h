#pragma once

#include <optional>
#include <type_traits>
#include <vector>

#include "engine/base/MainThread.h"
#include "engine/routines/Routine.h"

namespace engine {

namespace detail {

struct Nothing {};

// The answer that a task owes, shared between who gives it and who awaits it.
class Promised {
 public:
  bool IsDone() const { return done_; }
  void Await(Promise& at);
  void Rethrow() {
    seen_ = true;
    if (error_) std::rethrow_exception(error_);
  }
  void Complete(std::exception_ptr error);
  // The coroutine is gone.
  void Abandon();

 protected:
  ~Promised();

 private:
  bool done_ = false;
  bool seen_ = false;
  std::exception_ptr error_;
  std::vector<Ref<Trackable>> waiting_;
};

template <class T>
class Answer : public Promised {
 public:
  std::optional<T> value;
};

// Runs a task's coroutine on its own, until its end.
void StartTask(Promise& promise);

}  // namespace detail

// Work with a result that comes later. A task written as a coroutine begins at once and runs to its end
// whether or not somebody awaits it; an error that nobody awaits goes to the log. A component's method ends
// when the component is destroyed, not when it is switched off; who awaits it then gets an error.
template <class T = void>
class Task {
  using Value = std::conditional_t<std::is_void_v<T>, detail::Nothing, T>;
  using State = detail::Answer<Value>;

  struct PromiseBase : detail::Promise {
    using Promise::Promise;
    ~PromiseBase() { state->Abandon(); }
    std::shared_ptr<State> state = std::make_shared<State>();
  };
  struct AtStart {
    bool await_ready() noexcept { return false; }
    // The frame may be gone when this returns.
    template <class P>
    void await_suspend(std::coroutine_handle<P> begun) {
      begun.promise().handle = begun;
      detail::StartTask(begun.promise());
    }
    void await_resume() noexcept {}
  };
  struct AtEnd {
    bool await_ready() noexcept { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> ended) noexcept {
      std::shared_ptr<State> state = ended.promise().state;
      std::exception_ptr error = std::exchange(ended.promise().error, nullptr);
      detail::Finish(ended.promise());
      state->Complete(error);
    }
    void await_resume() noexcept {}
  };
  struct Coroutine : PromiseBase {
    using PromiseBase::PromiseBase;
    Task get_return_object() { return Task(this->state); }
    AtStart initial_suspend() noexcept { return {}; }
    AtEnd final_suspend() noexcept { return {}; }
  };
  struct ValuePromise : Coroutine {
    using Coroutine::Coroutine;
    template <class U>
    void return_value(U&& value) {
      this->state->value.emplace(std::forward<U>(value));
    }
  };
  struct VoidPromise : Coroutine {
    using Coroutine::Coroutine;
    void return_void() { this->state->value.emplace(); }
  };

 public:
  using promise_type = std::conditional_t<std::is_void_v<T>, VoidPromise, ValuePromise>;

  bool IsDone() const { return state_->IsDone(); }
  // The result of a task that is done; throws what the task threw.
  T Result() const {
    state_->Rethrow();
    if constexpr (!std::is_void_v<T>) return *state_->value;
  }

  struct Awaiter {
    std::shared_ptr<State> state;
    bool await_ready() const { return state->IsDone(); }
    template <class P>
    void await_suspend(std::coroutine_handle<P> at) const {
      state->Await(at.promise());
    }
    T await_resume() const {
      state->Rethrow();
      if constexpr (!std::is_void_v<T>) return *state->value;
    }
  };
  Awaiter operator co_await() const { return {state_}; }

 private:
  template <class U>
  friend class TaskSource;
  explicit Task(std::shared_ptr<State> state) : state_(std::move(state)) {}

  std::shared_ptr<State> state_;
};

// Answers a task once, from any thread; who awaits it goes on in the main thread. Later answers change
// nothing.
template <class T = void>
class TaskSource {
  using Value = std::conditional_t<std::is_void_v<T>, detail::Nothing, T>;

 public:
  Task<T> GetTask() const { return Task<T>(state_); }

  void Set(Value value = {}) const {
    RunOnMainThread([state = state_, value = std::move(value)]() mutable {
      if (state->IsDone()) return;
      state->value.emplace(std::move(value));
      state->Complete(nullptr);
    });
  }
  void Fail(std::exception_ptr error) const {
    RunOnMainThread([state = state_, error] {
      if (!state->IsDone()) state->Complete(error);
    });
  }

 private:
  std::shared_ptr<detail::Answer<Value>> state_ = std::make_shared<detail::Answer<Value>>();
};

}  // namespace engine
