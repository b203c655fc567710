#pragma once

#include <string>

#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"

namespace game {

enum class LevelOutcome { WON = 0, LOST = 1, QUIT = 2, CLOSED = 3 };

// What happens in the level under way. Its score is computed from this, and analytics are told. The component
// in the scene reports a level that ends with the game.
class UserLevelStats : public engine::Component {
 public:
  // The preference that counts the failed attempts since the last win.
  static constexpr const char* kAttemptsKey = "currentLevelAttempts";

  static void BeginTracking();
  // Sends the attempt's record; once for each BeginTracking.
  static void FinishTracking(LevelOutcome outcome, bool retried);
  static void StopFPS() { *isTrackingFPS = false; }
  // Forgets the wins and losses of this run, and tells analytics so.
  static void ResetSessionLevelsStats();
  // "missionStarted" becomes "missionStarted_minimap" in an event's level.
  static std::string EventNameForLevel(const std::string& name);

  static inline engine::PerRun<bool> isTracking, isTrackingFPS;
  static inline engine::PerRun<float> framerate;

  static inline engine::PerRun<int> missionNumber;  // The level's index + 1.
  static inline engine::PerRun<bool> isBrunkoLevel, isMinimapLevel, isTutorial;
  static inline engine::PerRun<std::string> brunkoLevelDifficulty, minimapId;
  static inline engine::PerRun<int> brunkoLevelNumber, minimapLevelNumber;

  static inline engine::PerRun<LevelOutcome> levelOutcome;
  static inline engine::PerRun<int> totalScore, wumpleberriesWon, retryAmount;
  static inline engine::PerRun<float> difficultyBonus;

  static inline engine::PerRun<int> bubblesBeginning, bubblesRemaining, bubblesUsed;  // Shots.
  static inline engine::PerRun<int> bubblesRemoved, collectedItems;
  static inline engine::PerRun<int> colorChanges;  // Swaps in the queue.
  static inline engine::PerRun<float> currencySpentHard;
  static inline engine::PerRun<int> currencySpentSoft;
  static inline engine::PerRun<int> secondChancesPurchased;
  static inline engine::PerRun<bool> wasOfferedFreeHeart;
  static inline engine::PerRun<int> superUsedAmount;
  static inline engine::PerRun<int> superFillAmount;  // How often the meter became full.

  static inline engine::PerRun<bool> boostersUsed_extraBubbles, boostersUsed_starShower;
  static inline engine::PerRun<int> boostersUsed_superfill, boostersUsed_rainbowBubble,
      boostersUsed_horizontalZap, boostersUsed_verticalZap, boostersUsed_colorClear;
  static inline engine::PerRun<int> boostersUsed_streakPlusThreeBubbles, boostersUsed_streakSuperRate;
  static inline engine::PerRun<int> boostersPurchased_rainbowBubble, boostersPurchased_horizontalZap,
      boostersPurchased_verticalZap, boostersPurchased_colorClear, boostersPurchased_superfill_ingame;
  static inline engine::PerRun<int> boostersPurchased_superfill;
  static inline engine::PerRun<bool> boostersPurchased_extraBubbles, boostersPurchased_starShower;

  static inline engine::PerRun<int> sessionWin, sessionLose, sessionSameLevelLose;
  static inline engine::PerRun<bool> sessionLastWin;

 protected:
  void OnQuit() override { FinishTracking(LevelOutcome::QUIT, false); }
};

}  // namespace game
