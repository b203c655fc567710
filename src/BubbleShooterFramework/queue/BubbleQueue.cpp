/*
 * Keeps the row of bubbles waiting to be shot, with the active one at the front of bubbles_. New
 * bubbles get a colour from colors_ and join at the back, and Dequeue takes from the front and
 * counts the shot. The row may hold more bubbles than are shown: Reposition puts the first
 * ShownCount of them into slots and hides the rest. During a move the bubbles hang on the animated
 * slots, and PlaySequence settles them when it ends. Init must come first, since dealing needs the
 * board.
 */
#include "BubbleShooterFramework/queue/BubbleQueue.h"

#include <algorithm>
#include <array>
#include <utility>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/base/Log.h"
#include "engine/canvas/Pointers.h"
#include "engine/device/Input.h"
#include "engine/objects/World.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "foundation/pool/PoolManager.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/AnimatorPopup.h"
#include "ui/popups/NewPopupService.h"

namespace shooter {

using engine::GameObject;
using game::LogIt;

ENGINE_COMPONENT(BubbleQueue);

namespace {

constexpr int kLowBubbleCount = 5;

void ShowInQueue(IBubble& bubble) {
  // Inactive renderers are included, so art that is switched on later is sorted right too.
  for (auto* renderer : bubble.GetGameObject().GetAllInChildren<engine::Renderer>(engine::Inactive::Include))
    renderer->SetSortingLayer("BubbleQueueMiddle");
}

// The same parent, place, turn and size.
void PutInPlaceOf(GameObject& object, const GameObject& other) {
  object.SetParent(other.Parent(), false);
  object.transform.SetLocalPosition(other.transform.LocalPosition());
  object.transform.SetLocalRotation(other.transform.LocalRotation());
  object.transform.SetLocalScale(other.transform.LocalScale());
}

}  // namespace

void BubbleQueue::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_swappableBubbleTypes", m_swappableBubbleTypes);
  f("normalBubbleType", normalBubbleType);
  f("bubbleDatabase", bubbleDatabase);
  f("m_queueBubbleSpawnPoints", m_queueBubbleSpawnPoints);
  f("newBubbleSpawnPoint", newBubbleSpawnPoint);
  f("bubbleFireworkSpawnPoint", bubbleFireworkSpawnPoint);
  f("bubbleQueueRootTransform", bubbleQueueRootTransform);
  f("bubbleQueueAnimator", bubbleQueueAnimator);
  f("swapParameter", swapParameter);
  f("newBubbleParameter", newBubbleParameter);
  f("idleParameter", idleParameter);
  f("swapSfx", swapSfx);
  f("newColorSfx", newColorSfx);
}

void BubbleQueue::Init(IBoard* board) {
  size = kDefaultQueueSize;
  swappingEnabled = true;
  board_ = board;
  // Only forgets the bubbles; ClearQueue is what returns them to the pool. The shot count stays as
  // it is.
  bubbles_.clear();
  colors_.Restart();
  if (!bubbleQueueRootTransform) bubbleQueueRootTransform = &Object();
}

void BubbleQueue::SetBubbleCount(int count) {
  // The new count is stored in any case, but without handlers there is no tick and hasBeenLow_
  // stays as it was.
  if (std::exchange(bubbleCount_, count) == count || !BubbleCountChangeEvent.HasHandlers()) return;
  if (bubbleQueueAnimator) bubbleQueueAnimator->SetTrigger("Tick");
  // Handlers get the flag as it was before this change, so they can tell the first low count from
  // later ones. Going from 6 to 5 passes false and sets the flag; going on to 4 passes true.
  BubbleCountChangeEvent(count, std::exchange(hasBeenLow_, hasBeenLow_ || count <= kLowBubbleCount));
}

void BubbleQueue::Extend() {
  engine::Log::Info("Bubble Queue is extending from " + std::to_string(size) + " to " +
                    std::to_string(kExtendedQueueSize));
  // The size grows before the loop, because GenerateNextBubble adds nothing to a row that already
  // has size bubbles.
  size = kExtendedQueueSize;
  for (auto i = bubbles_.size(); i < kExtendedQueueSize; ++i)
    if (!GenerateNextBubble()) engine::Log::Error("Why isn't this working?");
  Reposition();
}

std::vector<IBubble*> BubbleQueue::Bubbles() const {
  std::vector<IBubble*> bubbles;
  for (const auto& bubble : bubbles_) bubbles.push_back(bubble.Get());
  return bubbles;
}

