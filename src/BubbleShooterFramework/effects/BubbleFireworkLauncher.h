#pragma once

#include <memory>
#include <string>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class AudioClip;
}  // namespace engine

namespace shooter {

class BubbleQueue;

// Turns the shots that are left at the end of a level into fireworks.
class BubbleFireworkLauncher : public engine::Component {
 public:
  engine::Event<> BubbleFireworkStartEvent;
  // The last bubble is on its way, or all have popped. Once a show.
  engine::Event<> BubbleFireworkEndEvent;
  // These two lose their handlers after the show.
  engine::Event<IBubble*> BubbleLaunchedEvent;
  engine::Event<IBubble*> BubblePopEndedEvent;

  void Init(IBoard* board, BubbleQueue* bubbleQueue);
  void Finish();

  void StartBubbleFireworks(int bubbleCount);
  // Breaks the show off, and gives back what is in the air.
  void Stop();
  int BubbleCount() const { return bubbleCount_; }  // Still to launch.
  bool IsPlaying() const { return isPlaying_; }
  bool HasBubblesInTheAir() const { return poppedBubbleCount_ < launchedBubbleCount_; }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  void SetIsPlaying(bool isPlaying);
  void EndLaunching();
  engine::Routine Show();
  engine::Routine Wait(float seconds);
  void Launch(IBubble& bubble);
  engine::Routine PopLater(engine::Ref<IBubble> bubble, float delay);
  void OnPopEnded(IBubble* bubble);

  engine::Ref<engine::Animator> vfxAnimator;
  std::string vfxOnParameter;
  std::shared_ptr<engine::AudioClip> bubbleFireSfx;
  float verticalForce = 800;
  float minHorizontalForce = -150;
  float maxHorizontalForce = 150;
  float minTorque = 0;
  float maxTorque = 0;
  float minPopDelay = 4;
  float maxPopDelay = 4;
  float maxTimeLaunching = 1.5f;  // Only shrinks, from show to show.

  engine::Ref<IBoard> board_;
  engine::Ref<BubbleQueue> bubbleQueue_;
  int bubbleCount_ = 0;
  bool isPlaying_ = false;
  int sound_ = -1;
  std::vector<engine::Ref<IBubble>> inTheAir_;
  int launchedBubbleCount_ = 0;
  int poppedBubbleCount_ = 0;
  double time_ = 0;  // That all waits of the show took together.
};

}  // namespace shooter
