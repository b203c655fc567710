#pragma once

#include <optional>
#include <string>

#include "engine/machine/Random.h"

namespace game {

// While it exists, the shared source of chance gives the same row on all of the player's devices. What two of
// them draw for one purpose before they can meet is the same thing then, which a merge counts once; else the
// player would keep both.
//
//   const SharedDraw draw("Mission:12");
//
// The purpose is best the id of the OneGrant with which the things are given. Nothing may wait meanwhile, or
// others would draw from it too.
class SharedDraw {
 public:
  explicit SharedDraw(const std::string& purpose);
  ~SharedDraw();
  SharedDraw(const SharedDraw&) = delete;

 private:
  std::optional<engine::Random> before_;
};

// The same around one call.
template <class Draw>
auto DrawShared(const std::string& purpose, Draw draw) {
  const SharedDraw shared(purpose);
  return draw();
}

}  // namespace game
