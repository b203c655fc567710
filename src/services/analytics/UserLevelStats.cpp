/*
 * Follows one attempt at a level through shared counters and reports it when it ends.
 * BeginTracking clears the counters and sees that the frame rate is sampled, other code fills them
 * in during play, and FinishTracking sends the events and keeps the number of attempts in the
 * preferences. The flags for the kind of level are cleared only after reporting, since the event's
 * name and contents both depend on them. The session's wins and losses outlive single attempts and
 * have a reset of their own.
 */
#include "services/analytics/UserLevelStats.h"

#include <cmath>

#include "content/constants/GameConstants.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/messages/TransactionalManager.h"

namespace game {

namespace {

using Stats = UserLevelStats;

engine::PerRun<engine::RoutineHandle> sampler;

// Measures over a quarter of a second by the real clock: 15 frames in 0.25 seconds give 60. The
// result is rounded to a whole number, and each sample replaces the last, so a report carries the
// latest one and not an average.
engine::Routine SampleFramerate() {
  while (*Stats::isTrackingFPS) {
    const long long frame = engine::Time::Frame();
    const double time = engine::Time::Real();
    co_await engine::Seconds(0.25);
    const double seconds = engine::Time::Real() - time;
    // Tracking may have been switched off during the wait, and a late sample mustn't be written
    // then. The second test keeps the division from having a zero below it.
    if (*Stats::isTrackingFPS && seconds > 0)
      *Stats::framerate =
          static_cast<float>(std::nearbyint(static_cast<double>(engine::Time::Frame() - frame) / seconds));
  }
}

// Gives each value the default of its own type, so numbers, flags and texts can be mixed in one
// call.
template <class... T>
void Zero(engine::PerRun<T>&... values) {
  ((*values = T()), ...);
}

// Takes a picture of the counters as they stand, so it has to be called before any of them is
// cleared. The number of attempts is passed in because it lives in the preferences.
engine::Json::Object EndRecord(bool retried, int attempts) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Without a record the coins are reported as 0 and not left out, so the set of fields stays the
  // same.
  const int coins = record ? record->GetCoins() : 0;
  const int boostersUsed = *Stats::boostersUsed_streakPlusThreeBubbles +
                           *Stats::boostersUsed_streakSuperRate + *Stats::boostersUsed_colorClear +
                           *Stats::boostersUsed_verticalZap + *Stats::boostersUsed_rainbowBubble;
  // The key "amount" carries the frame rate. The outcome goes out as its enumerator's number, so
  // reordering LevelOutcome would change what reports mean.
  return {{"bubblesRemaining", *Stats::bubblesRemaining},
          {"bubblesUsed", *Stats::bubblesUsed},
          {"currencySpentSoft", *Stats::currencySpentSoft},
          {"secondChancesPurchased", *Stats::secondChancesPurchased},
          {"levelOutcome", static_cast<int>(*Stats::levelOutcome)},
          {"levelRetried", retried},
          {"retryAmount", attempts},
          {"wasOfferedFreeHeart", *Stats::wasOfferedFreeHeart},
          {"isBrunkoLevel", *Stats::isBrunkoLevel},
          {"brunkoLevelNumer", *Stats::brunkoLevelNumber},
          {"brunkoLevelDifficulty", *Stats::brunkoLevelDifficulty},
          {"isMinimapLevel", *Stats::isMinimapLevel},
          {"minimapId", *Stats::minimapId},
          {"miniMapLevelNumber", *Stats::minimapLevelNumber},
          {"superFillAmount", *Stats::superFillAmount},
          {"superUsedAmount", *Stats::superUsedAmount},
          {"boostersUsed_superfill", *Stats::boostersUsed_superfill},
          {"boostersUsed_rainbowBubble", *Stats::boostersUsed_rainbowBubble},
          {"boostersUsed_horizontalZap", *Stats::boostersUsed_horizontalZap},
          {"boostersUsed_verticalZap", *Stats::boostersUsed_verticalZap},
          {"boostersUsed_colorClear", *Stats::boostersUsed_colorClear},
          {"boostersUsed_extraBubbles", *Stats::boostersUsed_extraBubbles},
          {"boostersUsed_starShower", *Stats::boostersUsed_starShower},
          {"boostersUsed_streakPlusThreeBubbles", *Stats::boostersUsed_streakPlusThreeBubbles},
          {"boostersUsed_streakSuperRate", *Stats::boostersUsed_streakSuperRate},
          {"boostersPurchased_superfill", *Stats::boostersPurchased_superfill},
          {"boostersPurchased_superfill_ingame", *Stats::boostersPurchased_superfill_ingame},
          {"boostersPurchased_rainbowBubble", *Stats::boostersPurchased_rainbowBubble},
          {"boostersPurchased_horizontalZap", *Stats::boostersPurchased_horizontalZap},
          {"boostersPurchased_verticalZap", *Stats::boostersPurchased_verticalZap},
          {"boostersPurchased_colorClear", *Stats::boostersPurchased_colorClear},
          {"boostersPurchased_extraBubbles", *Stats::boostersPurchased_extraBubbles},
          {"boostersPurchased_starShower", *Stats::boostersPurchased_starShower},
          {"amount", *Stats::framerate},
          {"levelDataGroup", GameConstants::TryGetString(GameConstantsKeys::LevelDataGroup).value_or("-")},
          {"deviceName", engine::Device::Instance().model},
          {"wumpleberriesWon", *Stats::wumpleberriesWon},
          {"userCoins", coins},
          {"totalBubbles", *Stats::bubblesRemoved},
          {"itemsRescued", *Stats::collectedItems},
          {"difficultyBonus", *Stats::difficultyBonus},
          {"totalScore", *Stats::totalScore},
          {"isTutorial", *Stats::isTutorial},
          {"missionName", std::to_string(*Stats::missionNumber)},
          {"boostersUsed", boostersUsed}};
}

// Whatever is neither won nor lost counts as abandoned.
const char* NameOf(LevelOutcome outcome) {
  if (outcome == LevelOutcome::WON) return "missionCompleted";
  return outcome == LevelOutcome::LOST ? "missionFailed" : "missionAbandoned";
}

}  // namespace

