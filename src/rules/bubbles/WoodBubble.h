#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// Only stands in the way, until a blast takes it or it falls.
class WoodBubble : public shooter::BaseBubble {};

}  // namespace game
