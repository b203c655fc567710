#pragma once

#include "engine/objects/Component.h"
#include "ui/IPopupService.h"

namespace game {

// A popup that an animator opens and closes.
class AnimatorPopup : public engine::Component, public IPopup {};

}  // namespace game
