#include "foundation/services/ServerTime.h"

#include <algorithm>
#include <cstdlib>

#include "engine/machine/BootClock.h"
#include "engine/machine/Device.h"
#include "engine/machine/Preferences.h"
#include "engine/machine/PreferencesBatch.h"
#include "engine/machine/Random.h"
#include "engine/machine/Web.h"
#include "engine/objects/World.h"
#include "foundation/collections/ActionExtensions.h"
#include "online/Hosts.h"

namespace game {
namespace {

constexpr double kInterval = 5;
constexpr double kShortestSleep = 60;
// Whoever hasn't told the time so long after the start may never do so.
constexpr double kPatience = 7;
constexpr const char* kHosts[] = {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"};

// The last guess, and what the device's clock said then.
constexpr const char* kGuessKey = "LastGuessOfTime";
constexpr const char* kClockKey = "LastClockReading";
// Which start of the device that was, and when, by the same guess.
constexpr const char* kBootKey = "LastBoot";
constexpr const char* kBootTimeKey = "GuessedTimeOfLastBoot";
constexpr const char* kSinceKey = "GuessedTimeSince";
constexpr const char* kSameErrorSinceKey = "SameErrorOfTimeSince";

bool IsOnline() {
  return engine::Device::Instance().isOnline();
}

engine::DateTime Recall(const char* key) {
  return engine::DateTime(std::atoll(engine::Preferences::GetText(key).c_str()), engine::Zone::Utc);
}

void Keep(const char* key, engine::DateTime time) {
  engine::Preferences::SetText(key, std::to_string(time.Ticks()));
}

// What the last guess has become by now, whatever the clock was set to since. Nobody knows once the device
// was switched off.
std::optional<engine::DateTime> LastGuessGoneOn() {
  const engine::BootClock now = engine::BootClock::Read();
  const bool isSameBoot = !now.boot.empty() && now.boot == engine::Preferences::GetText(kBootKey);
  return isSameBoot ? std::optional(Recall(kBootTimeKey) + now.passed) : std::nullopt;
}

// The clock may have been set since the last run, or be as wrong as it was then. It is the earlier of the two
// that is no step back.
engine::DateTime FirstGuess(engine::DateTime clock, engine::DateTime continued) {
  const engine::DateTime last = Recall(kGuessKey);
  const auto [earlier, later] = std::minmax({clock, continued});
  // Else later than what was dated by the last guess.
  return earlier >= last ? earlier : std::max(later, last + engine::TimeSpan(1));
}

// An answer that was on its way while the machine slept tells the time of the evening.
class Question {
 public:
  bool IsFresh() const {
    const double age =
        std::max(engine::Time::Real() - sent_, (engine::DateTime::UtcNow() - clock_).TotalSeconds());
    return age < kShortestSleep;
  }

 private:
  double sent_ = engine::Time::Real();
  engine::DateTime clock_ = engine::DateTime::UtcNow();
};

std::optional<std::int64_t> ReadDate(const std::string& text) {
  auto date = engine::DateTime::ParseExact(text, "MM/dd/yyyy HH:mm:ss", engine::Zone::Local);
  if (!date) date = engine::DateTime::Parse(text, engine::Zone::Local);
  return date ? std::optional(date->UnixSeconds()) : std::nullopt;
}

}  // namespace

void ServerTime::CreateInternetChecker() {
  engine::KeepAcrossScenes(engine::NewObject<ServerTime>("ServerTime").Object());
}

std::function<void(engine::DateTime)> ServerTime::AwaitAnswer() {
  return [question = Question()](engine::DateTime now) {
    if (Instance() && !isServerTimeFetched() && question.IsFresh())
      Instance()->OnTimeFetched(now.UnixSeconds());
  };
}

std::int64_t ServerTime::GetCurrentServerTime() {
  if (!isServerTimeFetched()) return 0;
  return *Instance()->serverTime +
         static_cast<std::int64_t>(engine::Time::Real() - Instance()->lastUpdatedServerTime);
}

engine::DateTime ServerTime::BestGuess() {
  if (!Instance()) return engine::DateTime::UtcNow();
  const ServerTime& time = *Instance();
  if (!time.serverTime) return time.GuessFromStart();
  return engine::DateTime::FromUnixSeconds(*time.serverTime) +
         engine::TimeSpan::FromSeconds(engine::Time::Real() - time.lastUpdatedServerTime);
}

bool ServerTime::MayBeToldSoon() {
  const ServerTime* time = Instance();
  return time && !time->serverTime && time->isFirstOfBoot_ && IsOnline() &&
         engine::Time::Real() - time->realStart_ < kPatience;
}

engine::TimeSpan ServerTime::ErrorOfGuess(engine::DateTime guess) {
  if (!isServerTimeFetched() || guess < Instance()->guessedSince_) return {};
  const engine::TimeSpan error = Instance()->errorOfStart_;
  // Before that the clock may still have been right, unless the guess lies ahead even now.
  const bool wasAheadBefore = error < engine::TimeSpan() && guess < Instance()->sameErrorSince_;
  return wasAheadBefore && guess <= BestGuess() ? engine::TimeSpan() : error;
}

engine::DateTime ServerTime::RightDay(engine::DateTime guessed) {
  if (!isServerTimeFetched()) return guessed;
  const engine::DateTime first = std::max(guessed, Instance()->guessedSince_),
                         last =
                             std::min(guessed + engine::TimeSpan::FromDays(1), Instance()->GuessFromStart());
  const engine::DateTime middle = first + engine::TimeSpan((last - first).Ticks() / 2);
  const engine::DateTime right = first < last ? middle + ErrorOfGuess(middle) : guessed;
  return std::min(right, BestGuess()).ToLocal().Midnight();
}

void ServerTime::OnCreate() {
  SetInstance(this);  // Before the first guess is kept.
  const engine::DateTime clock = engine::DateTime::UtcNow(),
                         continued = clock + (Recall(kGuessKey) - Recall(kClockKey)),
                         since = Recall(kSinceKey);
  const auto goneOn = LastGuessGoneOn();
  start_ = goneOn.value_or(FirstGuess(clock, continued));
  guessedSince_ = since && (goneOn || start_ == continued) ? since : start_;
  sameErrorSince_ = goneOn ? Recall(kSameErrorSinceKey) : start_;
  isFirstOfBoot_ = !goneOn;
  if (isFirstOfBoot_) {
    const engine::DateTime last = Recall(kGuessKey);
    blank_ = {Recall(kSameErrorSinceKey), last, start_,
              std::min(engine::BootClock::Read().passed, start_ - last)};
  }
  realStart_ = engine::Time::Real();
  // What is saved now may be dated now. After a kill it would lie ahead of the guess.
  engine::Preferences::Saving.Add(this, &ServerTime::Remember);
  StartRoutine(KeepRight());
}

void ServerTime::OnPause(bool isPaused) {
  if (!isPaused) return;
  Remember();
  realPause_ = engine::Time::Real();
}

void ServerTime::Remember() {
  // Without a frame since the pause, the game's own clock doesn't know how long that was.
  if (engine::Time::Real() == realPause_) return;
  Keep(kGuessKey, BestGuess());
  Keep(kClockKey, engine::DateTime::UtcNow());
  const engine::BootClock boot = engine::BootClock::Read();
  engine::Preferences::SetText(kBootKey, boot.boot);
  Keep(kBootTimeKey, BestGuess() - boot.passed);
  Keep(kSinceKey, serverTime ? engine::DateTime() : guessedSince_);
  Keep(kSameErrorSinceKey, serverTime ? engine::DateTime() : sameErrorSince_);
}

engine::DateTime ServerTime::GuessFromStart() const {
  return start_ + engine::TimeSpan::FromSeconds(engine::Time::Real() - realStart_);
}

// How far the device's clock has moved on without the game's own.
engine::TimeSpan ServerTime::Gap() const {
  return engine::DateTime::UtcNow() - GuessFromStart();
}

// The game's own clock may stand still while the machine sleeps.
engine::Routine ServerTime::KeepRight() {
  while (true) {
    gap_ = std::min(gap_, Gap());
    const bool hasSlept = (Gap() - gap_).TotalSeconds() > kShortestSleep;
    if ((!serverTime || hasSlept) && IsOnline() && !isFetchingServerTime()) FetchServerTime();
    Remember();
    // Lives may wait for the answer, so a new network is asked at once.
    const double next = engine::Time::Real() + kInterval;
    co_await engine::Until([next, wasOnline = IsOnline()] {
      return engine::Time::Real() >= next || (!wasOnline && IsOnline());
    });
  }
}

engine::Routine ServerTime::Ask() {
  // An answer that was kept somewhere on the way would tell an old time.
  const std::string query = "?nocache=" + std::to_string(engine::Random().Int(INT32_MIN, INT32_MAX));
  for (const char* host : kHosts) {
    const Question question;
    engine::WebAnswer answer =
        co_await engine::Web::Send({.url = online::HostOf(host) + query, .silenceLimit = 10});
    const auto date = ReadDate(answer.headers.Get("Date"));
    if (date && question.IsFresh()) co_return OnTimeFetched(*date);
  }
}

void ServerTime::OnTimeFetched(std::int64_t secondsSinceEpoch) {
  const bool isFirst = !serverTime;
  serverTime = secondsSinceEpoch;
  lastUpdatedServerTime = engine::Time::Real();
  gap_ = Gap();
  if (!isFirst) return;
  errorOfStart_ = GetCurrentServerDateTime() - GuessFromStart();
  {
    // What was guessed gets corrected now. Whoever finds that done must not do it again after a kill.
    const engine::PreferencesBatch together;
    Remember();
    Dispatch(ServerTimeFetchedEvent);
    blank_ = {};
  }
  engine::Preferences::SaveSoon();
}

}  // namespace game
