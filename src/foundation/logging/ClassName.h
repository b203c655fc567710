#pragma once

#include <string>
#include <typeinfo>

namespace game {

// Without namespaces: "Board", "Raffle<int>".
std::string ClassName(const std::type_info& type);

}  // namespace game
