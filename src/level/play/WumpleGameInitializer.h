#pragma once

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/base/PerRun.h"
#include "level/play/IInstaniateBubbleShooter.h"

namespace engine {
class Template;
}  // namespace engine

namespace game {

class HeartService;
class Quest;
class VuvavedActualGame;
class VuvavedGameplayHud;

// Starts what the level configuration asks for when the gameplay scene opens. Its new shooter has a board,
// and no level yet.
class WumpleGameInitializer : public shooter::BaseGameInitializer, public IInstaniateBubbleShooter {
 public:
  // Of the TestGame that tries a level out. The tools bring it; a release has none.
  static inline engine::PerRun<std::string> testGameTemplate;

  // With its index, before the game is made.
  engine::Event<int, const ILevelData*> LevelDataLoaded;
  engine::Event<VuvavedActualGame*> ActualGameInstantiated;

  // A level of the main map by its number, however high; null when there is none.
  static std::shared_ptr<ILevelData> GetRealLevelData(int levelNumber);

  static bool isGymGame() { return GetLevelConfiguration(isGymLevel, false); }

  void Fields(engine::Fields& f) override;

 protected:
  void InitializeGame(const Level& loadedLevel) override;
  void InitalizeTestGame(const Level& loadedLevel) override;
  Level GetLevelData() override;

 private:
  Level ChooseLevel(int levelIndex);
  Level LoadMinimapLevel(int levelIndex) const;
  engine::Routine TurnBack();
  void OnBubbleShooterInstantiated(shooter::BubbleShooter* bubbleShooter);
  void OnQuestProgressChanged(const Quest& quest, int oldProgress, int newProgress);

  std::shared_ptr<engine::Template> m_gamePrefab;
  std::shared_ptr<engine::Template> m_boardPrefab;
  engine::Ref<HeartService> m_heartService;
  engine::Ref<VuvavedGameplayHud> m_hud;
};

}  // namespace game
