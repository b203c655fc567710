#pragma once

#include <map>
#include <memory>

#include "BubbleShooterFramework/IBoard.h"
#include "engine/objects/Component.h"

namespace game {
class ILevelData;
}

namespace shooter {

class BubbleFireworkLauncher;
class BubbleLauncher;
class BubbleQueue;

// The level model of one board: loads a level, lands the shots, keeps the book of what pops and falls, runs
// the turns and announces the moments of play. The game's own shooter overrides its virtual steps.
class BubbleShooter : public engine::Component {
 public:
  // With whether the level was won.
  engine::Event<bool> GameOverEvent;
  engine::Event<> FirstActionEvent;
  engine::Event<> ActionEvent;
  engine::Event<> TurnStartEvent;
  engine::Event<> TurnEndEvent;
  engine::Event<> SecondChanceEvent;
  engine::Event<bool> InputEnabledChangeEvent;
  engine::Event<> IntroEvent;
  engine::Event<> WinEventStart;
  engine::Event<BubbleQueue*> BubbleQueueSetEvent;

  // Assigned by the game before Init.
  IBoard* Board = nullptr;

  void Init();
  void Finish();
  virtual void StartGame() = 0;
  virtual void Load(const game::ILevelData& levelData, int levelIndex, bool testing);

  BubbleQueue* GetBubbleQueue() const;
  BubbleLauncher* GetBubbleLauncher() const;
  BubbleFireworkLauncher* FireworkLauncher() const;
  const IBubbleDatabase* BubbleDatabase() const;

  int FirstRowIndex = 0;
  int TurnCount = 0;
  bool GameIsOver = false;

  bool InputEnabled() const;
  void SetInputEnabled(bool enabled);
  void Pause();
  void Resume();

  bool BubblesArePopping() const;
  bool BubblesAreDropping() const;
  bool CurrentlyJiggling() const;

  void Intro();
  void StartTurn();
  void EndTurn();
  void Win();
  void Lose();
  void SecondChance();
  virtual bool IsGameWon() const;
  virtual bool IsGameLost() const;

  void DropUnanchoredBubbles();
  void DropAllBubbles();
  void DispatchActionEvent();
  void DispatchSecondChance();
};

}  // namespace shooter
