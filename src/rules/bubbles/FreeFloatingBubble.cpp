/*
 * Makes a coloured bubble climb when a turn ends and nothing of another type touches it. It goes
 * up one row at a time until both cells above are taken or outside the grid. The board is locked
 * on the way, and SetRising keeps lock, flag and wing animation in step. Pop, Drop and OnDespawn
 * stop the climb before the base class does its part.
 */
#include "rules/bubbles/FreeFloatingBubble.h"

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/animation/Animator.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::VectorHex;

ENGINE_COMPONENT(FreeFloatingBubble);

void FreeFloatingBubble::Fields(engine::Fields& f) {
  ColoredBubble::Fields(f);
  f("wings", wings);
  f("m_hoverAudioClip", m_hoverAudioClip);
  f("m_floatCurve", m_floatCurve);
  f("m_liftSpeed", m_liftSpeed);
}

void FreeFloatingBubble::OnSpawn() {
  ColoredBubble::OnSpawn();
  liftFlipped_ = false;
  // Pop and Drop hide the wings, and the bubble may be reused.
  if (wings) wings->Object().SetActive(true);
}

void FreeFloatingBubble::OnDespawn() {
  StopRising();
  ColoredBubble::OnDespawn();
}

void FreeFloatingBubble::Pop() {
  StopRising();
  if (wings) wings->Object().SetActive(false);
  ColoredBubble::Pop();
}

void FreeFloatingBubble::Drop() {
  StopRising();
  if (wings) wings->Object().SetActive(false);
  ColoredBubble::Drop();
}

void FreeFloatingBubble::OnTurnEnd() {
  if (!Object().IsActive() || isRising_ || IsDropped() || IsPopped() || !IsFree()) return;
  lift_ = StartRoutine(LiftSequence());
}

// Neighbours of its own type don't hold it, so two that float side by side can both rise.
bool FreeFloatingBubble::IsFree() const {
  for (VectorHex cell : Position().GetNeighbors())
    for (const IBubble* neighbor : Board()->GetCells(cell))
      if (neighbor->GetBubbleType() != GetBubbleType()) return false;
  return true;
}

VectorHex FreeFloatingBubble::NextCell() {
  constexpr int kFirstColumnOfRightHalf = 5;
  const VectorHex here = Position();
  // Every other row is shifted by half a cell. From column 4 in row 6 the cells above are columns
  // 3 and 4, from column 4 in row 5 they are 4 and 5.
  const int left = here.Col() - (here.Row() % 2 == 0 ? 1 : 0);
  const bool prefersRight = (here.Col() < kFirstColumnOfRightHalf) != liftFlipped_;
  // Each call turns the preference round, so a free path zigzags instead of drifting to one side.
  // The other cell is tried if the preferred one is taken; its own cell as the answer ends the
  // climb.
  liftFlipped_ = !liftFlipped_;
  for (bool right : {prefersRight, !prefersRight}) {
    const auto cell = VectorHex::FromColumnRowCoordinates(left + right, here.Row() - 1);
    if (Board()->IsValidGridPosition(cell) && Board()->GetCells(cell).empty()) return cell;
  }
  return here;
}

engine::Routine FreeFloatingBubble::LiftSequence() {
  for (VectorHex target = NextCell(); target != Position(); target = NextCell()) {
    // A lock goes with the cell, so the turn is held anew in each.
    SetRising(false);
    shooter::IBoard& board = *Board();
    const engine::Vec2 from = board.GetLocalPosition(Position()), to = board.GetLocalPosition(target);
    // The board has the bubble in its new cell before the glide starts, so the target can't be
    // taken meanwhile.
    board.RemoveCell(Position(), 0);
    board.SetCell(target, this, 0);
    SetRising(true);
    if (m_hoverAudioClip) AudioManager::Instance().PlaySoundEffect(m_hoverAudioClip);
    const float depth = GetTransform().LocalPosition().z;
    // m_liftSpeed is the time for one row: 0.1 seconds into a lift of 0.4 the curve is read at
    // 0.25. At zero the loop is skipped and the bubble jumps to its target.
    for (float time = 0; time < m_liftSpeed; time += engine::Time::Delta()) {
      GetTransform().SetLocalPosition(
          {from + (to - from) * m_floatCurve.Evaluate(time / m_liftSpeed), depth});
      co_await engine::NextFrame();
    }
    GetTransform().SetLocalPosition({to, depth});
  }
  SetRising(false);
}

void FreeFloatingBubble::SetRising(bool isRising) {
  // Calls that change nothing return here, so every lock is paired with one unlock, even when Pop
  // is followed by OnDespawn.
  if (std::exchange(isRising_, isRising) == isRising) return;
  isRising ? LockBoard() : UnlockBoard();
  if (wings) wings->SetBool("Moving", isRising);
}

void FreeFloatingBubble::StopRising() {
  lift_.Stop();
  // A stopped routine doesn't reach its own last line, so the board has to be unlocked here.
  SetRising(false);
}

}  // namespace game
