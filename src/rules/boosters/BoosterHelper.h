#pragma once

#include <optional>
#include <string_view>
#include <utility>

#include "rules/boosters/BoosterType.h"

namespace game {

// The boosters that a player chooses before a level.
class BoosterHelper {
 public:
  // As remote resources and messages name them.
  static constexpr std::pair<std::string_view, BoosterType> BoosterTypeDict[] = {
      {"colorClear", BoosterType::ColorClear},   {"horizontalZap", BoosterType::HorizontalZap},
      {"verticalZap", BoosterType::VerticalZap}, {"rainbowBubble", BoosterType::RainbowBubble},
      {"starShower", BoosterType::StarShower},   {"superFill", BoosterType::SuperFill},
      {"moreBubbles", BoosterType::MoreBubbles},
  };

  static std::optional<BoosterType> FindBoosterType(std::string_view name) {
    for (const auto& [known, type] : BoosterTypeDict)
      if (known == name) return type;
    return std::nullopt;
  }
};

}  // namespace game
