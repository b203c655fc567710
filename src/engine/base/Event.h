#pragma once

#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>

#include "engine/base/Ref.h"

namespace engine {

// Lives until the game ends, or a test starts it anew.
Trackable& ThisRun();

namespace detail {
class HandlerList;
}

// Names one function handler of an event, to remove it again.
class EventToken {
 public:
  explicit operator bool() const { return number_ != 0; }

 private:
  friend class detail::HandlerList;
  std::uint64_t number_ = 0;
};

namespace detail {

// An object with one of its methods, or a function on the heap, without their types.
struct Callee {
  void* target = nullptr;
  std::uintptr_t method[2] = {};
  // Really takes the callee and the event's arguments.
  void (*call)() = nullptr;
  // Only for a function.
  void (*destroy)(void* target) = nullptr;
};

// All of an event that doesn't depend on its arguments, so that it is compiled once.
class HandlerList {
 public:
  HandlerList();
  ~HandlerList();

  EventToken Add(Trackable* owner, const Callee& callee);
  void Remove(const Callee& callee);
  void Remove(EventToken token);
  void Clear();
  bool HasHandlers() const;
  void CallEach(void* context, void (*call)(void* context, const Callee& callee)) const;

 private:
  struct List;
  std::shared_ptr<List> list_;
};

}  // namespace detail

// Calls its handlers at once, in the order in which they were added. They may add and remove handlers
// meanwhile: one added during a call waits for the next, one removed is not called any more. A handler whose
// object is gone is skipped and dropped, so nothing that outlives a scene can call into it.
template <class... Args>
class Event {
 public:
  Event() = default;
  // A copied object starts without the listeners of its original.
  Event(const Event&) {}
  Event& operator=(const Event&) { return *this; }

  // The same pair added twice is called twice; Remove takes the one added last.
  template <class T, class Base>
  void Add(T* object, void (Base::*method)(Args...)) {
    handlers_.Add(LifeOf(object), CalleeOf<Base>(object, method));
  }
  // Called once however often it is added: for who comes back to something that lasts, such as a popup.
  template <class T, class Base>
  void AddIfNew(T* object, void (Base::*method)(Args...)) {
    Remove(object, method);
    Add(object, method);
  }
  // A function on behalf of an object: dropped with the object, or removed by its token.
  template <class T, std::invocable<Args...> Function>
  EventToken Add(T* owner, Function function)
    requires(!std::is_member_function_pointer_v<Function>)
  {
    void (*call)(const Callee&, Args...) = [](const Callee& callee, Args... args) {
      (*static_cast<Function*>(callee.target))(static_cast<Args&&>(args)...);
    };
    return handlers_.Add(LifeOf(owner), {.target = new Function(std::move(function)),
                                         .call = reinterpret_cast<void (*)()>(call),
                                         .destroy = [](void* made) { delete static_cast<Function*>(made); }});
  }
  // For what lives as long as the run, and for tests.
  template <std::invocable<Args...> Function>
  EventToken Add(Function function) {
    return Add(&ThisRun(), std::move(function));
  }

  template <class T, class Base>
  void Remove(T* object, void (Base::*method)(Args...)) {
    handlers_.Remove(CalleeOf<Base>(object, method));
  }
  void Remove(EventToken token) { handlers_.Remove(token); }
  // Forgets all handlers. A call under way still reaches them: one of them may have put the object to rest.
  void Clear() { handlers_.Clear(); }
  bool HasHandlers() const { return handlers_.HasHandlers(); }

  void operator()(Args... args) const {
    auto call = [&](const Callee& callee) {
      reinterpret_cast<void (*)(const Callee&, Args...)>(callee.call)(callee, args...);
    };
    handlers_.CallEach(
        &call, [](void* context, const Callee& callee) { (*static_cast<decltype(call)*>(context))(callee); });
  }

 private:
  using Callee = detail::Callee;

  // An interface has to be that of a trackable object.
  template <class T>
  static Trackable* LifeOf(T* object) {
    if constexpr (std::is_base_of_v<Trackable, T>) {
      return object;
    } else {
      return &dynamic_cast<Trackable&>(*object);
    }
  }
  template <class Base>
  static Callee CalleeOf(Base* object, void (Base::*method)(Args...)) {
    void (*call)(const Callee&, Args...) = [](const Callee& callee, Args... args) {
      void (Base::*stored)(Args...);
      std::memcpy(&stored, callee.method, sizeof stored);
      (static_cast<Base*>(callee.target)->*stored)(static_cast<Args&&>(args)...);
    };
    Callee callee{.target = object, .call = reinterpret_cast<void (*)()>(call)};
    static_assert(sizeof method <= sizeof callee.method);
    std::memcpy(callee.method, &method, sizeof method);
    return callee;
  }

  detail::HandlerList handlers_;
};

}  // namespace engine
