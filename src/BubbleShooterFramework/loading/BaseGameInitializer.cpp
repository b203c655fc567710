/*
 * Carries the choice of a level over a scene change. Choose writes it to a static configuration,
 * PlayLevel loads the scene, and OnStart there reads it back and begins a normal or a test game.
 */
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"

#include "BubbleShooterFramework/loading/LevelStart.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/base/PerRun.h"
#include "engine/objects/GameObject.h"

namespace shooter {

engine::OrderedMap<std::string, std::any>& BaseGameInitializer::levelConfiguration() {
  static engine::PerRun<engine::OrderedMap<std::string, std::any>> configuration;
  return *configuration;
}

void BaseGameInitializer::Choose(const LevelStart& start) {
  // Sets every key, also those that don't apply, because a value left out would remain from the
  // level before.
  SetLevelConfiguration(levelIndexKey, start.levelIndex);
  SetLevelConfiguration(isInfinityMode, start.isEndless);
  SetLevelConfiguration(isMiniMapLevel, start.isOnEventMap);
  SetLevelConfiguration(customSuperType, start.superType);
  SetLevelConfiguration(isGymLevel, start.gymLevel != nullptr);
  SetLevelConfiguration(gymDataKey, start.gymLevel);
  // Derived from the path, so that the flag and the file always agree.
  SetLevelConfiguration(isTestingKey, !start.testFile.empty());
  SetLevelConfiguration(levelAbsoluteFilepathKey, start.testFile);
  SetLevelConfiguration(isReplayKey, false);
}

void BaseGameInitializer::Start(const LevelStart& start) {
  // Must come first, since the scene being loaded reads these values when it starts.
  Choose(start);
  PlayLevel(kGameplayScene, true);
}

void BaseGameInitializer::PlayLevel(const std::string& sceneName, bool shouldShowBanner) {
  if (shouldShowBanner) BannerWanted();
  LoadingScreen::LoadLevel(sceneName);
}

void BaseGameInitializer::OnStart() {
  const bool isTesting = GetLevelConfiguration(isTestingKey, false);
  const Level level = GetLevelData();
  isTesting ? InitalizeTestGame(level) : InitializeGame(level);
}

}  // namespace shooter
