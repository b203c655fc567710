#include "services/consent/UPMManager.h"

#include "engine/base/Log.h"
#include "engine/objects/Time.h"
#include "online/consent/ConsentForm.h"
#include "services/consent/PlayerConsent.h"

namespace game {
namespace {

using online::ConsentForm;

constexpr double kLongestSilence = 10;  // Seconds.

// Passes the answer on also when nobody waits for it any more.
engine::Task<> AskPlayer() {
  ConsentForm& form = ConsentForm::Instance();
  std::string error = co_await form.UpdateInformation(PlayerConsent::IsMinor());
  if (error.empty()) error = co_await form.ShowIfRequired();
  error.empty() ? PlayerConsent::TakeFormAnswer(form.CanRequestAds()) : engine::Log::Error(error);
}

}  // namespace

ENGINE_COMPONENT(UPMManager);

void UPMManager::Init() {
  if (UPMManager* manager = Instance()) manager->StartRoutine(manager->AskForConsent());
}

bool UPMManager::FinishInitialized() {
  return Instance() && Instance()->finish;
}

engine::Routine UPMManager::AskForConsent() {
  PlayerConsent::TellAdNetwork();
  const engine::Task<> asking = AskPlayer();
  // The player may read the form for as long as they like.
  for (double silence = 0; !asking.IsDone() && silence < kLongestSilence; co_await engine::NextFrame())
    if (!ConsentForm::Instance().IsOnScreen()) silence += engine::Time::RealDelta();
  if (!asking.IsDone()) engine::Log::Error("The consent form does not answer");
  finish = true;
}

}  // namespace game
