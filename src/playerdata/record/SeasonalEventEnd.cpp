#include "playerdata/record/SeasonalEventEnd.h"

#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/OwnedGoods.h"
#include "playerdata/record/PaidPrize.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

std::string BoughtMark(const VuvavedPlayerData& record) {
  return record.activeSeasonalEventId + ":bought";
}

std::string ReachedMark(const VuvavedPlayerData& record) {
  return record.activeSeasonalEventId + ":reached";
}

// Who has bought the goal on one device gets its reward, though another has reached it and was paid.
std::string EndingMark(const VuvavedPlayerData& record) {
  return record.activeSeasonalEventPaidToWin ? BoughtMark(record) : PaidMark(record.activeSeasonalEventId);
}

}  // namespace

void EndSeasonalEvent(VuvavedPlayerData& record) {
  record.activeSeasonalEventId.clear();
  record.activeSeasonalEventCohort = 0;
  record.activeSeasonalEventProgress = record.activeSeasonalEventSeenProgress = 0;
  record.activeSeasonalEventPlayerHasSeen = record.activeSeasonalEventPaidToWin = false;
}

void MarkSeasonalEventReached(VuvavedPlayerData& record) {
  AddOnce(record.seasonalEventsPlayed, ReachedMark(record));
}

bool WasSeasonalEventReached(const VuvavedPlayerData& record) {
  return Contains(record.seasonalEventsPlayed, ReachedMark(record));
}

std::string EndPaidSeasonalEvent(VuvavedPlayerData& record) {
  const std::string mark = EndingMark(record);
  MarkPaid(record, record.activeSeasonalEventId);
  AddOnce(record.seasonalEventsPlayed, mark);
  EndSeasonalEvent(record);
  return mark;
}

std::string SeasonalPriceId(const VuvavedPlayerData& record) {
  return PriceIdOf(record.activeSeasonalEventId);
}

bool WasSeasonalEventPaid(const VuvavedPlayerData& record) {
  return Contains(record.seasonalEventsPlayed, EndingMark(record));
}

}  // namespace game
