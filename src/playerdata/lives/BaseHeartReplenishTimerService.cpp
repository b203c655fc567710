/*
 * Works out returning lives from a start time in the player's record and the server's clock, so
 * time spent away from the game counts too. OnUpdate adds the lives that are due and moves the
 * start on by the periods used. RemoveHeart restarts the clock only when a regular life is taken
 * from a full total. Changes to the count raise HeartCountChanged; of the methods here only
 * OnUpdate saves, the others leave that to their callers.
 */
#include "playerdata/lives/BaseHeartReplenishTimerService.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/base/Log.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/record/Books.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using engine::DateTime;
using engine::DateTimeOffset;
using engine::TimeSpan;

constexpr const char* kReporter = "BaseHeartReplenishTimerService";
constexpr const char* kCannotRead =
    "BaseHeartReplenishTimerService.heartsRemaining could not find PlayerData.";
constexpr const char* kCannotWrite = "Cannot set heartsRemaining without access to PlayerData!";

DateTimeOffset Now() {
  return ServerTime::Now();
}

IHeart* LivesOrError(const char* error) {
  IHeart* lives = VuvavedSaveService::Record();
  if (lives) return lives;
  engine::Log::Error("Please inject a SaveService into the BaseHeartReplenishTimerService!");
  LogIt::Error(kReporter, error);
  return nullptr;
}

int Total(const IHeart& lives) {
  return lives.hearts + lives.extraHearts;
}

}  // namespace

int BaseHeartReplenishTimerService::HeartsRemaining() const {
  const IHeart* lives = LivesOrError(kCannotRead);
  return lives ? Total(*lives) : -1;
}

int BaseHeartReplenishTimerService::ExtraHearts() const {
  const IHeart* lives = LivesOrError(kCannotRead);
  return lives ? lives->extraHearts : 0;
}

int BaseHeartReplenishTimerService::MaxHearts() const {
  return GameConstants::GetInt(GameConstantsKeys::MaxHeartLimit);
}

TimeSpan BaseHeartReplenishTimerService::TotalHeartRegenTime() const {
  return TimeSpan::FromMinutes(GameConstants::GetInt(GameConstantsKeys::HeartRegenTime));
}

std::optional<TimeSpan> BaseHeartReplenishTimerService::UnlimitedHeartsTimeLeft() const {
  const IHeart* lives = LivesOrError(kCannotRead);
  if (!lives) return {};
  const TimeSpan left = UnlimitedLeft(*lives);
  return left > TimeSpan() ? std::optional(left) : std::nullopt;
}

std::optional<TimeSpan> BaseHeartReplenishTimerService::TimeUntilNextHeart() const {
  const IHeart* lives = VuvavedSaveService::Record();
  if (!lives || Total(*lives) >= MaxHearts()) return {};
  // With a period of 30 minutes that began 12 minutes ago, 18 are left. The result is zero or
  // negative once a life is due, which is what OnUpdate waits for.
  return TotalHeartRegenTime() - (Now() - lives->heartReplenishStartTime);
}

bool BaseHeartReplenishTimerService::RemoveHeart() {
  IHeart* lives = LivesOrError("RemoveHeart has null heartData");
  if (!lives) return false;
  // Counts as success, but takes nothing and raises no event.
  if (IsUnlimitedHeartsActive()) return true;
  LogIt::Log("Removing a heart.");
  // Extra lives go first and leave the clock alone. With a limit of 5, and 5 lives plus 2 extra,
  // two removals bring 7 down to 5, and the third starts the clock.
  if (lives->extraHearts >= 1) {
    --lives->extraHearts;
  } else if (Total(*lives) < 1) {
    LogIt::Error(kReporter, "RemoveHeart was called when the player had no hearts.");
    return false;
  } else {
    // Below the limit the clock is already running; setting it again would lose the time already
    // waited.
    if (Total(*lives) == MaxHearts()) {
      LogIt::Log("Was at max hearts so now starting timer.");
      lives->heartReplenishStartTime = Now();
    }
    --lives->hearts;
  }
  HeartCountChanged(Total(*lives));
  return true;
}

bool BaseHeartReplenishTimerService::AddHeart() {
  LogIt::Log("Adding a heart.");
  IHeart* lives = LivesOrError(kCannotWrite);
  if (!lives || Total(*lives) >= MaxHearts()) return false;
  ++lives->hearts;
  HeartCountChanged(Total(*lives));
  return true;
}

void BaseHeartReplenishTimerService::FillHearts() {
  // Without a record HeartsRemaining is -1, so the loop is entered, and the first AddHeart fails
  // and ends it. Otherwise each life added raises its own event.
  for (int missing = MaxHearts() - HeartsRemaining(); missing > 0; --missing)
    if (!AddHeart()) return LogIt::Error(kReporter, "FillHearts experienced an error.");
}

bool BaseHeartReplenishTimerService::AddExtraHeart(int count) {
  IHeart* lives = LivesOrError(kCannotWrite);
  if (!lives) return false;
  const int before = Total(*lives);
  AddLives(*lives, count);
  // Books what the total really gained, which need not be the count asked for.
  VuvavedSaveService::Record()->Book(kGivenLives, Total(*lives) - before);
  HeartCountChanged(Total(*lives));
  return true;
}

void BaseHeartReplenishTimerService::GrantUnlimitedHeartsBooster(TimeSpan duration) {
  // SetUnlimitedHeartsEvent relies on this: for an event that is over, it passes zero or less.
  if (duration <= TimeSpan()) return;
  IHeart* lives = LivesOrError(kCannotWrite);
  if (!lives) return;
  FillHearts();
  GrantUnlimited(*lives, duration);
  VuvavedSaveService::Record()->Book(kGivenMinutes, static_cast<int>(duration.TotalMinutes()));
}

void BaseHeartReplenishTimerService::SetUnlimitedHeartsEvent(DateTime eventStart, TimeSpan eventDuration) {
  const TimeSpan passed = Now() - eventStart;
  // A two-hour event that began 30 minutes ago grants 90 minutes. One that hasn't begun has a
  // negative time passed, which is raised to zero, so its whole length is granted.
  GrantUnlimitedHeartsBooster(eventDuration - std::max(passed, TimeSpan()));
}

void BaseHeartReplenishTimerService::OnUpdate() {
  const std::optional<TimeSpan> wait = TimeUntilNextHeart();
  if (!wait || *wait > TimeSpan()) return;
  const std::int64_t period = TotalHeartRegenTime().Ticks();
  // Guards the division below against a period of zero.
  if (period <= 0) return;

  VuvavedSaveService& saves = *VuvavedSaveService::Instance();
  IHeart& lives = saves.playerData;
  const DateTimeOffset start = lives.heartReplenishStartTime;
  const DateTimeOffset now = Now();
  LogIt::Log("The timer of the lives started at " + start.Format(engine::kIsoPattern));
  // With a period of 30 minutes, a start 100 minutes ago and a limit of 5, 3 lives are due. If the
  // total is still below the limit, the start moves on by 90 minutes, and 10 already count towards
  // the next life. The cap keeps the loop short after a long absence.
  const std::int64_t due = std::min<std::int64_t>((now - start).Ticks() / period, MaxHearts());
  for (std::int64_t i = 0; i < due; ++i) AddHeart();
  // What has passed of the next life's time is kept.
  lives.heartReplenishStartTime = Total(lives) < MaxHearts() ? start + TimeSpan(due * period) : now;
  saves.Save(false);
}

}  // namespace game
