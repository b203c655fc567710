/*
 * Shows how far the number of bubbles in a queue has moved since counting began. Counting runs
 * from StartCounting until a win or the fireworks, whichever is first, and each update rewrites
 * the text. Stopping drops the queue and the launcher but leaves the text visible, so the last
 * number stays.
 */
#include "tools/testplay/DebugLevelEditorExtraBubbleCount.h"

#include "BubbleShooterFramework/effects/BubbleFireworkLauncher.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/canvas/Text.h"
#include "foundation/logging/LogIt.h"
#include "level/play/TestGame.h"

namespace game {

ENGINE_COMPONENT(DebugLevelEditorExtraBubbleCount);

void DebugLevelEditorExtraBubbleCount::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_bubbleCount", m_bubbleCount);
}

void DebugLevelEditorExtraBubbleCount::OnCreate() {
  m_bubbleCount->SetEnabled(false);
  TestGame::WinEvent.Add(this, &DebugLevelEditorExtraBubbleCount::StopCounting);
}

void DebugLevelEditorExtraBubbleCount::StartCounting(shooter::BubbleQueue& bubbleQueue,
                                                     shooter::BubbleFireworkLauncher& fireworksLauncher) {
  LogIt::Log("Got bubbleQueue with hashcode " + std::to_string(std::hash<const void*>()(&bubbleQueue)));
  // Unsubscribes from the earlier launcher while it is still known; a second start would otherwise
  // leave that handler behind.
  StopCounting();
  m_bubbleCount->SetEnabled(true);
  queue_ = &bubbleQueue;
  startCount_ = bubbleQueue.BubbleCount();
  fireworks_ = &fireworksLauncher;
  fireworks_->BubbleFireworkStartEvent.Add(this, &DebugLevelEditorExtraBubbleCount::StopCounting);
}

void DebugLevelEditorExtraBubbleCount::StopCounting() {
  // Stopping twice is fine, as the second call finds no launcher.
  if (fireworks_)
    fireworks_->BubbleFireworkStartEvent.Remove(this, &DebugLevelEditorExtraBubbleCount::StopCounting);
  queue_ = nullptr;
  fireworks_ = nullptr;
}

void DebugLevelEditorExtraBubbleCount::OnUpdate() {
  if (!queue_ || !fireworks_) return;
  // With 20 bubbles at the start and 17 now it shows -3.
  m_bubbleCount->SetText(std::to_string(queue_->BubbleCount() - startCount_));
  if (fireworks_->IsPlaying()) StopCounting();
}

}  // namespace game
