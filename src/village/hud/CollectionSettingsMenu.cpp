/*
 * Adds to the common settings menu what the village needs: analytics for opening and closing the
 * settings, and handlers for the developers' buttons in the about popup. The same ListenTo hooks
 * the handlers up and, with `on` false, takes them off again. A button then either shows a popup
 * by its key or closes the about popup and loads a level.
 */
#include "village/hud/CollectionSettingsMenu.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "foundation/objects/Listen.h"
#include "services/analytics/Analytics.h"
#include "services/settings/AboutPopup.h"
#include "services/settings/VuvavedSettingsPopup.h"
#include "ui/popups/HudPopups.h"
#include "village/hud/CollectionController.h"

namespace game {

ENGINE_COMPONENT(CollectionSettingsMenu);

void CollectionSettingsMenu::ListenTo(VuvavedSettingsPopup& popup, bool on) {
  SettingsMenu::ListenTo(popup, on);
  Analytics::Basic_Event(on ? "collection_settingsOpened" : "collection_settingsClosed");
}

void CollectionSettingsMenu::ListenTo(AboutPopup& popup, bool on) {
  SettingsMenu::ListenTo(popup, on);
  Listen(on, popup.ABTestingCheatClickedEvent, this, &Self::OpenABTestingCheats);
  Listen(on, popup.GymLevelsClickedEvent, this, &Self::OpenGymLevels);
  Listen(on, popup.GoToTitleClickedEvent, this, &Self::GoToTitle);
  Listen(on, popup.ResetCollectionScreenClickedEvent, this, &Self::ResetCollectionScreen);
  Listen(on, popup.FriendsDebugClickedEvent, this, &Self::OpenFriendsDebug);
}

// --- for development ---

engine::Routine CollectionSettingsMenu::LeaveAboutFor(std::string popupKey) {
  // An empty key or a popup that isn't found ends the routine here, with the about popup still
  // open. Otherwise that popup makes way and comes back once the other has closed.
  auto* popup = popupKey.empty() ? nullptr : GetPopup<ClosePopup>(popupKey);
  if (!popup) co_return;
  CloseAbout();
  co_await ShowUntilClosed(popup, Opening::CloseOthers);
  OpenAbout();
}

void CollectionSettingsMenu::OpenGymLevels() {
  const std::string& popupKey = debugPopups->gymLevels;
  if (!popupKey.empty()) StartRoutine(ShowUntilClosed(GetPopup<ClosePopup>(popupKey)));
}

void CollectionSettingsMenu::GoToTitle() {
  CloseAbout();
  shooter::LoadingScreen::LoadLevel("Title");
}

void CollectionSettingsMenu::ResetCollectionScreen() {
  CloseAbout();
  shooter::LoadingScreen::LoadLevel(CollectionController::kScene);
}

}  // namespace game
