#pragma once

#include <cstdint>
#include <functional>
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
  // From now on the time is asked for until somebody tells it, and again when it may have become wrong.
  static void CreateInternetChecker();

  static bool isServerTimeFetched() { return Instance() && Instance()->serverTime; }
  static bool isFetchingServerTime() { return Instance() && Instance()->fetch_.IsRunning(); }
  // Once a run.
  static inline engine::Event<> ServerTimeFetchedEvent;
  // For who asks another server now: takes the answer, unless the time is known by then.
  static std::function<void(engine::DateTime)> AwaitAnswer();

  // Only once it is known. In Unix seconds.
  static std::int64_t GetCurrentServerTime();
  static engine::DateTime GetCurrentServerDateTime() {
    return engine::DateTime::FromUnixSeconds(GetCurrentServerTime());
  }

  // Until the server tells its time, what the device's clock said when the game first started since the
  // device did, and what has passed since: for what must not follow a clock that is set meanwhile. Never
  // before an earlier run's.
  static engine::DateTime BestGuess();
  // How far a guess was behind the server's time: one of this run, or of those before in which that wasn't
  // known either. Zero where that can't be said, and until the time is known.
  static engine::TimeSpan ErrorOfGuess(engine::DateTime guess);
  // Whether the device was switched off since, and nobody has told the time: its clock may have been set.
  static bool MayBeByAnotherClock(engine::DateTime guess) {
    return Instance() && !isServerTimeFetched() && guess < Instance()->sameErrorSince_;
  }
  // Whether the device was switched off before this run, and somebody may tell any moment whether its clock
  // is right. What time alone gives waits until then.
  static bool MayBeToldSoon();
  // The device was switched off, and nobody had told the time before. Its clock may have been set meanwhile,
  // so nobody knows how long that was.
  struct Blank {
    engine::DateTime since, last;  // The guesses before it. No date where there is no such blank.
    engine::DateTime first;        // The first guess after it.
    engine::TimeSpan atLeast;      // The device was on for so long again.
  };
  static Blank BlankBefore() { return Instance() ? Instance()->blank_ : Blank(); }
  // The day on which something was done that is dated by a guess, both as local midnights. Where the guesses
  // of that day were made on two, it is the likelier.
  static engine::DateTime RightDay(engine::DateTime guessed);

 protected:
  void OnCreate() override;
  void OnPause(bool isPaused) override;
  void OnQuit() override { Remember(); }

 private:
  engine::DateTime GuessFromStart() const;
  void Remember();
  engine::TimeSpan Gap() const;
  engine::Routine KeepRight();
  void FetchServerTime() { fetch_ = StartRoutine(Ask()); }
  engine::Routine Ask();
  void OnTimeFetched(std::int64_t secondsSinceEpoch);

  engine::RoutineHandle fetch_;
  std::optional<std::int64_t> serverTime;
  // When that was, by the game's own clock.
  double lastUpdatedServerTime = 0;
  // When the game started, by the device's clock then and by the game's own.
  engine::DateTime start_;
  bool isFirstOfBoot_ = false;
  double realStart_ = 0;
  double realPause_ = -1;
  engine::TimeSpan errorOfStart_;
  // The first guess that the present one goes on from, maybe in an earlier run.
  engine::DateTime guessedSince_;
  // The first that was surely as wrong as the present one: since then the device wasn't switched off.
  engine::DateTime sameErrorSince_;
  Blank blank_;
  // When the time was last told.
  engine::TimeSpan gap_;
};

}  // namespace game
