#include "BubbleShooterFramework/kinds/GumBubble.h"

#include <algorithm>

#include "BubbleShooterFramework/board/BubbleSearch.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

ENGINE_COMPONENT(GumBubble);

namespace {

// Counts the gum bubbles in the air. The queue takes its new ones up when the last has arrived.
class InTransit {
 public:
  explicit InTransit(engine::Ref<BubbleQueue> queue) : queue_(std::move(queue)) { ++count_; }
  InTransit(const InTransit&) = delete;
  // Runs also when a routine is destroyed in mid-flight, as the object lives in its frame, so the
  // count can't stay too high and hold the queue back.
  ~InTransit() {
    if (--count_ == 0 && queue_) queue_->Reposition();
  }

 private:
  static inline int count_ = 0;
  engine::Ref<BubbleQueue> queue_;
};

}  // namespace

void GumBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("landSfx", landSfx);
}

void GumBubble::ResolveDependency(BubbleQueue* bubbleQueue) {
  m_bubbleQueue = bubbleQueue;
}

void GumBubble::OnDespawn() {
  BaseBubble::OnDespawn();
  // The next drop after a respawn looks for a queue again, unless one is handed in first.
  m_bubbleQueue = nullptr;
}

void GumBubble::Activate() {
  const std::vector<BubbleDistance> match = GetConnectedBubblesWithSameType(this);
  // The match counts this bubble too, so two neighbours of its type are enough.
  if (match.size() > 2) PopMatch(match);
  BaseBubble::Activate();
}

int GumBubble::GetNumberOfThisTypeOnQueue() const {
  const std::vector<IBubble*> queued = m_bubbleQueue->Bubbles();
  return static_cast<int>(std::ranges::count(queued, GetBubbleType(), &IBubble::GetBubbleType));
}

int GumBubble::FindPlaceOnQueue() const {
  constexpr int kMaxAllowedOnQueue = 2;
  const int before = GetNumberOfThisTypeOnQueue();
  // At most two of this type may wait, or fewer in a shorter queue. An empty queue gives 0 >= 0,
  // so there is no room.
  if (before >= std::min(kMaxAllowedOnQueue, m_bubbleQueue->BubbleCount())) return -1;
  const std::vector<IBubble*> queued = m_bubbleQueue->Bubbles();
  // With one already queued, the place is 1 if that one is in front, and 0 if another type is. The
  // size check keeps the place within the queue.
  const bool isBehindAnother = before > 0 && before < static_cast<int>(queued.size()) &&
                               queued[before - 1]->GetBubbleType() == GetBubbleType();
  return isBehindAnother ? before : 0;
}

engine::Routine GumBubble::DropSequenceRoutine() {
  if (!m_bubbleQueue) m_bubbleQueue = engine::FindFirst<BubbleQueue>();
  if (!m_bubbleQueue) {
    game::LogIt::Error(this, "Could not find a target");
    co_await BaseBubble::DropSequenceRoutine();
    co_return;
  }
  const int place = FindPlaceOnQueue();
  // Without room it pops where it is and doesn't fly.
  if (place < 0) {
    co_await PopSequenceRoutine();
    co_return;
  }
  // The place was worked out before this, since the new bubble would count as one of its type.
  if (IBubble* next = m_bubbleQueue->InsertBubbleInQueue(GetBubbleType())) {
    // Far out of view until the queue repositions, so that it doesn't show beside the one still
    // flying.
    next->GetGameObject().transform.SetPosition({-999, -999, -999});
  } else {
    game::LogIt::Error(this, "Unexpected null newBubble");
  }
  {
    const InTransit transit(m_bubbleQueue);
    co_await FlyTo(m_bubbleQueue->GetPositionOfSpawnPoint(place));
  }
  DispatchEnd();
}

engine::Routine GumBubble::FlyTo(engine::Vec2 target) {
  constexpr float kFlight = 1.1f;
  Object().SetLayer(kFallingLayer);
  Animate(2);
  engine::MoveTo(Object(), target, kFlight).With(engine::Ease::InSine);
  co_await engine::Seconds(kFlight);
  // The tween and the wait are timed apart, so this makes sure that it ends exactly on the target.
  GetTransform().SetPosition(target);
  game::AudioManager::Instance().PlaySoundEffect(landSfx);
  Animate(3);
  const engine::Ref<engine::Animator> animator = Object().GetInChildren<engine::Animator>();
  // Waits a frame before the first look, because the trigger just set takes effect only when the
  // animator updates.
  do {
    co_await engine::EndOfFrame();
  } while (animator && (animator->IsInTransition() || animator->NormalizedTime() < 1));
}

void GumBubble::Animate(int bubbleState) const {
  auto* animator = Object().GetInChildren<engine::Animator>();
  if (!animator) return game::LogIt::Error(this, "null m_artAnimator");
  animator->SetInt("BubbleState", bubbleState);
  animator->SetTrigger("Reset");
}

}  // namespace shooter
