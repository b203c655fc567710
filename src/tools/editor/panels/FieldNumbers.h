#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace game {

// What a designer typed, if it is a whole number that fits into the 16 bits of a level file.
std::optional<std::int16_t> ParseLevelNumber(std::string_view text);

}  // namespace game
