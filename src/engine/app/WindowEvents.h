#pragma once

namespace engine {

class Painter;

// From then on the device opens links and copies texts, and tells its resolution and how it is tilted as far as
// it knows. Once there is a window.
void ConnectDevice();

// Passes what the window system reports on to the input, the world and the screen. False once the window was
// closed.
bool PassOnWindowEvents(const Painter& painter);

}  // namespace engine
