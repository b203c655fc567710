/*
 * Registers the art root as a component, without behaviour of its own.
 */
#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"

namespace shooter {

ENGINE_COMPONENT(BubbleArtPoolable);

}  // namespace shooter
