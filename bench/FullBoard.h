#pragma once

#include <string>

#include "tools/selfplay/MixedLevel.h"

namespace game {

constexpr int kFullBoardsBubbles = 1000;
constexpr int kFullBoardsBurst = 200;

// The text of a level of so many bubbles, most of them out of sight and of all kinds. A shot straight up,
// through the gap between the lowest, pops red ones and with them brings down the green: so many at once.
inline std::string FullBoardText() {
  constexpr int kMixedRows = 76, kRedRows = 14, kRows = 96;
  std::string text = "queue: r\n" + TallMixedLevelText(kMixedRows);
  for (int row = kMixedRows; row < kRows; ++row) {
    const bool isShifted = row % 2;
    if (row < kMixedRows + kRedRows)
      text += isShifted ? " r r r r r r r r r r\n" : "r r r r r r r r r r r\n";
    else
      text += isShifted ? " g g g g . . g g g g\n" : "g g g g . . . g g g g\n";
  }
  return text;
}

}  // namespace game
