#include "events/seasonal/ActiveSeasonalEvent.h"

#include <algorithm>
#include <cmath>

#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

using engine::TimeSpan;

void ActiveSeasonalEvent::BubblePopped(const shooter::IBubble& bubble) {
  const SeasonalEventData* event = Definition();
  if (!event) return LogIt::Error("ActiveSeasonalEvent", "null seasonalEventData");
  if (event->missionType != EventMissionType::PopBubbles) return;
  if (!dynamic_cast<const shooter::ColoredBubbleBase*>(&bubble)) return;

  if (event->color.empty()) ++progress;
  const shooter::BubbleColorMask mask = bubble.GetBubbleColorMask();
  for (const shooter::BubbleColorMask wanted : event->color)
    if (HasColor(mask) && IsColor(wanted, mask)) ++progress;
}

void ActiveSeasonalEvent::CountSuper(EventMissionType goal, const std::string& super) {
  const SeasonalEventData* event = Definition();
  if (!event || event->missionType != goal) return;
  const std::vector<std::string>& wanted = event->superType;
  progress += wanted.empty() ? 1 : static_cast<int>(std::count(wanted.begin(), wanted.end(), super));
}

float ActiveSeasonalEvent::GetProgressRatio() const {
  const SeasonalEventData* event = Definition();
  if (!event) LogIt::Log("GetProgressRatio has a null seasonal event");
  if (event && event->amount == 0) LogIt::Log("GetProgressRatio divide by zero");
  return event ? event->ShareOfGoal(progress) : 0;
}

int ActiveSeasonalEvent::PayToWinCost() const {
  if (!Definition()) return 0;
  const float price = (1 - 0.5f * GetProgressRatio()) * static_cast<float>(Definition()->basePayToWinCost);
  return static_cast<int>(price - std::fmod(price, 10.0f));
}

std::optional<TimeSpan> ActiveSeasonalEvent::timeRemaining() {
  if (!ServerTime::isServerTimeFetched() || !Definition()) return std::nullopt;
  return Definition()->parsedEndTime - ServerTime::GetCurrentServerDateTime();
}

std::string ActiveSeasonalEvent::TimeRemainingText() {
  return TimeLeftText(timeRemaining().value_or(TimeSpan()));
}

bool ActiveSeasonalEvent::IsTimeShort() {
  const std::optional<TimeSpan> left = timeRemaining();
  return left && *left < TimeSpan(5 * TimeSpan::kHour);
}

bool ActiveSeasonalEvent::IsTimeOver() {
  const std::optional<TimeSpan> left = timeRemaining();
  return left && *left <= TimeSpan();
}

TimeSpan ActiveSeasonalEvent::TimeSpent() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (record && Definition()) return ServerTime::BestGuess() - record->activeSeasonalEventPlayerStartTime;
  LogIt::Log("TimeSpent has a null quest");
  return {};
}

std::string ActiveSeasonalEvent::ToString() const {
  return "seasonalEventId '" + seasonalEventId + "', progress '" + std::to_string(progress) +
         "', playerHasSeen '" + (playerHasSeen ? "True" : "False") + "', seasonCohort '" + seasonCohort + "'";
}

}  // namespace game
