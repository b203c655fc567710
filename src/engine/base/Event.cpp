/*
 * Keeps an event's handlers and calls them while they may add, remove or clear handlers
 * themselves. Removal only switches a handler off; Tidy takes it out of the list once no call is
 * under way. Each call holds the list by a shared pointer, so it survives Clear and the end of the
 * event.
 */
#include "engine/base/Event.h"

#include <algorithm>
#include <atomic>
#include <ranges>
#include <vector>

namespace engine::detail {
namespace {

struct Handler {
  Handler(Trackable* owner, const Callee& callee) : callee(callee), owner(owner ? owner : &ThisRun()) {}
  Handler(const Handler&) = delete;
  ~Handler() {
    if (callee.destroy) callee.destroy(callee.target);
  }

  // Counted up before use, so 0 stays free for the empty token. All events share the count, so a
  // token can't match a handler of another event.
  static inline std::atomic<std::uint64_t> lastNumber = 0;
  Callee callee;
  Ref<Trackable> owner;
  bool isOn = true;
  std::uint64_t number = ++lastNumber;
};

}  // namespace

struct HandlerList::List {
  // Boxed, since handlers may be added while one of them runs.
  std::vector<std::unique_ptr<Handler>> handlers;
  // Calls under way, counting those that a handler starts on the same event.
  int calls = 0;
  bool isUntidy = false;

  void Drop(Handler& handler) {
    handler.isOn = false;
    Tidy();
  }
  // During a call it only leaves a mark, as erasing would shift the places that CallEach counts
  // through. The last Calling to end comes back here.
  void Tidy() {
    isUntidy = calls > 0;
    if (isUntidy) return;
    // What a handler holds may come back to the event when it goes.
    std::vector<std::unique_ptr<Handler>> gone;
    for (auto& handler : handlers)
      if (!handler->isOn) gone.push_back(std::move(handler));
    std::erase(handlers, nullptr);
  }
  // Else an event that is seldom called would keep the handlers of every scene there has been.
  void DropOrphansIfFull() {
    // Looks for orphans only when the next handler would make the vector grow: with 8 of 8 places
    // taken and 5 owners gone, 3 handlers stay and nothing is allocated.
    if (handlers.size() < handlers.capacity()) return;
    for (auto& handler : handlers)
      if (!handler->owner) handler->isOn = false;
    Tidy();
  }
  struct Calling {
    explicit Calling(List& list) : list(list) { ++list.calls; }
    ~Calling() {
      if (--list.calls == 0 && list.isUntidy) list.Tidy();
    }
    List& list;
  };
};

HandlerList::HandlerList() = default;
HandlerList::~HandlerList() = default;

EventToken HandlerList::Add(Trackable* owner, const Callee& callee) {
  if (list_) list_->DropOrphansIfFull();
  if (!list_) list_ = std::make_shared<List>();
  EventToken token;
  token.number_ = list_->handlers.emplace_back(std::make_unique<Handler>(owner, callee))->number;
  return token;
}

void HandlerList::Remove(const Callee& callee) {
  if (!list_) return;
  // Backwards, so that of equal pairs the one added last goes.
  for (auto& handler : std::views::reverse(list_->handlers)) {
    const Callee& other = handler->callee;
    if (handler->isOn && other.target == callee.target && std::ranges::equal(other.method, callee.method))
      return list_->Drop(*handler);
  }
}

void HandlerList::Remove(EventToken token) {
  if (!list_ || !token) return;
  for (auto& handler : list_->handlers)
    if (handler->isOn && handler->number == token.number_) return list_->Drop(*handler);
}

void HandlerList::Clear() {
  list_.reset();
}

bool HandlerList::HasHandlers() const {
  return list_ &&
         std::ranges::any_of(list_->handlers, [](auto& handler) { return handler->isOn && handler->owner; });
}

void HandlerList::CallEach(void* context, void (*call)(void* context, const Callee& callee)) const {
  if (!list_ || list_->handlers.empty()) return;
  // A handler may destroy the object that this event belongs to.
  const std::shared_ptr<List> list = list_;
  // Declared after the list pointer and so destroyed before it: its tidying may still use the
  // list.
  List::Calling calling(*list);
  // The count is taken beforehand, which leaves handlers added meanwhile for the next call.
  for (std::size_t i = 0, count = list->handlers.size(); i < count; ++i) {
    Handler& handler = *list->handlers[i];
    if (!handler.isOn) continue;
    if (handler.owner) {
      call(context, handler.callee);
    } else {
      list->Drop(handler);
    }
  }
}

}  // namespace engine::detail
