/*
 * Lets a bubble on layer 1 blow new ones into the row of the bubble it rides on. OnPreScroll picks
 * the parent and takes its colour away, the end of a turn arms the spawner, and the start of the
 * next one blows. Each side is handled by itself: find the first gap, make the new bubble, then
 * shift the row outwards by one cell. The board is changed at once, and Slide lets the pictures
 * catch up.
 */
#include "rules/bubbles/BubbleSpawner.h"

#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "engine/animation/Animator.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::ColoredBubble;
using shooter::IBubble;
using shooter::VectorHex;

ENGINE_COMPONENT(BubbleSpawner);
ENGINE_COMPONENT(BubbleSpawnerArtPoolable);

namespace {

// Runs on the bubble, so that it arrives whatever becomes of the spawner.
engine::Routine Slide(shooter::BaseBubble& bubble, VectorHex fromCell, bool grows) {
  constexpr float kSeconds = 0.67f;
  const VectorHex cell = bubble.Position();
  const engine::Vec2 from = bubble.Board()->GetLocalPosition(fromCell),
                     to = bubble.Board()->GetLocalPosition(cell);
  engine::Transform& transform = bubble.GetTransform();
  // Ends early if the bubble leaves the board or is pushed on to another cell, where a slide of
  // its own takes over.
  for (float time = 0; bubble.IsOnBoard() && bubble.Position() == cell; time += engine::Time::Delta()) {
    const float share = engine::Clamp01(time / kSeconds);
    transform.SetLocalPosition(Lerp(from, to, share));
    if (grows) transform.SetLocalScale(share);
    if (share >= 1) break;
    co_await engine::NextFrame();
  }
  // Also for a slide that was cut short, or a new bubble would stay half grown.
  transform.SetLocalScale(1);
}

void PushInto(shooter::IBoard& board, IBubble& bubble, VectorHex from, VectorHex to, bool grows) {
  // The cell comes first, because Slide takes the bubble's position as its destination.
  board.SetCell(to, &bubble, 0);
  auto& moved = dynamic_cast<shooter::BaseBubble&>(bubble);
  moved.StartRoutine(Slide(moved, from, grows));
}

}  // namespace

void BubbleSpawner::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_bubbleDatabase", m_bubbleDatabase);
  f("m_leftArtPrefab", m_leftArtPrefab);
  f("m_rightArtPrefab", m_rightArtPrefab);
  f("m_leftAndRightArtPrefab", m_leftAndRightArtPrefab);
  f("m_SpawnSfx", m_SpawnSfx);
}

void BubbleSpawner::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p("direction", *this, &BubbleSpawner::GetSpawnDirection, &BubbleSpawner::SetSpawnDirection);
}

void BubbleSpawner::OnSpawn() {
  BaseBubble::OnSpawn();
  m_isSpawning = true;
  m_shouldSpawn = false;
  SetSpawnDirection(SpawnDirection::Left);
}

void BubbleSpawner::OnDespawn() {
  RidingBubble::OnDespawn();
  m_isSpawning = false;
}

void BubbleSpawner::SetSpawnDirection(SpawnDirection direction) {
  spawnDirection = direction;
  SetArt(direction == SpawnDirection::Left    ? m_leftArtPrefab
         : direction == SpawnDirection::Right ? m_rightArtPrefab
                                              : m_leftAndRightArtPrefab,
         ArtPlacement());
}

void BubbleSpawner::HandleOnScreenEnter() {
  BaseBubble::HandleOnScreenEnter();
  m_isSpawning = true;
}

void BubbleSpawner::HandleOnScreenExit() {
  BaseBubble::HandleOnScreenExit();
  m_isSpawning = false;
}

// --- its parent ---

void BubbleSpawner::OnPreScroll() {
  auto* under = dynamic_cast<ColoredBubble*>(FindAffectedBubble());
  // The same parent must not be read twice: it is colourless by now, and parentColor_ would lose
  // the colour it had.
  if (under && under == Parent()) return;
  SetAffectedBubble(under);
  if (!under) return;
  parentColor_ = under->GetBubbleColorMask();
  if (HasColor(parentColor_)) under->SetBubbleColorMask(BubbleColorMask::colorless);
}

IBubble* BubbleSpawner::Parent() const {
  IBubble* parent = AffectedBubble();
  return parent && parent->IsOnBoard() && !parent->IsPopped() && !parent->IsDropped() ? parent : nullptr;
}

void BubbleSpawner::OnAffectedBubblePopped(IBubble*) {
  // A parent that had no colour to begin with doesn't take the spawner along.
  if (HasColor(parentColor_)) Pop();
}

void BubbleSpawner::OnBubbleLanded(IBubble* bubble) {
  if (IsNeighbor(*bubble)) Pop();
}

