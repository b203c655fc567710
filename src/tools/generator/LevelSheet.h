#pragma once

#include <memory>
#include <span>

#include "engine/render/Image.h"

namespace game {
struct FlatLevelData;
}

namespace game::generator {

inline constexpr std::size_t kBoardsOnSheet = 48;

struct NumberedLevel {
  int number = 0;
  std::shared_ptr<FlatLevelData> level;
};

// Whole boards side by side, as discs. A goal is white, a special bubble grey, and one that lies on a
// coloured bubble or has a colour is a dark spot.
engine::Image DrawLevelSheet(std::span<const NumberedLevel> levels);

}  // namespace game::generator
