#pragma once

#include <string>
#include <string_view>

// What the command line offers. Levels are named as for PlansOf, `folder` is like Data/Levels, and what goes
// wrong is thrown.
namespace game::generator {

// Leaves levels that are made by hand alone. One that is there keeps its variant, length and colours, and
// also its tuning if all else comes out the same. Returns how many it wrote.
int GenerateLevels(std::string_view levels, const std::string& folder);

// A picture of 48 boards, spread over the levels. Those that the folder lacks are generated for it.
void WriteLevelSheet(std::string_view levels, const std::string& folder, const std::string& png);

}  // namespace game::generator
