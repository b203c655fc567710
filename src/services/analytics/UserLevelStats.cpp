#include "services/analytics/UserLevelStats.h"

#include "engine/files/Preferences.h"
#include "services/analytics/Analytics.h"
#include "services/messages/TransactionalManager.h"

namespace game {

namespace {

template <class... T>
void Zero(engine::PerRun<T>&... values) {
  ((*values = T()), ...);
}

}  // namespace

ENGINE_COMPONENT(UserLevelStats);

void UserLevelStats::BeginTracking() {
  *isTracking = true;
  Zero(bubblesRemoved, bubblesUsed, collectedItems, colorChanges, currencySpentSoft, secondChancesPurchased,
       brunkoLevelNumber, missionNumber, superUsedAmount);
  Zero(boostersUsed_superfill, boostersUsed_rainbowBubble, boostersUsed_horizontalZap,
       boostersUsed_verticalZap, boostersUsed_colorClear, boostersUsed_extraBubbles, boostersUsed_starShower);
  // An attempt that is abandoned has no score of its own, and would report the one before it.
  Zero(totalScore);
}

void UserLevelStats::FinishTracking(LevelOutcome outcome) {
  if (!std::exchange(*isTracking, false)) return;
  *levelOutcome = outcome;
  const bool isWon = outcome == LevelOutcome::WON;
  if (isWon && !*isBrunkoLevel && !*isMinimapLevel) Analytics::UserProperties_Event();
  Analytics::LevelEnd_Event();
  Zero(isBrunkoLevel, isMinimapLevel);

  if (!isWon) return engine::Preferences::SetInt(kAttemptsKey, engine::Preferences::GetInt(kAttemptsKey) + 1);
  if (auto* pushes = TransactionalManager::Instance())
    pushes->SendNotifications(TransactionalManager::NotificationType::PassedFriend);
}

void UserLevelStats::ResetSessionLevelsStats() {
  Zero(sessionWin, sessionLose, sessionSameLevelLose, sessionLastWin);
  Analytics::UpdateLevelSession();
}

}  // namespace game
