/*
 * Registers BubbleArtPoolable with the engine as a component, and nothing more.
 */
#include "BubbleShooterFramework/BubbleArtPoolable.h"

namespace shooter {

ENGINE_COMPONENT(BubbleArtPoolable);

}  // namespace shooter
