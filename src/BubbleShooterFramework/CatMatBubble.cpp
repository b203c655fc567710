/*
 * Registers CatMatBubble with the engine as a component, and nothing more.
 */
#include "BubbleShooterFramework/CatMatBubble.h"

namespace shooter {

ENGINE_COMPONENT(CatMatBubble);

}  // namespace shooter
