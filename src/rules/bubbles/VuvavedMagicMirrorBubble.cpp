/*
 * Lets a mirror take its colour from the bubble that it rides on, and recolours that bubble when
 * its own colour is set. A plain shot or a match beside it rolls a new colour, once a turn, from
 * those on the board. The board is locked while the swap shows, and then the bubble is activated.
 * Mirror and bubble also leave together: when one goes, LetGo cuts the bond before the other is
 * popped. OnUpdate catches up with colour changes that come from elsewhere.
 */
#include "rules/bubbles/VuvavedMagicMirrorBubble.h"

#include <algorithm>

#include "BubbleShooterFramework/board/BoardSorting.h"
#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/animation/Animator.h"
#include "engine/base/PerRun.h"
#include "engine/data/Random.h"
#include "engine/objects/Time.h"
#include "engine/render/Renderer.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/TransformExtensions.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/SetSortingLayer.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::BubbleRef;
using shooter::IBubble;

ENGINE_COMPONENT(VuvavedMagicMirrorBubble);

namespace {

constexpr const char* AnimatorColorKey = "Color";
constexpr const char* AnimatorSwappingKey = "Swaping";

// The first mirror that rolls in a turn looks at the board for all.
struct BoardColors {
  BubbleColorMask cachedBubbleColorsOnBoard = BubbleColorMask::colorless;
  // Matches no turn, so the first roll always reads the board.
  int lastUpdated = -1;
};
engine::PerRun<BoardColors> boardColors;
engine::PerRun<double> timeLastEffectPlayed;

void PopIfStaying(const BubbleRef& bubble) {
  // A bubble that is leaving already, perhaps because its own pop brought the mirror down, isn't
  // popped again.
  if (bubble && !bubble->IsLeaving()) bubble->Pop();
}

}  // namespace

void VuvavedMagicMirrorBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("morphSfx", morphSfx);
}

// --- its life ---

void VuvavedMagicMirrorBubble::OnSpawn() {
  turnCount = 0;
  hasRolledThisTurn = false;
  BaseBubble::OnSpawn();
  m_artEffectAnimator = Object().GetInChildren<engine::Animator>();
  AddLock();
}

// It comes with a level, or with the segment that it belongs to; its animator starts anew then.
void VuvavedMagicMirrorBubble::OnEnable() {
  *boardColors = {};
  shownColor_ = BubbleColorMask::colorless;
}

void VuvavedMagicMirrorBubble::OnTurnStart() {
  hasRolledThisTurn = false;
  ++turnCount;
  if (IsOnBoard()) SetAffectedBubble(FindAffectedBubble());
}

void VuvavedMagicMirrorBubble::OnUpdate() {
  if (!IsOnBoard()) return;
  // Looks again each frame while it has none, as a bubble may come to the cell later.
  if (!AffectedBubble()) SetAffectedBubble(FindAffectedBubble());
  if (shownColor_ != GetBubbleColorMask()) UpdateArt();
}

void VuvavedMagicMirrorBubble::Pop() {
  // The bond is cut first, so the bubble's pop doesn't lead back into this mirror. The reference
  // keeps hold of the bubble until then.
  const BubbleRef bubble = LetGo();
  BaseBubble::Pop();
  PopIfStaying(bubble);
}

void VuvavedMagicMirrorBubble::Drop() {
  const BubbleRef bubble = LetGo();
  BaseBubble::Drop();
  PopIfStaying(bubble);
}

// --- its bubble ---

void VuvavedMagicMirrorBubble::SetAffectedBubble(IBubble* bubble) {
  // Compared before the base stores the new bubble, so the same one found again at turn start
  // isn't sorted anew.
  const bool isNew = bubble != AffectedBubble();
  RidingBubble::SetAffectedBubble(bubble);
  if (isNew) HandleZOrderingOnBoard();
}

BubbleRef VuvavedMagicMirrorBubble::LetGo() {
  const BubbleRef bubble = AffectedBubble();
  SetAffectedBubble(nullptr);
  // A stopped swap never reaches its last line, so the animator's flag is cleared here instead.
  swap_.Stop();
  if (m_artEffectAnimator) m_artEffectAnimator->SetBool(AnimatorSwappingKey, false);
  return bubble;
}

void VuvavedMagicMirrorBubble::OnAffectedBubblePopped(IBubble*) {
  // Takes off the lock set in OnSpawn, so that the mirror can go with its bubble.
  if (!IsPoppable()) RemoveLock();
  Pop();
}

void VuvavedMagicMirrorBubble::OnAffectedBubbleDropped(IBubble* bubble) {
  if (!IsPoppable()) RemoveLock();
  Drop();
  bubble->PopIgnoreDrop();
}

// --- its colour ---

BubbleColorMask VuvavedMagicMirrorBubble::GetBubbleColorMask() const {
  return AffectedBubble() ? AffectedBubble()->GetBubbleColorMask() : BubbleColorMask::colorless;
}

