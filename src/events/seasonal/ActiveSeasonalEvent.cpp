/*
 * Counts what happens in a level towards the player's seasonal goal, and derives price and
 * remaining time from it. Everything rests on the shared Definition(): without one, deeds don't
 * count and the ratio and cost are 0. Progress changes only in this object, while the times are
 * the same for all copies.
 */
#include "events/seasonal/ActiveSeasonalEvent.h"

#include <cmath>

#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

using engine::TimeSpan;

void ActiveSeasonalEvent::BubblePopped(const shooter::IBubble& bubble) {
  if (Counts(EventMissionType::PopBubbles)) progress += PointsFor(bubble, Definition()->color);
}

void ActiveSeasonalEvent::SuperActivated(const std::string& super) {
  if (Counts(EventMissionType::UseSuper)) progress += PointsFor(super, Definition()->superType);
}

void ActiveSeasonalEvent::WinLevel(const std::string& super) {
  if (Counts(EventMissionType::WinLevels)) progress += PointsFor(super, Definition()->superType);
}

float ActiveSeasonalEvent::GetProgressRatio() const {
  return Definition() ? Definition()->ShareOfGoal(progress) : 0;
}

int ActiveSeasonalEvent::PayToWinCost() const {
  if (!Definition()) return 0;
  // With a base of 100 and half the goal reached, this is (1 - 0.25) * 100 = 75; taking off the
  // remainder of 5 gives 70.
  const float price = (1 - 0.5f * GetProgressRatio()) * static_cast<float>(Definition()->basePayToWinCost);
  return static_cast<int>(price - std::fmod(price, 10.0f));
}

std::optional<TimeSpan> ActiveSeasonalEvent::timeRemaining() {
  return Definition() ? TimeUntil(Definition()->parsedEndTime) : std::nullopt;
}

std::string ActiveSeasonalEvent::TimeRemainingText() {
  // An unknown time is shown like one that has run out, so ask IsTimeOver() to tell whether the
  // event has ended.
  return ToClockString(timeRemaining().value_or(TimeSpan()));
}

bool ActiveSeasonalEvent::IsTimeShort() {
  const std::optional<TimeSpan> left = timeRemaining();
  // Also true after the end, when the rest is negative. Exactly five hours isn't short yet.
  return left && *left < TimeSpan(5 * TimeSpan::kHour);
}

bool ActiveSeasonalEvent::IsTimeOver() {
  const std::optional<TimeSpan> left = timeRemaining();
  return left && *left <= TimeSpan();
}

TimeSpan ActiveSeasonalEvent::TimeSpent() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // The start time is set by SetNewSeasonalEventData() from the same clock, so the two can be
  // subtracted.
  if (record && Definition()) return ServerTime::Now() - record->activeSeasonalEventPlayerStartTime;
  LogIt::Log("TimeSpent has a null quest");
  return {};
}

std::string ActiveSeasonalEvent::ToString() const {
  return "seasonalEventId '" + seasonalEventId + "', progress '" + std::to_string(progress) +
         "', playerHasSeen '" + (playerHasSeen ? "True" : "False") + "', seasonCohort '" + seasonCohort + "'";
}

}  // namespace game
