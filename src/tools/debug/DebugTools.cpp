/*
 * Adds the debug popups to those that the game knows, replaces the template of one popup and gives
 * the settings menu the keys of three others.
 */
#include "tools/debug/DebugTools.h"

#include "startup/ServiceInitializer.h"
#include "tools/debug/console/DebugConsole.h"
#include "ui/popups/AddedPopups.h"
#include "village/hud/CollectionSettingsMenu.h"

namespace game {

void InstallDebugTools() {
  addedPopupKeys->insert(
      addedPopupKeys->end(),
      {"ABTestingCheatPopup", "BackendTestsDebugPopup", "CopyPlayerDataDebugPopup", "DebugConfirmPopup",
       "DebugConsolePopup", "FacebookTesterPopup", "FriendsDebugPopup", "GameConstantsValuesPopup",
       "GymLevelsPopup", "MinimapDebugPopup"});
  replacedPopupTemplates->emplace("AboutPopup", "Debug/AboutPopup");
  *CollectionSettingsMenu::debugPopups = {
      .friends = "FriendsDebugPopup", .cohorts = "ABTestingCheatPopup", .gymLevels = "GymLevelsPopup"};
  // The console has to wait for this event, since the tools are installed before the services are
  // made.
  ServiceInitializer::InitializedEvent.Add([] { DebugConsole::CreateInstance(); });
}

}  // namespace game