void VuvavedMagicMirrorBubble::SetBubbleColorMask(BubbleColorMask mask) {
  if (!AffectedBubble()) return;
  // Asked before the bubble is recoloured, since the mirror reads its colour from there and would
  // then find no change.
  const bool isNew = mask != GetBubbleColorMask();
  AffectedBubble()->SetBubbleColorMask(mask);
  constexpr double timeBetweenSoundEffects = 0.35;
  // The time is shared by all mirrors: of changes at 10.0, 10.1 and 10.4 the second is silent.
  if (!isNew || !morphSfx || engine::Time::Now() - *timeLastEffectPlayed <= timeBetweenSoundEffects) return;
  *timeLastEffectPlayed = engine::Time::Now();
  AudioManager::Instance().PlaySoundEffect(morphSfx);
}

void VuvavedMagicMirrorBubble::OnBubbleLanded(IBubble* bubble) {
  if (!IsLeaving() && bubble->IsPlainShot() && IsNeighbor(*bubble)) RerollColor();
}

void VuvavedMagicMirrorBubble::OnBubblePopped(IBubble* bubble) {
  if (IsLeaving() || !AffectedBubble() || AffectedBubble()->IsLeaving()) return;
  if (IsMatchBeside(*bubble)) RerollColor();
}

void VuvavedMagicMirrorBubble::RerollColor() {
  if (hasRolledThisTurn || !AffectedBubble()) return;
  hasRolledThisTurn = true;
  BoardColors& colors = *boardColors;
  // Later mirrors with the same turn count use the stored colours, whatever earlier rolls have
  // changed on the board.
  if (colors.lastUpdated != turnCount) colors = {Board()->GetBubbleColorsOnBoard(false), turnCount};
  SetBubbleColorMask(GetNextColor(colors.cachedBubbleColorsOnBoard));
  UpdateArt();
  HandleZOrderingOnBoard();
  StartRoutine(CheckOnceSwapped());
}

BubbleColorMask VuvavedMagicMirrorBubble::GetNextColor(BubbleColorMask pool) const {
  std::vector<BubbleColorMask> colors = Split(pool);
  // Without the present colour a roll is sure to change it: red among red, blue and green becomes
  // blue or green. If red is all there is, it stays.
  std::erase(colors, GetBubbleColorMask());
  if (colors.empty()) return GetBubbleColorMask();
  return colors[engine::Random::Shared().Int(0, static_cast<int>(colors.size()))];
}

// The lock of a mirror that leaves the board meanwhile goes by itself.
engine::Routine VuvavedMagicMirrorBubble::CheckOnceSwapped() {
  constexpr double kSeconds = 0.919;
  LockBoard();
  co_await engine::Seconds(kSeconds);
  UnlockBoard();
  // Asked again, because the bubble may have gone during the wait.
  if (AffectedBubble()) AffectedBubble()->Activate();
}

// --- its looks ---

void VuvavedMagicMirrorBubble::HandleZOrderingOnBoard() {
  if (!AffectedBubble() || !Board()) return;
  SortArtOnBoard(*AffectedBubble());
  // The parts get consecutive orders from the start of the next slot. If the multiplier were 10
  // and the mirror's order 3, they would be 40, 41, 42.
  int next = SortingOrder::kMultiplier * (SortingOrderOf(*this) + 1);
  for (engine::GameObject* part : GetTransformsInSortOrder(BubbleArt()))
    if (auto* renderer = part->Get<engine::Renderer>()) renderer->SetSortingOrder(next++);
}

int VuvavedMagicMirrorBubble::GetAnimatorInt(BubbleColorMask color) const {
  using enum BubbleColorMask;
  // The place in this list is the number that the animator gets, from 0 for colorless to 6 for
  // teal, so the order matters. A mix of colours isn't listed; it is logged and shown as 0.
  constexpr std::array kByValue = {colorless, blue, yellow, green, purple, red, teal};
  if (const auto found = std::ranges::find(kByValue, color); found != kByValue.end())
    return static_cast<int>(found - kByValue.begin());
  LogIt::Error(this, "Unknown bubbleColorMask " + engine::EnumName(color));
  return 0;
}

void VuvavedMagicMirrorBubble::UpdateArt() {
  // A swap under way isn't restarted. A colour that changes meanwhile is picked up by OnUpdate
  // once the swap is over.
  if (!swap_ && m_artEffectAnimator) swap_ = StartRoutine(SwapArt());
}

engine::Routine VuvavedMagicMirrorBubble::SwapArt() {
  constexpr double kSeconds = 0.35;
  // Noted at the start and not after the wait, so that a change during the swap still shows as a
  // difference.
  shownColor_ = GetBubbleColorMask();
  m_artEffectAnimator->SetInt(AnimatorColorKey, GetAnimatorInt(shownColor_));
  m_artEffectAnimator->SetBool(AnimatorSwappingKey, true);
  co_await engine::Seconds(kSeconds);
  if (m_artEffectAnimator) m_artEffectAnimator->SetBool(AnimatorSwappingKey, false);
}

}  // namespace game
