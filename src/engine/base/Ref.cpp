#include "engine/base/Ref.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace engine::detail {

// The compiler's text for the function ends in "T = game::Board]".
void ThrowMissing(std::string_view function) {
  constexpr std::string_view kMark = "T = ";
  std::string_view type = function.substr(std::min(function.find(kMark) + kMark.size(), function.size()));
  type = type.substr(0, type.find_first_of(";]"));
  throw std::logic_error("The " + std::string(type) + " that is referred to here is missing or destroyed");
}

}  // namespace engine::detail
