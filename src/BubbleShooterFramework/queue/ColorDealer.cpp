/*
 * Deals colours from the level's list while it lasts, and by weighted draws after that.
 * GetNextColor records every deal: which colours of the pool were passed over, the last three
 * colours and the number dealt. DrawNext reads these records to narrow the pool before the next
 * draw, so the outcome depends on the order of the calls.
 */
#include "BubbleShooterFramework/queue/ColorDealer.h"

#include <algorithm>

#include "foundation/logging/LogIt.h"

namespace shooter {
namespace {

// A colour passed over this many times is drawn ahead of those that are not overdue.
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
  // An entry without a colour is skipped, and where a colour appears twice the later weight
  // counts.
  for (const ColorWeightPair& pair : colorWeightPairs)
    if (HasColor(pair.color)) weights_[pair.color] = pair.weight;
}

BubbleColorMask ColorDealer::GetNextColor(BubbleColorMask colorPool, BubbleColorMask levelColors) {
  BubbleColorMask next = BubbleColorMask::colorless;
  if (bubblesGenerated_ < startingBubbles.size()) next = startingBubbles[bubblesGenerated_];
  // A listed colour that has left the pool is replaced by a drawn one. Its place in the list is
  // used up all the same, because the count of dealt bubbles goes up either way.
  if (!HasColor(next) || !IsColor(colorPool, next)) next = DrawNext(colorPool, levelColors);

  // Colours outside the pool could not have been dealt, so their counts stand still.
  for (BubbleColorMask color : GetEnumerable(RemoveColor(colorPool, next))) ++timesPassedOver_[color];
  lastColors_ = {next, lastColors_[0], lastColors_[1]};
  ++bubblesGenerated_;
  return next;
}

BubbleColorMask ColorDealer::DrawNext(BubbleColorMask colorPool, BubbleColorMask levelColors) {
  // After blue, blue, a pool of blue and red shrinks to red. A pool of blue alone stays as it is,
  // since there is no other choice.
  if (HasMultipleColors(colorPool) && lastColors_[0] == lastColors_[1])
    colorPool = RemoveColor(colorPool, lastColors_[0]);
  BubbleColorMask overdue = GetOverdueColors(colorPool);
  BubbleColorMask drawn = GetRandomColor(HasColor(overdue) ? overdue : colorPool);
  if (HasColor(drawn)) {
    if (HasColor(overdue)) timesPassedOver_[drawn] = 0;
    return drawn;
  }
  // Nothing drawn so far means that the pool is empty or that the colours tried have no weight. A
  // single colour is then dealt even without a weight. Otherwise the whole pool gets another draw,
  // which helps when the overdue colours have no weight but others do; an empty pool gives way to
  // the level's colours.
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

// With a list of 10 the check begins at 13 dealt bubbles, when none of the three remembered
// colours can come from the list. A board with no colour, or with just this one, leaves no choice
// and is not reported.
void ColorDealer::ValidateColor(BubbleColorMask color, BubbleColorMask colorsOnBoard) const {
  // The level's own list may have as many in a row as it likes.
  const bool areDrawn = bubblesGenerated_ >= startingBubbles.size() + lastColors_.size();
  if (!areDrawn || std::ranges::count(lastColors_, color) < std::ssize(lastColors_)) return;
  if (!HasColor(colorsOnBoard) || colorsOnBoard == color) return;
  game::LogIt::Error(
      "BubbleQueue",
      "We experienced the same color " + NamesOf(color) + " " + std::to_string(lastColors_.size()) +
          " times which should not be allowed! previousColorGenerated: " + NamesOf(lastColors_[0]) +
          ", previousPreviousColorGenerated: " + NamesOf(lastColors_[1]) +
          ", colorsOnBoard: " + NamesOf(colorsOnBoard));
}

}  // namespace shooter
