#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>

#include "BubbleShooterFramework/bubbles/BubbleRef.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "BubbleShooterFramework/turns/PlaymakerBubbleShooter.h"
#include "content/records/BoosterType.h"
#include "rules/shooter/LevelReports.h"

namespace engine {
class AudioClip;
class Template;
}  // namespace engine

namespace shooter {
struct TrajectoryData;
}

namespace game {

class BoosterDatabase;
class BoosterSequences;
class PlusBubble;
class SuperCharacter;
class SuperManager;
class WeeklyScoresData;

// The game's own shooter.
class VuvavedBubbleShooter : public shooter::PlaymakerBubbleShooter {
 public:
  // At most once a turn, for one in which much comes down.
  engine::Event<> BonusFireworksStartedEvent;

  void Load(const Level& levelData, int levelIndex, bool testing) override;
  // Also when nothing is left that has to go: stones and the like may stay.
  bool IsGameWon() const override;
  bool IsWinCertain() const override;
  // And not by freeing somebody, or beating a boss.
  bool IsWonByPopping() const;

  // --- what is to be freed ---
  engine::Event<> CollectionCountUpdated;
  bool isCollectionLevel() const {
    return gameMode_ == GameMode::RescueWumple || gameMode_ == GameMode::BossWithNpc;
  }
  int collectionGoalCount() const { return m_collectionGoalCount; }
  int totalCollectionCollected() const { return m_totalCollectionCollected; }
  // A trapped character, or its chest.
  bool hasRainbowChest() const;

  // --- what quests and live events are told ---
  // Looks which events are running; loading a level does it too.
  void SetupDataForModes() { reports_.JoinLiveEvents(); }
  // Publishes the pops so far, and counts anew.
  void TriggerNewBubblesPoppedQuest() { reports_.PublishPops(); }
  int bubblesPoppedThisLevel() const { return reports_.Pops(QuestType::popAnyBubble); }
  int collectionBubblesThisLevel() const { return reports_.Pops(QuestType::collectItem); }
  // Dropped ones too.
  int nonThrownBubblesPoppedThisTurn() const { return nonThrownBubblesPoppedThisTurn_; }

  // Tells the bubbles that act by themselves once a shot's pops are over.
  void CheckBubbleActionsAfterPoppingAll();
  // What the last shot has brought down still falls, or a word of praise is seen.
  bool IsShotCelebrated() const { return BubblesAreDropping() || shownPraise; }
  engine::Ref<engine::GameObject> shownPraise;
  // Slides the super's character off the screen.
  void HideWumple();

  // --- boosters and the super (VuvavedBubbleShooterBoosters.cpp) ---
  engine::Event<> IncreasedSuperFillActivationEvent;
  engine::Event<> AddedBubblesEvent;
  engine::Event<> PrelevelBoosterActivationSequenceEndEvent;
  engine::Event<> StreakBoosterActivationSequenceEndEvent;
  // Both since the last shot. A booster below 0 came with something that was bought.
  std::map<BoosterType, int> usedBoosters;
  int coinsForLevel = 0;  // Paid for what only this level has: a full meter, or more shots.
  bool HasUnplayed() const;
  void ForgetUnplayed();
  void IncrementUsedBooster(BoosterType booster);
  void DecrementUsedBooster(BoosterType booster);
  // In front of the queue, as a shot more; false when there is no such bubble.
  bool ActivateBoosterBubble(BoosterType booster);
  void DeactivateBoosterBubble(BoosterType booster);
  bool ActivateRainbowBubble() { return ActivateBoosterBubble(BoosterType::RainbowBubble); }
  void DeactivateRainbowBubble() { DeactivateBoosterBubble(BoosterType::RainbowBubble); }
  bool ActivateHorizontalZap() { return ActivateBoosterBubble(BoosterType::HorizontalZap); }
  void DeactivateHorizontalZap() { DeactivateBoosterBubble(BoosterType::HorizontalZap); }
  bool ActivateVerticalZap() { return ActivateBoosterBubble(BoosterType::VerticalZap); }
  void DeactivateVerticalZap() { DeactivateBoosterBubble(BoosterType::VerticalZap); }
  bool ActivateColorClearBoosterBubble() { return ActivateBoosterBubble(BoosterType::ColorClear); }
  void DeactivateColorClearBoosterBubble() { DeactivateBoosterBubble(BoosterType::ColorClear); }
  // Nothing can be shot until AddedBubblesEvent.
  void ActivateAddMoreBubbles(int quantity);
  // Each plays its boosters one after the other, and ends with its event.
  void ActivatePrelevelBoosters();
  void ActivateStreakBoosters();
  bool AreBoostersPlaying() const { return boosterSequence_.IsRunning(); }
  void ActivateIncreasedSuperFill();
  // Null for a shooter without a super.
  SuperManager* super() const;
  void FillSuperMeter();
  void ActivateSuper();
  void StopSuperLoopSfx();
  bool IsBoosterActive(BoosterType booster) const;
  // None for a bubble that is no booster.
  static BoosterType BoosterOf(const shooter::IBubble& shot);
  // The player's own: None for what a streak gave.
  BoosterType BoosterInSling() const;
  bool IsRainbowBoosterActive() const { return IsBoosterActive(BoosterType::RainbowBubble); }
  bool IsHorizontalZapBoosterActive() const { return IsBoosterActive(BoosterType::HorizontalZap); }
  bool IsVerticalZapBoosterActive() const { return IsBoosterActive(BoosterType::VerticalZap); }
  bool IsPaintBucketBoosterActive() const { return IsBoosterActive(BoosterType::ColorClear); }
  bool IsAnyBoosterActive() const;
  bool IsSuperActive() const;
  bool BoosterOrSuperIsActiveInLauncher() const { return IsSuperActive() || IsAnyBoosterActive(); }
  bool IsStreakBooster(const shooter::IBubble& bubble) const;
  void FlagAsStreakBooster(const shooter::IBubble& bubble);

