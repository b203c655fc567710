#pragma once

#include <string>

namespace game {

class IPopup;

// For a popup that tells what has happened, and can tell other things too: the texts "<id>_Title" and
// "<id>_Text" take the place of those that it has.
void SetWords(const IPopup& popup, const std::string& id);

}  // namespace game
