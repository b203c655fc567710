/*
 * Keeps two fields of the player's record: the local midnight of the last start, in ticks, and a
 * count that goes back to zero once that midnight is a day old.
 */
#include "events/chooseone/DailyStarts.h"

#include "foundation/services/ServerTime.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

using engine::DateTime;
using engine::TimeSpan;

void DailyStarts::ApplyDailyReset() {
  if (TimeLeft() > TimeSpan()) return;
  record_.lastTimeChooseOneEventPlayer = -1;
  record_.retryTimesChooseOneEvent = 0;
}

void DailyStarts::CountStart() {
  // The reset comes first, so that a start on a new day counts as 1 and is not added to
  // yesterday's.
  ApplyDailyReset();
  record_.lastTimeChooseOneEventPlayer = ServerTime::Now().ToLocal().Midnight().Ticks();
  ++record_.retryTimesChooseOneEvent;
}

int DailyStarts::Count() const {
  return record_.retryTimesChooseOneEvent;
}

TimeSpan DailyStarts::TimeLeft() const {
  if (record_.lastTimeChooseOneEventPlayer <= 0) return {};
  const DateTime day(record_.lastTimeChooseOneEventPlayer, engine::Zone::Local);
  return day + TimeSpan(TimeSpan::kDay) - ServerTime::Now();
}

}  // namespace game
