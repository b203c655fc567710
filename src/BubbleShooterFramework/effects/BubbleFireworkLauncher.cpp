/*
 * Launches a given number of bubbles one by one, lets them fly as falling bodies and pops each
 * after a random delay. Show drives the launches and then waits until the popped count has caught
 * up with the launched count, while a PopLater routine per bubble and OnPopEnded raise the popped
 * count. Init has to come before StartBubbleFireworks, since the board and the queue supply the
 * bubbles.
 */
#include "BubbleShooterFramework/effects/BubbleFireworkLauncher.h"

#include <algorithm>

#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/animation/Animator.h"
#include "engine/data/Random.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "engine/physics/FallingBody.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

ENGINE_COMPONENT(BubbleFireworkLauncher);

void BubbleFireworkLauncher::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("vfxAnimator", vfxAnimator);
  f("vfxOnParameter", vfxOnParameter);
  f("bubbleFireSfx", bubbleFireSfx);
  f("verticalForce", verticalForce);
  f("minHorizontalForce", minHorizontalForce);
  f("maxHorizontalForce", maxHorizontalForce);
  f("minTorque", minTorque);
  f("maxTorque", maxTorque);
  f("minPopDelay", minPopDelay);
  f("maxPopDelay", maxPopDelay);
  f("maxTimeLaunching", maxTimeLaunching);
}

void BubbleFireworkLauncher::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("StartBubbleFireworks", &BubbleFireworkLauncher::StartBubbleFireworks);
}

void BubbleFireworkLauncher::Init(IBoard* board, BubbleQueue* bubbleQueue) {
  board_ = board;
  bubbleQueue_ = bubbleQueue;
}

// Only reports launches that are still due; it doesn't stop the show, which is up to Stop.
void BubbleFireworkLauncher::Finish() {
  if (bubbleCount_ != 0) game::LogIt::Error(this, "Finish had a non zero bubbleCount.");
}

void BubbleFireworkLauncher::SetIsPlaying(bool isPlaying) {
  isPlaying_ = isPlaying;
  if (vfxAnimator) vfxAnimator->SetBool(vfxOnParameter, isPlaying);
}

void BubbleFireworkLauncher::StartBubbleFireworks(int bubbleCount) {
  bubbleQueue_->ClearQueue();
  bubbleCount_ = bubbleCount;
  StartRoutine(Show());
}

void BubbleFireworkLauncher::Stop() {
  // The routines go first, so that no pending launch or pop touches the bubbles that are returned
  // below.
  StopAllRoutines();
  game::AudioManager::Instance().StopSoundEffect(std::exchange(sound_, -1));
  // The list is emptied before the loop, so nothing that a return sets off can change it during
  // the walk.
  for (const auto& bubble : std::exchange(inTheAir_, {}))
    if (bubble) ReturnToPool(bubble.Get());
  bubbleCount_ = launchedBubbleCount_ = poppedBubbleCount_ = 0;
  SetIsPlaying(false);
}

engine::Routine BubbleFireworkLauncher::Show() {
  SetIsPlaying(true);
  BubbleFireworkStartEvent();
  launchedBubbleCount_ = poppedBubbleCount_ = 0;
  time_ = 0;
  sound_ = -1;
  if (bubbleCount_ > 0) {
    constexpr float kLongestInterval = 0.1f;
    // Spreads the launches over maxTimeLaunching, but never more than 0.1 s apart. At 1.5 s, 30
    // bubbles leave every 0.05 s; 5 bubbles leave every 0.1 s, and the limit drops to 0.5 s.
    const float interval = std::min(maxTimeLaunching / float(bubbleCount_), kLongestInterval);
    maxTimeLaunching = std::min(float(bubbleCount_) * kLongestInterval, maxTimeLaunching);
    game::AudioManager::Instance().PlaySoundEffect(bubbleFireSfx, sound_);
    while (bubbleCount_ > 0) {
      --bubbleCount_;
      // If the queue yields no bubble, that shot is used up all the same and its interval still
      // passes.
      if (IBubble* bubble = bubbleQueue_->GenerateNewBubble(board_->levelBubbleColors)) Launch(*bubble);
      co_await Wait(interval);
      constexpr double kRounding = 1e-4;
      // Waits can overrun, so the limit may be reached before the last launch. The loop still
      // sends off the rest, and further calls of EndLaunching do nothing.
      if (time_ >= maxTimeLaunching - kRounding) EndLaunching();
    }
  }
  // Each launched bubble must raise the popped count exactly once, or the show would never end or
  // would end early.
  co_await engine::Until([this] { return poppedBubbleCount_ >= launchedBubbleCount_; });
  game::AudioManager::Instance().StopSoundEffect(sound_);
  EndLaunching();
  BubbleLaunchedEvent.Clear();
  BubblePopEndedEvent.Clear();
}

void BubbleFireworkLauncher::EndLaunching() {
  if (!isPlaying_) return;
  SetIsPlaying(false);
  BubbleFireworkEndEvent();
}

engine::Routine BubbleFireworkLauncher::Wait(float seconds) {
  const double begin = engine::Time::Now();
  co_await engine::Seconds(seconds);
  // Adds the time that really passed, not the time asked for. Pop delays come through here too and
  // count once they are over.
  time_ += engine::Time::Now() - begin;
}

void BubbleFireworkLauncher::Launch(IBubble& bubble) {
  engine::GameObject& object = bubble.GetGameObject();
  object.SetLayer(kFallingLayer);
  object.transform.SetPosition(bubbleQueue_->bubbleFireworkSpawnPoint->transform.Position());
  object.transform.SetLocalScale(1);
  bubble.popSfxVolume = 0;

  auto& random = engine::Random::Shared();
  auto& body = object.Add<engine::FallingBody>();
  body.AddForce({random.Float(minHorizontalForce, maxHorizontalForce), verticalForce});
  body.AddTorque(random.Float(minTorque, maxTorque));
  // Counted and listed before the pop routine and the event start, so that Stop and the handlers
  // find the bubble registered.
  ++launchedBubbleCount_;
  inTheAir_.emplace_back(&bubble);
  StartRoutine(PopLater(&bubble, random.Float(minPopDelay, maxPopDelay)));
  BubbleLaunchedEvent(&bubble);
}

engine::Routine BubbleFireworkLauncher::PopLater(engine::Ref<IBubble> bubble, float delay) {
  co_await Wait(delay);
  // The bubble was destroyed during the delay and can't report its pop, so it is counted here to
  // let Show finish.
  if (!bubble) {
    ++poppedBubbleCount_;
    co_return;
  }
  // Subscribed before Pop, so that a pop which ends at once is still noticed.
  bubble->PopEndEvent.Add(this, &BubbleFireworkLauncher::OnPopEnded);
  engine::DestroyNow(bubble->GetGameObject().Get<engine::FallingBody>());
  bubble->Pop();
}

void BubbleFireworkLauncher::OnPopEnded(IBubble* bubble) {
  // The bubble will be reused from the pool; a handler left on it would count its later pops here
  // as well.
  bubble->PopEndEvent.Remove(this, &BubbleFireworkLauncher::OnPopEnded);
  ++poppedBubbleCount_;
  std::erase(inTheAir_, engine::Ref<IBubble>(bubble));
  BubblePopEndedEvent(bubble);
  // It never was on the board, which gives back the others.
  ReturnToPool(bubble);
}

}  // namespace shooter
