#include "rules/blasts/ColorClearBoosterBubbleManager.h"

#include <typeinfo>

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "foundation/logging/LogIt.h"
#include "rules/blasts/ColorClearBoosterBubble.h"
#include "rules/blasts/PrimeExplodeBubble.h"
#include "rules/creatures/GhostBubble.h"
#include "ui/screen/ScreenShake.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::IBoard;
using shooter::IBubble;
using PopDecision = ColorClearBoosterBubbleManager::PopDecision;
using BubbleWithPopDecision = ColorClearBoosterBubbleManager::BubbleWithPopDecision;

namespace {

constexpr int kMaxDistance = 12;  // Rows above the lowest one.

// Types that differ only in their looks or values are one kind.
BubbleType KindOf(const IBubble& bubble) {
  if (typeid(bubble) == typeid(shooter::ColoredBubble)) return BubbleType::NormalColored;
  const BubbleType type = bubble.GetBubbleType();
  return type == BubbleType::SuperDrainBubble ? BubbleType::SuperFillBubble : type;
}

bool Is(const IBubble* bubble, BubbleType kind) {
  return bubble && KindOf(*bubble) == kind;
}

bool IsPad(const IBubble* bubble) {
  return Is(bubble, BubbleType::LillyPadBubble) || Is(bubble, BubbleType::LillyPadBubbleDummy);
}

// Ice has no colour until it has thawed.
bool IsRevealedIce(const IBubble& bubble) {
  return Is(&bubble, BubbleType::IceBubble) && HasColor(bubble.GetBubbleColorMask());
}

// What the bucket takes itself to have hit.
struct Hit {
  const IBoard& board;
  const IBubble& bubble;
  BubbleType kind;
  BubbleColorMask color;
};

Hit Examine(const IBubble& hitBubble, const IBoard& board) {
  const IBubble* under = board.GetCell(hitBubble.Position(), 0);
  const IBubble* over = board.GetCell(hitBubble.Position(), 1);

  const bool isSeenThrough =
      !over || IsPad(over) || Is(over, BubbleType::SuperFillBubble) || Is(over, BubbleType::FogBubble);
  const IBubble& chosen = isSeenThrough ? hitBubble : *over;

  const IBubble* colored = &hitBubble;
  if (Is(under, BubbleType::ButterflyBubble) && !IsPad(over)) {
    colored = under;
  } else if (Is(over, BubbleType::MagicMirrorBubble) || Is(over, BubbleType::DragonflyBubble)) {
    colored = over;
  }
  return {board, chosen, IsRevealedIce(chosen) ? BubbleType::NormalColored : KindOf(chosen),
          colored->GetBubbleColorMask()};
}

// --- the deciders ---

PopDecision PopIf(bool pops) {
  return pops ? PopDecision::PopWithoutActivate : PopDecision::DoNotPop;
}

bool SharesColor(const IBubble* bubble, const Hit& hit) {
  return bubble && HasAtLeastOneColor(bubble->GetBubbleColorMask(), hit.color);
}

PopDecision PopDeciderForColoredBubble(const IBubble& bubble, const Hit& hit) {
  const BubbleType kind = KindOf(bubble);
  if (kind == BubbleType::CoverBubble || !SharesColor(&bubble, hit)) return PopDecision::DoNotPop;
  const bool isCovered = Is(hit.board.GetCell(bubble.Position(), 1), BubbleType::CoverBubble);
  switch (kind) {
    case BubbleType::NormalColored:
    case BubbleType::DoubleColorBubble:
    case BubbleType::MagicMirrorBubble:
    case BubbleType::MorphBubble:
      return PopIf(!isCovered);
    case BubbleType::GhostBubble:
      return PopIf(dynamic_cast<const GhostBubble&>(bubble).IsVisible());
    case BubbleType::DuplicatorBubble:
    case BubbleType::IceBubble:
    case BubbleType::SuperFillBubble:
      return PopDecision::PopWithoutActivate;
    case BubbleType::DragonflyBubble:
      return PopIf(SharesColor(hit.board.GetCell(bubble.Position(), 0), hit));
    default:
      break;
  }
  if (dynamic_cast<const shooter::ColoredBubble*>(&bubble)) return PopIf(!isCovered);
  LogIt::Log("PopDeciderForColoredBubble leaves alone a " + Reporter(&bubble).ClassName());
  return PopDecision::DoNotPop;
}

PopDecision PopDeciderPopSameTypeOfBubble(const IBubble& bubble, const Hit& hit) {
  if (KindOf(bubble) != hit.kind || IsRevealedIce(bubble)) return PopDecision::DoNotPop;
  return PopIf(hit.kind != BubbleType::DragonflyBubble || SharesColor(&bubble, hit));
}

PopDecision PopDeciderActivateSameTypeOfBubble(const IBubble& bubble, const Hit& hit) {
  return KindOf(bubble) == hit.kind ? PopDecision::ActivateInsteadOfPop : PopDecision::DoNotPop;
}

PopDecision PopDeciderForPrimeExplodeBubble(const IBubble& bubble, const Hit&) {
  const auto* prime = dynamic_cast<const PrimeExplodeBubble*>(&bubble);
  return prime && prime->Primed() ? PopDecision::ActivateInsteadOfPop : PopIf(prime);
}

PopDecision PopDeciderPaintBucketOnly(const IBubble&, const Hit&) {
  return PopDecision::DoNotPop;
}

using PopDeciderBasedOnHitBubble = PopDecision (*)(const IBubble& bubbleToMaybePop, const Hit& hit);

// Null for a kind that the bucket doesn't know.
PopDeciderBasedOnHitBubble DeciderFor(BubbleType hitKind) {
  switch (hitKind) {
    using enum BubbleType;
    case NormalColored:
    case ButterflyBubble:
    case MorphBubble:
    case MagicMirrorBubble:
    case GhostBubble:
    case FreeFloatingBubble:
    case DuplicatorBubble:
    case DoubleColorBubble:
    case SuperFillBubble:
      return PopDeciderForColoredBubble;
    case WoodBubble:
    case CoverBubble:
    case SpikeBubble:
    case BirdBubble:
    case IceBubble:
    case MagicCauldronBubble:
    case GlassBubble:
    case GumBubble:
    case FogBubble:
    case BubbleSpawnerBubble:
    case DragonflyBubble:
      return PopDeciderPopSameTypeOfBubble;
    case ThreeWayBlastBubble:
    case PlusBubble:
    case BombBubble:
    case RainbowRockBubble:
      return PopDeciderActivateSameTypeOfBubble;
    case PrimeExplodeBubble:
      return PopDeciderForPrimeExplodeBubble;
    case FreezeBall:
    case NpcBubble:
    case ItemBubble:
      return PopDeciderPaintBucketOnly;
    default:
      return nullptr;
  }
}

}  // namespace

