#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/machine/DateTime.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// The time by the clock of a server, which the player cannot set. Events keep to it and stay off until it is
// known.
class ServerTime : public engine::Component, public Singleton<ServerTime> {
 public:
  // From now on the time is asked for until somebody tells it.
  static void CreateInternetChecker();

  static bool isServerTimeFetched() { return Instance() && Instance()->serverTime; }
  // Once a run.
  static inline engine::Event<> ServerTimeFetchedEvent;

  // Only once it is known. In Unix seconds.
  static std::int64_t GetCurrentServerTime();
  static engine::DateTime GetCurrentServerDateTime() {
    return engine::DateTime::FromUnixSeconds(GetCurrentServerTime());
  }

 protected:
  void OnCreate() override { StartRoutine(AskUntilFetched()); }

 private:
  engine::Routine AskUntilFetched();
  engine::Routine Ask();

  std::optional<std::int64_t> serverTime;
  // When that was, by the game's own clock.
  double lastUpdatedServerTime = 0;
};

}  // namespace game
