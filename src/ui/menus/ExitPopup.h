#pragma once

#include "ui/popups/ConfirmCancelPopup.h"

namespace game {

// Asks whether the player really wants to leave the game.
class ExitPopup : public ConfirmCancelPopup {};

}  // namespace game
