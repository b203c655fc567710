/*
 * Gathers points into a box and rounds it outwards to whole pixels: 1.2 to 4.5 becomes x 1, width
 * 4.
 */
#pragma once

#include <algorithm>
#include <cmath>

#include "engine/render/Image.h"

namespace engine {

// The pixels that a shape may touch.
class Bounds {
 public:
  void Include(Vec2 place) {
    least_ = {std::min(least_.x, place.x), std::min(least_.y, place.y)};
    most_ = {std::max(most_.x, place.x), std::max(most_.y, place.y)};
  }
  PixelRect Pixels() const {
    const int left = Whole(std::floor(least_.x)), top = Whole(std::floor(least_.y));
    return {left, top, Whole(std::ceil(most_.x)) - left, Whole(std::ceil(most_.y)) - top};
  }

 private:
  static constexpr float kFar = 1e6f;
  // Clamped first, since casting a float beyond the range of int is undefined.
  static int Whole(float place) { return static_cast<int>(std::clamp(place, -kFar, kFar)); }

  // Inside out at first, so that the first point sets both corners; with no point the width is
  // negative and the rect empty.
  Vec2 least_{kFar, kFar};
  Vec2 most_{-kFar, -kFar};
};

}  // namespace engine
