#pragma once

#include <optional>
#include <vector>

#include "Picture.h"

namespace art {

// Finds room for rectangles on one page: keeps every largest free rectangle and takes the tightest.
class Shelf {
 public:
  Shelf(int width, int height) : free_{{0, 0, width, height}} {}

  std::optional<Rect> Take(int w, int h);

 private:
  std::vector<Rect> free_;
};

}  // namespace art
