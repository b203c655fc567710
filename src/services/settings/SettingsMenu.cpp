/*
 * Opens the settings, about and exit popups by key and acts on what they report. It subscribes to
 * a popup before opening it. For settings and about it unsubscribes again after closing, so the
 * next opening starts without old handlers; the exit popup keeps its handlers. Sound switches go
 * to the audio manager, and a support click becomes a prepared mail.
 */
#include "services/settings/SettingsMenu.h"

#include "engine/app/Application.h"
#include "engine/data/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/objects/Methods.h"
#include "foundation/objects/Listen.h"
#include "foundation/services/CurrentBundleVersion.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/settings/AboutPopup.h"
#include "services/settings/VuvavedSettingsPopup.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/ConfirmCancelPopup.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/popups/NewPopupService.h"

namespace game {

ENGINE_COMPONENT(SettingsMenu);

namespace {

// Null when the popup is missing, or open already: somebody tapped twice.
template <class T>
T* Take(const std::string& key) {
  // Without a popup service the result is null as well, and the callers then do nothing.
  IPopupService* service = NewPopupService::Instance();
  T* popup = service ? service->GetPopup<T>(key) : nullptr;
  return popup && service->ActivePopup() != popup ? popup : nullptr;
}

template <class T = IPopup>
T& Close(const std::string& key) {
  // Expects both the service and the popup to exist, which holds when the popup's own event leads
  // here. The popup is returned after closing so that the caller can still take its handlers off.
  T* popup = NewPopupService::Instance()->GetPopup<T>(key);
  NewPopupService::Instance()->ClosePopup(popup);
  return *popup;
}

}  // namespace

// These three can be named in button data; the other methods are reached only from code.
void SettingsMenu::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OpenSettings", &SettingsMenu::OpenSettings);
  m("OpenAbout", &SettingsMenu::OpenAbout);
  m("AskToLeave", &SettingsMenu::AskToLeave);
}

// --- the settings ---

void SettingsMenu::OpenSettings() {
  auto* popup = Take<VuvavedSettingsPopup>("SettingsPopup");
  if (!popup) return;
  // Has to come before the opening: the popup enables its support button only if SupportClickEvent
  // has a handler by the time it is enabled.
  ListenTo(*popup, true);
  NewPopupService::Instance()->OpenAndCloseOthers(popup);
}

void SettingsMenu::OpenAbout() {
  auto* popup = Take<AboutPopup>("AboutPopup");
  if (!popup) return;
  ListenTo(*popup, true);
  NewPopupService::Instance()->OpenAndCloseOthers(popup);
}

// One list serves both directions, so what is added with true is what gets removed with false. A
// new event belongs here and not in OpenSettings.
void SettingsMenu::ListenTo(VuvavedSettingsPopup& popup, bool on) {
  Listen(on, popup.CloseEvent, this, &SettingsMenu::CloseSettings);
  Listen(on, popup.SupportClickEvent, this, &SettingsMenu::HandleSupportClickEvent);
  Listen(on, popup.SfxToggleEvent, this, &SettingsMenu::ToggleSfx);
  Listen(on, popup.BgmToggleEvent, this, &SettingsMenu::ToggleBgm);
  Listen(on, popup.AboutButtonClicked, this, &SettingsMenu::LeaveSettingsForAbout);
}

void SettingsMenu::ListenTo(AboutPopup& popup, bool on) {
  Listen(on, popup.CloseEvent, this, &SettingsMenu::CloseAbout);
  Listen(on, popup.SupportClickEvent, this, &SettingsMenu::HandleSupportClickEvent);
}

void SettingsMenu::CloseSettings() {
  ListenTo(Close<VuvavedSettingsPopup>("SettingsPopup"), false);
}
void SettingsMenu::LeaveSettingsForAbout() {
  // Settings are closed and unsubscribed first, so the about popup opens with nothing of theirs
  // left listening.
  CloseSettings();
  OpenAbout();
}
void SettingsMenu::CloseAbout() {
  ListenTo(Close<AboutPopup>("AboutPopup"), false);
}

void SettingsMenu::ToggleSfx(bool on) {
  // Full or silent, with nothing between. The settings popup reads 1 back as on and 0 as off.
  AudioManager::Instance().SetSoundEffectsVolume(on ? 1 : 0);
}
void SettingsMenu::ToggleBgm(bool on) {
  AudioManager::Instance().SetBackgroundMusicVolume(on ? 1 : 0);
}

void SettingsMenu::HandleSupportClickEvent() {
  // When this reports a missing connection, the click ends here and no mail is opened.
  if (NetworkServiceErrorHandler::ShownNoInternetConnection()) return;
  const engine::Device& device = engine::Device::Instance();
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // The numbers in braces follow the order of the arguments, from the device id as 0 to the app
  // version as 4. Without a player record the player id is left empty and the mail can still be
  // written.
  const std::string body = engine::Format(
      "Add any additional details of the issue here\n\n\nPLEASE DO NOT DELETE THIS INFORMATION!\nDevice ID: "
      "{0}\n"
      "Player ID: {1}\nDevice Version: {2}\nOS: {3}\nApp Version: {4}\nPLEASE DO NOT DELETE THIS "
      "INFORMATION!",
      device.id(), record ? record->playerId : "", device.model, device.system,
      CurrentBundleVersion::Version());
  // Subject and body are escaped because spaces, line breaks or an ampersand in them would
  // otherwise break the mailto query. The address goes in as the settings have it.
  device.openUrl("mailto:" + engine::Settings::Get("SUPPORT_EMAIL") + "?subject=" +
                 engine::EscapeUrl(Localization::GetText("Vuvaved")) + "&body=" + engine::EscapeUrl(body));
}

// --- the way out ---

void SettingsMenu::AskToLeave() {
  auto* popup = Take<ConfirmCancelPopup>("ExitPopup");
  if (!popup) return;
  // Stay closes the popup without removing these handlers, so a plain add would double them at the
  // second opening.
  popup->ConfirmEvent.AddIfNew(this, &SettingsMenu::Leave);
  popup->CancelEvent.AddIfNew(this, &SettingsMenu::Stay);
  NewPopupService::Instance()->OpenAndCloseOthers(popup);
}

void SettingsMenu::Stay() {
  Close("ExitPopup");
}
void SettingsMenu::Leave() {
  engine::Application::Quit();
}

}  // namespace game
