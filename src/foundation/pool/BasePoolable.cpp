/*
 * Registers the plain poolable component, whose methods are all inline in its header.
 */
#include "foundation/pool/BasePoolable.h"

namespace shooter {

ENGINE_COMPONENT(BasePoolable);

}  // namespace shooter
