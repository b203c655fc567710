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
  static bool isFetchingServerTime() { return Instance() && Instance()->fetch_.IsRunning(); }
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
  void FetchServerTime() { fetch_ = StartRoutine(Ask()); }
  engine::Routine Ask();
  void OnTimeFetched(std::int64_t secondsSinceEpoch);

  engine::RoutineHandle fetch_;
  std::optional<std::int64_t> serverTime;
  // When that was, by the game's own clock.
  double lastUpdatedServerTime = 0;
};

}  // namespace game
