#include "tools/InstallTools.h"

#include "tools/debug/DebugTools.h"
#include "startup/ServiceInitializer.h"
#include "tools/overlays/Overlays.h"

namespace game {

void InstallTools() {
  InstallDebugTools();
  ServiceInitializer::InitializedEvent.Add([] { ShowFrameRateWithCheats(); });
}

}  // namespace game
