/*
 * Sets two switches from the current volumes when the popup is enabled, then reports each change
 * as an event and asks for the preferences to be saved. It doesn't change the volumes itself; the
 * listener does. Handlers on the switches live from OnEnable to OnDisable.
 */
#include "services/settings/SettingsPopup.h"

#include "engine/canvas/Toggle.h"
#include "engine/files/Preferences.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(SettingsPopup);

namespace {
// A volume has to lie above this to count as on: 1 does, 0.5 and 0 don't. The small gap leaves
// room for rounding.
constexpr float kFull = 0.999999f;
}

void SettingsPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("sfxToggle", sfxToggle);
  f("bgmToggle", bgmToggle);
}

void SettingsPopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("DispatchAboutButtonClicked", &SettingsPopup::DispatchAboutButtonClicked);
}

void SettingsPopup::OnEnable() {
  ClosePopup::OnEnable();
  // The switches are set before the handlers are added, so showing the present state isn't
  // reported as a wish of the player.
  SetSfxToggleValue(AudioManager::Instance().sfxVolume() > kFull);
  SetBgmToggleValue(AudioManager::Instance().bgmVolume() > kFull);
  if (sfxToggle) sfxToggle->ValueChanged.Add(this, &SettingsPopup::OnSfxToggleChanged);
  if (bgmToggle) bgmToggle->ValueChanged.Add(this, &SettingsPopup::OnBgmToggleChanged);
}

void SettingsPopup::OnDisable() {
  // Without the removal, each further enabling would add the handlers once more.
  if (sfxToggle) sfxToggle->ValueChanged.Remove(this, &SettingsPopup::OnSfxToggleChanged);
  if (bgmToggle) bgmToggle->ValueChanged.Remove(this, &SettingsPopup::OnBgmToggleChanged);
  ClosePopup::OnDisable();
}

// Who wants quiet wants it after a crash, too.
void SettingsPopup::OnSfxToggleChanged(bool isOn) {
  // The event comes first, so that what its listeners store is in place when the save is asked
  // for.
  SfxToggleEvent(isOn);
  engine::Preferences::SaveSoon();
}
void SettingsPopup::OnBgmToggleChanged(bool isOn) {
  BgmToggleEvent(isOn);
  engine::Preferences::SaveSoon();
}

void SettingsPopup::SetSfxToggleValue(bool value) {
  if (sfxToggle) sfxToggle->SetOn(value);
}
void SettingsPopup::SetBgmToggleValue(bool value) {
  if (bgmToggle) bgmToggle->SetOn(value);
}

}  // namespace game
