#pragma once

#include <array>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <string>
#include <vector>

namespace shooter {

enum class RotateDirection { Unknown, CounterClockwise, Clockwise };

// The place of a cell on the hex board. Rows count downward from the top one; odd rows stand half a cell to
// the right. Kept as axial (q, r), where neighbours, distances and rotations are plain sums; columns are the
// board's.
class VectorHex {
 public:
  static const VectorHex Zero, Right, UpRight, UpLeft, Left, DownLeft, DownRight;

  constexpr VectorHex() = default;
  static constexpr VectorHex FromAxialCoordinates(int q, int r) { return {q, r}; }
  // The three always add up to 0, so the middle one isn't needed.
  static constexpr VectorHex FromCubeCoordinates(int x, int /*y*/, int z) { return {x, z}; }
  static constexpr VectorHex FromColumnRowCoordinates(int column, int row) {
    return {column - (row - (row & 1)) / 2, row};
  }

  constexpr int Q() const { return m_q; }
  constexpr int R() const { return m_r; }
  constexpr int X() const { return m_q; }
  constexpr int Y() const { return -m_q - m_r; }
  constexpr int Z() const { return m_r; }
  constexpr int Col() const { return m_q + (m_r - (m_r & 1)) / 2; }
  constexpr int Row() const { return m_r; }

  friend constexpr VectorHex operator+(VectorHex a, VectorHex b) { return {a.m_q + b.m_q, a.m_r + b.m_r}; }
  friend constexpr VectorHex operator-(VectorHex a, VectorHex b) { return {a.m_q - b.m_q, a.m_r - b.m_r}; }
  friend constexpr VectorHex operator*(int scale, VectorHex a) { return {scale * a.m_q, scale * a.m_r}; }
  constexpr VectorHex operator-() const { return {-m_q, -m_r}; }
  friend constexpr bool operator==(VectorHex, VectorHex) = default;

  int Magnatude() const { return (std::abs(X()) + std::abs(Y()) + std::abs(Z())) / 2; }
  int Distance(VectorHex other) const { return (*this - other).Magnatude(); }
  bool IsNeighbor(VectorHex position) const { return Distance(position) == 1; }

  // Counter-clockwise from the right one; searches that break ties by the first one found rely on this order.
  constexpr std::array<VectorHex, 6> GetNeighbors() const;
  // Everything within the distance, this included, from left to right.
  std::vector<VectorHex> GetInRange(int distance) const;
  // Turns by sixths of a circle; a negative count turns the other way.
  VectorHex RotateAround(VectorHex rotationCenter, RotateDirection rotationDirection, int sixths) const;

  std::string ToString() const;

 private:
  constexpr VectorHex(int q, int r) : m_q(q), m_r(r) {}

  std::int32_t m_q = 0;
  std::int32_t m_r = 0;
};

inline constexpr VectorHex VectorHex::Zero{0, 0};
inline constexpr VectorHex VectorHex::Right{1, 0};
inline constexpr VectorHex VectorHex::UpRight{1, -1};
inline constexpr VectorHex VectorHex::UpLeft{0, -1};
inline constexpr VectorHex VectorHex::Left{-1, 0};
inline constexpr VectorHex VectorHex::DownLeft{-1, 1};
inline constexpr VectorHex VectorHex::DownRight{0, 1};

constexpr std::array<VectorHex, 6> VectorHex::GetNeighbors() const {
  return {*this + Right, *this + UpRight, *this + UpLeft, *this + Left, *this + DownLeft, *this + DownRight};
}

}  // namespace shooter

template <>
struct std::hash<shooter::VectorHex> {
  std::size_t operator()(shooter::VectorHex position) const noexcept {
    return static_cast<std::uint32_t>(position.Q() ^ position.R());
  }
};
