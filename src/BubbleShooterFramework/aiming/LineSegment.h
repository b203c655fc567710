#pragma once

#include <span>
#include <vector>

#include "engine/base/Math.h"

namespace shooter {

// A straight piece of the aim line.
struct LineSegment {
  float startDistance = 0;  // The length of the line before it.
  float length = 0;
  engine::Vec2 startPoint;
  engine::Vec2 endPoint;
  engine::Vec2 normalizedDirection;
};

inline float LengthOf(std::span<const LineSegment> line) {
  return line.empty() ? 0 : line.back().startDistance + line.back().length;
}

// One for each two points that follow each other, in place of those that the line had.
inline void MakeSegments(std::span<const engine::Vec2> points, std::vector<LineSegment>& line) {
  line.clear();
  for (std::size_t i = 1; i < points.size(); ++i) {
    const engine::Vec2 way = points[i] - points[i - 1];
    line.push_back({LengthOf(line), way.Length(), points[i - 1], points[i], way.Normalized()});
  }
}

}  // namespace shooter
