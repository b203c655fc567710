#include "level/play/WumpleGameInitializer.h"

#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "level/data/FlatLevelData.h"
#include "level/data/LevelLoader.h"
#include "level/play/TestGame.h"
#include "level/sources/LevelDatabase.h"
#include "progression/levels/MaxPlayableLevel.h"

namespace game {

ENGINE_COMPONENT(WumpleGameInitializer);

void WumpleGameInitializer::Fields(engine::Fields& f) {
  BaseGameInitializer::Fields(f);
  f("m_testGamePrefab", m_testGamePrefab);
  f("m_boardPrefab", m_boardPrefab);
}

WumpleGameInitializer::Level WumpleGameInitializer::GetLevelData() {
  if (GetLevelConfiguration(isTestingKey, false))
    return LevelLoader::Instance().TryLoadFromAbsolutePath(
        GetLevelConfiguration(levelAbsoluteFilepathKey, std::string()));
  return GetRealLevelData(GetLevelConfiguration(levelIndexKey, 0) + 1);
}

std::shared_ptr<ILevelData> WumpleGameInitializer::GetRealLevelData(int levelNumber) {
  if (levelNumber >= MaxPlayableLevel::MaxLevelToStartLoop) levelNumber -= MaxPlayableLevel::LevelOffset;
  return LevelDatabase::GetLevelData(levelNumber);
}

void WumpleGameInitializer::InitalizeTestGame(const Level& loadedLevel) {
  if (!loadedLevel) return LogIt::Error(this, "There is no level to play");
  LevelDataLoaded(GetLevelConfiguration(levelIndexKey, 0), loadedLevel.get());
  auto* game = engine::Instantiate(m_testGamePrefab).Get<TestGame>();
  game->BubbleShooterInstantiated.Add(this, &WumpleGameInitializer::OnBubbleShooterInstantiated);
  game->Init(loadedLevel, Hud());
}

void WumpleGameInitializer::OnBubbleShooterInstantiated(shooter::BubbleShooter* bubbleShooter) {
  bubbleShooter->Board = engine::Instantiate(m_boardPrefab).Get<shooter::IBoard>();
  BubbleShooterInstantiated(bubbleShooter);
}

}  // namespace game
