#include "playerdata/saving/RecordClock.h"

#include <algorithm>
#include <map>

#include "content/records/SpecialSaleData.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Time.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/record/GuessedTime.h"
#include "playerdata/record/Harvests.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

using engine::DateTime;
using engine::DateTimeOffset;
using engine::TimeSpan;
using P = VuvavedPlayerData;
using Ticks = std::int64_t;

Ticks TicksOf(Ticks date) {
  return date;
}
Ticks TicksOf(const auto& date) {
  return date.ToUtc().Ticks();
}

void Set(Ticks& date, Ticks ticks) {
  date = ticks;
}
void Set(DateTime& date, Ticks ticks) {
  date = DateTime(ticks, engine::Zone::Utc);
}
void Set(DateTimeOffset& date, Ticks ticks) {
  date = DateTime(ticks, engine::Zone::Utc).ToLocal();
}

struct Change {
  Ticks before, after;
};
struct Clock {
  DateTime last = DateTime::UtcNow();
  std::map<const void*, Change> changes;  // By the date's place in the record.
};
engine::PerRun<Clock> deviceClock;

// One look at the clock. Whoever sets it back and then forward again finds everything as it was, and gains
// nothing.
class Look {
 public:
  Look() {
    const TimeSpan passed = now_ - std::exchange(deviceClock->last, now_);
    isSetForward_ = (passed.TotalSeconds() - engine::Time::RealDelta()) > kJump;
  }

  void PutRight(auto& date, Ticks latest) {
    const Ticks stored = TicksOf(date);
    const auto known = deviceClock->changes.find(&date);
    const bool isAsPutRight = known != deviceClock->changes.end() && known->second.after == stored;
    const Ticks before = isSetForward_ && isAsPutRight ? known->second.before : stored;
    const Ticks after = std::min(before, latest);
    if (after == stored) return;
    deviceClock->changes[&date] = {before, after};
    Set(date, after);
    isChanged = true;
  }
  void PutRight(auto& date) { PutRight(date, now_.Ticks()); }

  bool isChanged = false;

 private:
  static constexpr double kJump = 60;

  const DateTime now_ = DateTime::UtcNow();
  bool isSetForward_ = false;
};

using Dates = std::initializer_list<DateTimeOffset P::*>;

void ForEachDeviceDate(auto visit) {
  for (auto date : Dates{&P::heartReplenishStartTime, &P::wumpleLastRequestTime, &P::lastQuestRefreshTime,
                         &P::lastQuestChangeTime, &P::activeMinimapLastLevelOutcomeDate})
    visit(date);
}

// Those that go by ServerTime::BestGuess().
void ForEachGuessedDate(auto visit) {
  for (auto date : Dates{&P::timeOfInstall, &P::wumpleBerriesLastCollectedTime, &P::rvLastViewTime,
                         &P::rvLastViewTimeCollection, &P::interstitialLastViewTime})
    visit(date);
  for (auto date : {&P::rvLastViewTimeDoubleBerries, &P::rvLastViewInGameBooster}) visit(date);
}

void ForEachLives(P& record, auto visit) {
  visit(record);
  for (auto* points : {&record.copy.points, &record.copy.starts})
    for (SyncPoint& point : *points) visit(point.lives);
}

// With the start and the end of each time that was granted.
void ForEachTerm(P& record, auto visit) {
  ForEachLives(record, [&](IHeart& lives) {
    visit(lives.unlimitedHeartsStartTime, lives.unlimitedHeartsEndTime);
    for (UnlimitedTime& other : lives.unlimitedHeartsByOtherClocks) visit(other.start, other.end);
  });
  visit(record.interstitialGracePeriodStartDate, record.interstitialGracePeriodEndDate);
}

// A new place's sale is stored by its end alone. Nothing while its length isn't known.
std::optional<TimeSpan> LengthOfLocationSale() {
  if (!GameConstants::ConstantsLoaded()) return {};
  const int hours = GameConstants::TryGetInt(GameConstantsKeys::LocationSaleIamHourLength).value_or(0);
  return hours > 0 ? std::optional(TimeSpan::FromHours(hours)) : std::nullopt;
}
engine::PerRun<bool> isLocationSaleCorrect;

void Move(auto& start, auto& end, TimeSpan by) {
  start = start + by;
  end = end + by;
}

void DateByGuess(auto& start, auto& end, TimeSpan behind) {
  if (!start) return;
  Move(start, end, -behind);
  const std::remove_cvref_t<decltype(start)> now(ServerTime::BestGuess());
  if (start >= now) return;
  start = now;
  end = std::max(end, now);
}

