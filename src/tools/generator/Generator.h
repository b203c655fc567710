#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "tools/generator/Campaign.h"

namespace game::generator {

inline constexpr int kShortestLength = -4;
inline constexpr int kLongestLength = 6;

// What a generated text tells in its first line: "// recipe: arch + lanterns, variant 2, length -1, colours
// 4".
struct Origin {
  int variant = 0;  // Another one is another board from the same few recipes.
  int length = 0;   // Each step is about two rows, or three shots, more than the plan suggests.
  int colors = 0;   // So many of the plan's, which then aren't all; 0 for those.
};

std::string TextOf(const Origin& origin);  // ", variant 2, length -1", and the colours unless they are 0.

// The text of a level, always the same for the same arguments. Its shots, win rate and super are guesses
// until it is tuned.
std::string Generate(const LevelPlan& plan, const Origin& origin = {});
// All supers that it could have, as its text names them: "North, red, 8". The order is the level's own, and
// the first is the guess.
std::vector<std::string> SupersOf(const LevelPlan& plan, const Origin& origin = {});
// None for a level made by hand.
std::optional<Origin> OriginOf(std::string_view text);
std::vector<std::string> RecipesOf(std::string_view text);

}  // namespace game::generator
