#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/MotionBook.h"
#include "BubbleShooterFramework/board/MultilayerDropUnanchoredBubblesCommand.h"
#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "engine/objects/Component.h"

namespace game {
struct BubbleTypeBubbleDataPair;
struct FlatLevelData;
using ILevelData = FlatLevelData;
}  // namespace game

namespace shooter {

class BubbleDatabase;
class BubbleFireworkLauncher;
class BubbleLauncher;
class BubbleQueue;
class IBubbleManager;

// The level model of one board: loads a level, lands the shots, keeps the book of what pops and falls, runs
// the turns and announces the moments of play. The game's own shooter overrides its virtual steps.
class BubbleShooter : public engine::Component {
 public:
  using Level = std::shared_ptr<const game::ILevelData>;

  BubbleShooter();
  ~BubbleShooter() override;

  // With whether the level was won.
  engine::Event<bool> GameOverEvent;
  // The player's first shot of the level.
  engine::Event<> FirstActionEvent;
  // Every shot, every swap, and what else the game counts as an action.
  engine::Event<> ActionEvent;
  engine::Event<> TurnStartEvent;
  engine::Event<> TurnEndEvent;
  engine::Event<> SecondChanceEvent;
  engine::Event<bool> InputEnabledChangeEvent;
  engine::Event<> IntroEvent;
  engine::Event<> WinEventStart;
  engine::Event<BubbleQueue*> BubbleQueueSetEvent;

  // Assigned by the game before Init.
  engine::Ref<IBoard> Board;

  // Makes the launcher and ties it to the board; once more, for another game, in place of the one before.
  void Init();
  void Finish();
  virtual void StartGame() = 0;
  virtual void Load(const Level& levelData, int levelIndex, bool testing);
  // What was loaded last.
  const Level& LevelData() const { return levelData_; }

  BubbleQueue* GetBubbleQueue() const { return bubbleQueue_.Get(); }
  BubbleLauncher* GetBubbleLauncher() const { return bubbleLauncher_.Get(); }
  // May be missing.
  BubbleFireworkLauncher* FireworkLauncher() const { return fireworkLauncher_.Get(); }
  const std::shared_ptr<BubbleDatabase>& GetBubbleDatabase() const { return m_bubbleDatabase; }

  // Until the next Init.
  void AddBubbleManager(std::unique_ptr<IBubbleManager> manager);

  // The row whose bubbles hold on to the ceiling.
  int FirstRowIndex = 0;
  int TurnCount = 0;
  bool GameIsOver = false;
  // A trapped character, which ends its level, has come down.
  bool FinalBossBubbleDropped = false;
  // For testers: the level counts as won.
  bool isWinCheatActivated = false;

  bool InputEnabled() const { return isInputEnabled_; }
  void SetInputEnabled(bool enabled);
  bool IsPaused() const { return isPaused_; }
  void Pause();
  // Switches input on again only if the pause has switched it off.
  void Resume();
  bool MadeMove() const { return madeMove_; }
  void SetMadeMove(bool madeMove);

  bool BubblesArePopping() const { return motion_.IsAnythingPopping() || !Board->FallLocks.empty(); }
  bool BubblesAreDropping() const { return motion_.IsAnythingDropping(); }
  int CountDropping(BubbleType type) const { return motion_.CountDropping(type); }
  bool CurrentlyJiggling() const { return jigglingBubbles_ > 0; }

  void Intro() { IntroEvent(); }
  // Each runs to its event: TurnStartEvent, TurnEndEvent, GameOverEvent, SecondChanceEvent.
  void StartTurn() { StartRoutine(StartTurnRoutine()); }
  void EndTurn() { StartRoutine(EndTurnRoutine()); }
  void Win();
  void Lose() { StartRoutine(LoseRoutine()); }
  // With so many shots, or as many as the constants say.
  void SecondChance(std::optional<int> shots = {});
  virtual bool IsGameWon() const;
  // Also when what wins the level has been done, and has yet to arrive. No shot is needed any more.
  virtual bool IsWinCertain() const { return IsGameWon(); }
  virtual bool IsGameLost() const;

