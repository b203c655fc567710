#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

// Explains in one picture how the parts of the game lead to one another.
class FlowPopup : public ClosePopup {};

}  // namespace game
