/*
 * Shows the spinner at once, but lets it run on for three seconds after the wait has ended, while
 * the shield goes immediately.
 */
#include "ui/screens/LoadingIndicator.h"

#include "engine/animation/Animator.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(LoadingIndicator);

namespace {
constexpr char kIsOn[] = "IsOn";
constexpr double kLingerSeconds = 3;
}  // namespace

void LoadingIndicator::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("animator", animator);
  f("shield", shield);
}

void LoadingIndicator::Setup(bool show) {
  shield->SetActive(show);
  if (show) {
    // Otherwise the countdown of an earlier wait would switch the spinner off during this one.
    hiding_.Stop();
    animator->SetBool(kIsOn, true);
  } else if (!hiding_) {
    // Further calls to hide while the countdown runs don't start it anew.
    hiding_ = StartRoutine(HideLater());
  }
}

engine::Routine LoadingIndicator::HideLater() {
  co_await engine::RealSeconds(kLingerSeconds);
  animator->SetBool(kIsOn, false);
}

}  // namespace game
