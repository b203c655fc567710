/*
 * Shows the shots left in a BubbleQueue as text and as an animator number. OnStart writes the
 * first value, since the event reports only changes. After that OnBubbleCountChanged keeps it
 * current between OnEnable and OnDisable.
 */
#include "BubbleShooterFramework/queue/BubbleCounterLabel.h"

#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/animation/Animator.h"
#include "engine/objects/GameObject.h"
#include "engine/render/TextMesh.h"

namespace shooter {

ENGINE_COMPONENT(BubbleCounterLabel);

void BubbleCounterLabel::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("bubbleQueue", bubbleQueue);
  f("infinitySymbol", infinitySymbol);
  f("bubbleCountAnimator", bubbleCountAnimator);
  f("countParameter", countParameter);
}

void BubbleCounterLabel::OnCreate() {
  textMesh_ = Object().GetInChildren<engine::TextMesh>();
}

void BubbleCounterLabel::OnEnable() {
  if (bubbleQueue) bubbleQueue->BubbleCountChangeEvent.Add(this, &BubbleCounterLabel::OnBubbleCountChanged);
}

void BubbleCounterLabel::OnDisable() {
  if (bubbleQueue)
    bubbleQueue->BubbleCountChangeEvent.Remove(this, &BubbleCounterLabel::OnBubbleCountChanged);
}

void BubbleCounterLabel::OnStart() {
  if (!bubbleQueue) return;
  // A finite count ends here; the rest is for endless shots.
  if (!bubbleQueue->isBubbleInfinite) return SetBubbleCount(bubbleQueue->BubbleCount());
  if (textMesh_) textMesh_->text.clear();
  if (infinitySymbol) infinitySymbol->SetActive(true);
}

void BubbleCounterLabel::SetBubbleCount(int count) {
  // Stored even without a text or an animator, so BubbleCount still answers.
  bubbleCount_ = count;
  if (textMesh_) textMesh_->text = std::to_string(count);
  if (bubbleCountAnimator) bubbleCountAnimator->SetInt(countParameter, count);
}

void BubbleCounterLabel::OnBubbleCountChanged(int newAmount, bool) {
  // With endless shots the changes are ignored, or a number would appear beside the symbol.
  if (!bubbleQueue->isBubbleInfinite) SetBubbleCount(newAmount);
}

}  // namespace shooter
