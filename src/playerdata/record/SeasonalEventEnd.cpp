#include "playerdata/record/SeasonalEventEnd.h"

#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

std::string PaidMark(const VuvavedPlayerData& record) {
  return record.activeSeasonalEventId + ":paid";
}

}  // namespace

void EndSeasonalEvent(VuvavedPlayerData& record) {
  record.activeSeasonalEventId.clear();
  record.activeSeasonalEventCohort = 0;
  record.activeSeasonalEventProgress = record.activeSeasonalEventSeenProgress = 0;
  record.activeSeasonalEventPlayerHasSeen = record.activeSeasonalEventPaidToWin = false;
}

void EndPaidSeasonalEvent(VuvavedPlayerData& record) {
  AddOnce(record.seasonalEventsPlayed, PaidMark(record));
  EndSeasonalEvent(record);
}

bool WasSeasonalEventPaid(const VuvavedPlayerData& record) {
  return Contains(record.seasonalEventsPlayed, PaidMark(record));
}

}  // namespace game
