#pragma once

#include <string>

namespace game {

// "Wenla B.", as rows show somebody of the social network. Empty without a first name.
std::string ShortName(const std::string& firstName, const std::string& lastName);

}  // namespace game
