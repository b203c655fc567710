#include "ui/screens/LoadingIndicator.h"

#include "engine/animation/Animator.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"
#include "ui/popups/NewPopupService.h"

namespace game {

ENGINE_COMPONENT(LoadingIndicator);

namespace {
constexpr char kIsOn[] = "IsOn";
constexpr double kLingerSeconds = 3;

engine::Ref<IPopup> PopupOnTop() {
  const IPopupService* popups = NewPopupService::Instance();
  return popups ? popups->ActivePopup() : nullptr;
}
}  // namespace

void LoadingIndicator::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("animator", animator);
  f("shield", shield);
}

void LoadingIndicator::Setup(bool show) {
  shield->SetActive(show);
  if (show) {
    hiding_.Stop();
    animator->SetBool(kIsOn, true);
  } else if (!hiding_) {
    hiding_ = StartRoutine(HideLater());
  }
}

engine::Routine LoadingIndicator::HideLater() {
  // A popup that comes or goes is what was waited for.
  const auto isAnswered = [before = PopupOnTop()] { return PopupOnTop() != before; };
  const double latest = engine::Time::Real() + kLingerSeconds;
  co_await engine::Until([&] { return isAnswered() || engine::Time::Real() >= latest; });
  animator->SetBool(kIsOn, false);
}

}  // namespace game
