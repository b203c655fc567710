/*
 * Holds the dates of a record to the present: what lies later than now is cut back to now, and
 * earlier dates stay as they are. PutDatesRight reads the time once and passes the listed dates
 * through PutRight, which brings the limit into the date's own type before it compares. Terms with
 * a start and an end go through PutTermRight, so that they keep their length.
 */
#include "playerdata/repair/RecordClock.h"

#include "content/records/SpecialSaleData.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

using engine::DateTime;
using engine::DateTimeOffset;

// As the record has such a date.
template <class Date>
Date Noted(DateTime time) {
  if constexpr (std::is_same_v<Date, std::int64_t>)
    return time.Ticks();
  else if constexpr (std::is_same_v<Date, DateTimeOffset>)
    return time.ToLocal();
  else
    return time;
}

template <class Date>
bool PutRight(Date& date, DateTime latest) {
  if (date <= Noted<Date>(latest)) return false;
  date = Noted<Date>(latest);
  return true;
}

// It ends so long after its start, and no later. By a device's clock that is behind some of it would be lost.
template <class Date>
bool PutTermRight(Date& start, Date& end, DateTime now) {
  if (!ServerTime::isServerTimeFetched()) return false;
  // Taken before the start moves: with now at 12:00, a term from 15:00 to 17:00 becomes 12:00 to
  // 14:00.
  const engine::TimeSpan length = end - start;
  if (!PutRight(start, now)) return false;
  end = start + length;
  return true;
}

}  // namespace

bool PutDatesRight(VuvavedPlayerData& record) {
  const DateTime now = ServerTime::Now();
  // The fold uses | and not ||, which would stop at the first date that was changed and leave the
  // rest uncorrected.
  const auto putRight = [&](auto&... dates) { return (PutRight(dates, now) | ...); };
  bool isChanged =
      putRight(record.timeOfInstall, record.wumpleBerriesLastCollectedTime, record.wumpleLastRequestTime,
               record.lastQuestRefreshTime, record.lastQuestChangeTime, record.heartReplenishStartTime,
               record.dailyGiftLastTimeAwarded, record.activeMinimapLastLevelOutcomeDate,
               record.rvLastViewTime, record.rvLastViewTimeCollection, record.rvLastViewTimeDoubleBerries,
               record.rvLastViewInGameBooster, record.interstitialLastViewTime,
               record.activeSeasonalEventPlayerStartTime, record.unlimitedHeartsEventTimeStamp) |
      PutTermRight(record.interstitialGracePeriodStartDate, record.interstitialGracePeriodEndDate, now) |
      PutTermRight(record.unlimitedHeartsStartTime, record.unlimitedHeartsEndTime, now);
  for (const auto& offer : record.activeSpecialSales) isChanged |= putRight(offer->startedTime);

  // The box game and the villagers' coins count in days.
  const DateTime today = now.ToLocal().Midnight();
  // The limit here is the start of the local day, so a value of 09:00 today is cut to 00:00 as
  // well.
  isChanged |= PutRight(record.lastTimeChooseOneEventPlayer, today);
  for (auto& place : record.playerLocations) isChanged |= PutRight(place.lastTimeRequested, today);
  return isChanged;
}

}  // namespace game
