#pragma once

#include "rules/bosses/BossAnimationLoader.h"
#include "rules/shooter/SegmentedBubbleShooter.h"

namespace game {

class BossAnimationController;

// The shooter of boss levels. Each freeze ball that falls costs the boss one unit of health, and so does his
// captive. In BossWithNpc only the captive's fall wins.
class BossBubbleShooter : public shooter::SegmentedBubbleShooter {
 public:
  // Counter attacks keep between the two; a shot that lands in the bottom line or below pops.
  static constexpr int TOP_LINE_FOR_BUBBLES = 1;
  static constexpr int BOTTOM_LINE_FOR_BUBBLES = 12;

  // When a hit arrives, with the life that it leaves.
  engine::Event<float> BossLifeChanged;
  engine::Event<> BossCounterActivated;

  engine::Ref<BossAnimationLoader> bossAnimationLoader;
  float bossLife = 1;  // The share that is left.
  // The life at which counter attacks were last looked for.
  float countersRunUpToBossHealth = 1;

  // Whose figure stands by the board, and whose head is on the meter.
  Boss Opponent() const;
  // Null while there is no figure.
  BossAnimationController* BossAnimController() const;
  int DroppedBalls() const { return freezeBallsDropped_; }

  void Load(const Level& levelData, int levelIndex, bool testing) override;
  bool IsGameWon() const override;
  bool IsGameLost() const override;
  bool IsSegmentClear() const override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnBubbleAddedOnBoard(shooter::IBubble* bubble) override;
  void OnBubblePopped(shooter::IBubble* bubble) override;
  void OnBubbleDropped(shooter::IBubble* bubble) override;
  void OnBubbleLauncherFinishedThrow(shooter::IBubble* thrownBubble, shooter::IBubble* hitBubble) override;

 private:
  void OnBubbleReachedTarget(shooter::IBubble* bubble);
  void StopTelling(shooter::IBubble* bubble);
  void UpdateLife();

  bool isWonByCaptive_ = false;
  int totalBossHealth_ = 0;
  int freezeBallsDropped_ = 0;
  int freedCaptives_ = 0;
};

}  // namespace game