  void DropUnanchoredBubbles();
  void DropAllBubbles();
  void DispatchActionEvent() { ActionEvent(); }
  void DispatchSecondChance() { SecondChanceEvent(); }

  void Fields(engine::Fields& f) override;

 protected:
  virtual void Initialize();
  virtual void Bind();
  virtual void UnBind();

  virtual void OnBubbleLauncherStartedThrow(IBubble* thrownBubble);
  virtual void OnBubbleLauncherFinishedThrow(IBubble* thrownBubble, IBubble* hitBubble);
  virtual void OnBubbleAddedOnBoard(IBubble* bubble);
  virtual void OnBubbleSwapped() { ActionEvent(); }
  virtual void OnBubblePopped(IBubble* bubble);
  virtual void OnBubbleDropped(IBubble* bubble);
  // What a landing in this cell shakes.
  virtual std::vector<IBubble*> GetBubblesToJiggle(int originCol, int originRow) const;

  // Run to their ends before the engine does its part of a turn or of the end.
  virtual engine::Routine StartTurnSequence();
  virtual engine::Routine EndTurnSequence();
  virtual engine::Routine WinSequence();
  virtual engine::Routine LoseSequence();

  void OnUpdate() override;
  void OnDestroy() override { UnBind(); }

  // --- steps of loading that every kind of level shares ---

  // All but its bubbles: the queue, the randomizers, and an empty board of so many rows.
  void BeginLevel(const Level& levelData, int bubbleCount, int rowCount);
  // A bubble of the level, coloured and ready for the board; null for one that can't be made or has no cell.
  IBubble* LoadBubble(const game::BubbleTypeBubbleDataPair& saved);
  void PutOnBoard(IBubble& bubble);
  int ChooseBubbleCount(const game::ILevelData& levelData, int levelIndex, bool testing) const;

 private:
  template <class Visit>
  void ForEachSource(Visit visit);
  template <class Visit>
  void ForEachEventOf(IBubble& bubble, Visit visit);
  void ForgetLauncher();
  void LoadColorRandomizers(const game::ILevelData& levelData);
  void UpdateFirstRowIndex();
  void UpdateCeilingPosition();

  void OnBubbleRemovedOnBoard(IBubble* bubble);
  void OnBubbleAddedOnQueue(IBubble* bubble);
  void OnBubbleScheduledToPop(IBubble* bubble, float delay);
  void OnBubblePopEnded(IBubble* bubble);
  void OnBubbleDropEnded(IBubble* bubble);

  // Calls the bubbles with a capability in the six cells around this one.
  template <class Capability, class Call>
  void TellNeighbors(VectorHex position, Call call) const;
  bool FindLandingCell(IBubble& thrownBubble, IBubble* hitBubble, VectorHex& cell) const;
  bool IsLandingVetoed(IBubble& thrownBubble, VectorHex cell) const;
  // For a shot that isn't on the board, where nobody would take it back.
  void PopLostShot(IBubble& shot);
  engine::Routine Jiggle(engine::Ref<IBubble> bubble, VectorHex thrownLandingPosition);

  engine::Routine StartTurnRoutine();
  engine::Routine EndTurnRoutine();
  engine::Routine WinRoutine();
  engine::Routine LoseRoutine();

  std::shared_ptr<BubbleDatabase> m_bubbleDatabase;
  std::shared_ptr<engine::Template> m_bubbleLauncherPrefab;

  engine::Ref<BubbleLauncher> bubbleLauncher_;
  engine::Ref<BubbleQueue> bubbleQueue_;
  engine::Ref<BubbleFireworkLauncher> fireworkLauncher_;
  Level levelData_;
  ColorRandomizers colorRandomizers_;
  std::vector<std::unique_ptr<IBubbleManager>> bubbleManagers_;
  MultilayerDropUnanchoredBubblesCommand dropUnanchoredBubbles_;
  MotionBook motion_;
  int jigglingBubbles_ = 0;
  bool madeMove_ = false;
  bool isInputEnabled_ = false;
  bool isPaused_ = false;
};

}  // namespace shooter
