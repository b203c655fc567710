/*
 * Declares debug popups that add no behaviour to ClosePopup and registers them as components; one
 * of them also hands out the minimap's event manager.
 */
#include "events/minimap/MinimapEventManager.h"
#include "ui/popups/ClosePopup.h"

namespace game {

// Screens that are only a layout.

class MinimapDebugPopup : public ClosePopup {
 public:
  static MinimapEventManager* EventManager() { return MinimapEventManager::Instance(); }
};
ENGINE_COMPONENT(MinimapDebugPopup);

class BackendTestsDebugPopup : public ClosePopup {};
ENGINE_COMPONENT(BackendTestsDebugPopup);

class CopyPlayerDataDebugPopup : public ClosePopup {};
ENGINE_COMPONENT(CopyPlayerDataDebugPopup);

}  // namespace game