void BubbleSpawner::Pop() {
  if (IsPopped()) return;
  const shooter::BubbleRef parent = Parent();
  // Lets go of the parent before popping, so that its fall no longer concerns this bubble. The
  // reference taken above is then used to drop it, unless popping has already dealt with it.
  SetAffectedBubble(nullptr);
  BaseBubble::Pop();
  if (parent && !parent->IsPopped() && !parent->IsDropped()) parent->Drop();
}

// --- blowing ---

bool BubbleSpawner::CanBlow() const {
  return m_isSpawning && !IsLeaving() && Parent();
}

void BubbleSpawner::OnTurnEnd() {
  if (CanBlow()) m_shouldSpawn = true;
}

void BubbleSpawner::OnTurnStart() {
  // CanBlow is asked again, since the parent may be gone or the spawner off the screen since the
  // turn ended. The flag stays set afterwards; it holds back a spawner that hasn't seen the end of
  // a turn yet.
  if (m_shouldSpawn && CanBlow()) SpawnBubbleOnDirection(spawnDirection);
}

void BubbleSpawner::SpawnBubbleOnDirection(SpawnDirection direction) {
  // Both sides are tried, and one that is blocked doesn't stop the other.
  const bool left = direction != SpawnDirection::Right && SpawnBubbleOnSide(VectorHex::Left);
  const bool right = direction != SpawnDirection::Left && SpawnBubbleOnSide(VectorHex::Right);
  auto* art = BubbleArt() ? BubbleArt()->Get<BubbleSpawnerArtPoolable>() : nullptr;
  if (!art || (!left && !right)) return;
  // For two horns, left alone gives 0 + 1 - 1 = 0, right alone 2 + 0 - 1 = 1, and both 2 + 1 - 1 =
  // 2.
  art->PlayBlowBubble(direction == SpawnDirection::LeftAndRight ? (right ? 2 : 0) + (left ? 1 : 0) - 1 : -1);
  AudioManager::Instance().PlaySFXOnceWithinOneSecond(m_SpawnSfx);
}

bool BubbleSpawner::SpawnBubbleOnSide(VectorHex side) {
  shooter::IBoard& board = *Board();
  VectorHex gap = Position() + side;
  // Walks outwards over plain coloured bubbles to the first empty cell. Another type, or something
  // riding on layer 1, can't be pushed and blocks the side. In a full row the walk ends outside
  // the grid, which the next check refuses.
  for (; const IBubble* bubble = board.GetCell(gap, 0); gap = gap + side)
    if (bubble->GetBubbleType() != BubbleType::NormalColored || board.GetCell(gap, 1)) return false;
  if (!board.IsValidGridPosition(gap)) return false;

  // Colour and bubble are settled before anything moves, so that a failure leaves the row
  // untouched.
  const BubbleColorMask color = GetRandomColor();
  if (!HasColor(color)) return false;
  IBubble* blown = MakeBubble(*engine::Load<shooter::BubbleDatabase>(m_bubbleDatabase),
                              BubbleType::NormalColored, {{"colorMask", color}}, &board);
  if (!blown) return false;
  // From the gap inwards, so that each bubble moves into a cell that is already free. With the
  // spawner in column 3, bubbles in 4 and 5 and the gap in 6, 5 goes to 6 and 4 to 5, which leaves
  // 4 for the new one.
  for (; gap - side != Position(); gap = gap - side) {
    IBubble* pushed = board.GetCell(gap - side, 0);
    board.RemoveCell(gap - side, 0);
    PushInto(board, *pushed, gap - side, gap, false);
  }
  PushInto(board, *blown, Position(), gap, true);
  return true;
}

BubbleColorMask BubbleSpawner::GetRandomColor() const {
  // Needs a parent, which CanBlow has checked; OnPreScroll accepts none but a ColoredBubble.
  // Without a randomizer the remembered colour is used, as the parent no longer shows it.
  const shooter::RandomColor& random = dynamic_cast<ColoredBubble&>(*Parent()).random;
  return random.colorRandomizer ? random.Draw() : parentColor_;
}

// --- its art ---

void BubbleSpawnerArtPoolable::Fields(engine::Fields& f) {
  BubbleArtPoolable::Fields(f);
  f("m_isDoubleBubble", m_isDoubleBubble);
}

void BubbleSpawnerArtPoolable::OnSpawn() {
  if (auto* animator = Object().Get<engine::Animator>()) animator->SetBool("DoubleHeaded", m_isDoubleBubble);
}

void BubbleSpawnerArtPoolable::PlayBlowBubble(int sideIndex) {
  auto* animator = Object().Get<engine::Animator>();
  if (!animator) return;
  // Set before the trigger, so that the animation finds the right side when it starts.
  animator->SetInt("Side", sideIndex);
  animator->SetTrigger("BlowBubble");
}

}  // namespace game
