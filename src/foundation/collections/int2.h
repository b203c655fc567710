/*
 * Gives grid code a pair of 32-bit integers with component-wise arithmetic, lengths, distances and
 * conversions to and from float vectors. Integer operands stay integers and go through the private
 * helpers, which keep overflow defined; a floating-point operand leaves the grid and yields an
 * engine::Vec2. Going to floats is implicit, while coming back takes an explicit constructor or a
 * named function.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Fields.h"
#include "engine/base/Math.h"

namespace game {

// A tile, a step between tiles, or a size in tiles. Its whole-number arithmetic wraps; a division by zero
// gives zero.
struct int2 {
  std::int32_t x = 0;
  std::int32_t y = 0;

  constexpr int2() = default;
  constexpr int2(std::int32_t x, std::int32_t y) : x(x), y(y) {}
  // Implicit, so that a lone integer can stand for both components: int2(3, 4) * 2 is int2(3, 4) *
  // int2(2, 2), which is (6, 8).
  constexpr int2(std::int32_t size) : x(size), y(size) {}
  // Rounds down.
  explicit int2(engine::Vec2 v);
  // A float holds whole numbers exactly only up to 2^24; larger components may be rounded.
  constexpr operator engine::Vec2() const { return {static_cast<float>(x), static_cast<float>(y)}; }

  static const int2 zero, one, right, left, up, down;

  constexpr int2 xx() const { return {x, x}; }
  constexpr int2 xy() const { return {x, y}; }
  constexpr int2 yx() const { return {y, x}; }
  constexpr int2 yy() const { return {y, y}; }
  constexpr std::int32_t signedArea() const { return Times(x, y); }
  constexpr std::int32_t area() const { return Size(signedArea()); }
  constexpr bool isSquare() const { return x == y; }
  constexpr float min() const { return static_cast<float>(std::min(x, y)); }
  constexpr float max() const { return static_cast<float>(std::max(x, y)); }
  // The squares are added as integers, so x * x + y * y has to stay below 2^31.
  float euclideanLength() const { return std::sqrt(static_cast<float>(Plus(Times(x, x), Times(y, y)))); }
  // Both parts become floats before they are added, so the sum itself can't wrap.
  constexpr float rectilinearLength() const {
    return static_cast<float>(Size(x)) + static_cast<float>(Size(y));
  }
  constexpr float chebyshevLength() const { return static_cast<float>(std::max(Size(x), Size(y))); }

  // Throws std::out_of_range for anything but 0 and 1.
  std::int32_t& operator[](int index);
  // Borrows the range check of the other overload; the element is only read and returned as a
  // copy.
  std::int32_t operator[](int index) const { return const_cast<int2&>(*this)[index]; }

  friend constexpr int2 operator+(int2 a, int2 b) { return {Plus(a.x, b.x), Plus(a.y, b.y)}; }
  friend constexpr int2 operator-(int2 a, int2 b) { return {Minus(a.x, b.x), Minus(a.y, b.y)}; }
  friend constexpr int2 operator*(int2 a, int2 b) { return {Times(a.x, b.x), Times(a.y, b.y)}; }
  friend constexpr int2 operator/(int2 a, int2 b) { return {Over(a.x, b.x), Over(a.y, b.y)}; }
  friend constexpr bool operator==(int2, int2) = default;

  // With a decimal number the result is a vector of decimal numbers.
  template <std::floating_point F>
  friend engine::Vec2 operator+(int2 a, F b) {
    return {a.x + float(b), a.y + float(b)};
  }
  template <std::floating_point F>
  friend engine::Vec2 operator-(int2 a, F b) {
    return {a.x - float(b), a.y - float(b)};
  }
  template <std::floating_point F>
  friend engine::Vec2 operator*(int2 a, F b) {
    return {a.x * float(b), a.y * float(b)};
  }
  template <std::floating_point F>
  friend engine::Vec2 operator/(int2 a, F b) {
    // Divides as floats: (7, 0) / 2.0f is (3.5, 0), where the integer division gives (3, 0).
    return {a.x / float(b), a.y / float(b)};
  }
  template <std::floating_point F>
  friend engine::Vec2 operator+(F a, int2 b) {
    return b + a;
  }
  template <std::floating_point F>
  friend engine::Vec2 operator-(F a, int2 b) {
    // Subtraction can't swap its operands as the sum above does: 1.0f - (3, -2) is (-2, 3).
    return {float(a) - b.x, float(a) - b.y};
  }
  template <std::floating_point F>
  friend engine::Vec2 operator*(F a, int2 b) {
    return b * a;
  }
  template <std::floating_point F>
  friend engine::Vec2 operator/(F a, int2 b) {
    return {float(a) / b.x, float(a) / b.y};
  }

  static engine::Vec2 Lerp(int2 a, int2 b, float t, bool extrapolate = false) {
    return engine::Lerp(engine::Vec2(a), engine::Vec2(b), extrapolate ? t : engine::Clamp01(t));
  }
  // From (0, 0) to (3, 4) the three distances are 5, 7 and 4.
  static float EuclideanDistance(int2 a, int2 b) { return (a - b).euclideanLength(); }
  static float RectilinearDistance(int2 a, int2 b) { return (a - b).rectilinearLength(); }
  static float ChebyshevDistance(int2 a, int2 b) { return (a - b).chebyshevLength(); }

  // The cells around this one in a square spiral: 0 is this one, 1 to 8 are the first ring, 9 to 24 the
  // second.
  int2 GetSpiralIndex(int spiralIndex) const;

  // "[ 3 , -2 ]"
  std::string ToString() const;

  void Fields(engine::Fields& f) {
    f("x", x);
    f("y", y);
  }

 private:
  // The parameters are unsigned because overflow of signed integers is undefined, while unsigned
  // sums wrap. 2147483647 + 1 comes out as -2147483648.
  static constexpr std::int32_t Plus(std::uint32_t a, std::uint32_t b) {
    return static_cast<std::int32_t>(a + b);
  }
  static constexpr std::int32_t Minus(std::uint32_t a, std::uint32_t b) {
    return static_cast<std::int32_t>(a - b);
  }
  static constexpr std::int32_t Times(std::uint32_t a, std::uint32_t b) {
    return static_cast<std::int32_t>(a * b);
  }
  // Rounds toward zero, so -7 / 2 is -3.
  static constexpr std::int32_t Over(std::int32_t a, std::int32_t b) {
    // The smallest number has no counterpart above zero.
    return b == 0 ? 0 : b == -1 ? Minus(0, a) : a / b;
  }
  // The smallest number is its own negation here and stays negative.
  static constexpr std::int32_t Size(std::int32_t a) { return a < 0 ? Minus(0, a) : a; }
};

// Defined outside the struct, since int2 is still incomplete within its own body.
inline constexpr int2 int2::zero{0, 0};
inline constexpr int2 int2::one{1, 1};
inline constexpr int2 int2::right{1, 0};
inline constexpr int2 int2::left{-1, 0};
inline constexpr int2 int2::up{0, 1};
inline constexpr int2 int2::down{0, -1};

int2 FloorToInt2(engine::Vec2 v);
int2 CeilToInt2(engine::Vec2 v);
// Halves go to the even neighbour.
int2 RoundToInt2(engine::Vec2 v);
// Floors toward the lower tile: a corner at (1.7, -0.2) lies in tile (1, -1).
inline int2 GetPosition(const engine::Rect& r) {
  return FloorToInt2(r.Min());
}
// The size is floored by itself, so position plus size may fall short of the tile with the far
// corner.
inline int2 GetSize(const engine::Rect& r) {
  return FloorToInt2(r.Size());
}
// Of a texture, or of whatever else has pixels.
int2 GetResolution(const auto& t) {
  // Braces refuse narrowing, so Width and Height have to return a type that fits 32-bit integers.
  return {t.Width(), t.Height()};
}
void SetResolution(auto& t, int2 resolution) {
  t.Resize(resolution.x, resolution.y);
}

// Stands down here because it needs the declaration of FloorToInt2.
inline int2::int2(engine::Vec2 v) : int2(FloorToInt2(v)) {}

}  // namespace game

template <>
struct std::hash<game::int2> {
  // The factor makes order count: (1, 2) gives 399 and (2, 1) gives 795. Unsigned math keeps the
  // product from overflowing as a signed one.
  std::size_t operator()(game::int2 v) const {
    return static_cast<std::uint32_t>(v.x) * 397u ^ static_cast<std::uint32_t>(v.y);
  }
};
