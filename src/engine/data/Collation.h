#pragma once

#include <string_view>

namespace engine {

// In the order of a dictionary in this machine's language: "apple", "Äpfel" and "Berry" stand together,
// whatever their bytes.
bool SortsBefore(std::string_view first, std::string_view second);

}  // namespace engine
