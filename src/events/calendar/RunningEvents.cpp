#include "events/calendar/RunningEvents.h"

#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"

namespace game {

void JoinRunningEvents() {
  UnlimitedHeartsEventManager::Join();
  // A missed goal ends without the village's word, or the next one couldn't begin before this level.
  if (SeasonalEventManager::HasMissedGoal()) SeasonalEventManager::ResetSeasonalEventData();
  SeasonalEventManager::Init();
  StreakEventsManager::Join();
}

std::vector<std::string> RunningEvents() {
  const MinimapEventManager* maps = MinimapEventManager::Instance();
  const auto map = maps ? maps->FindCurrentAndLevelRequirementMetEvents() : nullptr;
  const auto lives = UnlimitedHeartsEventManager::GetCurrentEvent();
  return {map ? map->ID : "",
          lives ? lives->m_id : "",
          SeasonalEventManager::GetNextSeasonalEventInDays(0).ID,
          StreakEventsManager::GetNextStreakEventsData(0).m_id,
          ActiveAreaChallengeData::IsOver() ? "area challenge over" : "",
          ActiveChallengeData::IsOver() ? "weekly challenge over" : ""};
}

}  // namespace game
