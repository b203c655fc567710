#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Event.h"
#include "engine/data/DateTime.h"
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
  // For who has asked a server, and when, in real time. Nothing once the time is known.
  static void Take(engine::DateTime now, double askedAt);

  // Only once it is known. In Unix seconds.
  static std::int64_t GetCurrentServerTime();
  static engine::DateTime GetCurrentServerDateTime() {
    return engine::DateTime::FromUnixSeconds(GetCurrentServerTime());
  }
  // The server's time or, until that is known, the device's.
  static engine::DateTime Now();

 protected:
  void OnCreate() override { StartRoutine(KeepAsking()); }

 private:
  engine::Routine KeepAsking();
  engine::Routine Ask();

  engine::RoutineHandle fetch_;
  std::optional<std::int64_t> serverTime;
  // When that was, by the game's own clock.
  double lastUpdatedServerTime = 0;
};

}  // namespace game
