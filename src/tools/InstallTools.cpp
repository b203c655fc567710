/*
 * Hooks in the debug tools and test play at once, and the frame rate once the services are
 * initialized.
 */
#include "tools/InstallTools.h"

#include "startup/ServiceInitializer.h"
#include "tools/debug/DebugTools.h"
#include "tools/overlays/Overlays.h"
#include "tools/testplay/TestPlay.h"

namespace game {

void InstallTools() {
  InstallDebugTools();
  InstallTestPlay();
  ServiceInitializer::InitializedEvent.Add([] { ShowFrameRateWithCheats(); });
}

}  // namespace game
