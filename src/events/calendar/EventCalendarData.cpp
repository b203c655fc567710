/*
 * Tells what state a calendar row is in, from the saved record, the server's time and the
 * challenge managers. Nothing is kept between calls, so an answer may change while a row is on
 * screen.
 */
#include "events/calendar/EventCalendarData.h"

#include <algorithm>

#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

using enum EventType;

// Nothing for a look that the calendar has no kind for; the popup leaves such maps out.
std::optional<EventType> KindOf(MinimapEventType look) {
  switch (look) {
    case MinimapEventType::Generic:
      return Minimap_default;
    case MinimapEventType::Fall:
      return Minimap_fall;
    case MinimapEventType::Winter:
      return Minimap_winter;
    case MinimapEventType::Halloween:
      return Minimap_Castle;
    case MinimapEventType::Long:
      return WumpleBerryHill_generic;
    case MinimapEventType::LongSeasonal:
      return WumpleberryHill_China;
    case MinimapEventType::LongSeasonalValentines:
      return WumpleberryHill_Valentines;
    case MinimapEventType::LongSummer:
      return WumpleberryHill_Summer;
    case MinimapEventType::LongAutumn:
      return WumpleberryHill_Autumn;
    default:
      return std::nullopt;
  }
}

bool EventCalendarData::IsMap() const {
  // Relies on the order of EventType: the kinds that are no maps lie together from LevelChallenge
  // to TeamBattle, with maps on both sides. A kind added at the end of the enum counts as a map.
  return type < LevelChallenge || type > TeamBattle;
}

bool EventCalendarData::IsRunning() const {
  const engine::DateTime now = ServerTime::Now();
  return startDate < now && now < endDate;
}

bool EventCalendarData::IsEventUnlocked() const {
  // The index counts from 0, so the next level to play is index + 2. With index 8, level 9 is won
  // and 10 is next, which unlocks an event that asks for 10 but not one that asks for 11.
  return VuvavedSaveService::Record()->highestLevelCompletedIndex + 2 >= minLevelToUnlock;
}

bool EventCalendarData::IsEventCompleted() const {
  if (IsMap()) return std::ranges::count(VuvavedSaveService::Record()->minimapEventsPlayed, id) > 0;
  // For the two challenges, having no current state counts as completed.
  if (type == BrunkoChallenge) return !ChallengeManager::GetCurrentChallengeState();
  if (type == AreaChallenge) return !AreaChallengeManager::GetCurrentChallengeState();
  // Streaks, box choices and team battles are never shown as completed.
  if (type != LevelChallenge) return false;
  const auto state = SeasonalEventManager::GetCurrentSeasonalEventState();
  if (state && state->seasonalEventId == id) return state->GetProgressRatio() >= 1;
  // One that was joined and is no longer the player's has paid its reward.
  return std::ranges::count(VuvavedSaveService::Record()->seasonalEventsPlayed, id) > 0;
}

}  // namespace game
