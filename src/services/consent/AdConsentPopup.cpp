/*
 * Asks the player once about personal ads and keeps the texts of that question up to date. At its
 * start an undecided popup fills its dialog from the downloaded copy or the built-in resource,
 * then may fetch newer texts. Show opens the window or settles the matter without it, and the
 * answer goes to PlayerConsent before Dismiss releases those who wait. The stamp of the texts on
 * display goes along with the request, so the dialog has to be filled before the fetch.
 */
#include "services/consent/AdConsentPopup.h"

#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Template.h"
#include "engine/web/Web.h"
#include "online/Hosts.h"
#include "services/consent/ConsentText.h"
#include "services/consent/CoppaGdprCompliance.h"
#include "services/consent/PlayerConsent.h"
#include "services/personaldata/DataCollection.h"

namespace game {
namespace {

using engine::Files;
using engine::Log;
using engine::Preferences;

constexpr const char* lastCheckTimePref = "ADS_CONSENT_LAST_UPDATE_CHECK";
constexpr std::int64_t kSecondsBetweenChecks = 24 * 60 * 60;

bool IsDecided() {
  return PlayerConsent::PublisherAnswer().has_value();
}

// The stored time is that of the last completed check: one at 1,000,000 makes the next due from
// 1,086,400 on.
bool IsCheckDue() {
  return engine::DateTime::UtcNow().UnixSeconds() >=
         Preferences::GetInt(lastCheckTimePref) + kSecondsBetweenChecks;
}

// In capitals, because ConsentText::In compares the names of languages exactly.
std::string SystemLanguage() {
  return engine::ToUpper(engine::Device::Instance().language);
}

std::string LocalCopy() {
  return Files::PathOf(Files::Folder::Persistent, "AdConsentTranslations.json");
}

// A missing copy and an unreadable one both give nothing, so that the caller falls back on the
// built-in texts.
std::optional<ConsentText> DownloadedTexts() {
  try {
    if (auto json = Files::ReadText(LocalCopy())) return ConsentText::Parse(*json);
  } catch (const engine::JsonError& error) {
    Log::Error(std::string("Failed to parse updated localization file: ") + error.what());
  }
  return std::nullopt;
}

std::optional<ConsentText> BuiltInTexts(const std::string& resource) {
  try {
    std::string json;
    engine::ReadResource(resource, json);
    return ConsentText::Parse(json);
  } catch (const engine::JsonError&) {
    return std::nullopt;
  }
}

void LogRequestError(const std::string& error) {
  Log::Error("[QOLMA Consent]\nRequest error: " + error);
}

}  // namespace

ENGINE_COMPONENT(AdConsentPopup);

void AdConsentPopup::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("window", window);
  f("btnOptIn", btnOptIn);
  f("btnOptOut", btnOptOut);
  f("txtOptInBtn", txtOptInBtn);
  f("txtOptOutBtn", txtOptOutBtn);
  f("txtHeader", txtHeader);
  f("txtBody", txtBody);
  f("txtLearnMore", txtLearnMore);
  f("txtConfirm", txtConfirm);
  f("txtOptOutDetails", txtOptOutDetails);
  f("baseTranslations", baseTranslations);
}

void AdConsentPopup::CreateInstance() {
  if (auto made = engine::Load<engine::Template>("Consent/AdConsentPopup")) engine::Instantiate(made);
}

void AdConsentPopup::OnCreate() {
  // A second popup gets no handlers here, and OnStart leaves it alone for the same reason.
  if (!BecomeInstance()) return;
  btnOptIn->Clicked.Add(this, &AdConsentPopup::OnOptIn);
  btnOptOut->Clicked.Add(this, &AdConsentPopup::OnOptOut);
  if (auto* learnMore = txtLearnMore->Object().Get<engine::Button>())
    learnMore->Clicked.Add(this, &AdConsentPopup::OnLearnMore);
}

void AdConsentPopup::OnStart() {
  if (Instance() != this || IsDecided()) return;
  // This sets lastLocalUpdate, which FetchUpdates sends, so it must come first.
  PopulateDialog();
  StartRoutine(FetchUpdates());
}

// --- the question ---

