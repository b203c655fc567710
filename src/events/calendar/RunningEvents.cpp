/*
 * Joins the events that are open now and describes the current ones as a list of texts that can be
 * compared.
 */
#include "events/calendar/RunningEvents.h"

#include "engine/objects/World.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"

namespace game {

void JoinRunningEvents() {
  UnlimitedHeartsEventManager::Join();
  SeasonalEventManager::Init();
  // Elsewhere a level of the old one may still be open.
  if (engine::World::Instance().ActiveSceneName() == "Collection") MinimapEventManager::Join();
}

std::vector<std::string> RunningEvents() {
  // The manager may be absent; the map's place then stays empty.
  const MinimapEventManager* maps = MinimapEventManager::Instance();
  const auto map = maps ? maps->FindCurrentAndLevelRequirementMetEvents() : nullptr;
  const auto lives = UnlimitedHeartsEventManager::GetCurrentEvent();
  // Each source keeps its fixed place and gives an empty text when it has nothing, so two lists
  // can be compared item by item. The 0 asks for no days ahead, where the calendar popup asks for
  // eight.
  return {map ? map->ID : "",
          lives ? lives->m_id : "",
          SeasonalEventManager::GetNextSeasonalEventInDays(0).ID,
          StreakEventsManager::GetNextStreakEventsData(0).m_id,
          ActiveAreaChallengeData::IsOver() ? "area challenge over" : "",
          ActiveChallengeData::IsOver() ? "Brunko's challenge over" : ""};
}

}  // namespace game
