/*
 * Puts the fields of a seasonal event or an event map back to those of a player who has none,
 * without saving.
 */
#include "playerdata/record/EventEnds.h"

#include "foundation/services/ServerTime.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

void EndSeasonalEvent(VuvavedPlayerData& record) {
  record.activeSeasonalEventId.clear();
  record.activeSeasonalEventPlayerStartTime = ServerTime::Now();
  record.activeSeasonalEventCohort = 0;
  // Goes together with the id: progress that stayed would be counted by CountsOf under a goal
  // without a name.
  record.activeSeasonalEventProgress = record.activeSeasonalEventSeenProgress = 0;
  record.activeSeasonalEventPlayerHasSeen = record.activeSeasonalEventPaidToWin = false;
}

void EndEventMap(VuvavedPlayerData& record) {
  record.activeMinimapEventId.clear();
  record.activeMinimapEventProgress = 0;
  record.activeMinimapEventLastLevelOutcome.clear();
  record.activeMinimapLastLevelOutcomeDate = {};
  // Emptied, whereas the seasonal event's start time is set to the present.
  record.activeMinimapEventStartTime = {};
  record.activeMinimapEventFTUEPopupShown = record.activeMinimapEventTimeOutPopupShown = false;
  record.activeMinimapEventIntroAnimShown = record.activeMinimapEventRewardsGiven = false;
}

}  // namespace game
