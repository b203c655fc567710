#pragma once

#include <memory>
#include <optional>

#include "engine/base/PerRun.h"
#include "events/seasonal/SeasonalEventData.h"

namespace shooter {
class IBubble;
}

namespace game {

// How far the player is in their seasonal event. It is a copy: what a level counts into it is lost unless
// SeasonalEventManager::SetNewSeasonalEventData keeps it.
struct ActiveSeasonalEvent {
  // The event that the manager has last looked up or started. It stays when the event is over.
  static inline engine::PerRun<std::shared_ptr<const SeasonalEventData>> seasonalEventData;
  // The same, for the length of a call; null while there is none.
  static const SeasonalEventData* Definition() { return (*seasonalEventData).get(); }

  std::string seasonalEventId;
  std::string seasonCohort = "CONTROL";
  int progress = 0;  // It may pass the goal.
  bool playerHasSeen = false;
  bool paidToWin = false;

  // Popped or dropped.
  void BubblePopped(const shooter::IBubble& bubble);
  void SuperActivated(const std::string& super);
  void WinLevel(const std::string& super);

  float GetProgressRatio() const;
  // Falls from the base price to half of it at the goal, in steps of ten coins.
  int PayToWinCost() const;

  // Negative after the end; nothing without the server's time.
  static std::optional<engine::TimeSpan> timeRemaining();
  static std::string TimeRemainingText();
  // Both are false while the time isn't known.
  static bool IsTimeShort();
  static bool IsTimeOver();
  static engine::TimeSpan TimeSpent();

  std::string ToString() const;

 private:
  static bool Counts(EventMissionType deed) { return Definition() && Definition()->missionType == deed; }
};

}  // namespace game
