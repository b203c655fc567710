#pragma once

#include "tools/generator/Sketch.h"

namespace game::generator {

// Makes a drawing fit to be played, so that a recipe need not mind what its edges cut off: loose cells go,
// patches that would pop too much at once are halved, and crumbs join a neighbour. Hearts and links may stay
// small, and what was symmetric stays so.
Sketch WithEvenPatches(Sketch sketch);

}  // namespace game::generator
