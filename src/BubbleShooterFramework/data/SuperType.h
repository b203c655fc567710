#pragma once

#include <string_view>

namespace game {

// The names by which levels choose the character that helps with its super bubble.
struct SuperType {
  static constexpr std::string_view none = "None";
  static constexpr std::string_view north = "North";
  static constexpr std::string_view bomb = "Bomb";
  static constexpr std::string_view vSplit = "V Split";
  static constexpr std::string_view bounce = "Bounce";

  static constexpr bool IsKnown(std::string_view name) {
    return name == none || name == north || name == bomb || name == vSplit || name == bounce;
  }
};

}  // namespace game
