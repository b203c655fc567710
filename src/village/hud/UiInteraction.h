#pragma once

#include <string>

namespace game {

// Tells the analytics that a button of the village has opened something.
void ReportUiInteraction(const std::string& action, const std::string& objectName);

}  // namespace game
