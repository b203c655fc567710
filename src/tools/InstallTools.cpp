#include "tools/InstallTools.h"

#include "startup/ServiceInitializer.h"
#include "tools/overlays/Overlays.h"

namespace game {

void InstallTools() {
  ServiceInitializer::InitializedEvent.Add([] { ShowFrameRateWithCheats(); });
}

}  // namespace game
