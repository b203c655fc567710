#pragma once

#include <string_view>

namespace game {

// A challenge's id ends with the number that its round had on the server where the player began it. Each
// server counts from its own first week, so two ids name the same challenge when all else is the same. Any
// other text is as it was.
constexpr std::string_view kRoundMark = "Z_V";
constexpr std::string_view WithoutRoundNumber(std::string_view id) {
  return id.substr(0, id.find(kRoundMark));
}

}  // namespace game