  void Fields(engine::Fields& f) override;

 protected:
  void Initialize() override;
  void UnBind() override;
  // What the game's rules take from a level, whoever puts its bubbles on the board.
  void LoadRules(const ILevelData& levelData, int levelIndex);

  void OnBubbleLauncherStartedThrow(shooter::IBubble* thrownBubble) override;
  void OnBubbleLauncherFinishedThrow(shooter::IBubble* thrownBubble, shooter::IBubble* hitBubble) override;
  void OnBubbleAddedOnBoard(shooter::IBubble* bubble) override;
  void OnBubblePopped(shooter::IBubble* bubble) override;
  void OnBubbleDropped(shooter::IBubble* bubble) override;
  void OnBubbleSwapped() override;
  std::vector<shooter::IBubble*> GetBubblesToJiggle(int originCol, int originRow) const override;
  engine::Routine StartTurnSequence() override;
  // The shots that are left fly up and burst.
  engine::Routine WinSequence() override;
  engine::Routine LoseSequence() override;

 private:
  using Clip = std::shared_ptr<engine::AudioClip>;

  void OnBubbleWouldTriggerLargeDrop(shooter::IBubble* bubble);
  void OnBubbleParticlesReachedMeter(shooter::IBubble* bubble);
  void CountRemoved(const shooter::IBubble& bubble);
  void CountCollected();
  void OnPombleArrived(shooter::IBubble*) { CountCollected(); }
  int PomblesInTheAir() const;
  void AddShotsOf(const PlusBubble& plus);
  void ActivateBonusFireworks();
  void WinEventVuvaved();
  bool IsWasted(const shooter::TrajectoryData& path) const;

  BoosterSequences* Sequences() const;
  engine::Routine PlayPrelevelBoosters();
  engine::Routine PlayStreakBoosters();
  engine::Routine AddBoughtBubbles(int quantity);
  void SetAllBubblesOnSinkHoleLayer();
  void RestoreAllBubblesToOriginalLayer();
  SuperCharacter Character() const;
  const shooter::IBubble* ActiveBubble() const;
  shooter::BubbleType ActiveBubbleType() const;

  engine::Ref<SuperManager> m_superManager;
  std::shared_ptr<engine::Template> m_fireworksVFX;
  Clip m_fireworksShortSFX;
  float m_bigBubbleDropScreenshakeIntensity = 0;
  std::shared_ptr<WeeklyScoresData> m_weeklyScoresData;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  Clip m_superActivateLoopSfx;
  Clip m_rainbowBubbleActivationSfx, m_horizontalZapActivationSfx, m_verticalZapActivationSfx,
      m_colorClearActivationSfx;
  Clip missSfx;  // A shot that sets nothing off.
  Clip dropSfx;  // Bubbles lose their hold.

  GameMode gameMode_{};  // None of them for a level that names none.
  int levelIndex_ = 0;
  int m_collectionGoalCount = 0;
  int m_totalCollectionCollected = 0;
  LevelReports reports_;
  std::optional<int> lastShotId_;  // Its object may be another bubble by now.
  int nonThrownBubblesPoppedThisTurn_ = 0;
  int bubblesDroppedOrPoppedThisTurn_ = 0;
  bool hasFireworksThisTurn_ = false;
  std::set<int> m_freeBubbles;
  std::vector<shooter::BubbleRef> m_cachedBubblesLayer;
  std::optional<int> m_superActivateLoopSfxId;
  engine::RoutineHandle boosterSequence_;
};

}  // namespace game
