/*
 * Turns the marked parts of a consent text into links and opens web pages for clicks. Creation and
 * a change of language set a flag, and the next update that finds a text component parses its text
 * once. A click on a link then opens the partners page.
 */
#include "services/consent/AdvertisementConsentPopup.h"

#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Localization.h"

namespace game {
namespace {

std::string PartnersPage() {
  return engine::Settings::Get("AD_PARTNERS_PAGE");
}

}  // namespace

ENGINE_COMPONENT(AdvertisementConsentPopup);
ENGINE_COMPONENT(AdTrackingController);

void AdvertisementConsentPopup::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("bodyText", bodyText);
}

void AdvertisementConsentPopup::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("ParseText", &AdvertisementConsentPopup::ParseText);
  m("LearnMoreLinkClicked", &AdvertisementConsentPopup::LearnMoreLinkClicked);
}

void AdvertisementConsentPopup::OnCreate() {
  SetInstance(this);
  Localization::LanguageChangeEvent.Add(this, &AdvertisementConsentPopup::OnLanguageChanged);
}

void AdvertisementConsentPopup::OnUpdate() {
  // Without a text component the flag stays set, so the parsing is put off, not lost.
  if (!TextDownloaded || !bodyText) return;
  TextDownloaded = false;
  // The address in a link may have "%" of its own.
  if (bodyText->GetText().find("<link=") == std::string::npos) ParseText(bodyText->GetText());
}

// For "See %partners% now" the marks are at 4 and 13: "partners" is wrapped in the link, done
// becomes 14, and " now" is added at the end.
void AdvertisementConsentPopup::ParseText(const std::string& text) {
  std::string linked;
  std::size_t done = 0;
  for (std::size_t open; (open = text.find('%', done)) != text.npos;) {
    // Starting two further on asks for at least one character between the marks, so "%%" makes no
    // empty link.
    std::size_t close = text.find('%', open + 2);
    // A mark without a partner stays in the text as it is.
    if (close == text.npos) break;
    linked += text.substr(done, open - done) + "<u><link=" + PartnersPage() + ">" +
              text.substr(open + 1, close - open - 1) + "</link></u>";
    done = close + 1;
  }
  bodyText->SetText(linked + text.substr(done));
}

void AdvertisementConsentPopup::OnPointerClick(const engine::PointerEvent& event) {
  if (event.button != engine::MouseButton::Left || !bodyText) return;
  // What the link holds doesn't matter, only that one was hit.
  if (!bodyText->LinkAt(event.position).empty()) engine::Device::Instance().openUrl(PartnersPage());
}

void AdvertisementConsentPopup::LearnMoreLinkClicked() {
  engine::Device::Instance().openUrl(engine::Settings::Get("AD_NETWORK_PRIVACY_PAGE"));
}

}  // namespace game
