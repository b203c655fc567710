#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "ui/popups/PopupBase.h"

namespace engine {
class Button;
}

namespace game {

// A popup that an animator opens and closes. One bool of its controller says whether the popup is on; the
// state that the controller goes through when that turns true has the behaviour AnimatorPopupIntro, the one
// for false AnimatorPopupOutro. Data/Resources/Popups/Popup.animator.json is the usual one. Where pictures
// are late, the intro waits a moment for them.
class AnimatorPopup : public PopupBase {
 public:
  // What it was opened for is done. Who opened it closes it.
  engine::Event<> DoneAction;

  void SetIsOn(bool on) override;

  bool HasOkButton() const { return bool(m_confirmButton); }
  // At the next press of the OK button, once. Never without such a button.
  void RegisterOkPressed(std::function<void()> okAction);

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  // An override calls its base.
  void OnLateUpdate() override;
  void Show() override;
  void Hide() override;
  bool IsUnderWay() const override;
  void Rewind() override;
  void OnCreate() override;

  engine::Ref<engine::Animator> animator;
  std::string isOnParameter;

 private:
  void OnOkPressed();
  engine::Routine AwaitPictures();

  engine::RoutineHandle pictures_;
  bool hasCome_ = false;  // From the begin of its intro until it is hidden or switched off.
  engine::Ref<engine::Button> m_confirmButton;
  std::vector<std::function<void()>> okActions_;
};

}  // namespace game