// They end so long after their start, and no later.
bool PutTermsRight(P& record) {
  bool isChanged = false;
  ForEachTerm(record, [&](auto& start, auto& end) {
    const TimeSpan ahead(TicksOf(start) - ServerTime::BestGuess().Ticks());
    if (ahead <= TimeSpan()) return;
    Move(start, end, -ahead);
    isChanged = true;
  });
  return isChanged;
}

}  // namespace

void TakeNoDatesAhead(P& merged, const P& one, const P& other) {
  const auto takeNoneAfter = [&](DateTime now) {
    return [&, now](auto date) {
      if (merged.*date > std::remove_cvref_t<decltype(merged.*date)>(now))
        merged.*date = std::min(one.*date, other.*date);
    };
  };
  ForEachDeviceDate(takeNoneAfter(DateTime::UtcNow()));
  ForEachGuessedDate(takeNoneAfter(ServerTime::BestGuess()));
  // Not the other side's: a gift was taken, and today's at the latest.
  merged.dailyGiftLastTimeAwarded =
      std::min(merged.dailyGiftLastTimeAwarded, DateTimeOffset(ServerTime::BestGuess().ToLocal()));
}

void MoveTerms(P& record, TimeSpan by) {
  ForEachTerm(record, [&](auto& start, auto& end) {
    if (start) Move(start, end, by);
  });
}

void DateTermsByGuess(P& cloud, TimeSpan behind) {
  ForEachTerm(cloud, [&](auto& start, auto& end) { DateByGuess(start, end, behind); });
}

void DateEarlierTermsByGuess(P& own, TimeSpan behind) {
  ForEachTerm(own, [&](auto& start, auto& end) {
    if (GuessedTime::ErrorOf(start.ToUtc()) == TimeSpan()) DateByGuess(start, end, behind);
  });
}

void CorrectGuessedDates(P& record) {
  ForEachTerm(record, [](auto& start, auto& end) {
    if (start) Move(start, end, GuessedTime::ErrorOf(start.ToUtc()));
  });
  ForEachLives(record, KeepLongestUnlimited);
  const auto correct = [](auto& date) {
    const Ticks ticks = TicksOf(date);
    if (const TimeSpan error = GuessedTime::ErrorOf(DateTime(ticks, engine::Zone::Utc)); error != TimeSpan())
      Set(date, ticks + error.Ticks());
  };
  ForEachGuessedDate([&](auto date) { correct(record.*date); });
  correct(record.dailyGiftLastTimeAwarded);
  for (const auto& offer : record.activeSpecialSales) correct(offer->startedTime);
  for (PlayerRequestLocationData& place : record.playerLocations)
    if (place.lastTimeRequested > 0)
      place.lastTimeRequested =
          GuessedTime::RightDay(DateTime(place.lastTimeRequested, engine::Zone::Local)).Ticks();
  RenameUnsentGrants(record, WithRightTime);
}

void CorrectLocationSale(P& record) {
  const auto length = LengthOfLocationSale();
  if (!length || !ServerTime::isServerTimeFetched() || std::exchange(*isLocationSaleCorrect, true)) return;
  const DateTime start(record.NewLocationSaleEndTime - length->Ticks(), engine::Zone::Utc);
  record.NewLocationSaleEndTime += GuessedTime::ErrorOf(start).Ticks();
}

bool PutDatesRight(P& record) {
  Look look;
  ForEachDeviceDate([&](auto date) { look.PutRight(record.*date); });
  const Ticks guess = ServerTime::BestGuess().Ticks();
  ForEachGuessedDate([&](auto date) { look.PutRight(record.*date, guess); });
  look.PutRight(record.dailyGiftLastTimeAwarded, guess);
  for (auto* points : {&record.copy.points, &record.copy.starts})
    for (SyncPoint& point : *points) look.PutRight(point.lives.heartReplenishStartTime);
  for (const auto& offer : record.activeSpecialSales) look.PutRight(offer->startedTime, guess);
  if (const auto length = LengthOfLocationSale())
    look.PutRight(record.NewLocationSaleEndTime, guess + length->Ticks());

  // The box game and the villagers' coins count in days.
  const Ticks today = ServerTime::BestGuess().ToLocal().Midnight().Ticks();
  look.PutRight(record.lastTimeChooseOneEventPlayer, today);
  for (PlayerRequestLocationData& place : record.playerLocations)
    look.PutRight(place.lastTimeRequested, today);
  return PutTermsRight(record) || look.isChanged;
}

}  // namespace game
