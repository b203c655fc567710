#pragma once

#include "engine/routines/Routine.h"

namespace engine {

// For who covers a scene until it can be seen: waits while pictures of it are late, but not for ever. The
// frames meanwhile have more time for them.
Routine WaitForLatePictures();

}  // namespace engine
