#pragma once

#include <map>
#include <stdexcept>
#include <string>

#include "content/records/QuestType.h"
#include "engine/base/Event.h"

namespace game {

// Where the game tells what the player has done that a quest may count.
class QuestEventBus {
 public:
  // What was done, how often, and with which decoration if any.
  using Listeners = engine::Event<QuestType, int, const std::string&>;
  template <class T>
  using Callback = void (T::*)(QuestType, int, const std::string&);

  // To one kind. The same callback added twice is called once.
  template <class T, class Base>
  static void Subscribe(QuestType eventId, T* listener, Callback<Base> callback) {
    if (!callback) throw std::invalid_argument("callback");
    s_subscribers[eventId].AddIfNew(listener, callback);
  }
  template <class T, class Base>
  static void Unsubscribe(QuestType eventId, T* listener, Callback<Base> callback) {
    if (const auto found = s_subscribers.find(eventId); found != s_subscribers.end())
      found->second.Remove(listener, callback);
  }
  // For who counts all kinds.
  static inline Listeners Published;

  static void Publish(QuestType eventId, int delta, const std::string& decorationId = {}) {
    Published(eventId, delta, decorationId);
    if (const auto found = s_subscribers.find(eventId); found != s_subscribers.end())
      found->second(eventId, delta, decorationId);
  }

 private:
  static inline std::map<QuestType, Listeners> s_subscribers;
};

}  // namespace game
