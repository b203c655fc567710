#pragma once

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/base/Event.h"

namespace engine {
class Template;
}
namespace shooter {
class BubbleShooter;
}

namespace game {

// Starts what the level configuration asks for when the gameplay scene opens.
class WumpleGameInitializer : public shooter::BaseGameInitializer {
 public:
  // With its index, before the game is made.
  engine::Event<int, const ILevelData*> LevelDataLoaded;
  // It has its board by then.
  engine::Event<shooter::BubbleShooter*> BubbleShooterInstantiated;

  // A level of the main map by its number, however high; null when there is none.
  static std::shared_ptr<ILevelData> GetRealLevelData(int levelNumber);

  void Fields(engine::Fields& f) override;

 protected:
  void InitializeGame(const Level& loadedLevel) override { InitalizeTestGame(loadedLevel); }
  void InitalizeTestGame(const Level& loadedLevel) override;
  Level GetLevelData() override;

 private:
  void OnBubbleShooterInstantiated(shooter::BubbleShooter* bubbleShooter);

  std::shared_ptr<engine::Template> m_testGamePrefab;
  std::shared_ptr<engine::Template> m_boardPrefab;
};

}  // namespace game