ENGINE_COMPONENT(UserLevelStats);

// The level's numbers and ids are cleared here, so they have to be set after this call. The flags
// isBrunkoLevel, isMinimapLevel and isTutorial are left as they are and may be set before it.
void UserLevelStats::BeginTracking() {
  *isTracking = *isTrackingFPS = true;
  Zero(bubblesBeginning, bubblesRemoved, bubblesRemaining, bubblesUsed, collectedItems, colorChanges,
       currencySpentHard, currencySpentSoft, secondChancesPurchased, wasOfferedFreeHeart, framerate,
       brunkoLevelNumber, minimapLevelNumber, missionNumber, superFillAmount, superUsedAmount,
       wumpleberriesWon);
  Zero(boostersUsed_superfill, boostersUsed_rainbowBubble, boostersUsed_horizontalZap,
       boostersUsed_verticalZap, boostersUsed_colorClear, boostersUsed_extraBubbles, boostersUsed_starShower,
       boostersUsed_streakPlusThreeBubbles, boostersUsed_streakSuperRate, boostersPurchased_superfill,
       boostersPurchased_superfill_ingame, boostersPurchased_rainbowBubble, boostersPurchased_horizontalZap,
       boostersPurchased_verticalZap, boostersPurchased_colorClear, boostersPurchased_extraBubbles,
       boostersPurchased_starShower);
  // An attempt that is abandoned has no score of its own, and would report the one before it.
  Zero(totalScore, difficultyBonus);
  *brunkoLevelDifficulty = *minimapId = "n/a";
  // Tracking is switched on above before this, since the routine's loop ends at once when it finds
  // it off. A sampler still running from an earlier level is kept, so that two don't write the
  // same value.
  if (!sampler->IsRunning()) *sampler = engine::StartRoutine(SampleFramerate());
}

void UserLevelStats::FinishTracking(LevelOutcome outcome, bool retried) {
  // Clears the mark as it tests it, so a second call for the same attempt, or one without
  // BeginTracking, reports and counts nothing.
  if (!std::exchange(*isTracking, false)) return;
  *levelOutcome = outcome;
  const bool isWon = outcome == LevelOutcome::WON;
  // Read before it is raised below: with 2 stored, a lost attempt reports a retryAmount of 2 and
  // stores 3.
  const int attempts = engine::Preferences::GetInt(kAttemptsKey);
  // Only a win on the ordinary path refreshes the user's properties; challenge and minimap levels
  // don't.
  if (isWon && !*isBrunkoLevel && !*isMinimapLevel) Analytics::UserProperties_Event();
  Analytics::LevelEnd_Event();
  // The outcome is already stored by now, as EndRecord reads it from there. A win on a minimap
  // level is sent as "missionCompleted_minimap".
  Analytics::Custom_Event(EventNameForLevel(NameOf(outcome)), EndRecord(retried, attempts));
  // Not before the event above, whose suffix comes from these flags. Left set, they would mark the
  // next ordinary level as a special one.
  Zero(isBrunkoLevel, isMinimapLevel);

  // Losing and abandoning both count as an attempt, on every kind of level. What follows is for
  // wins alone.
  if (!isWon) return engine::Preferences::SetInt(kAttemptsKey, attempts + 1);
  if (auto* pushes = TransactionalManager::Instance())
    pushes->SendNotifications(TransactionalManager::NotificationType::PassedFriend);
}

// The minimap flag is tested first here, while FirebaseConstants::LEVEL_TYPE tests the challenge
// flag first. Depends on the flags of the moment, so a name asked for after FinishTracking has no
// suffix.
std::string UserLevelStats::EventNameForLevel(const std::string& name) {
  return name + (*isMinimapLevel ? "_minimap" : *isBrunkoLevel ? "_brunko" : "");
}

// Zeroes first and sends after, so that the service gets the zeros too. Of the four,
// sessionLastWin is reset but isn't part of what is sent.
void UserLevelStats::ResetSessionLevelsStats() {
  Zero(sessionWin, sessionLose, sessionSameLevelLose, sessionLastWin);
  Analytics::UpdateLevelSession();
}

}  // namespace game