// --- dealing and taking ---

IBubble* BubbleQueue::GetBubble(BubbleType bubbleType) {
  IBubble* bubble = bubbleDatabase ? MakeBubble(*bubbleDatabase, bubbleType, {}, board_.Get()) : nullptr;
  if (bubble) bubble->GetGameObject().SetLayer(kQueueLayer);
  return bubble;
}

IBubble* BubbleQueue::GenerateNewBubble(BubbleColorMask colorPool) {
  // An empty colour pool gives null before anything is made.
  if (!HasColor(colorPool)) return nullptr;
  BubbleColorMask color = GetNextColor(colorPool);
  colors_.ValidateColor(color, board_->GetBubbleColorsOnBoard(false));
  IBubble* bubble = GetBubble(normalBubbleType);
  if (!bubble) return nullptr;
  bubble->SetBubbleColorMask(color);
  ShowInQueue(*bubble);
  return bubble;
}

bool BubbleQueue::GenerateNextBubble() {
  const int queued = static_cast<int>(bubbles_.size());
  if (queued >= size) {
    auto hidden =
        std::ranges::find_if(bubbles_, [](auto& bubble) { return !bubble->GetGameObject().IsActiveSelf(); });
    // With a full row nothing is made, but a hidden bubble inside the first size places still
    // counts as a next one. With size 2 and three bubbles, a hidden second one gives 1 < 2, true;
    // a hidden third gives 2 < 2, false. If none is hidden, the index is the row's length and the
    // result is false.
    return hidden - bubbles_.begin() < size;
  }
  if (IsRunningOut()) {
    engine::Log::Warning(
        "BubbleQueue.GenerateNextBubble failed because there are not enough bubbles in the level to add to "
        "the queue.");
    return false;
  }
  BubbleColorMask colors = board_->GetBubbleColorsOnBoard(false);
  // An empty board has no colours to offer, so the level's own are used instead.
  IBubble* bubble = GenerateNewBubble(HasColor(colors) ? colors : board_->levelBubbleColors);
  if (!bubble) return false;
  bubbles_.emplace_back(bubble);
  BubbleAddedEvent(bubble);
  return true;
}

IBubble* BubbleQueue::Dequeue() {
  IBubble* bubble = ActiveBubble();
  if (!bubble) return nullptr;
  // The row is shortened before the count changes, so handlers of the count event see it without
  // this bubble. The bubble isn't pooled here; the caller has it now.
  bubbles_.erase(bubbles_.begin());
  if (!isBubbleInfinite) SetBubbleCount(bubbleCount_ - 1);
  return bubble;
}

BubbleColorMask BubbleQueue::GetNextColor(BubbleColorMask colorPool) {
  return colors_.GetNextColor(colorPool, board_->levelBubbleColors);
}

void BubbleQueue::InsertBubbleInQueue(IBubble* bubble) {
  // Becomes the active bubble without changing the shot count or placing anything. The row may
  // grow past size, and the surplus is hidden at the next Reposition.
  bubbles_.insert(bubbles_.begin(), bubble);
  BubbleAddedEvent(bubble);
}

IBubble* BubbleQueue::InsertBubbleInQueue(BubbleType bubbleType) {
  IBubble* bubble = GetBubble(bubbleType);
  if (bubble) InsertBubbleInQueue(bubble);
  return bubble;
}

void BubbleQueue::ReplaceBubbleInQueue(IBubble* bubble, int index) {
  if (!bubble || index < 0 || index >= static_cast<int>(bubbles_.size())) return;
  GameObject& before = bubbles_[index]->GetGameObject();
  GameObject& object = bubble->GetGameObject();
  // Place and layer are read from the old bubble before it goes back to the pool.
  PutInPlaceOf(object, before);
  object.SetLayer(before.Layer());
  bubbles_[index] = bubble;
  PoolManager::PoolObject(&before);
}

IBubble* BubbleQueue::ReplaceActiveBubble(BubbleType bubbleType) {
  // Checked before a bubble is made, since in an empty row it would have no place to go.
  if (bubbles_.empty()) return nullptr;
  IBubble* bubble = GetBubble(bubbleType);
  if (!bubble) return nullptr;
  ShowInQueue(*bubble);
  ReplaceActiveBubble(bubble);
  return bubble;
}

