#pragma once

namespace engine {

class Painter;

// Passes what the window system reports on to the input, the world and the screen. False once the window was
// closed.
bool PassOnWindowEvents(const Painter& painter);

}  // namespace engine
