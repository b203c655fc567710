#include "services/consent/UPMManager.h"

#include "engine/base/Log.h"
#include "engine/objects/Time.h"
#include "online/consent/ConsentForm.h"
#include "services/consent/PlayerConsent.h"

namespace game {
namespace {

using online::ConsentForm;

constexpr double kLongestSilence = 10;  // Seconds.

// The player may read the form for as long as they like.
engine::Task<std::string> ErrorOf(engine::Task<std::string> step) {
  for (double silence = 0; !step.IsDone(); co_await engine::NextFrame()) {
    if (silence >= kLongestSilence) co_return "The consent form does not answer";
    if (!ConsentForm::Instance().IsOnScreen()) silence += engine::Time::RealDelta();
  }
  co_return step.Result();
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
  std::string error = co_await ErrorOf(ConsentForm::Instance().UpdateInformation(PlayerConsent::IsMinor()));
  if (error.empty()) error = co_await ErrorOf(ConsentForm::Instance().ShowIfRequired());
  if (error.empty())
    PlayerConsent::TakeFormAnswer(ConsentForm::Instance().CanRequestAds());
  else
    engine::Log::Error(error);
  finish = true;
}

}  // namespace game
