/*
 * Decides which level the gameplay scene plays and builds the game for it. GetLevelData picks the
 * source from the level configuration and announces the result. InitializeGame then takes that
 * level and starts the real game, falls back to a test game when the save or popup service is
 * missing, or returns to a map when there is no level. Both kinds of game are subscribed to before
 * their Init, so that the shooter gets its board as soon as the game reports it.
 */
#include "level/play/WumpleGameInitializer.h"

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/sources/LevelDatabase.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "events/calendar/RunningEvents.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/logging/LogIt.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "level/play/InfinityModeLevelDatabase.h"
#include "level/play/TestGame.h"
#include "level/play/VuvavedActualGame.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/QuestManager.h"
#include "progression/quests/QuestProgressToolTip.h"
#include "ui/popups/NewPopupService.h"

namespace game {

ENGINE_COMPONENT(WumpleGameInitializer);

void WumpleGameInitializer::Fields(engine::Fields& f) {
  BaseGameInitializer::Fields(f);
  f("m_gamePrefab", m_gamePrefab);
  f("m_boardPrefab", m_boardPrefab);
  f("m_heartService", m_heartService);
  f("m_hud", m_hud);
}

WumpleGameInitializer::Level WumpleGameInitializer::GetLevelData() {
  const int levelIndex = LevelIndex();
  const Level level = ChooseLevel(levelIndex);
  // Listeners are not told about a missing level; InitializeGame deals with the null.
  if (!level) return nullptr;
  // Listeners and the tutorial manager get bare pointers, while the shared pointer returned here
  // keeps the level alive.
  LevelDataLoaded(levelIndex, level.get());
  FtueManager::SetLevelData(level.get());
  return level;
}

// The order is the precedence: gym, test file, infinity, minimap, and the main map when none of
// the others is asked for.
WumpleGameInitializer::Level WumpleGameInitializer::ChooseLevel(int levelIndex) {
  if (isGymGame()) {
    // The level is taken out before the keys are reset. Without the reset, the next opening of the
    // scene would be a gym game again.
    const Level level = GetLevelConfiguration(gymDataKey, Level());
    SetLevelConfiguration(isGymLevel, false);
    SetLevelConfiguration(gymDataKey, nullptr);
    return level;
  }
  if (isTestGame())
    return LevelLoader::Instance().TryLoadFromAbsolutePath(
        GetLevelConfiguration(levelAbsoluteFilepathKey, std::string()));
  if (isInfinityGame()) return InfinityModeLevelDatabase::GetCurrentInfinityLevelData();
  if (isMinimapGame()) return LoadMinimapLevel(levelIndex);
  // The index counts from 0 and the number from 1, so index 0 asks for level 1.
  return GetRealLevelData(levelIndex + 1);
}

WumpleGameInitializer::Level WumpleGameInitializer::LoadMinimapLevel(int levelIndex) const {
  const auto event = MinimapEventManager::ShownEvent();
  // With three files, indexes 0 to 2 pass and 3 is refused. The signed size lets it be compared
  // with an int without conversion.
  if (!event || levelIndex < 0 || levelIndex >= std::ssize(event->levelsFileList)) {
    LogIt::Error(this, "null currentAndActiveEvent or we cannot find levelsFileList for levelIndex " +
                           std::to_string(levelIndex));
    return nullptr;
  }
  const std::string& file = event->levelsFileList[static_cast<std::size_t>(levelIndex)];
  // A downloaded file wins over the one in the resources. If neither loads, the result is null and
  // the scene turns back.
  const Level downloaded = LevelLoader::Instance().TryLoadFromDownloadManager(file);
  return downloaded ? downloaded : LevelLoader::Instance().TryLoadFromResources(file);
}

// Takes a number counted from 1, which is mapped to a file number before the lookup. The win flow
// also calls this, to learn whether a next level exists.
std::shared_ptr<ILevelData> WumpleGameInitializer::GetRealLevelData(int levelNumber) {
  return LevelDatabase::GetLevelData(MaxPlayableLevel::FileNumberOf(levelNumber));
}

void WumpleGameInitializer::InitializeGame(const Level& loadedLevel) {
  // The scene was opened on its own, and there is no player to book anything for.
  if (!VuvavedSaveService::Instance() || !NewPopupService::Instance()) return InitalizeTestGame(loadedLevel);
  if (!loadedLevel) {
    LogIt::Error(this, "There is no level to play");
    // Run as a routine, because the loading screen may still be busy with this very scene.
    StartRoutine(TurnBack());
    return;
  }
  LogIt::Log(this, "Initializing game");
  JoinRunningEvents();
  auto* game = engine::Instantiate(m_gamePrefab).Get<VuvavedActualGame>();
  // Listeners receive the game before its Init, so they can prepare it but can't yet rely on its
  // level.
  ActualGameInstantiated(game);
  FtueManager::SetActualGame(game);
  // Subscribed before Init, so that a shooter made during Init is not missed.
  game->BubbleShooterInstantiated.Add(this, &WumpleGameInitializer::OnBubbleShooterInstantiated);
  // The kind of level is set before Init too, so that Init can already depend on it.
  game->isInfinityLevel = isInfinityGame();
  game->isMinimapLevel = isMinimapGame();
  game->Init(LevelIndex(), loadedLevel, m_heartService.Get(), NewPopupService::Instance(), m_hud.Get());
  // The event belongs to the class and not to one game, so a handler that is already there is not
  // added twice, which would report each change twice.
  QuestManager::QuestProgressChangeEvent.AddIfNew(this, &WumpleGameInitializer::OnQuestProgressChanged);
}

void WumpleGameInitializer::OnQuestProgressChanged(const Quest& quest, int oldProgress, int newProgress) {
  QuestProgressToolTip::Report(quest, oldProgress, newProgress);
}

engine::Routine WumpleGameInitializer::TurnBack() {
  // Waits for the running load to end before asking for another.
  co_await engine::Until([] { return !shooter::LoadingScreen::IsLoading(); });
  // Cleared so that a replay request doesn't carry over into the next level.
  SetLevelConfiguration(isReplayKey, false);
  shooter::LoadingScreen::LoadLevel(isMinimapGame() ? VuvavedActualGame::kMinimapScene
                                                    : VuvavedActualGame::kVillageScene);
}

void WumpleGameInitializer::InitalizeTestGame(const Level& loadedLevel) {
  if (!loadedLevel) return LogIt::Error(this, "There is no level to play");
  // Checked before the load below, as there would be no template name to load. This is a warning
  // and not an error, since having no test game is a normal state.
  if (testGameTemplate->empty()) return LogIt::Warn(this, "Nothing is there to try a level out with");
  auto* game = engine::Instantiate(engine::Load<engine::Template>(*testGameTemplate)).Get<TestGame>();
  game->BubbleShooterInstantiated.Add(this, &WumpleGameInitializer::OnBubbleShooterInstantiated);
  // This path is also taken when just one of the two services is missing, so popups are handed
  // over only together with a save service.
  game->Init(loadedLevel, VuvavedSaveService::Instance() ? NewPopupService::Instance() : nullptr,
             m_hud.Get());
}

void WumpleGameInitializer::OnBubbleShooterInstantiated(shooter::BubbleShooter* bubbleShooter) {
  // The board is set before the event is passed on, so listeners find a shooter that already has
  // one.
  bubbleShooter->Board = engine::Instantiate(m_boardPrefab).Get<shooter::IBoard>();
  BubbleShooterInstantiated(bubbleShooter);
}

}  // namespace game
