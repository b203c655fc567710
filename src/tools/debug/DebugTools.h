#pragma once

namespace game {

// Gives the popup service the debug popups, the village the way to them, and the run its console.
void InstallDebugTools();

}  // namespace game
