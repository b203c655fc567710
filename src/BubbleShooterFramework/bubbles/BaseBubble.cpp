/*
 * Carries a pooled bubble from spawn to despawn. SchedulePop starts a countdown that ends in Pop;
 * Pop and Drop set their flags, tell their listeners and start a routine that plays the fall, if
 * any, and the effect, and closes with DispatchEnd. Listeners may pop, disable or respawn the
 * bubble in the middle of an event, so state is set before each such event and looked at again
 * after it. Art and effects are borrowed from the pool and go back to it.
 */
#include "BubbleShooterFramework/bubbles/BaseBubble.h"

#include <algorithm>

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/board/ScreenEdges.h"
#include "BubbleShooterFramework/bubbles/BubblePalette.h"
#include "BubbleShooterFramework/effects/IPopEffectPoolable.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/base/PerRun.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/FallingBody.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/pool/PoolManager.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

using engine::GameObject;
using engine::Ref;
using engine::Routine;
using game::Dispatch;
using game::LogIt;

ENGINE_COMPONENT(BaseBubble);

namespace {

engine::PerRun<int> lastId;

// Without offset, turn or scale of its own.
void PutUnder(GameObject& object, GameObject& parent) {
  object.SetParent(&parent, false);
  object.transform.Reset();
}

float Draw(float from, float to) {
  return engine::Random::Shared().Float(from, to);
}

}  // namespace

void BaseBubble::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_bubbleColorMask", m_bubbleColorMask);
  f("m_isAnchor", m_isAnchor);
  f("m_popScore", m_popScore);
  f("artPlacement", artPlacement);
  f("artPrefab", artPrefab);
  f("picture", picture);
  f("pictureArt", pictureArt);
  f("palette", palette);
  f("popSfx", popSfx);
  f("popSfxVolume", popSfxVolume);
  f("m_isChainable", m_isChainable);
  f("hasToGo", hasToGo);
  f("paintTakes", paintTakes);
  f("m_popEffectPrefab", m_popEffectPrefab);
  f("m_onScreenRadius", m_onScreenRadius);
  f("disableAnimatorOnHide", disableAnimatorOnHide);
  f("m_shouldPersistInPool", m_shouldPersistInPool);
  f("minHorizontalForce", minHorizontalForce);
  f("maxHorizontalForce", maxHorizontalForce);
  f("minVerticalForce", minVerticalForce);
  f("maxVerticalForce", maxVerticalForce);
  f("minTorque", minTorque);
  f("maxTorque", maxTorque);
  f("popOnTimer", popOnTimer);
  f("minDropDuration", minDropDuration);
  f("maxDropDuration", maxDropDuration);
  f("popOnYPosition", popOnYPosition);
}

engine::Collider* BaseBubble::Collider2d() const {
  // Looked up on first use and kept; while there is none, each call looks again.
  if (!collider_) collider_ = Object().Get<engine::Collider>();
  return collider_.Get();
}

void BaseBubble::SetBoard(IBoard* board) {
  board_ = board;
}

void BaseBubble::SetIsOnBoard(bool isOnBoard) {
  isOnBoard_ = isOnBoard;
  if (!isOnBoard) turnLock_.reset();
}

void BaseBubble::SetPosition(VectorHex position) {
  col_ = position.Col();
  row_ = position.Row();
}

// --- pool ---

void BaseBubble::OnCreate() {
  // Others may change the sound during a life, as a mass drop does with the volume, so OnSpawn
  // restores it from these copies.
  ownPopSfx_ = popSfx;
  ownPopSfxVolume_ = popSfxVolume;
}

void BaseBubble::OnSpawn() {
  board_ = nullptr;
  isOnBoard_ = false;
  activateUponPop_ = false;
  Unschedule();
  isPopped_ = isDropped_ = false;
  // Ends still owed from an earlier life must not be reported to the listeners of this one.
  owesPopEnd_ = owesDropEnd_ = false;
  lockCount_ = 0;
  // -1 means no cell yet; PlayEffect then leaves its effect under the bubble instead of handing it
  // to the board.
  col_ = row_ = -1;
  popSfx = ownPopSfx_;
  popSfxVolume = ownPopSfxVolume_;
  // Vanish switched it off if the last life ended with an effect.
  if (engine::Collider* collider = Collider2d()) collider->SetEnabled(true);
  id_ = (*lastId)++;
  GetTransform().Reset();
  // An art of its own wins over the picture, which needs pictureArt in place before it can be
  // shown.
  if (artPrefab) return SetArt(artPrefab, ArtPlacement());
  if (!picture) return;
  SetArt(pictureArt, ArtPlacement());
  ShowPicture(picture);
}

