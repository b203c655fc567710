#include "playerdata/record/SeasonalEventEnd.h"

#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

std::string PaidMark(const VuvavedPlayerData& record) {
  return record.activeSeasonalEventId + ":paid";
}

// Who has bought the goal on one device gets its reward, though another has reached it and was paid.
std::string EndingMark(const VuvavedPlayerData& record) {
  return record.activeSeasonalEventPaidToWin ? record.activeSeasonalEventId + ":bought" : PaidMark(record);
}

}  // namespace

void EndSeasonalEvent(VuvavedPlayerData& record) {
  record.activeSeasonalEventId.clear();
  record.activeSeasonalEventCohort = 0;
  record.activeSeasonalEventProgress = record.activeSeasonalEventSeenProgress = 0;
  record.activeSeasonalEventPlayerHasSeen = record.activeSeasonalEventPaidToWin = false;
}

std::string EndPaidSeasonalEvent(VuvavedPlayerData& record) {
  const std::string mark = PaidMark(record);
  const bool isBought = record.activeSeasonalEventPaidToWin;
  AddOnce(record.seasonalEventsPlayed, mark);
  AddOnce(record.seasonalEventsPlayed, EndingMark(record));
  EndSeasonalEvent(record);
  return isBought ? "" : mark;
}

bool WasSeasonalEventPaid(const VuvavedPlayerData& record) {
  return Contains(record.seasonalEventsPlayed, EndingMark(record));
}

}  // namespace game
