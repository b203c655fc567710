#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "engine/objects/Time.h"

namespace shooter {
class BubbleCounterLabel;
class BubbleFireworkLauncher;
class BubbleQueue;
}  // namespace shooter

namespace game {

class BaseNpcAnimationController;

// The super's character beside the board, who shares in how a level ends. Null for a level without one.
class SuperCharacter {
 public:
  explicit SuperCharacter(BaseNpcAnimationController* character);

  // And leaves then.
  void Cheer();
  // True until that is over.
  std::shared_ptr<const bool> Sulk();
  // Slides off the screen.
  void Leave();

 private:
  engine::Ref<BaseNpcAnimationController> character_;
};

// The shots that are left fly up and burst. Only the label counts down: the queue keeps its count for the
// bonus.
class LeftoverFireworks {
 public:
  // Either may be without.
  LeftoverFireworks(const shooter::BubbleQueue& queue, shooter::BubbleFireworkLauncher* launcher);

  bool AreUnderWay() const;
  // In each frame.
  void CountDown() const;
  void End() const;

 private:
  engine::Ref<shooter::BubbleFireworkLauncher> show_;  // Null without shots.
  engine::Ref<shooter::BubbleCounterLabel> label_;
};

// By which the player cuts a show short. A tap that comes too soon was meant for another shot.
class ImpatientTap {
 public:
  bool HasCome() const;

 private:
  double begin_ = engine::Time::Now();
};

}  // namespace game
