#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>

#include "BubbleShooterFramework/queue/ColorWeight.h"
#include "BubbleShooterFramework/turns/Observed.h"

namespace shooter {

// Names a randomizer of the level.
enum class RandomType { undefined, r1, r2, r3, r4, r5, r6, r7, r8, r9, r10, r11, r12, r13, r14, r15 };
ENGINE_ENUM(RandomType, undefined, r1, r2, r3, r4, r5, r6, r7, r8, r9, r10, r11, r12, r13, r14, r15)

enum class RandomMethod {
  each,  // Every bubble draws anew.
  once   // All bubbles share one draw.
};
ENGINE_ENUM(RandomMethod, each, once)

// How a bubble draws a colour other than the one that the rest of its randomizer shares.
enum class RandomComplementMethod { undefined, notOnce, notEach };
ENGINE_ENUM(RandomComplementMethod, undefined, notOnce, notEach)

// Gives the random bubbles of a level their colours.
class ColorRandomizer {
 public:
  // The colours in the order in which they are drawn and stored.
  static constexpr std::array kColors = {BubbleColorMask::blue,   BubbleColorMask::red,
                                         BubbleColorMask::green,  BubbleColorMask::yellow,
                                         BubbleColorMask::purple, BubbleColorMask::teal};
  using Weights = std::array<float, kColors.size()>;

  ColorRandomizer(RandomType randomType, RandomMethod randomMethod, const Weights& weights);

  Observed<float>& RandomWeight(BubbleColorMask color);
  float RandomWeight(BubbleColorMask color) const {
    return const_cast<ColorRandomizer*>(this)->RandomWeight(color);
  }

  BubbleColorMask GetRandomColor();
  // Both need the method `once`.
  BubbleColorMask GetRandomComplementOnce();
  BubbleColorMask GetRandomComplementEach();
  // Forgets what was drawn, for a new level.
  void ResetActiveRandomBubble();

  Observed<RandomType> randomType;
  Observed<RandomMethod> randomMethod;

 private:
  BubbleColorMask Draw(BubbleColorMask except) const;
  bool CanComplement() const;

  std::array<Observed<float>, kColors.size()> weights_;
  std::optional<BubbleColorMask> randomBubble_;
  std::optional<BubbleColorMask> randomBubbleComplement_;
};

// Those of a level.
using ColorRandomizers = std::map<RandomType, std::shared_ptr<ColorRandomizer>>;

}  // namespace shooter
