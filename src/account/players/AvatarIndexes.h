#pragma once

#include "engine/base/Fields.h"

namespace game {

// A player's picture: places in the lists of portraits, frames and backgrounds.
struct AvatarIndexes {
  int profile = 0;
  int frame = 0;
  int background = 0;

  bool operator==(const AvatarIndexes&) const = default;

  void Fields(engine::Fields& f) {
    f("profile", profile);
    f("frame", frame);
    f("background", background);
  }
};

}  // namespace game
