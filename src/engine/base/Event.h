#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

// Lives until the game ends, or a test starts it anew.
Trackable& ThisRun();

// Names one function handler of an event, to remove it again.
class EventToken {
 public:
  explicit operator bool() const { return number_ != 0; }

 private:
  template <class... Args>
  friend class Event;
  std::uint64_t number_ = 0;
};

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
    Push(LifeOf(object), NameOf(static_cast<Base*>(object), method),
         [object, method](Args... args) { (static_cast<Base*>(object)->*method)(args...); });
  }
  // Called once however often it is added: for who comes back to something that lasts, such as a popup.
  template <class T, class Base>
  void AddIfNew(T* object, void (Base::*method)(Args...)) {
    Remove(object, method);
    Add(object, method);
  }
  // A function on behalf of an object: dropped with the object, or removed by its token.
  template <class T>
  EventToken Add(T* owner, std::function<void(Args...)> function) {
    return Push(LifeOf(owner), {}, std::move(function));
  }
  // For what lives as long as the run, and for tests.
  EventToken Add(std::function<void(Args...)> function) { return Push(&ThisRun(), {}, std::move(function)); }

  template <class T, class Base>
  void Remove(T* object, void (Base::*method)(Args...)) {
    if (!list_) return;
    auto& handlers = list_->handlers;
    auto found = std::find_if(
        handlers.rbegin(), handlers.rend(),
        [name = NameOf(static_cast<Base*>(object), method)](auto& h) { return h->on && h->name == name; });
    if (found != handlers.rend()) Drop(**found);
  }
  void Remove(EventToken token) {
    if (!list_ || !token) return;
    for (auto& handler : list_->handlers)
      if (handler->on && handler->number == token.number_) return Drop(*handler);
  }
  // Forgets all handlers. A call under way still reaches them: one of them may have put the object to rest.
  void Clear() { list_.reset(); }
  bool HasHandlers() const {
    return list_ && std::ranges::any_of(list_->handlers, [](auto& h) { return h->on && h->IsAlive(); });
  }

  void operator()(Args... args) const {
    if (!list_ || list_->handlers.empty()) return;
    // A handler may destroy the object that this event belongs to.
    std::shared_ptr<List> list = list_;
    typename List::Calling calling(*list);
    for (std::size_t i = 0, count = list->handlers.size(); i < count; ++i) {
      Handler& handler = *list->handlers[i];
      if (!handler.on) continue;
      if (handler.IsAlive()) {
        handler.call(args...);
      } else {
        handler.on = false;
        list->untidy = true;
      }
    }
  }

 private:
  // An object with one of its methods, comparable whatever their types.
  using Name = std::array<std::uintptr_t, 3>;

  struct Handler {
    std::function<void(Args...)> call;
    Ref<Trackable> owner;
    bool on = true;
    Name name{};
    std::uint64_t number = 0;

    bool IsAlive() const { return static_cast<bool>(owner); }
  };

  struct List {
    // Boxed, since handlers may be added while one of them runs.
    std::vector<std::unique_ptr<Handler>> handlers;
    int calls = 0;
    bool untidy = false;
    static inline std::uint64_t lastNumber = 0;

    void Tidy() {
      untidy = calls > 0;
      if (untidy) return;
      // What a handler holds may come back to the event when it goes.
      std::vector<std::unique_ptr<Handler>> gone;
      for (auto& handler : handlers)
        if (!handler->on) gone.push_back(std::move(handler));
      std::erase(handlers, nullptr);
    }
    struct Calling {
      explicit Calling(List& list) : list(list) { ++list.calls; }
      ~Calling() {
        if (--list.calls == 0 && list.untidy) list.Tidy();
      }
      List& list;
    };
  };

  // An interface has to be that of a trackable object.
  template <class T>
  static Trackable* LifeOf(T* object) {
    if constexpr (std::is_base_of_v<Trackable, T>) {
      return object;
    } else {
      return &dynamic_cast<Trackable&>(*object);
    }
  }
  template <class Base, class Method>
  static Name NameOf(Base* object, Method method) {
    static_assert(sizeof method <= 2 * sizeof(std::uintptr_t));
    Name name{reinterpret_cast<std::uintptr_t>(object)};
    std::memcpy(&name[1], &method, sizeof method);
    return name;
  }

  EventToken Push(Trackable* owner, Name name, std::function<void(Args...)> call) {
    if (!list_) list_ = std::make_shared<List>();
    auto handler = std::make_unique<Handler>();
    handler->call = std::move(call);
    handler->owner = owner;
    handler->name = name;
    EventToken token;
    token.number_ = handler->number = ++List::lastNumber;
    list_->handlers.push_back(std::move(handler));
    return token;
  }
  void Drop(Handler& handler) {
    handler.on = false;
    list_->Tidy();
  }

  std::shared_ptr<List> list_;
};

}  // namespace engine
