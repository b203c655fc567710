/*
 * A rider that hides the bubble under it and, while invisible, takes it off the grid with its
 * collider off, so that shots don't meet it. UpdateVisibility is the centre: it finds the bubble,
 * colours the ghost after it, starts the matching clip, then calls PutBubbleBack or
 * TakeBubbleOffGrid. While isBubbleOffGrid_ is set, the grid doesn't list the bubble, and the
 * ghost has to put it back or see that it reaches the pool. In the level editor the grid is left
 * alone and only the looks follow what lies beneath.
 */
#include "rules/creatures/GhostBubble.h"

#include <utility>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/loading/LevelEditorScene.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/data/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/logging/LogIt.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::IBubble;

ENGINE_COMPONENT(GhostBubble);
ENGINE_COMPONENT(SkeletonReference);

namespace {

void ShowArt(const IBubble& bubble, bool isShown) {
  if (engine::GameObject* art = bubble.BubbleArt()) art->SetActive(isShown);
}

}  // namespace

void SkeletonReference::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("skeletonDataAsset", skeletonDataAsset);
}

// --- its life ---

void GhostBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  m_IsVisible = isAlone_ = false;
  isInLevelEditor = IsInLevelEditor();
  // Shots meet its bubble, or nothing.
  if (engine::Collider* collider = Collider2d()) collider->SetEnabled(false);
  FindArt();
  AddLock();
  OnSegmentLoaded();
}

void GhostBubble::OnDespawn() {
  // Noted down first, because SetAffectedBubble(nullptr) clears both the reference and the flag. A
  // bubble still on the grid isn't the ghost's to pool.
  IBubble* hidden = isBubbleOffGrid_ ? AffectedBubble() : nullptr;
  SetAffectedBubble(nullptr);
  if (hidden) ReturnToPool(hidden);
  RidingBubble::OnDespawn();
}

void GhostBubble::FindArt() {
  artAnimator_ = BubbleArt() ? BubbleArt()->GetInChildren<engine::Animator>() : nullptr;
  if (!artAnimator_) LogIt::Error(this, "Missing an ArtAnimator.");
  skeletons_.clear();
  const auto* reference = Object().Get<SkeletonReference>();
  for (auto* skeleton : Object().GetAllInChildren<engine::SkeletonRenderer>()) {
    // Skeletons without data of their own share the asset named by the SkeletonReference.
    if (!skeleton->Data() && reference) skeleton->SetData(reference->skeletonDataAsset);
    skeletons_.emplace_back(skeleton);
  }
  if (skeletons_.empty()) LogIt::Error(this, "Missing the SkeletonRenderers of its art.");
}

void GhostBubble::OnSegmentLoaded() {
  // Without this a reload in the editor would leave two endless refresh routines side by side.
  refresh_.Stop();
  if (Object().IsActive()) refresh_ = StartRoutine(Refresh());
}

// Its bubble may be loaded after it. In the editor that can be painted over at any time.
engine::Routine GhostBubble::Refresh() {
  // Outside the editor this looks once, a frame later; in the editor it looks again after each
  // random wait of up to a second.
  co_await engine::NextFrame();
  UpdateVisibility();
  while (isInLevelEditor) {
    co_await engine::Seconds(engine::Random::Shared().Float(0, 1));
    UpdateVisibility();
  }
}

void GhostBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p(VisibleKey, m_IsVisible);
}

// --- its bubble ---

void GhostBubble::SetAffectedBubble(IBubble* bubble) {
  IBubble* before = AffectedBubble();
  // The same bubble again must not get further, as the lines below would clear isBubbleOffGrid_
  // for a bubble that may still be off the grid. Null goes through even when nothing was held.
  if (bubble && bubble == before) return;
  if (before) ShowArt(*before, true);
  RidingBubble::SetAffectedBubble(bubble);
  isBubbleOffGrid_ = false;
  if (!bubble) return;
  SetColorBasedOn(bubble);
  if (!isInLevelEditor) ShowArt(*bubble, false);
}

void GhostBubble::HandleAffectedBubbleDroppedOrPopped(IBubble* bubble) {
  if (isBubbleOffGrid_) {
    // Cut loose from the ghost's object, so that it can finish its own end apart from the ghost.
    // Whichever end event applies then pools it, as the grid doesn't list it.
    bubble->GetGameObject().SetParent(nullptr);
    (bubble->IsPopped() ? bubble->PopEndEvent : bubble->DropEndEvent).Add(&shooter::ReturnToPool);
  }
  SetAffectedBubble(nullptr);
  if (!IsLeaving()) Pop();
}

BubbleColorMask GhostBubble::GetBubbleColorMask() const {
  if (const IBubble* bubble = AffectedBubble()) return bubble->GetBubbleColorMask();
  if (IsLeaving()) return BubbleColorMask::colorless;
  if (const IBubble* under = FindAffectedBubble()) return under->GetBubbleColorMask();
  LogIt::Warn(this, "Null _mAffectedBubble. Cannot get bubbleColorMask.");
  return BubbleColorMask::colorless;
}

void GhostBubble::SetBubbleColorMask(BubbleColorMask mask) {
  if (!AffectedBubble()) SetAffectedBubble(FindAffectedBubble());
  IBubble* bubble = AffectedBubble();
  if (!bubble) return LogIt::Error(this, "Null _mAffectedBubble. Cannot set bubbleColorMask.");
  bubble->SetBubbleColorMask(mask);
  SetColorBasedOn(bubble);
}

