/*
 * Shows the sound and music settings as two toggles, each of which may be missing. When the popup
 * is enabled, the toggles take their state from the audio manager and then start to report
 * changes; when it is disabled, they stop.
 */
#include "ui/SettingsPopup.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/Toggle.h"
#include "ui/AudioManager.h"

namespace game {

ENGINE_COMPONENT(SettingsPopup);

namespace {

bool IsFull(float volume) {
  // Allows for rounding: 0.9999999 counts as full, 0.99 doesn't. A volume in between, such as 0.5,
  // shows as off.
  return std::fabs(volume - 1) < 1e-6f * std::max(std::fabs(volume), 1.0f);
}

}  // namespace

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
  // Set before the handlers are attached, so that filling in the toggles doesn't count as a change
  // by the player.
  SetSfxToggleValue(IsFull(AudioManager::Instance().sfxVolume()));
  SetBgmToggleValue(IsFull(AudioManager::Instance().bgmVolume()));
  if (sfxToggle) sfxToggle->ValueChanged.Add(this, &SettingsPopup::OnSfxToggleChanged);
  if (bgmToggle) bgmToggle->ValueChanged.Add(this, &SettingsPopup::OnBgmToggleChanged);
}

void SettingsPopup::OnDisable() {
  // Matches OnEnable; otherwise each opening would add the handlers once more.
  if (sfxToggle) sfxToggle->ValueChanged.Remove(this, &SettingsPopup::OnSfxToggleChanged);
  if (bgmToggle) bgmToggle->ValueChanged.Remove(this, &SettingsPopup::OnBgmToggleChanged);
  ClosePopup::OnDisable();
}

void SettingsPopup::SetSfxToggleValue(bool value) {
  if (sfxToggle) sfxToggle->SetOn(value);
}
void SettingsPopup::SetBgmToggleValue(bool value) {
  if (bgmToggle) bgmToggle->SetOn(value);
}

}  // namespace game
