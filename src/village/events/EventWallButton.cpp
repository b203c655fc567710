/*
 * Counts the running events on a badge until the player has looked at the calendar. CountAgain
 * renews the number, but not after DisableIndicator.
 */
#include "village/events/EventWallButton.h"

#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(EventWallButton);

void EventWallButton::Fields(engine::Fields& f) {
  f("indicatorObject", indicatorObject);
  f("indicatorNumber", indicatorNumber);
}

void EventWallButton::Init() {
  if (!indicatorObject || !indicatorNumber) return;
  const int count = GetActiveEventsNumber();
  indicatorObject->SetActive(count > 0);
  indicatorNumber->SetText(std::to_string(count));
}

void EventWallButton::CountAgain() {
  if (!hasLooked_) Init();
}

// Each kind adds at most one: a map event and a streak without a seasonal goal give 2. At 0 Init
// hides the badge.
int EventWallButton::GetActiveEventsNumber() {
  int count = 0;
  if (MinimapEventManager::EventInTime()) ++count;
  if (StreakEventsManager::GetActiveEvent()) ++count;
  if (SeasonalEventManager::GoalInTime()) ++count;
  return count;
}

void EventWallButton::DisableIndicator() {
  hasLooked_ = true;
  SetShown(indicatorObject, false);
}

}  // namespace game