void GhostBubble::OnUpdate() {
  IBubble* bubble = AffectedBubble();
  if (!bubble || isInLevelEditor || bubble->IsPopped() || bubble->IsDropped()) return;
  // The ghost's own collider is off, so this one decides whether a shot hits: on while visible,
  // off while invisible.
  if (engine::Collider* collider = bubble->Collider2d()) collider->SetEnabled(m_IsVisible);
  // It gets new art whenever something changes its colour.
  ShowArt(*bubble, false);
}

void GhostBubble::Pop() {
  if (IsPopped()) return;
  // On the grid the shooter sees it pop, counts it and takes it back.
  if (isBubbleOffGrid_ && AffectedBubble()) PutBubbleBack();
  // PutBubbleBack needs the reference, so it is let go only now. A bubble that was off the grid is
  // back in its cell by this point, and the next line finds it there and pops it.
  SetAffectedBubble(nullptr);
  if (IBubble* under = FindAffectedBubble(); under && !under->IsLeaving()) under->Pop();
  BaseBubble::Pop();
}

// --- coming and going ---

void GhostBubble::SetIsVisible(bool isVisible) {
  m_IsVisible = isVisible;
  UpdateVisibility();
}

void GhostBubble::UpdateVisibility() {
  if (IsLeaving()) return;
  if (isInLevelEditor) {
    const IBubble* under = FindAffectedBubble();
    if (under) SetColorBasedOn(under);
    // Said once, though it looks again and again.
    if (!std::exchange(isAlone_, IsOnBoard() && !under) && isAlone_)
      LogIt::Error(this, "How does the ghost at " + Position().ToString() +
                             " we not have an AffectedBubble nor an under?");
    return ShowVisibility();
  }
  if (!Board()) return LogIt::Error(this, "No AffectedBubble and no board is available to get one.");
  if (!AffectedBubble()) SetAffectedBubble(FindAffectedBubble());
  if (!AffectedBubble()) {
    LogIt::Error(this, m_IsVisible ? "What happened to the affected bubble?"
                                   : "GhostBubble at Position " + Position().ToString() +
                                         " could not find an underBubble");
    return Pop();
  }
  SetColorBasedOn(AffectedBubble());
  ShowVisibility();
  m_IsVisible ? PutBubbleBack() : TakeBubbleOffGrid();
}

void GhostBubble::TakeBubbleOffGrid() {
  IBubble* bubble = AffectedBubble();
  // One that is about to pop stays where the shooter hears of it.
  if (bubble->IsLeaving()) return;
  if (engine::Collider* collider = bubble->Collider2d()) {
    collider->SetEnabled(false);
  } else {
    LogIt::Error(this, "Expected a collider2d");
  }
  // If the bubble is off the grid already and the cell is empty, nothing more happens, so this can
  // run again on a later refresh. Another bubble found there is scheduled to pop instead.
  IBubble* under = FindAffectedBubble();
  if (under == bubble) {
    Board()->RemoveCell(Position(), 0);
    bubble->GetGameObject().SetParent(&Object());
    isBubbleOffGrid_ = true;
  } else if (under) {
    under->SchedulePop(0.65f, false);
  }
}

void GhostBubble::PutBubbleBack() {
  IBubble* bubble = AffectedBubble();
  // A shot may have come to rest here meanwhile.
  if (IBubble* under = FindAffectedBubble(); under && under != bubble) under->Pop();
  if (engine::Collider* collider = bubble->Collider2d()) collider->SetEnabled(true);
  // Only a bubble that was off the grid goes back through SetCell; for one that never left,
  // turning its collider on is enough.
  if (!std::exchange(isBubbleOffGrid_, false)) return;
  Board()->SetCell(Position(), bubble, 0);
  // It hasn't heard of any scrolling.
  if (auto* hiding = dynamic_cast<shooter::IHandleOnOffScreen*>(bubble)) hiding->HandleOnScreenEnter();
}

// --- its looks ---

void GhostBubble::SetColorBasedOn(const IBubble* underBubble) const {
  using enum BubbleColorMask;
  constexpr std::pair<const char*, BubbleColorMask> kFlags[] = {{"IsBlue", blue},     {"IsGreen", green},
                                                                {"IsPurple", purple}, {"IsRed", red},
                                                                {"IsTeal", teal},     {"IsYellow", yellow}};
  const BubbleColorMask mask = underBubble->GetBubbleColorMask();
  if (!IsSingleColor(mask) && !isInLevelEditor)
    LogIt::Error(this, "Could not find a single color for the GhostBubble. underBubble.bubbleColorMask: " +
                           engine::EnumName(mask));
  if (!artAnimator_) return;
  // Each flag is written every time, so the last colour goes out as the new one comes on. The test
  // is for equality: blue sets IsBlue alone, while a mask of blue and red together sets none.
  for (const auto& [flag, color] : kFlags) artAnimator_->SetBool(flag, mask == color);
}

void GhostBubble::ShowVisibility() const {
  if (artAnimator_) artAnimator_->SetBool("IsVisible", m_IsVisible);
  const char* clip = m_IsVisible ? VisibleClipName : InvisibleClipName;
  for (const auto& skeleton : skeletons_) {
    // A clip that is already playing is left alone, so repeated refreshes don't start it over. A
    // skeleton without a player is reported as an error too.
    engine::SkeletonPlayer* player = skeleton ? skeleton->Player() : nullptr;
    if (!player || (player->Playing(0) != clip && !player->Play(0, clip, true)))
      LogIt::Error(this, std::string("Missing the animation state ") + clip);
  }
}

}  // namespace game
