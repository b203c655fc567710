#pragma once

#include <string>

#include "foundation/texts/Localization.h"

namespace game {

// Players need not choose a name, and still their row must say something.
inline std::string ShownName(const std::string& displayName) {
  return displayName.empty() ? Localization::GetText("Player_Unnamed") : displayName;
}

}  // namespace game
