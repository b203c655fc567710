#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace online {

// A player's cloud save as others get it: what a ranking and a village show. Nothing for what is no save.
std::optional<std::string> SharedRecord(std::string_view save);

}  // namespace online