void AdConsentPopup::Show(std::function<void()> onPopupClosed) {
  // With no popup, or with an answer already stored, the callback runs at once and nothing is
  // saved.
  if (AdConsentPopup* popup = Instance(); popup && !IsDecided()) {
    if (CoppaGdprCompliance::IsGdprCountry(DataCollection::GetCountry())) {
      // The callbacks of several calls gather here until Dismiss runs them.
      if (onPopupClosed) popup->onPopupClosed.push_back(std::move(onPopupClosed));
      return popup->window->SetActive(true);
    }
    // Outside those countries a yes is stored, so later calls find the question decided.
    PlayerConsent::TakePublisherAnswer(true);
  }
  if (onPopupClosed) onPopupClosed();
}

bool AdConsentPopup::HasGrantedConsent() {
  // An empty optional doesn't equal true, so no answer yet counts as no consent.
  return PlayerConsent::PublisherAnswer() == true;
}

void AdConsentPopup::Answer(bool isGranted) {
  // Stored before the callbacks run, so that they can already read the answer.
  PlayerConsent::TakePublisherAnswer(isGranted);
  Dismiss();
}

void AdConsentPopup::Dismiss() {
  // From here on a callback that calls Show is called back at once instead of joining the list.
  SetInstance(nullptr);
  window->SetActive(false);
  engine::Destroy(&Object());
  for (const auto& callback : std::exchange(onPopupClosed, {})) callback();
}

void AdConsentPopup::OnLearnMore() {
  engine::Device::Instance().openUrl(learnMoreLink_.empty() ? engine::Settings::Get("PRIVACY_POLICY_PAGE")
                                                            : learnMoreLink_);
}

// --- its texts ---

void AdConsentPopup::PopulateDialog() {
  std::optional<ConsentText> texts = DownloadedTexts();
  // Tried only when the copy gives nothing, even if the built-in texts were newer.
  if (!texts) texts = BuiltInTexts(baseTranslations);
  // The dialog and lastLocalUpdate stay as they were.
  if (!texts) return Log::Error("Error parsing consent localization");

  lastLocalUpdate = texts->lastUpdated;
  const ConsentText::Localization& words = texts->In(SystemLanguage());
  txtHeader->SetText(words.header);
  txtBody->SetText(words.body);
  txtLearnMore->SetText(words.learnMoreText);
  txtConfirm->SetText(words.confirmText);
  txtOptInBtn->SetText(words.optInText);
  txtOptOutBtn->SetText(words.optOutText);
  txtOptOutDetails->SetText(words.optOutDetails);
  learnMoreLink_ = words.learnMoreLink;
}

engine::Routine AdConsentPopup::FetchUpdates() {
  // Leaves the time of the last check alone, so a device that was offline can ask again at its
  // next start.
  if (!IsCheckDue() || !engine::Device::Instance().isOnline()) co_return;
  const engine::WebAnswer answer = co_await engine::Web::Send(
      {.url = online::HostOf("PUBLISHER_GATEWAY_HOST") + "prod/getconsenttranslations?lastUpdate=" +
              std::to_string(lastLocalUpdate) + "&lang=" + engine::EscapeUrl(SystemLanguage())});
  if (!answer.IsSuccess()) co_return LogRequestError(online::FailureOf(answer));
  try {
    TakeUpdates(answer.body);
  } catch (const engine::JsonError& error) {
    LogRequestError(error.what());
  }
}

// The answer is an envelope with a status of its own, and its body is the texts' JSON as a string.
// Each way out before the end leaves the time of the check unsaved, so a failure doesn't use up
// the day's check.
void AdConsentPopup::TakeUpdates(const std::string& answer) {
  const engine::Json update = engine::Json::Parse(answer);
  const std::int64_t status = update["statusCode"].AsInt(200);
  // Integer division keeps the hundreds: 204 / 100 is 2 and passes, 404 / 100 is 4 and is logged.
  // A missing status counts as 200.
  if (status / 100 != 2) return LogRequestError("Status " + std::to_string(status));
  // 204 means no content: the copy stays, but the check counts as done.
  if (status != 204) {
    const std::string& texts = update["body"].AsText();
    ConsentText::Parse(texts);  // Only what can be read replaces the copy.
    if (!Files::Write(LocalCopy(), texts)) return;
    // Reads the copy just written, so an open dialog changes its words and lastLocalUpdate moves
    // on.
    PopulateDialog();
  }
  Preferences::SetInt(lastCheckTimePref, static_cast<int>(engine::DateTime::UtcNow().UnixSeconds()));
  Preferences::SaveSoon();
}

}  // namespace game
