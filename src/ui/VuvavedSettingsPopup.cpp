/*
 * Adds a support button and a share button to the settings popup, listening to both while it is
 * enabled. A tap on share starts a routine that opens the device's share sheet and ends once
 * isFocus is true again; until then further taps on it do nothing.
 */
#include "ui/VuvavedSettingsPopup.h"

#include "engine/canvas/Button.h"
#include "engine/machine/Device.h"
#include "engine/machine/Settings.h"
#include "foundation/Localization.h"

namespace game {

ENGINE_COMPONENT(VuvavedSettingsPopup);

void VuvavedSettingsPopup::Fields(engine::Fields& f) {
  SettingsPopup::Fields(f);
  f("m_supportButton", m_supportButton);
  f("shareURLGameButton", shareURLGameButton);
}

void VuvavedSettingsPopup::OnEnable() {
  SettingsPopup::OnEnable();
  // A false left over from an earlier showing would keep Share waiting.
  isFocus = true;
  if (m_supportButton) {
    // Decided when the popup is enabled: without a handler on SupportClickEvent the button can't
    // be pressed.
    m_supportButton->SetInteractable(SupportClickEvent.HasHandlers());
    m_supportButton->Clicked.Add(this, &VuvavedSettingsPopup::OnSupportButtonClicked);
  }
  if (shareURLGameButton)
    shareURLGameButton->Clicked.Add(this, &VuvavedSettingsPopup::OnShareURLGameButtonClicked);
}

void VuvavedSettingsPopup::OnDisable() {
  if (m_supportButton) m_supportButton->Clicked.Remove(this, &VuvavedSettingsPopup::OnSupportButtonClicked);
  if (shareURLGameButton)
    shareURLGameButton->Clicked.Remove(this, &VuvavedSettingsPopup::OnShareURLGameButtonClicked);
  SettingsPopup::OnDisable();
}

void VuvavedSettingsPopup::OnShareURLGameButtonClicked() {
  if (!sharing_) sharing_ = StartRoutine(Share());
}

engine::Routine VuvavedSettingsPopup::Share() {
  const engine::Device& device = engine::Device::Get();
  const std::string invitation = Localization::GetText("Share_Text");
  const std::string page =
      engine::Settings::Get(device.platform == "iOS" ? "STORE_PAGE_IOS" : "STORE_PAGE_ANDROID");
  device.share(Localization::GetText("Share_Title"), invitation, invitation + "\n" + page);
  // The sheet takes the focus a moment later, if it takes it at all.
  co_await engine::RealSeconds(0.5);
  // Checked without the pause above, isFocus could still be true and the routine would end before
  // the sheet appears. If no sheet takes the focus, sharing is possible again after the half
  // second.
  co_await engine::Until([this] { return isFocus; });
}

}  // namespace game
