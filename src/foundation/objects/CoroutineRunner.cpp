/*
 * Makes CoroutineRunner known to the engine as a component.
 */
#include "foundation/objects/CoroutineRunner.h"

namespace game {

ENGINE_COMPONENT(CoroutineRunner);

}  // namespace game
