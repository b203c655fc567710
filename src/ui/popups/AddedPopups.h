#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/PerRun.h"

namespace game {

// Keys that the popup service offers besides those of its template, each for the template "Popups/<key>".
// For the developers' tools, which enter theirs before the service is made.
inline engine::PerRun<std::vector<std::string>> addedPopupKeys;
// By key, the templates that they put in the place of the game's own.
inline engine::PerRun<std::map<std::string, std::string>> replacedPopupTemplates;

}  // namespace game
