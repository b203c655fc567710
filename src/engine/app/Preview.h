#pragma once

#include <string>

#include "engine/render/Image.h"

namespace engine {

// Draws a scene ("Scenes/Title") or a template as it looks after so many seconds, without a window. Throws
// DriverError when there is none of that name.
Image DrawPreview(const std::string& name, Vec2 size, double seconds = 1);

}  // namespace engine
