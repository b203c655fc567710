#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "tools/generator/Campaign.h"

namespace game::generator {

inline constexpr int kShortestLength = -4;
inline constexpr int kLongestLength = 6;

// The text of a level, always the same for the same arguments. Its shots and win rate are guesses until it is
// tuned. Another variant is another board from the same few recipes. Each step of length is about two rows,
// or three shots, more than the plan suggests.
std::string Generate(const LevelPlan& plan, int variant = 0, int length = 0);

// What a generated text tells in its first line: "// recipe: arch + lanterns, variant 2, length -1".
struct Origin {
  int variant = 0;
  int length = 0;
};
// None for a level made by hand.
std::optional<Origin> OriginOf(std::string_view text);

}  // namespace game::generator
