#pragma once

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

}  // namespace shooter
