/*
 * Asks the managers of seasonal goals, event maps, streaks, unlimited lives and area challenges
 * what is running, and gathers into one set a label of kind and id for what the player hasn't been
 * introduced to.
 */
#include "whole/monkey/EventLessons.h"

#include "events/challenges/AreaChallengeManager.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

std::set<std::string> UntoldEvents() {
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  std::set<std::string> untold;
  const auto tell = [&](const std::string& event, bool isUntold) {
    if (isUntold) untold.insert(event);
  };
  const auto goal = SeasonalEventManager::GetCurrentSeasonalEventState();
  if (goal) tell("goal " + goal->seasonalEventId, !goal->playerHasSeen);
  const auto map = MinimapEventManager::EventInTime();
  if (map) tell("map " + map->ID, !MinimapEventManager::Instance()->IsFtuePopupShown());
  const auto streak = StreakEventsManager::GetActiveEvent();
  // A streak counts as told once the record holds its id, so the next one, with another id, is
  // untold again. The lives below work alike.
  if (streak) tell("streak " + streak->m_id, streak->m_id != record.currentStreakEventId);
  const auto lives = UnlimitedHeartsEventManager::GetCurrentEvent();
  if (lives) tell("lives " + lives->m_id, lives->m_id != record.currentUnlimitedHeartsEvent);
  tell("area challenge " + record.activeAreaChallengeId, AreaChallengeManager::IsFirstTimeOnAreaChallenge());
  return untold;
}

}  // namespace game
