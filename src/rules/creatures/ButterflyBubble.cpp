/*
 * A coloured bubble that takes another bubble's slot on the grid and holds on to that bubble
 * through m_affectedBubble. It starts on layer 1 and moves to layer 0 at its first turn start,
 * when SettleOn locks what was there. A match beside it only sets m_shouldFly; once the popping is
 * over, the flight puts the old bubble back and settles on a new one. Pop, drop and despawn hand
 * the held bubble to the pool, since the grid no longer lists it.
 */
#include "rules/creatures/ButterflyBubble.h"

#include <algorithm>
#include <utility>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/TurnLock.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/loading/LevelEditorScene.h"
#include "engine/animation/Animator.h"
#include "engine/data/Random.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "rules/bubbles/Glide.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::IBubble;
using shooter::VectorHex;

ENGINE_COMPONENT(ButterflyBubble);

namespace {

constexpr int kRange = 3;
constexpr float kFlightSeconds = 1;

}  // namespace

void ButterflyBubble::Fields(engine::Fields& f) {
  ColoredBubble::Fields(f);
  f("flySfx", flySfx);
}

// --- its life ---

void ButterflyBubble::OnSpawn() {
  // Both are reset because a pooled butterfly comes back with its last values; with m_bubbleInited
  // still true it would report layer 0 and skip its first settling.
  m_shouldFly = m_bubbleInited = false;
  ColoredBubble::OnSpawn();
}

void ButterflyBubble::OnDespawn() {
  PoolAffectedBubble();
  ColoredBubble::OnDespawn();
}

// A board that is cleared doesn't know of the covered bubble.
void ButterflyBubble::OnDestroy() {
  if (m_affectedBubble) engine::Destroy(&m_affectedBubble->GetGameObject());
}

int ButterflyBubble::Layer() const {
  return !m_bubbleInited || IsInLevelEditor() ? editorLayer : 0;
}

void ButterflyBubble::Pop() {
  ColoredBubble::Pop();
  PoolAffectedBubble();
}

void ButterflyBubble::Drop() {
  ColoredBubble::Drop();
  PoolAffectedBubble();
}

void ButterflyBubble::OnTurnStart() {
  m_shouldFly = false;
  if (!IsOnBoard()) return;
  if (!m_bubbleInited) InitBubbleAfterSpawn();
  if (!ArtAnimator())
    LogIt::Error("ButterflyBubble", "The bubble expected an animator to be in the bubble art for butterfly");
}

// --- its bubble ---

void ButterflyBubble::InitBubbleAfterSpawn() {
  Board()->RemoveCell(Position(), editorLayer);
  m_bubbleInited = true;
  SettleOn(Position());
}

void ButterflyBubble::SettleOn(VectorHex cell) {
  // Read before SetCell, which puts the butterfly into this same slot on layer 0. The cell may be
  // empty, and then it holds nothing.
  IBubble* covered = Board()->GetCell(cell, 0);
  m_affectedBubble = covered;
  Board()->SetCell(cell, this, 0);
  if (!covered) return;
  covered->AddLock();
  engine::GameObject& object = covered->GetGameObject();
  object.SetParent(&Board()->BubbleContainer());
  object.transform.SetLocalPosition(Board()->GetLocalPosition(cell));
}

// Empties the reference as it reads it, so a second call answers null: Pop() pools the bubble, and
// a later OnDespawn() finds nothing left to pool. The caller has to place or pool what it gets.
IBubble* ButterflyBubble::ReleaseAffectedBubble() {
  IBubble* covered = std::exchange(m_affectedBubble, {}).Get();
  if (covered && !covered->IsPoppable()) covered->RemoveLock();
  return covered;
}

void ButterflyBubble::PoolAffectedBubble() {
  if (IBubble* covered = ReleaseAffectedBubble()) ReturnToPool(covered);
}

// --- its flight ---

void ButterflyBubble::OnBubblePopped(IBubble* bubble) {
  if (!bubble) return LogIt::Error(this, "OnBubblePopped(null) was called.");
  if (!m_bubbleInited) return LogIt::Warn(this, "Bubble is not initialized yet");
  // Only a flag, so three matches beside it in one turn still make one flight, and that flight
  // waits until the popping is over.
  if (IsMatchBeside(*bubble)) m_shouldFly = true;
}

void ButterflyBubble::OnBubbleActionAfterPoppingAll() {
  if (std::exchange(m_shouldFly, false) && !IsLeaving()) FlyToDifferentPos();
}

bool ButterflyBubble::IsValidFlightTarget(const IBubble* target) const {
  if (!target || target->Layer() != 0 || target->IsLeaving() ||
      Position().Distance(target->Position()) > kRange)
    return false;
  // One bubble of another type on any layer of the cell is enough to rule it out.
  return std::ranges::all_of(Board()->GetCells(target->Position()), [](const IBubble* bubble) {
    return bubble->GetBubbleType() == shooter::BubbleType::NormalColored;
  });
}

void ButterflyBubble::FlyToDifferentPos() {
  std::vector<VectorHex> cells = Position().GetInRange(kRange);
  std::erase_if(cells, [this](VectorHex cell) { return !IsValidFlightTarget(Board()->GetCell(cell, 0)); });
  if (cells.empty()) return Pop();
  StartRoutine(
      ChangePositionsOnBoard(cells[engine::Random::Shared().Int(0, static_cast<int>(cells.size()))]));
}

engine::Routine ButterflyBubble::ChangePositionsOnBoard(VectorHex cell) {
  const shooter::TurnLock lock(*this);
  const engine::Vec2 start = GetTransform().LocalPosition();
  // The old cell is emptied and given back to the covered bubble while Position() is still the old
  // one; SettleOn then claims the new cell. The grid is thus settled before the glide starts, and
  // the lock holds the turn until it ends.
  Board()->RemoveCell(Position(), 0);
  if (IBubble* uncovered = ReleaseAffectedBubble()) Board()->SetCell(Position(), uncovered, 0);
  SettleOn(cell);
  if (engine::Animator* animator = ArtAnimator()) animator->SetTrigger("Fly");
  if (flySfx) AudioManager::Instance().PlaySoundEffect(flySfx);
  co_await GlideToCell(this, start, kFlightSeconds, engine::Ease::OutQuad);
}

// --- its looks ---

engine::Animator* ButterflyBubble::ArtAnimator() const {
  return BubbleArt() ? BubbleArt()->GetInChildren<engine::Animator>() : nullptr;
}

void ButterflyBubble::SetArt(const Prefab& artPrefab, engine::GameObject* placement) {
  ColoredBubble::SetArt(artPrefab, placement);
  // The designer has to see what is under it.
  if (BubbleArt() && IsInLevelEditor()) BubbleArt()->transform.SetLocalScale(0.5f);
}

}  // namespace game
