#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <vector>

#include "engine/base/Enum.h"

namespace shooter {

// The colours of a bubble: one for most, several for one that matches each of them, none for most special
// kinds. The numbers stand in level files and saved data.
enum class BubbleColorMask : std::int32_t {
  colorless = 0,
  red = 1,
  yellow = 2,
  green = 4,
  blue = 8,
  purple = 16,
  teal = 32
};
ENGINE_ENUM(BubbleColorMask, colorless, red, yellow, green, blue, purple, teal)

constexpr BubbleColorMask operator|(BubbleColorMask a, BubbleColorMask b) {
  return static_cast<BubbleColorMask>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}
constexpr BubbleColorMask operator&(BubbleColorMask a, BubbleColorMask b) {
  return static_cast<BubbleColorMask>(static_cast<std::int32_t>(a) & static_cast<std::int32_t>(b));
}
constexpr BubbleColorMask operator~(BubbleColorMask a) {
  return static_cast<BubbleColorMask>(~static_cast<std::int32_t>(a));
}
constexpr BubbleColorMask& operator|=(BubbleColorMask& a, BubbleColorMask b) {
  return a = a | b;
}

constexpr bool HasColor(BubbleColorMask mask) {
  return mask != BubbleColorMask::colorless;
}
// Whether the mask holds all of the given colours; no colour at all is in every mask.
constexpr bool IsColor(BubbleColorMask mask, BubbleColorMask color) {
  return (color & mask) == color;
}
constexpr bool HasAtLeastOneColor(BubbleColorMask mask, BubbleColorMask colors) {
  return HasColor(mask & colors);
}
constexpr BubbleColorMask RemoveColor(BubbleColorMask mask, BubbleColorMask colorToRemove) {
  return mask & ~colorToRemove;
}
constexpr int GetLength(BubbleColorMask mask) {
  return mask < BubbleColorMask::colorless ? 0 : std::popcount(static_cast<std::uint32_t>(mask));
}
constexpr bool IsSingleColor(BubbleColorMask mask) {
  return GetLength(mask) == 1;
}
constexpr bool HasMultipleColors(BubbleColorMask mask) {
  return GetLength(mask) > 1;
}
constexpr bool IsEverything(BubbleColorMask mask) {
  return mask == static_cast<BubbleColorMask>(63);
}

// All members by value.
inline constexpr std::array kBubbleColorMasks = {
    BubbleColorMask::colorless, BubbleColorMask::red,    BubbleColorMask::yellow, BubbleColorMask::green,
    BubbleColorMask::blue,      BubbleColorMask::purple, BubbleColorMask::teal};

// Walks the single colours of a mask by value: `for (BubbleColorMask color : GetEnumerable(mask))`.
class BubbleColorMaskEnumerable {
 public:
  class Iterator {
   public:
    constexpr explicit Iterator(std::uint32_t left) : left_(left) {}
    constexpr BubbleColorMask operator*() const { return static_cast<BubbleColorMask>(left_ & (~left_ + 1)); }
    constexpr Iterator& operator++() {
      left_ &= left_ - 1;
      return *this;
    }
    friend constexpr bool operator==(Iterator, Iterator) = default;

   private:
    std::uint32_t left_;
  };

  constexpr explicit BubbleColorMaskEnumerable(BubbleColorMask mask)
      : mask_(GetLength(mask) > 0 ? static_cast<std::uint32_t>(mask) : 0) {}
  constexpr Iterator begin() const { return Iterator(mask_); }
  constexpr Iterator end() const { return Iterator(0); }

 private:
  std::uint32_t mask_;
};
constexpr BubbleColorMaskEnumerable GetEnumerable(BubbleColorMask mask) {
  return BubbleColorMaskEnumerable(mask);
}

// The single colours of a mask, by name.
inline std::vector<BubbleColorMask> Split(BubbleColorMask maskToSplit) {
  using enum BubbleColorMask;
  std::vector<BubbleColorMask> colors;
  for (BubbleColorMask color : {blue, green, purple, red, teal, yellow})
    if (IsColor(maskToSplit, color)) colors.push_back(color);
  return colors;
}

}  // namespace shooter
