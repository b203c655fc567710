#include "whole/monkey/EventLessons.h"

#include "events/challenges/AreaChallengeManager.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

std::string UntoldEvents() {
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  std::string untold;
  const auto tell = [&](const char* name, bool isUntold) {
    if (isUntold) untold += std::string(" ") + name;
  };
  const auto goal = SeasonalEventManager::GetCurrentSeasonalEventState();
  tell("goal", goal && !goal->playerHasSeen);
  tell("map", MinimapEventManager::ShownEvent() && !MinimapEventManager::Instance()->IsFtuePopupShown());
  const auto streak = StreakEventsManager::GetActiveEvent();
  tell("streak", streak && streak->m_id != record.currentStreakEventId);
  const auto lives = UnlimitedHeartsEventManager::GetCurrentEvent();
  tell("lives", lives && lives->m_id != record.currentUnlimitedHeartsEvent);
  tell("area challenge", AreaChallengeManager::IsFirstTimeOnAreaChallenge());
  return untold;
}

}  // namespace game
