/*
 * Opens the settings, about and exit popups by their keys and acts on what they report. Every
 * opening takes the same path: fetch the popup from the service, hook up handlers, hand it back to
 * be opened. The handlers then close that popup, set a volume or quit the game.
 */
#include "ui/menus/SettingsMenu.h"

#include "engine/app/Application.h"
#include "engine/objects/Methods.h"
#include "ui/audio/AudioManager.h"
#include "ui/menus/AboutPopup.h"
#include "ui/menus/VuvavedSettingsPopup.h"
#include "ui/popups/ConfirmCancelPopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {

ENGINE_COMPONENT(SettingsMenu);

namespace {

// Null when the popup is missing, or open already: somebody tapped twice.
template <class T>
T* Take(const std::string& key) {
  IPopupService* service = NewPopupService::Instance();
  T* popup = service ? service->GetPopup<T>(key) : nullptr;
  // Only the active popup counts as open, so one that lies beneath another is still handed out.
  // Without a service the popup is null as well, and the service isn't touched here.
  return popup && service->ActivePopup() != popup ? popup : nullptr;
}

void Close(const std::string& key) {
  NewPopupService::Instance()->ClosePopup(NewPopupService::Instance()->GetPopup<IPopup>(key));
}

}  // namespace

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
  // The service may hand out the same popup at each opening, so a handler must not be added a
  // second time, or one tap would act twice.
  popup->CloseEvent.AddIfNew(this, &SettingsMenu::CloseSettings);
  popup->SfxToggleEvent.AddIfNew(this, &SettingsMenu::ToggleSfx);
  popup->BgmToggleEvent.AddIfNew(this, &SettingsMenu::ToggleBgm);
  popup->AboutButtonClicked.AddIfNew(this, &SettingsMenu::OpenAbout);
  NewPopupService::Instance()->OpenAndCloseOthers(popup);
}

void SettingsMenu::OpenAbout() {
  auto* popup = Take<AboutPopup>("AboutPopup");
  if (!popup) return;
  popup->CloseEvent.AddIfNew(this, &SettingsMenu::CloseAbout);
  // Unlike the other two it doesn't close the rest, as it can be opened from within the settings.
  NewPopupService::Instance()->OpenAndGoToFrontOfQueue(popup);
}

void SettingsMenu::CloseSettings() {
  Close("SettingsPopup");
}
void SettingsMenu::CloseAbout() {
  Close("AboutPopup");
}

void SettingsMenu::ToggleSfx(bool on) {
  // A switch knows only full volume and silence; no level in between is kept.
  AudioManager::Instance().SetSoundEffectsVolume(on ? 1 : 0);
}
void SettingsMenu::ToggleBgm(bool on) {
  AudioManager::Instance().SetBackgroundMusicVolume(on ? 1 : 0);
}

// --- the way out ---

void SettingsMenu::AskToLeave() {
  auto* popup = Take<ConfirmCancelPopup>("ExitPopup");
  if (!popup) return;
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