void BubbleQueue::RemoveBubble(IBubble* bubble) {
  auto found = std::ranges::find(bubbles_, bubble);
  if (found == bubbles_.end()) return;
  bubbles_.erase(found);
  ReturnToPool(bubble);
  // Refills only when a single bubble is left and there are shots for more. Two bubbles with 4
  // shots left become one and then two again; with 1 shot left the row stays at one.
  if (bubbles_.size() == 1 && bubbleCount_ > 1) GenerateNextBubble();
}

void BubbleQueue::ReplaceInvalidBubblesOnQueue() {
  const BubbleColorMask colors = board_->GetBubbleColorsOnBoard(false);
  if (!HasColor(colors)) return;  // None would be better than the others.
  bool isAnyChanged = false;
  for (IBubble* bubble : Bubbles()) {
    // A bubble of all colours stays what it is.
    if (IsColor(colors, bubble->GetBubbleColorMask()) || IsEverything(bubble->GetBubbleColorMask())) continue;
    bubble->SetBubbleColorMask(GetNextColor(colors));
    ShowInQueue(*bubble);
    isAnyChanged = true;
    if (GameObject* art = bubble->BubbleArt()) {
      art->transform.SetLocalScale(0.4f);
      engine::ScaleTo(*art, 1, 0.3f).With(engine::Ease::OutBack);
    }
  }
  // One sound for the whole row, however many bubbles changed colour.
  if (isAnyChanged) game::AudioManager::Instance().PlaySoundEffect(newColorSfx);
}

void BubbleQueue::ClearQueue() {
  // The row is emptied first, so bubbles_ no longer holds these bubbles while they return to the
  // pool.
  for (const auto& bubble : std::exchange(bubbles_, {})) ReturnToPool(bubble.Get());
}

// --- places ---

GameObject* BubbleQueue::SlotAt(int index) const {
  // Past the last slot is an ordinary answer and isn't logged, unlike an unset slot. The index
  // must not be negative.
  if (index >= static_cast<int>(m_queueBubbleSpawnPoints.size())) return nullptr;
  GameObject* slot = m_queueBubbleSpawnPoints[index].Get();
  if (!slot) LogIt::Error(this, "m_queueBubbleSpawnPoints[" + std::to_string(index) + "] is null");
  return slot;
}

engine::Vec2 BubbleQueue::GetPositionOfSpawnPoint(int queueCount) const {
  if (const GameObject* slot = queueCount < 0 ? nullptr : SlotAt(queueCount))
    return slot->transform.Position();
  LogIt::Error(this,
               "Why are you asking to get spawn point position of queue number which does not exist. Queue "
               "number: " +
                   std::to_string(queueCount));
  return {};
}

// Gum that comes back may leave more of them than there are shots.
int BubbleQueue::ShownCount() const {
  // With 3 bubbles, size 2 and 1 shot left, this gives 1; with endless shots it gives 2.
  const int count = std::min<int>(bubbles_.size(), size);
  return isBubbleInfinite ? count : std::min(count, bubbleCount_);
}

void BubbleQueue::Reposition() {
  const int shown = ShownCount();
  for (int i = 0; i < static_cast<int>(bubbles_.size()); ++i) {
    GameObject& bubble = bubbles_[i]->GetGameObject();
    GameObject* slot = i < shown ? SlotAt(i) : nullptr;
    if (slot) {
      PutInPlaceOf(bubble, *slot);
      // Moved from the slot to the root, so the bubble no longer hangs on what the animator moves.
      bubble.SetParent(bubbleQueueRootTransform.Get());
    }
    bubble.SetActive(slot != nullptr);
  }
}

// Hangs the bubble on a slot with no offset of its own, so it follows the slot's animation.
// Without a slot it stays where it is.
void BubbleQueue::RideOn(int bubble, GameObject* slot) {
  if (!slot) return;
  GameObject& object = bubbles_[bubble]->GetGameObject();
  object.SetParent(slot, false);
  object.transform.Reset();
  object.SetActive(true);
}

// --- animations ---

bool BubbleQueue::PlayNextBubbleSequence() {
  if (IsAnimating()) return false;
  if (bubbles_.empty()) return true;
  // Everybody starts where he was before the row moved up.
  const int count = ShownCount();
  // With size 2, the first bubble starts in slot 1 and the second at newBubbleSpawnPoint. The
  // animation then brings them forward.
  for (int i = 0; i < count; ++i) RideOn(i, i + 1 < size ? SlotAt(i + 1) : newBubbleSpawnPoint.Get());
  animation_ = StartRoutine(PlaySequence(newBubbleParameter + std::to_string(size), 0));
  return true;
}

