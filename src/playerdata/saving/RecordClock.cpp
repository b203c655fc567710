/*
 * Keeps the dates of a record from lying ahead of the best guess at the server's time. After a
 * merge, a date that is ahead gives way to the earlier one of the two sides. In a single record it
 * is pulled back to the latest moment it may have, and the caller learns whether anything was
 * changed. For that second way the various date types are all compared and set as UTC ticks.
 */
#include "playerdata/saving/RecordClock.h"

#include <algorithm>

#include "content/records/SpecialSaleData.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"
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
// Goes through UTC, so that dates kept in different zones compare by the moment they mean.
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

// A braced list needs members of one type, hence two loops. A new date goes into the one whose
// members have its type.
void ForEachDate(auto visit) {
  for (auto date : {&P::timeOfInstall, &P::wumpleBerriesLastCollectedTime, &P::wumpleLastRequestTime,
                    &P::lastQuestRefreshTime, &P::lastQuestChangeTime, &P::activeMinimapLastLevelOutcomeDate,
                    &P::rvLastViewTime, &P::rvLastViewTimeCollection, &P::interstitialLastViewTime})
    visit(date);
  for (auto date : {&P::rvLastViewTimeDoubleBerries, &P::rvLastViewInGameBooster}) visit(date);
}

// With the start and the end of each time that was granted.
void ForEachTerm(P& record, auto visit) {
  visit(record.interstitialGracePeriodStartDate, record.interstitialGracePeriodEndDate);
  visit(record.unlimitedHeartsStartTime, record.unlimitedHeartsEndTime);
}

// A new place's sale is stored by its end alone. Nothing while its length isn't known.
std::optional<TimeSpan> LengthOfLocationSale() {
  // With no constants, or no hours above 0, PutDatesRight leaves the sale's end as it is.
  if (!GameConstants::ConstantsLoaded()) return {};
  const int hours = GameConstants::TryGetInt(GameConstantsKeys::LocationSaleIamHourLength).value_or(0);
  return hours > 0 ? std::optional(TimeSpan::FromHours(hours)) : std::nullopt;
}

// They end so long after their start, and no later.
bool PutTermsRight(P& record) {
  bool isChanged = false;
  // Both ends move by the same span, so the length that was granted stays. If it is 12:00 and a
  // term runs from 14:00 to 15:00, it is 2 hours ahead and becomes 12:00 to 13:00. A term that has
  // begun is left alone, however late it ends.
  ForEachTerm(record, [&](auto& start, auto& end) {
    const TimeSpan ahead(TicksOf(start) - ServerTime::BestGuess().Ticks());
    if (ahead <= TimeSpan()) return;
    start = start - ahead;
    end = end - ahead;
    isChanged = true;
  });
  return isChanged;
}

}  // namespace

void TakeNoDatesAhead(P& merged, const P& one, const P& other) {
  // A merge that takes the later date would let a clock that runs fast win. If it is 10:00 and the
  // sides have 9:00 and 13:00, a merged 13:00 becomes 9:00.
  const auto takeNoneAhead = [&, now = ServerTime::BestGuess()](auto date) {
    if (merged.*date > std::remove_cvref_t<decltype(merged.*date)>(now))
      merged.*date = std::min(one.*date, other.*date);
  };
  ForEachDate(takeNoneAhead);
  takeNoneAhead(&P::heartReplenishStartTime);
  // Not the other side's: a gift was taken, and today's at the latest.
  merged.dailyGiftLastTimeAwarded =
      std::min(merged.dailyGiftLastTimeAwarded, DateTimeOffset(ServerTime::BestGuess().ToLocal()));
}

bool PutDatesRight(P& record) {
  bool isChanged = PutTermsRight(record);
  const auto putRight = [&](auto& date, Ticks latest) {
    // A date exactly at the limit counts as right, so a second run at the same moment changes
    // nothing.
    if (TicksOf(date) <= latest) return;
    Set(date, latest);
    isChanged = true;
  };
  const Ticks now = ServerTime::BestGuess().Ticks();
  ForEachDate([&](auto date) { putRight(record.*date, now); });
  putRight(record.heartReplenishStartTime, now);
  putRight(record.dailyGiftLastTimeAwarded, now);
  for (const auto& offer : record.activeSpecialSales) putRight(offer->startedTime, now);
  // The end may lie ahead, but by no more than a whole sale. With 24 hours, an end that is 30
  // hours away is brought to 24.
  if (const auto length = LengthOfLocationSale())
    putRight(record.NewLocationSaleEndTime, now + length->Ticks());

  // The box game and the villagers' coins count in days.
  const Ticks today = ServerTime::BestGuess().ToLocal().Midnight().Ticks();
  putRight(record.lastTimeChooseOneEventPlayer, today);
  for (PlayerRequestLocationData& place : record.playerLocations) putRight(place.lastTimeRequested, today);
  return isChanged;
}

}  // namespace game
