/*
 * Registers the component; the locking happens in the header's OnSpawn.
 */
#include "BubbleShooterFramework/kinds/CatMatBubble.h"

namespace shooter {

ENGINE_COMPONENT(CatMatBubble);

}  // namespace shooter