bool BubbleQueue::Swap() {
  if (!CanSwap()) return false;
  game::AudioManager::Instance().PlaySoundEffect(swapSfx);
  const int count = ShownCount();
  for (int i = 0; i < count; ++i) RideOn(i, SlotAt(i));
  // The number of shown bubbles is both the end of the trigger's name and how many take part in
  // the turn.
  animation_ = StartRoutine(PlaySequence(swapParameter + std::to_string(count), count));
  // Raised once the animation is started, not when it ends, so handlers can't count on the new
  // order yet.
  BubbleSwapEvent();
  return true;
}

void BubbleQueue::PlayFireAnimation() {
  if (bubbleQueueAnimator) bubbleQueueAnimator->SetTrigger("fire");
}

// Afterwards the first bubble goes behind the others of the so many in front.
engine::Routine BubbleQueue::PlaySequence(std::string parameter, int rotated) {
  Trigger(parameter);
  co_await engine::Until([this] { return IsAnimationOver(); });
  Trigger(idleParameter);
  // The row may have shrunk during the wait, and rotating past its end would be undefined.
  rotated = std::min<int>(rotated, bubbles_.size());
  // Three bubbles A, B, C become B, C, A. PlayNextBubbleSequence passes 0 and keeps the order.
  if (rotated > 1) std::rotate(bubbles_.begin(), bubbles_.begin() + 1, bubbles_.begin() + rotated);
  Reposition();
}

// A missing or disabled animator counts as finished, or PlaySequence would wait for progress that
// never comes.
bool BubbleQueue::IsAnimationOver() const {
  const engine::Animator* animator = bubbleQueueAnimator.Get();
  return !animator || !animator->IsActiveAndEnabled() ||
         (animator->NormalizedTime() >= 1 && !animator->IsInTransition());
}

// At once, and never later by accident.
void BubbleQueue::Trigger(const std::string& parameter) {
  if (!bubbleQueueAnimator) return;
  bubbleQueueAnimator->SetTrigger(parameter);
  // The animator takes up the trigger now, so the next IsAnimationOver looks at the new state and
  // not at the finished old one. A trigger that no transition used is then cleared.
  bubbleQueueAnimator->UpdateNow();
  bubbleQueueAnimator->ResetTrigger(parameter);
}

// --- tapping the queue swaps ---

bool BubbleQueue::CanSwap() const {
  // ShownCount above 1 also proves that there is an active bubble, so it must be tested before
  // ActiveBubble is used.
  return swappingEnabled && !IsAnimating() && ShownCount() > 1 &&
         std::ranges::count(m_swappableBubbleTypes, ActiveBubble()->GetBubbleType()) > 0 &&
         !InputLocker::IsLocked(InputLocker::SWAP) && !IsPopupInTheWay();
}

bool BubbleQueue::IsPopupInTheWay() const {
  const game::IPopupService* service = game::NewPopupService::Instance();
  const game::IPopup* popup = service ? service->ActivePopup() : nullptr;
  // An AnimatorPopup doesn't block swapping; any other active popup does.
  return popup && !dynamic_cast<const game::AnimatorPopup*>(popup);
}

bool BubbleQueue::IsTouched(engine::Vec2 point) const {
  // Room for 16 colliders at one point, and only the first count entries are filled.
  std::array<GameObject*, 16> found;
  int count = engine::Physics::CollidersAt(point, engine::Layers(Object().Layer()), found);
  return std::find(found.begin(), found.begin() + count, &Object()) != found.begin() + count;
}

void BubbleQueue::OnUpdate() {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return;
  // The finger is forgotten each frame and kept again only while it is still on the queue. A touch
  // that slides off is lost, and sliding back doesn't bring it back, since it is neither new nor
  // remembered. So a swap needs a touch that begins, stays and ends here.
  const std::optional<int> finger = std::exchange(finger_, {});
  for (const engine::Touch& touch : engine::Input::Touches()) {
    if (touch.phase != engine::TouchPhase::Began && touch.id != finger) continue;
    if (touch.phase == engine::TouchPhase::Cancelled || !IsTouched(camera->ScreenToWorld(touch.position)))
      continue;
    if (touch.phase != engine::TouchPhase::Ended)
      finger_ = touch.id;
    else if (!engine::Pointers::IsOverInterface(touch.id))
      Swap();
  }
}

}  // namespace shooter
