/*
 * Starts up the village scene and decides whether to load it anew after a long pause. The state
 * graph is held back in OnCreate and let go in OnStart, once the music, the analytics hook and the
 * Play button are set up. OnPause writes the time down on leaving and compares it on return. The
 * two challenge methods look for active challenges, and the first also tells the graph when the
 * levels have run out. Quest progress comes in through an event while the component is enabled.
 */
#include "village/hud/CollectionController.h"

#include <algorithm>
#include <charconv>

#include "BubbleShooterFramework/loading/GameMusicAudioClips.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "engine/data/Format.h"
#include "engine/device/Input.h"
#include "engine/files/Preferences.h"
#include "engine/graphs/StateGraph.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/Quest.h"
#include "progression/quests/QuestManager.h"
#include "progression/quests/QuestProgressToolTip.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/OptionalParts.h"
#include "village/events/ChallengeModeHUD.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/OutdatedVillage.h"
#include "village/hud/parts/CollectionHudPlay.h"

namespace game {

ENGINE_COMPONENT(CollectionController);

namespace {

using engine::DateTime;
using engine::Preferences;

bool HasLevelsLeft(const VuvavedPlayerData& record) {
  // The record holds an index from 0, so one is added to compare it with a level number. With 100
  // levels, index 98 gives 99 and one is left; index 99 gives 100 and none is.
  return record.highestLevelCompletedIndex + 1 < MaxPlayableLevel::MaxLevelNumber();
}

// Logs the lack of a record, so callers need only test for null and leave.
VuvavedPlayerData* RecordForChallenges() {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) LogIt::Error("CollectionController", "Save Service is null when checking for challenges mode");
  return record;
}

void LogCollectionSceneStats(const VuvavedPlayerData& record) {
  // Sends one event for each unlocked location, also for one where nothing is placed, with the
  // amount 0.
  for (const std::string& location :
       CollectionLocationDatabase::Instance().GetAllUnlockedLocationIds(record)) {
    const auto count =
        std::ranges::count(record.placematPositions.All(), location, &NpcPlacematData::location);
    Analytics::Custom_Event("locationStats", {{"amount", static_cast<int>(count)}, {"itemName", location}});
  }
}

}  // namespace

void CollectionController::Fields(engine::Fields& f) {
  BaseCollectionController::Fields(f);
  f("m_defaultMusic", m_defaultMusic);
  f("m_hud", m_hud);
  f("m_collectionFSM", m_collectionFSM);
  f("m_challengeModeHUD", m_challengeModeHUD);
}

engine::StateGraph* CollectionController::CollectionFSM() const {
  return m_collectionFSM.Get();
}

void CollectionController::OnCreate() {
  // An enabled graph could enter its first states before OnStart has set up what they work with.
  if (m_collectionFSM) m_collectionFSM->SetEnabled(false);
}

void CollectionController::OnEnable() {
  // The event belongs to the class and not to an object, so it may outlast this one. OnDisable has
  // to take the handler off again.
  QuestManager::QuestProgressChangeEvent.Add(this,
                                             &CollectionController::QuestManagerOnQuestProgressChangeEvent);
}

void CollectionController::OnDisable() {
  QuestManager::QuestProgressChangeEvent.Remove(
      this, &CollectionController::QuestManagerOnQuestProgressChangeEvent);
}

void CollectionController::OnStart() {
  // A preview has no player.
  if (!VuvavedSaveService::Record()) return;
  SetShown(m_challengeModeHUD, false);
  const GameMusicAudioClips::Clip music = GameMusicAudioClips::GetMusicForCollectionScene();
  // The scene's own music goes first; m_defaultMusic stands in where there is none.
  AudioManager::Instance().PlayBackgroundMusic(music ? music : m_defaultMusic);
  VuvavedSaveService::Record()->boosterInventory.onInventoryUpdated = Analytics::UpdateBoosterInventory;
  // A failed request for a message is only logged. Without the catch it would leave OnStart early,
  // and the graph below would never be enabled.
  try {
    IAM::Request("iam.screen.collectionOpened");
  } catch (const std::exception& error) {
    LogIt::Error(this, std::string("Received ") + error.what());
  }
  m_hud->play->ShowNextLevel();
  Analytics::Funnel_event(FunnelEvents::COLLECTION_SCREEN_LOADED);
  // From here the graph may run.
  if (m_collectionFSM) m_collectionFSM->SetEnabled(true);
  LogCollectionSceneStats(*VuvavedSaveService::Record());
  Analytics::SetUserAge();
}

void CollectionController::OnPause(bool isPaused) {
  // Stored in the preferences as text, in UTC ticks, so a change of time zone doesn't look like a
  // long pause.
  if (isPaused)
    Preferences::SetText(LASTTIMEPAUSEGAME, std::to_string(DateTime::UtcNow().Ticks()));
  else
    CheckTimePaused();
}

void CollectionController::CheckTimePaused() {
  const std::string text = Preferences::GetText(LASTTIMEPAUSEGAME);
  if (text.empty()) return;
  // Cleared before it is judged, so that one pause counts once and text that can't be read isn't
  // met again.
  Preferences::SetText(LASTTIMEPAUSEGAME, "");
  std::int64_t pausedAt = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), pausedAt);
  // The whole text must be a number: "12x" stops at the x and is dropped like an empty one.
  if (error != std::errc() || end != text.data() + text.size()) return;
  // Only a pause longer than the limit reloads. If the limit were 10 minutes, leaving at 12:00 and
  // returning at 12:10 sharp would change nothing, and a tick later would reload. A clock that was
  // set back gives a start in the future, which also changes nothing.
  if (pausedAt >= DateTime::UtcNow().Ticks() - MINUTESTORELOAD * engine::TimeSpan::kMinute) return;
  // First a run of the box game comes to its end, and what the player answers the store, or signs in as.
  if (ChooseOneEventManager::IsRunActive() || engine::Input::IsAllTaken())
    StartRoutine(OpenVillageAnew());
  else
    shooter::LoadingScreen::LoadLevel(kScene);
}

void CollectionController::InitializeChallengesMode() {
  VuvavedPlayerData* record = RecordForChallenges();
  if (!record) return;
  const bool isAtTheEnd = !HasLevelsLeft(*record);
  // While levels are left the mark is taken back, so after new levels have been added and won the
  // popup can come again.
  if (!isAtTheEnd) record->allLevelsCompletedPopupShown = false;
  // Only sets the graph's variable. The mark for having shown the popup isn't set here.
  if (isAtTheEnd && !record->allLevelsCompletedPopupShown && m_collectionFSM)
    m_collectionFSM->SetVariable("ShowAllLevelsCompletedPopup", true);
  // Challenges are looked for whether or not levels are left.
  ChallengeManager::CheckWhichChallengeIsActive();
}

void CollectionController::InitializeAreaChallengesMode() {
  if (RecordForChallenges()) AreaChallengeManager::CheckWhichChallengeIsActive();
}

void CollectionController::QuestManagerOnQuestProgressChangeEvent(const Quest& quest, int oldProgress,
                                                                  int newProgress) {
  // Only a gain reaches the tooltip: from 3 to 4 is reported to the player, from 4 to 4 or to 3
  // goes to the log.
  if (newProgress > oldProgress) return QuestProgressToolTip::Report(quest, oldProgress, newProgress);
  LogIt::Log(this, engine::Format("Quest `{0}` is losing progress! (from:{1} to:{2})", quest.questData.id,
                                  oldProgress, newProgress));
}

}  // namespace game
