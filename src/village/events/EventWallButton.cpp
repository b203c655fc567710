#include "village/events/EventWallButton.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(EventWallButton);

namespace {

constexpr const char* kSeenKey = "EventsSeenInCalendar";

// Each with a blank behind it.
std::vector<std::string> RunningIds() {
  std::vector<std::string> ids;
  const auto map = MinimapEventManager::ShownEvent();
  if (map && MinimapEventManager::Instance()->isActive()) ids.push_back(map->ID + " ");
  if (const auto streak = StreakEventsManager::GetActiveEvent()) ids.push_back(streak->m_id + " ");
  if (const auto goal = SeasonalEventManager::GoalInTime()) ids.push_back(goal->seasonalEventId + " ");
  return ids;
}

}  // namespace

void EventWallButton::Fields(engine::Fields& f) {
  f("indicatorObject", indicatorObject);
  f("indicatorNumber", indicatorNumber);
}

void EventWallButton::CountAgain() {
  if (!indicatorObject || !indicatorNumber) return;
  const std::string seen = engine::Preferences::GetText(kSeenKey);
  const auto count = std::ranges::count_if(
      RunningIds(), [&seen](const std::string& id) { return seen.find(id) == seen.npos; });
  indicatorObject->SetActive(count > 0);
  indicatorNumber->SetText(std::to_string(count));
}

void EventWallButton::DisableIndicator() {
  std::string seen;
  for (const std::string& id : RunningIds()) seen += id;
  engine::Preferences::SetText(kSeenKey, seen);
  SetShown(indicatorObject, false);
}

}  // namespace game
