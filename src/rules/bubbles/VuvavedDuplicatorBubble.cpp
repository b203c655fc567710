/*
 * Moves a pod between two layers of its cell and keeps one colour for all pods. Turn start puts it
 * on layer 1, so that a shot can land on layer 0 of the same cell. As the shot lands its colour is
 * stored, and once landed it is popped. After the popping the pod returns to layer 0, and at turn
 * end the pods that weren't hit take the stored colour.
 */
#include "rules/bubbles/VuvavedDuplicatorBubble.h"

#include <algorithm>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "engine/animation/Animator.h"
#include "engine/base/PerRun.h"
#include "engine/objects/GameObject.h"
#include "engine/physics/Collider.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::IBubble;

ENGINE_COMPONENT(VuvavedDuplicatorBubble);

namespace {

constexpr int kUnseenByShots = 0;

// Of the last plain shot that any of them has swallowed.
engine::PerRun<BubbleColorMask> mirrorHitColor;

int AnimatorColor(BubbleColorMask color) {
  switch (color) {
    using enum BubbleColorMask;
    case red:
      return 1;
    case yellow:
      return 2;
    case green:
      return 3;
    case teal:
      return 4;
    case blue:
      return 5;
    case purple:
      return 6;
    default:
      return IsEverything(color) ? 7 : 0;
  }
}

}  // namespace

void VuvavedDuplicatorBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  // Written as 0 even while the pod is open, so it is saved as closed.
  p("layer", *this, &VuvavedDuplicatorBubble::SavedLayer, &VuvavedDuplicatorBubble::SetLayer);
}

void VuvavedDuplicatorBubble::OnSpawn() {
  layer_ = 0;
  BaseBubble::OnSpawn();
  SetBubbleColorMask(BubbleColorMask::colorless);
}

void VuvavedDuplicatorBubble::OnSegmentCleared() {
  *mirrorHitColor = BubbleColorMask::colorless;
}

void VuvavedDuplicatorBubble::SetLayer(int layer) {
  // Asked for the layer it is on already, the pod finds itself in that place and returns before
  // the grid is touched.
  layer = std::clamp(layer, 0, 1);
  if (!IsOnBoard()) {
    layer_ = layer;
    return;
  }
  // What has that place, a cover for one, would be lost.
  if (Board()->GetCell(Position(), layer)) return;
  // The exchange yields the old layer for the removal and stores the new one, so Layer() is right
  // by the time of SetCell.
  Board()->RemoveCell(Position(), std::exchange(layer_, layer));
  Board()->SetCell(Position(), this, layer_);
  Object().SetLayer(kUnseenByShots);
}

// --- a turn ---

void VuvavedDuplicatorBubble::OnTurnStart() {
  if (!IsOnBoard()) return;
  SetLayer(1);
  // Still on layer 0 here means that something else holds layer 1; shots then meet the closed pod.
  Object().SetLayer(layer_ == 1 ? kUnseenByShots : shooter::kBoardLayer);
}

bool VuvavedDuplicatorBubble::OnInterruptBubbleLanding(IBubble* landingBubble, shooter::VectorHex position) {
  if (position == Position() && landingBubble->GetBubbleType() == shooter::BubbleType::NormalColored) {
    *mirrorHitColor = landingBubble->GetBubbleColorMask();
    SetBubbleColorMask(*mirrorHitColor);
  }
  return true;
}

void VuvavedDuplicatorBubble::OnBubbleLanded(IBubble* bubble) {
  if (bubble->Position() == Position() && !bubble->IsLeaving()) bubble->Pop();
}

void VuvavedDuplicatorBubble::OnTurnEnd() {
  // Comparing first spares pods that have the colour already another Reset of their animator.
  if (!IsLeaving() && IsPoppable() && GetBubbleColorMask() != *mirrorHitColor)
    SetBubbleColorMask(*mirrorHitColor);
}

void VuvavedDuplicatorBubble::Pop() {
  Object().SetLayer(shooter::kBoardLayer);
  BaseBubble::Pop();
}

// --- its looks ---

engine::Animator* VuvavedDuplicatorBubble::ArtAnimator() const {
  return BubbleArt() ? BubbleArt()->Get<engine::Animator>() : nullptr;
}

void VuvavedDuplicatorBubble::SetBubbleColorMask(BubbleColorMask mask) {
  BaseBubble::SetBubbleColorMask(mask);
  engine::Animator* animator = ArtAnimator();
  if (!animator) return;
  animator->SetInt("Color", AnimatorColor(mask));
  animator->SetTrigger("Reset");
}

engine::Routine VuvavedDuplicatorBubble::PopSequenceRoutine() {
  // The next shot doesn't wait for the pod to burst.
  if (engine::Collider* collider = Collider2d()) collider->SetEnabled(false);
  // Held as a Ref because the art may go during the waits; isOpening then ends the loop.
  const engine::Ref<engine::Animator> animator = ArtAnimator();
  if (animator) animator->SetBool("Popping", true);
  auto isOpening = [&] {
    return animator && animator->IsEnabled() &&
           (animator->IsInTransition() ||
            (animator->IsInState("Duplicator_Pop") && animator->NormalizedTime() < 1));
  };
  // Waits a frame before the first look, to let the animator take up Popping.
  do co_await engine::EndOfFrame();
  while (isOpening());
  co_await BaseBubble::PopSequenceRoutine();
}

}  // namespace game
