#pragma once

namespace engine {

class Painter;

// Lets the game open links and use the clipboard.
void ConnectDevice();

// From then on the input knows how the device is tilted, if the device does.
void OpenTiltSensor();

// Passes what the window system reports on to the input, the world and the screen. Returns only once the game
// is in sight again if it isn't; false once the window was closed.
bool PassOnWindowEvents(const Painter& painter);

}  // namespace engine
