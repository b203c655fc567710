/*
 * Chooses the colour of each bubble dealt, from the starting list and then by weighted draw. The
 * draw prefers colours passed over for long and avoids a third equal one in a row where the pool
 * allows. GetNextColor keeps the history that the next draw reads; ValidateColor only reports a
 * run.
 */
#include "BubbleShooterFramework/ColorDealer.h"

#include <algorithm>

#include "foundation/LogIt.h"

namespace shooter {
namespace {

constexpr std::size_t kRowNotAllowed = 3;
// A colour's first pass stores 0, so it takes eight passes to reach 7, but seven once an overdue
// draw has set it to 0.
constexpr int kTimesUntilOverdue = 7;

std::string NamesOf(BubbleColorMask colors) {
  if (!HasColor(colors)) return engine::EnumName(colors);
  std::string names;
  for (BubbleColorMask color : GetEnumerable(colors))
    names += (names.empty() ? "" : ", ") + engine::EnumName(color);
  return names;
}

}  // namespace

void ColorDealer::SetBubbleWeights(std::span<const ColorWeightPair> colorWeightPairs) {
  weights_.clear();
  for (const ColorWeightPair& pair : colorWeightPairs)
    if (HasColor(pair.color)) weights_[pair.color] = pair.weight;
}

void ColorDealer::Restart() {
  bubblesGenerated_ = 0;
  recentColors_.clear();
}

BubbleColorMask ColorDealer::GetNextColor(BubbleColorMask colorPool, BubbleColorMask levelColors) {
  BubbleColorMask next = BubbleColorMask::colorless;
  if (bubblesGenerated_ < startingBubbles.size()) next = startingBubbles[bubblesGenerated_];
  // A starting colour outside the pool is replaced by a draw, yet still uses up its place in the
  // list.
  if (!HasColor(next) || !IsColor(colorPool, next)) next = DrawNext(colorPool, levelColors);

  for (BubbleColorMask color : GetEnumerable(RemoveColor(colorPool, next))) {
    int* times = timesPassedOver_.Find(color);
    timesPassedOver_[color] = times ? *times + 1 : 0;
  }
  previousPreviousColor_ = std::exchange(previousColor_, next);
  // Starting bubbles aren't remembered: with a list of 2, the third deal is the first one kept.
  if (++bubblesGenerated_ > startingBubbles.size()) recentColors_.push_back(next);
  if (recentColors_.size() > kRowNotAllowed) recentColors_.erase(recentColors_.begin());
  return next;
}

BubbleColorMask ColorDealer::DrawNext(BubbleColorMask colorPool, BubbleColorMask levelColors) {
  // After A, A and a pool of A and B, only B is left; a pool of one colour stays, or nothing would
  // remain.
  if (HasMultipleColors(colorPool) && previousColor_ == previousPreviousColor_)
    colorPool = RemoveColor(colorPool, previousColor_);
  BubbleColorMask overdue = GetOverdueColors(colorPool);
  BubbleColorMask drawn = GetRandomColor(HasColor(overdue) ? overdue : colorPool);
  if (HasColor(drawn)) {
    if (HasColor(overdue)) timesPassedOver_[drawn] = 0;
    return drawn;
  }
  // The weighted draw gave no colour: a single one stands for itself, and an empty pool gives way
  // to the level's colours.
  if (IsSingleColor(colorPool)) return colorPool;
  return GetRandomColor(HasColor(colorPool) ? colorPool : levelColors);
}

BubbleColorMask ColorDealer::GetRandomColor(BubbleColorMask colorPool) const {
  std::vector<ColorWeight> candidates;
  for (auto& [color, weight] : weights_)
    if (IsColor(colorPool, color)) candidates.push_back({color, weight});
  return DrawColor(candidates);
}

BubbleColorMask ColorDealer::GetOverdueColors(BubbleColorMask colorPool) const {
  BubbleColorMask overdue = BubbleColorMask::colorless;
  for (BubbleColorMask color : GetEnumerable(colorPool)) {
    const int* times = timesPassedOver_.Find(color);
    if (times && *times >= kTimesUntilOverdue) overdue |= color;
  }
  return overdue;
}

void ColorDealer::ValidateColor(BubbleColorMask color, BubbleColorMask colorsOnBoard) {
  if (std::ranges::count(recentColors_, color) < int(kRowNotAllowed)) return;
  // With no colour on the board, or only this one, the repeat couldn't be avoided.
  if (!HasColor(colorsOnBoard) || colorsOnBoard == color) return;
  game::LogIt::Error(
      "BubbleQueue",
      "We experienced the same color " + NamesOf(color) + " " + std::to_string(kRowNotAllowed) +
          " times which should not be allowed! previousColorGenerated: " + NamesOf(previousColor_) +
          ", previousPreviousColorGenerated: " + NamesOf(previousPreviousColor_) +
          ", colorsOnBoard: " + NamesOf(colorsOnBoard));
}

}  // namespace shooter