void BaseBubble::OnDespawn() {
  wasPoppedBy_ = PopCondition::Unknown;
  PopEvent.Clear();
  PopScheduledEvent.Clear();
  PopEndEvent.Clear();
  DropEvent.Clear();
  DropEndEvent.Clear();
  SetArt(nullptr, ArtPlacement());
  OverridePopEffectPrefab = nullptr;
  // Fall removes the body itself when it runs to its end; this catches a fall that was cut short.
  engine::DestroyNow(Object().Get<engine::FallingBody>());
}

// --- popping ---

void BaseBubble::SchedulePop(float delay, bool activateUponPop) {
  if (isPopped_ || isDropped_) return;
  const double endTime = engine::Time::Now() + delay;
  if (isScheduledToPop_) {
    // The running countdown reads the end time anew each frame, so moving it forward is enough.
    // With 0.5 seconds left, a request for 0.2 pops the bubble in 0.2, and one for 0.8 changes
    // nothing.
    schedulePopEndTime_ = std::min(schedulePopEndTime_, endTime);
    activateUponPop_ |= activateUponPop;
    return;
  }
  isScheduledToPop_ = true;
  schedulePopEndTime_ = endTime;
  activateUponPop_ = activateUponPop;
  countdown_ = StartRoutine(CountDown());
  Dispatch(PopScheduledEvent, this, delay);
}

Routine BaseBubble::CountDown() {
  // Even a delay of 0 waits for the end of the frame, so further requests from the same frame can
  // still join in.
  co_await engine::EndOfFrame();
  while (engine::Time::Now() < schedulePopEndTime_) co_await engine::NextFrame();
  if (activateUponPop_) Activate();
  // Activate may already have popped it.
  if (!isPopped_) Pop();
}

void BaseBubble::Unschedule() {
  isScheduledToPop_ = false;
  countdown_.Stop();
}

void BaseBubble::Activate() {
  Dispatch(ActivateEvent, this);
}

void BaseBubble::Pop() {
  if (isPopped_ || isDropped_) return;
  Unschedule();
  isPopped_ = true;
  // Set before the event, so that a listener who disables the object still brings about the report
  // of the end, through OnDisable.
  owesPopEnd_ = true;
  Dispatch(PopEvent, this);
  // No routine is started on an inactive object, so the end is reported at once, unless OnDisable
  // has done so already.
  if (!Object().IsActive()) return DispatchEnd();
  leaving_ = StartRoutine(PopSequenceRoutine());
}

void BaseBubble::PopIgnoreDrop() {
  // Stops the fall but leaves owesDropEnd_ set, so the end of the pop reports the end of the drop
  // as well.
  if (std::exchange(isDropped_, false)) leaving_.Stop();
  Pop();
}

// Locks are counted: after two AddLock calls the bubble can be popped only when both have been
// removed.
void BaseBubble::RemoveLock() {
  if (--lockCount_ < 0)
    LogIt::Error(this, "m_lock = " + std::to_string(lockCount_) + ". That doesn't seem right.");
}

void BaseBubble::LockBoard() {
  // A second call makes the new lock before the old one goes. Their keys differ, so the board is
  // held without a gap.
  if (IsOnBoard()) turnLock_ = std::make_unique<TurnLock>(*this, TurnLock::Holds::Falls);
  LockEvent(this);
}

void BaseBubble::UnlockBoard() {
  turnLock_.reset();
  UnlockEvent(this);
}

Routine BaseBubble::PopSequenceRoutine() {
  co_await PopAnimationSequence();
  DispatchEnd();
}

// Reached from the end of both sequences, from OnDisable and where no routine can start. Each flag
// is cleared before its event goes out, so however many of these paths are taken, and even if a
// listener causes another call, an end is reported once. The lock goes first, so listeners find
// this bubble no longer holding the turn.
void BaseBubble::DispatchEnd() {
  turnLock_.reset();
  if (std::exchange(owesPopEnd_, false)) Dispatch(PopEndEvent, this);
  if (std::exchange(owesDropEnd_, false)) Dispatch(DropEndEvent, this);
}

