/*
 * Computes hexagonal ranges and rotations in cube coordinates, whose three parts add up to 0.
 */
#include "BubbleShooterFramework/board/VectorHex.h"

#include <algorithm>

#include "foundation/logging/LogIt.h"

namespace shooter {

std::vector<VectorHex> VectorHex::GetInRange(int distance) const {
  std::vector<VectorHex> range;
  if (distance < 0) return range;
  // The ring at distance k has 6k cells, which with the middle makes 7 for distance 1 and 19 for
  // 2.
  range.reserve(3 * distance * (distance + 1) + 1);
  for (int dx = -distance; dx <= distance; ++dx)
    for (int dy = std::max(-distance, -dx - distance); dy <= std::min(distance, distance - dx); ++dy)
      range.push_back(*this + VectorHex(dx, -dx - dy));
  return range;
}

VectorHex VectorHex::RotateAround(VectorHex rotationCenter, RotateDirection rotationDirection,
                                  int sixths) const {
  int steps = sixths % 6;
  // Checked before the direction, so a turn that changes nothing accepts Unknown too.
  if (rotationCenter == *this || steps == 0) return *this;
  if (rotationDirection == RotateDirection::Unknown) {
    game::LogIt::Error(this, "Pick a direction to rotate");
    return *this;
  }
  if (rotationDirection == RotateDirection::Clockwise) steps = -steps;
  VectorHex offset = *this - rotationCenter;
  // One clockwise sixth becomes (-1 + 6) % 6 = 5 counter-clockwise ones. Each takes, for example,
  // Right (1, -1, 0) to UpRight (1, 0, -1).
  for (int left = (steps + 6) % 6; left > 0; --left)
    offset = FromCubeCoordinates(-offset.Y(), -offset.Z(), -offset.X());
  return rotationCenter + offset;
}

std::string VectorHex::ToString() const {
  auto pair = [](int a, int b) { return "(" + std::to_string(a) + ", " + std::to_string(b) + ")"; };
  return "VectorHex [Axial" + pair(Q(), R()) + ", OddR" + pair(Col(), Row()) + ", Cube(" +
         std::to_string(X()) + ", " + std::to_string(Y()) + ", " + std::to_string(Z()) + ")]";
}

}  // namespace shooter
