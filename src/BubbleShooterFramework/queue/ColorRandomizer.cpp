/*
 * Draws colours by weight, both for the queue's dealer and for the level's randomizers. A
 * randomizer keeps its last draw, which the method `once` hands to every caller. Complements are
 * drawn against that shared colour by giving it a weight of zero.
 */
#include "BubbleShooterFramework/queue/ColorRandomizer.h"

#include <algorithm>

#include "engine/data/Random.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

BubbleColorMask DrawColor(std::span<const ColorWeight> candidates) {
  float total = 0;
  for (const ColorWeight& candidate : candidates) total += candidate.weight;
  float drawn = engine::Random::Shared().Float(0, total);
  // The draw can equal the total, which leaves it to the last colour that has a weight.
  BubbleColorMask last = BubbleColorMask::colorless;
  // Each weight takes up a stretch of the total, which need not be 1. With weights 1, 0 and 3 a
  // draw of 2.5 passes the first and leaves 1.5, passes the second, and falls within the third.
  for (const ColorWeight& candidate : candidates) {
    if (candidate.weight > 0) last = candidate.color;
    if (drawn < candidate.weight) break;
    drawn -= candidate.weight;
  }
  return last;
}

ColorRandomizer::ColorRandomizer(RandomType randomType, RandomMethod randomMethod, const Weights& weights)
    : randomType(randomType), randomMethod(randomMethod) {
  std::ranges::copy(weights, weights_.begin());
}

Observed<float>& ColorRandomizer::RandomWeight(BubbleColorMask color) {
  // The weights lie in the order of kColors. A colour that is not in that list gives an index past
  // the end, and at() throws.
  return weights_.at(std::ranges::find(kColors, color) - kColors.begin());
}

BubbleColorMask ColorRandomizer::GetRandomColor() {
  if (randomMethod == RandomMethod::once && randomBubble_) return *randomBubble_;
  BubbleColorMask drawn = Draw(BubbleColorMask::colorless);
  // An empty draw is not kept, so `once` tries again at the next call, and `each` returns its
  // previous colour if it has one.
  if (HasColor(drawn)) randomBubble_ = drawn;
  return randomBubble_.value_or(BubbleColorMask::colorless);
}

BubbleColorMask ColorRandomizer::GetRandomComplementOnce() {
  if (!CanComplement()) return BubbleColorMask::colorless;
  // GetRandomColor settles the shared colour first if none has been drawn yet. Unlike that colour,
  // an empty complement is remembered until the reset.
  if (!randomBubbleComplement_) randomBubbleComplement_ = Draw(GetRandomColor());
  return *randomBubbleComplement_;
}

BubbleColorMask ColorRandomizer::GetRandomComplementEach() {
  return CanComplement() ? Draw(GetRandomColor()) : BubbleColorMask::colorless;
}

void ColorRandomizer::ResetActiveRandomBubble() {
  // Both go together, because a complement kept from before could equal the next shared colour.
  randomBubble_.reset();
  randomBubbleComplement_.reset();
}

// Passing colorless excludes nothing, as it is not among kColors.
BubbleColorMask ColorRandomizer::Draw(BubbleColorMask except) const {
  std::array<ColorWeight, kColors.size()> candidates;
  for (std::size_t i = 0; i < kColors.size(); ++i)
    candidates[i] = {kColors[i], kColors[i] == except ? 0 : static_cast<float>(weights_[i])};
  return DrawColor(candidates);
}

bool ColorRandomizer::CanComplement() const {
  if (randomMethod == RandomMethod::once) return true;
  game::LogIt::Error(this, "GetRandomComplement only works if randomMethod is equal to RandomMethod.once.");
  return false;
}

}  // namespace shooter
