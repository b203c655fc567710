#pragma once

#include <cstddef>
#include <string_view>

namespace online {

// How many values a JSON text holds at most, without reading it. In memory each takes up to a hundred times
// the room of its text, so what comes from a stranger is counted first.
std::size_t CountValues(std::string_view json);

}  // namespace online
