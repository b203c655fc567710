#pragma once

#include "engine/objects/Component.h"

namespace engine {

// What stands below it is seen and touched only within its rectangle, which must not be turned.
class Mask : public Component {};

}  // namespace engine