// --- falling ---

void BaseBubble::Drop() {
  // Unlike Pop, this doesn't ask whether the bubble is already leaving; the caller does, as the
  // drop command does with IsLeaving.
  Unschedule();
  isDropped_ = true;
  owesDropEnd_ = true;
  Dispatch(DropEvent, this);
  // If the event has already led to the end of the drop, a lock taken now could outlast it. A
  // bubble popped by PopIgnoreDrop still owes that end, and its pop releases the lock.
  if (owesDropEnd_ && As<IHoldTurnWhileFalling>(this))
    turnLock_ = std::make_unique<TurnLock>(*this, TurnLock::Holds::Falls);
  // Who heard of it has popped it instead.
  if (!isDropped_) return;
  if (!Object().IsActive()) {
    LogIt::Error(this, "Cannot start DropSequenceRoutine on an inactive gameObject");
    return DispatchEnd();
  }
  leaving_ = StartRoutine(DropSequenceRoutine());
}

Routine BaseBubble::DropSequenceRoutine() {
  co_await Fall();
  co_await PopAnimationSequence();
  DispatchEnd();
}

Routine BaseBubble::Fall() {
  Object().SetLayer(kFallingLayer);
  auto& body = Object().GetOrAdd<engine::FallingBody>();
  body.AddForce({Draw(minHorizontalForce, maxHorizontalForce), Draw(minVerticalForce, maxVerticalForce)});
  body.AddTorque(Draw(minTorque, maxTorque));
  if (popOnTimer) {
    // With the default range of 1.5 to 1.5 each fall lasts 1.5 seconds.
    co_await engine::Seconds(Draw(minDropDuration, maxDropDuration));
  } else {
    while (GetTransform().Position().y > popOnYPosition) co_await engine::NextFrame();
  }
  // Without its body the bubble stays where it is while the effect plays.
  engine::DestroyNow(&body);
}

// --- the effect ---

GameObject* BaseBubble::FindMeter() const {
  GameObject* meter = board_ ? board_->MeterFilledBy(*this) : nullptr;
  return meter && ScreenEdges::Now().Show(meter->transform.Position().y) ? meter : nullptr;
}

bool BaseBubble::IsOnScreen() const {
  return ScreenEdges::Now().Show(GetTransform().Position().y);
}

Routine BaseBubble::PopAnimationSequence() {
  Prefab effectPrefab = OverridePopEffectPrefab ? OverridePopEffectPrefab : PopEffectPrefab();
  // What flies to the meter is seen, wherever it comes from.
  GameObject* meter = FindMeter();
  // Unseen bubbles and those without an effect skip the sound and the wait, so their end is
  // reported right away.
  if (!effectPrefab || (!meter && !IsOnScreen())) co_return;
  PlayPopSfx();
  Vanish();
  co_await PlayEffect(effectPrefab, meter, true);
}

namespace {

// A pooled copy that goes back however the routine that shows it ends.
class Loan {
 public:
  explicit Loan(GameObject* copy) : copy_(copy) {}
  Loan(const Loan&) = delete;
  ~Loan() {
    if (copy_) PoolManager::PoolObject(copy_.Get());
  }
  GameObject* Get() const { return copy_.Get(); }

 private:
  Ref<GameObject> copy_;
};

}  // namespace

void BaseBubble::Vanish() {
  if (engine::Collider* collider = Collider2d()) collider->SetEnabled(false);
  if (bubbleArt_) bubbleArt_->SetActive(false);
}

