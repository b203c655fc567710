#include "rules/bubbles/WoodBubble.h"

namespace game {

ENGINE_COMPONENT(WoodBubble);

}  // namespace game
