#pragma once

#include "engine/app/Driver.h"
#include "events/minimap/MinimapEventManager.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

// Makes these the whole schedule of a running game. One without dates runs for good.
inline MinimapEventManager& ScheduleEventMaps(engine::Driver& play, std::vector<MinimapEventData> maps) {
  MinimapEventManager& events = *MinimapEventManager::Instance();
  play.WaitUntil("the served schedule, which would replace this one, has come",
                 [&] { return events.isInitialized() && events.m_minimapEventDatabase.IsUpToDate(); });
  for (MinimapEventData& map : maps) {
    if (map.startDateTime == kUnsetEventDate) map.startDateTime = "01/01/2020 12:00:00";
    if (map.endDateTime == kUnsetEventDate) map.endDateTime = "01/01/2099 12:00:00";
  }
  events.m_minimapEventDatabase.UpdateData(MinimapEventDatabase({{events.cohort, std::move(maps)}}));
  return events;
}

// The player is on this one, and has been told of it.
inline MinimapEventManager& JoinEventMap(engine::Driver& play, MinimapEventData map, int levelsWon = 0) {
  MinimapEventManager& events = ScheduleEventMaps(play, {map});
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.activeMinimapEventId = map.ID;
  record.activeMinimapEventProgress = levelsWon;
  record.activeMinimapEventFTUEPopupShown = true;
  return events;
}

}  // namespace game
