#pragma once

#include <map>
#include <memory>
#include <set>

#include "BubbleShooterFramework/turns/PlaymakerBubbleShooter.h"
#include "rules/boosters/BoosterType.h"
#include "rules/shooter/GameMode.h"

namespace engine {
class AudioClip;
class Template;
}  // namespace engine

namespace game {

class BaseNpcAnimationController;
class SuperManager;

// The game's own shooter.
class VuvavedBubbleShooter : public shooter::PlaymakerBubbleShooter {
 public:
  // At most once a turn, for one in which much comes down.
  engine::Event<> BonusFireworksStartedEvent;

  // Of a level in which somebody is rescued.
  int m_collectionGoalCount = 0;
  int m_totalCollectionCollected = 0;

  void Load(const Level& levelData, int levelIndex, bool testing) override;
  // Also when nothing is left that has to go: stones and the like may stay.
  bool IsGameWon() const override;
  // And not by freeing somebody, or beating a boss.
  bool IsWonByPopping() const;
  int CountBubblesThatHaveToGo() const;

  // --- what is to be freed ---
  engine::Event<> CollectionCountUpdated;
  bool isCollectionLevel() const {
    return gameMode_ == GameMode::RescueWumple || gameMode_ == GameMode::BossWithNpc;
  }
  int collectionGoalCount() const;
  // A trapped character, or its chest.
  bool hasRainbowChest() const;

  // Dropped ones too.
  int nonThrownBubblesPoppedThisTurn() const { return std::max(0, bubblesDroppedOrPoppedThisTurn_ - 1); }

  // --- boosters and the super (VuvavedBubbleShooterBoosters.cpp) ---
  engine::Event<> IncreasedSuperFillActivationEvent;
  engine::Event<> AddedBubblesEvent;
  std::map<BoosterType, int> usedBoosters;
  void IncrementUsedBooster(BoosterType booster);
  void DecrementUsedBooster(BoosterType booster);
  // In front of the queue, as a shot more; false when there is no such bubble.
  bool ActivateBoosterBubble(BoosterType booster);
  void DeactivateBoosterBubble(BoosterType booster);
  void ActivateAddMoreBubbles(int quantity);
  void ActivateSuper();
  bool IsBoosterActive(BoosterType booster) const;
  bool IsAnyBoosterActive() const;
  bool IsSuperActive() const;
  bool BoosterOrSuperIsActiveInLauncher() const { return IsSuperActive() || IsAnyBoosterActive(); }
  bool IsStreakBooster(const shooter::IBubble& bubble) const;
  void FlagAsStreakBooster(const shooter::IBubble& bubble);

  void Fields(engine::Fields& f) override;

 protected:
  void Initialize() override;
  // What the game's rules take from a level, whoever puts its bubbles on the board.
  void LoadRules(const ILevelData& levelData, int levelIndex);

  void OnBubbleLauncherStartedThrow(shooter::IBubble* thrownBubble) override;
  void OnBubbleLauncherFinishedThrow(shooter::IBubble* thrownBubble, shooter::IBubble* hitBubble) override;
  void OnBubbleAddedOnBoard(shooter::IBubble* bubble) override;
  void OnBubblePopped(shooter::IBubble* bubble) override;
  void OnBubbleDropped(shooter::IBubble* bubble) override;
  engine::Routine StartTurnSequence() override;
  // The shots that are left fly up and burst.
  engine::Routine WinSequence() override;
  engine::Routine LoseSequence() override;

 private:
  using Clip = std::shared_ptr<engine::AudioClip>;

  void OnBubbleWouldTriggerLargeDrop(shooter::IBubble* bubble);
  void OnBubbleParticlesReachedMeter(shooter::IBubble* bubble);
  void CountForBonusFireworks();
  // The one beside the board; null where there is none.
  BaseNpcAnimationController* Character() const;
  shooter::BubbleType ActiveBubbleType() const;

  engine::Ref<SuperManager> m_superManager;
  std::shared_ptr<engine::Template> m_fireworksVFX;
  Clip m_fireworksShortSFX;
  float m_bigBubbleDropScreenshakeIntensity = 0;
  Clip missSfx;  // A shot that sets nothing off.
  Clip dropSfx;  // Bubbles lose their hold.

  GameMode gameMode_{};  // None of them for a level that names none.
  int bubblesDroppedOrPoppedThisTurn_ = 0;
  bool hasFireworksThisTurn_ = false;
  std::set<int> m_freeBubbles;
};

}  // namespace game
