/*
 * Settles in two steps whether ads may be requested. UpdateInformation derives need_ from the age
 * and the device's region; ShowIfRequired depends on it and fails while it is unknown. The answer
 * is kept in the preferences, where CanRequestAds reads it together with need_.
 */
#include "online/consent/EmbeddedConsentForm.h"

#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "online/consent/AgesOfConsent.h"
#include "online/platform/PlatformSheet.h"

namespace online {
namespace {

using engine::Preferences;
using Step = ConsentFormFaults::Step;

constexpr const char* kAgreedKey = "ConsentForm.Agreed";

// Waits one frame even without faults, so that no task ends within the call that began it. A fault
// that silences this step holds it until the fault is changed or removed.
engine::Routine TimeToAnswer(Step step) {
  co_await engine::NextFrame();
  co_await engine::Until(
      [step] { return !ConsentFormFaults::Current() || ConsentFormFaults::Current()->staysSilent != step; });
}

bool Fails(Step step) {
  return ConsentFormFaults::Current() && ConsentFormFaults::Current()->fails == step;
}

}  // namespace

ENGINE_COMPONENT(EmbeddedConsentForm);

ConsentForm& ConsentForm::Instance() {
  static engine::Ref<EmbeddedConsentForm> form;
  if (!form) {
    form = &engine::NewObject<EmbeddedConsentForm>("ConsentForm");
    engine::KeepAcrossScenes(form->Object());
  }
  return *form;
}

engine::Task<std::string> EmbeddedConsentForm::UpdateInformation(bool isUnderAge) {
  co_await TimeToAnswer(Step::Update);
  if (Fails(Step::Update)) co_return "The consent information cannot be updated";
  bool isInEurope = EuropeanAgeOfConsent(RegionOf(engine::Device::Instance().locale)).has_value();
  // Age goes first, so a minor in Europe is not asked.
  need_ = isUnderAge ? Need::UnderAge : isInEurope ? Need::Consent : Need::None;
  co_return "";
}

engine::Task<std::string> EmbeddedConsentForm::ShowIfRequired() {
  co_await TimeToAnswer(Step::Show);
  // A second call waits for the open sheet and then finds its answer stored, instead of opening
  // another.
  co_await engine::Until([this] { return !isOnScreen_; });
  if (need_ == Need::Unknown || Fails(Step::Show)) co_return "The consent form cannot be loaded";
  // Has is true for a refusal as well, which is stored as 0, so a player who declined is not asked
  // again.
  if (need_ != Need::Consent || Preferences::Has(kAgreedKey)) co_return "";

  PlatformSheet* sheet = PlatformSheet::Show("Platform/ConsentSheet");
  if (!sheet) co_return "The consent form cannot be shown";
  isOnScreen_ = true;
  const std::string answer = co_await sheet->Answer();
  isOnScreen_ = false;
  if (answer.empty()) co_return "The consent form was closed without an answer";
  Preferences::SetInt(kAgreedKey, answer == "Agree");
  Preferences::SaveSoon();
  co_return "";
}

bool EmbeddedConsentForm::CanRequestAds() const {
  return need_ == Need::None || (need_ == Need::Consent && Preferences::GetInt(kAgreedKey) == 1);
}

}  // namespace online
