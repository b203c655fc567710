#include "foundation/collections/int2.h"

#include <limits>
#include <stdexcept>

namespace game {
namespace {

// Numbers outside the range end at its border; what is no number becomes the smallest.
std::int32_t ToComponent(double value) {
  using Limits = std::numeric_limits<std::int32_t>;
  if (!(value > Limits::min())) return Limits::min();
  return value < Limits::max() ? static_cast<std::int32_t>(value) : Limits::max();
}

}  // namespace

std::int32_t& int2::operator[](int index) {
  if (index == 0) return x;
  if (index == 1) return y;
  throw std::out_of_range("Expected an index of 0 or 1. " + std::to_string(index) + " is out of range");
}

int2 int2::GetSpiralIndex(int spiralIndex) const {
  int n = spiralIndex + 1;
  int ring = static_cast<int>(std::ceil((std::sqrt(static_cast<float>(n)) - 1) * 0.5f));
  int side = 2 * ring;
  // Each ring ends at its lower right corner; from there the sides are counted backwards.
  int back = (side + 1) * (side + 1) - n;
  if (back <= side) return *this + int2(ring - back, -ring);
  if (back <= 2 * side) return *this + int2(-ring, back - side - ring);
  if (back <= 3 * side) return *this + int2(back - 2 * side - ring, ring);
  return *this + int2(ring, ring - (back - 3 * side));
}

std::string int2::ToString() const {
  return "[ " + std::to_string(x) + " , " + std::to_string(y) + " ]";
}

int2 FloorToInt2(engine::Vec2 v) {
  return {ToComponent(std::floor(v.x)), ToComponent(std::floor(v.y))};
}
int2 CeilToInt2(engine::Vec2 v) {
  return {ToComponent(std::ceil(v.x)), ToComponent(std::ceil(v.y))};
}
int2 RoundToInt2(engine::Vec2 v) {
  return {ToComponent(std::nearbyint(v.x)), ToComponent(std::nearbyint(v.y))};
}

}  // namespace game