Routine BaseBubble::PlayEffect(Prefab effectPrefab, Ref<GameObject> target, bool reportArrival,
                               GameObject* place) {
  Loan effect(PoolManager::GetInstance(effectPrefab));
  if (!effect.Get()) co_return;
  PutUnder(*effect.Get(), place ? *place : Object());
  // The place only gives the position. It may be part of the art, and an effect left under it
  // would be hidden along with that.
  if (place) effect.Get()->SetParent(&Object());
  const Ref<IPopEffectPoolable> flight = effect.Get()->Get<IPopEffectPoolable>();
  if (flight) {
    // A pooled copy may still carry the listener of the bubble that used it before.
    flight->EffectReachedTarget.Clear();
    if (target && reportArrival) flight->EffectReachedTarget.Add(this, &BaseBubble::OnEffectReachedTarget);
    flight->InitTarget(target.Get());
  } else if (target && reportArrival) {
    // An effect that can't fly will never announce an arrival, so it counts as arrived at once.
    OnEffectReachedTarget();
  }
  // The board may scroll away from under it.
  if (board_ && col_ != -1 && row_ != -1 && !isDropped_) effect.Get()->SetParent(&board_->BubbleContainer());

  Ref<engine::ParticleSystem> particles = effect.Get()->GetInChildren<engine::ParticleSystem>();
  if (particles) particles->Play();
  // Waits for the later of the two. An effect with neither particles nor a flight goes straight
  // back to the pool.
  while ((particles && particles->IsPlaying()) || (flight && flight->IsUnderWay()))
    co_await engine::NextFrame();
}

void BaseBubble::OnEffectReachedTarget() {
  Dispatch(ParticlesReachedMeterEvent, this);
}

void BaseBubble::PlayPopSfx() {
  if (popSfx) game::AudioManager::Instance().PlaySoundEffect(popSfx, popSfxVolume);
}

// --- saving ---

void BaseBubble::KeyAndPropertyNameMapping(BubbleProperties& p) {
  p("col", col_);
  p("row", row_);
}

// Saving and loading share one mapping, so a field added there is covered both ways. It can't be
// const because Load fills the fields through it, hence the cast.
SaveData BaseBubble::GetSaveData() const {
  SaveData saveData;
  BubbleProperties properties{.written = &saveData};
  const_cast<BaseBubble*>(this)->KeyAndPropertyNameMapping(properties);
  return saveData;
}

void BaseBubble::Load(const SaveData& saveData) {
  BubbleProperties properties{.read = &saveData};
  KeyAndPropertyNameMapping(properties);
}

// --- art ---

void BaseBubble::SetArt(const Prefab& prefab, GameObject* placement) {
  if (bubbleArt_) {
    // The next one to use it expects to see it.
    HandleOnScreenEnter();
    PoolManager::PoolObject(bubbleArt_.Get());
  }
  bubbleArt_ = prefab ? PoolManager::GetInstance(prefab) : nullptr;
  if (bubbleArt_) PutUnder(*bubbleArt_, placement ? *placement : Object());
}

// The art must already be there and have a SpriteRenderer, so call SetArt first.
void BaseBubble::ShowPicture(std::shared_ptr<engine::Sprite> sprite) {
  bubbleArt_->Get<engine::SpriteRenderer>()->sprite = std::move(sprite);
}

BaseBubble::Prefab BaseBubble::ArtOf(BubbleColorMask color) const {
  return palette ? palette->Art(color) : nullptr;
}

BaseBubble::Prefab BaseBubble::PopEffectOf(BubbleColorMask color) const {
  return palette ? palette->PopEffect(color) : nullptr;
}

void BaseBubble::HandleOnScreenExit() {
  for (auto* renderer : Object().GetAllInChildren<engine::Renderer>(engine::Inactive::Include)) {
    // Only what was on is noted, so HandleOnScreenEnter doesn't switch on a renderer that was off
    // for another reason. Of three with one off, two are hidden and two come back. A repeated exit
    // finds nothing more to hide and keeps the list.
    if (!renderer->IsEnabled()) continue;
    renderer->SetEnabled(false);
    hiddenRenderers_.emplace_back(renderer);
  }
  auto* animator = disableAnimatorOnHide ? Object().GetInChildren<engine::Animator>() : nullptr;
  if (!animator || !animator->IsEnabled()) return;
  animator->SetEnabled(false);
  stoppedAnimator_ = animator;
}

void BaseBubble::HandleOnScreenEnter() {
  // A renderer may have been destroyed while it was hidden, hence the check.
  for (const auto& renderer : hiddenRenderers_)
    if (renderer) renderer->SetEnabled(true);
  hiddenRenderers_.clear();
  if (stoppedAnimator_) stoppedAnimator_->SetEnabled(true);
  stoppedAnimator_ = nullptr;
}

}  // namespace shooter
