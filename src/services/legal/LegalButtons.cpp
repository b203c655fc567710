/*
 * Turns a click on a button into opening a web address, which is looked up in the settings at that
 * moment. The shared base finds the button, listens to it between OnEnable and OnDisable, and
 * picks the address; the subclasses supply the name of the setting.
 */
#include "services/legal/LegalButtons.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "foundation/texts/Localization.h"
#include "services/consent/GDPRCompliance.h"

namespace game {
namespace {

constexpr std::string_view kCountriesWithPages[] = {"GB", "FR", "DE", "ES", "IT"};

}  // namespace

ENGINE_COMPONENT(PrivacyPolicyButton);
ENGINE_COMPONENT(TermsOfUseButton);
ENGINE_COMPONENT(ChildrenPrivacyButton);
ENGINE_COMPONENT(AdNetworkPartnersButton);

void LegalButton::OnCreate() {
  m_button = Object().Get<engine::Button>();
}

void LegalButton::OnEnable() {
  // A subclass that overrides OnEnable has to call this one, as PrivacyPolicyButton does, or its
  // clicks go unheard.
  if (m_button) m_button->Clicked.Add(this, &LegalButton::HandleButtonClick);
}

void LegalButton::OnDisable() {
  if (m_button) m_button->Clicked.Remove(this, &LegalButton::HandleButtonClick);
}

void LegalButton::HandleButtonClick() {
  engine::Device::Instance().openUrl(Address());
}

std::string LegalButton::Address() const {
  auto in = [this](const std::string& region) { return engine::Settings::Get(page_ + ("_" + region)); };
  std::string address;
  if (GDPRCompliance::IsInEU()) {
    const std::string& country = GDPRCompliance::UserCountry();
    if (std::ranges::count(kCountriesWithPages, country)) address = in(country);
    // Also serves countries outside the list: for "PL" this is the first lookup. The page for "GB"
    // is reached only while IsInEU() is true there.
    if (address.empty()) address = in("EU");
  }
  return address.empty() ? engine::Settings::Get(page_) : address;
}

bool PrivacyPolicyButton::IsInEU() {
  return GDPRCompliance::IsInEU();
}

void PrivacyPolicyButton::Fields(engine::Fields& f) {
  LegalButton::Fields(f);
  f("m_buttonText", m_buttonText);
  f("m_textKey", m_textKey);
  f("m_euTextKey", m_euTextKey);
}

void PrivacyPolicyButton::OnEnable() {
  LegalButton::OnEnable();
  // Set on enabling, so a later change of language or region doesn't alter a label already on
  // show.
  if (m_buttonText) m_buttonText->SetText(Localization::GetText(IsInEU() ? m_euTextKey : m_textKey));
}

}  // namespace game
