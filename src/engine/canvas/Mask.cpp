#include "engine/canvas/Mask.h"

namespace engine {

ENGINE_COMPONENT(Mask);

}  // namespace engine
