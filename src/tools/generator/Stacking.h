#pragma once

#include <span>

#include "tools/generator/Sketch.h"

namespace game::generator {

// The panels one below the other, each with zones of its own. Where one wouldn't hang on the one above, a
// rail of two rows comes between them.
Sketch Stack(std::span<const Sketch> panels);

// Whether every filled cell is joined to the first row.
bool Hangs(const Sketch& sketch);

// The number for a new zone.
int FreeZone(const Sketch& sketch);

}  // namespace game::generator
