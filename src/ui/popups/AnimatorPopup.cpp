/*
 * Opens and closes a popup by one bool of an animator. SetIsOn sets the bool, and the behaviours
 * at the end report back when the intro and outro states are entered and left. m_isOn says what is
 * wanted, hasCome_ whether the intro has begun; while they differ, a transition is still due. A
 * started intro may be held for a moment by AwaitPictures.
 */
#include "ui/popups/AnimatorPopup.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "engine/objects/Time.h"
#include "engine/render/Painter.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(AnimatorPopup);

void AnimatorPopup::Fields(engine::Fields& f) {
  PopupBase::Fields(f);
  f("animator", animator);
  f("isOnParameter", isOnParameter);
  f("m_confirmButton", m_confirmButton);
}

void AnimatorPopup::OnCreate() {
  if (m_confirmButton) m_confirmButton->Clicked.Add(this, &AnimatorPopup::OnOkPressed);
}

void AnimatorPopup::SetIsOn(bool on) {
  // Read before m_isOn changes. On and off again before the intro starts gives true; switching off
  // a second time gives false, as m_isOn is false by then.
  const bool neverCame = !on && m_isOn && !hasCome_;
  m_isOn = on;
  // Has to come before SetBool, because Show enables the animator and a disabled one is passed
  // over.
  if (on) Show();
  if (animator && animator->IsActiveAndEnabled()) animator->SetBool(isOnParameter, on);
  // The animator won't notice that it was on, and play no outro.
  if (neverCame) DispatchOutroEndEvent();
}

void AnimatorPopup::OnIntroStart() {
  hasCome_ = true;
  PopupBase::OnIntroStart();
  // OnLateUpdate reads from this handle whether the wait is still going on.
  pictures_ = StartRoutine(AwaitPictures());
}

namespace {

// However the wait ends.
struct Standstill {
  // Remembers the speed it replaces, so an animator that ran at 1.5 goes on at 1.5.
  explicit Standstill(engine::Animator& animator)
      : animator(&animator), speed(std::exchange(animator.speed, 0.f)) {}
  ~Standstill() {
    if (animator) animator->speed = speed;
  }
  // A copy would set the animator going again as soon as it was destroyed, in the middle of the
  // wait.
  Standstill(const Standstill&) = delete;

  engine::Ref<engine::Animator> animator;
  float speed;
};

}  // namespace

engine::Routine AnimatorPopup::AwaitPictures() {
  constexpr double kMostSeconds = 0.25;
  // Counted from the start of the intro, so the first frame below is part of the 0.25 seconds.
  const double end = engine::Time::Real() + kMostSeconds;
  const auto isLate = [&] {
    const engine::Painter* painter = engine::Painter::Latest();
    // A held animator can't finish its intro, so the time limit lets it go if the pictures don't
    // come. Switching the popup off ends the wait as well.
    return m_isOn && IsTransitioningIn() && painter && painter->HasLeftOut() && engine::Time::Real() < end;
  };
  co_await engine::NextFrame();
  if (!isLate() || !animator) co_return;
  const Standstill untilTheyAreThere(*animator);
  while (isLate()) co_await engine::NextFrame();
}

// Only what is drawn is fetched, and the first frame of an intro usually isn't.
void AnimatorPopup::OnLateUpdate() {
  constexpr float kUnseen = 0.005f;
  // An alpha of 0 becomes 0.005, while 0.3 stays as it is.
  if (pictures_.IsRunning() && canvasGroup) canvasGroup->SetAlpha(std::max(canvasGroup->Alpha(), kUnseen));
}

void AnimatorPopup::Show() {
  if (animator) animator->SetEnabled(true);
  PopupBase::Show();
}

void AnimatorPopup::Hide() {
  hasCome_ = false;
  if (animator) {
    animator->SetEnabled(false);
  } else {
    LogIt::Error(this, "Unassigned animator on " + Object().Name());
  }
  PopupBase::Hide();
}

bool AnimatorPopup::IsUnderWay() const {
  // On but not come means that the intro is due, off but come that the outro is. Without an active
  // animator neither state would be entered, so nothing is about to begin.
  const bool isAboutToBegin = m_isOn != hasCome_ && animator && animator->IsActiveAndEnabled();
  return isAboutToBegin || PopupBase::IsUnderWay();
}

// A hidden popup's animator is disabled, and would stay in whatever state it had reached.
void AnimatorPopup::Rewind() {
  hasCome_ = false;
  if (animator) animator->SetController(animator->Controller());
}

void AnimatorPopup::RegisterOkPressed(std::function<void()> okAction) {
  // Without a button nothing would ever run the action, so it isn't kept.
  if (m_confirmButton) okActions_.push_back(std::move(okAction));
}

void AnimatorPopup::OnOkPressed() {
  // The list is emptied before the first action runs. An action that registers another one thus
  // leaves this loop alone, and the new one waits for the next press.
  for (const auto& okAction : std::exchange(okActions_, {})) okAction();
}

namespace {

// On the state that opens a popup.
class AnimatorPopupIntro : public engine::AnimatorBehaviour {
 public:
  void OnStateEnter(engine::Animator& animator) override {
    if (auto* popup = animator.Object().Get<AnimatorPopup>()) popup->DispatchIntroStartEvent();
  }
  void OnStateExit(engine::Animator& animator) override {
    if (auto* popup = animator.Object().Get<AnimatorPopup>()) popup->DispatchIntroEndEvent();
  }
};
ENGINE_ANIMATOR_BEHAVIOUR(AnimatorPopupIntro);

// On the state that closes a popup.
class AnimatorPopupOutro : public engine::AnimatorBehaviour {
 public:
  void OnStateEnter(engine::Animator& animator) override {
    if (auto* popup = animator.Object().Get<AnimatorPopup>()) popup->DispatchOutroStartEvent();
  }
  void OnStateExit(engine::Animator& animator) override {
    // Returns here, so the warning is only for an object without an AnimatorPopup.
    if (auto* popup = animator.Object().Get<AnimatorPopup>()) return popup->DispatchOutroEndEvent();
    LogIt::Warn("AnimatorPopupOutro",
                "Unneccessary AnimatorPopupOutro script seems to be attached to an animator.");
  }
};
ENGINE_ANIMATOR_BEHAVIOUR(AnimatorPopupOutro);

}  // namespace

}  // namespace game