std::vector<BubbleWithPopDecision> ColorClearBoosterBubbleManager::CalculateBubblesToPop(
    const IBubble& hitBubble, const IBoard& board) {
  const Hit hit = Examine(hitBubble, board);
  const PopDeciderBasedOnHitBubble decide = DeciderFor(hit.kind);
  const int firstRow = board.LastOccupiedRow() - kMaxDistance;
  std::vector<BubbleWithPopDecision> bubblesToPop;
  for (IBubble* bubble : shooter::BoardSnapshot(board)) {
    PopDecision decision = PopDecision::DoNotPop;
    if (bubble->GetBubbleType() == BubbleType::ColorClearBooster) {
      decision = PopDecision::PopWithoutActivate;
    } else if (decide && bubble->Position().Row() >= firstRow) {
      decision = decide(*bubble, hit);
    }
    if (decision != PopDecision::DoNotPop) bubblesToPop.push_back({bubble, decision});
  }
  return bubblesToPop;
}

void ColorClearBoosterBubbleManager::OnBubbleLandedOnBoard(IBubble* thrownBubble, IBubble* hitBubble,
                                                           IBoard* board) {
  auto* bucket = dynamic_cast<ColorClearBoosterBubble*>(thrownBubble);
  if (!bucket) return;
  ScreenShake::Screenshake(bucket->InitialScreenshakeIntensity());
  if (!hitBubble) return bucket->Pop();
  // Not in the calculation, which the aim line repeats in every frame.
  if (const Hit hit = Examine(*hitBubble, *board); !DeciderFor(hit.kind))
    LogIt::Log("The paint bucket leaves alone a " + Reporter(&hit.bubble).ClassName());

  constexpr float kSecondsPerCell = 0.1f;
  for (const auto& [bubble, decision] : CalculateBubblesToPop(*hitBubble, *board)) {
    const bool activates = decision == PopDecision::ActivateInsteadOfPop;
    if (!activates && bubble != bucket)
      if (auto effect = bucket->PopEffectFor(bubble->GetBubbleColorMask()))
        bubble->OverridePopEffectPrefab = effect;
    const int distance = hitBubble->Position().Distance(bubble->Position());
    bubble->SchedulePop(static_cast<float>(distance) * kSecondsPerCell, activates);
  }
}

}  // namespace game
