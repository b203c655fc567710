#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/objects/Component.h"
#include "ui/popups/IPopup.h"
#include "ui/widgets/Visuals.h"

namespace game {

// What all popups have in common, whatever moves them: they are seen only while they are on, take touches
// only while they stand still, and hear the back key.
class PopupBase : public engine::Component, public IPopup {
 public:
  bool IsOn() const override { return m_isOn; }
  bool IsInteractable() const override { return m_interactable; }
  void SetInteractable(bool interactable) override;
  // Its buttons have moved, and a touch may be meant for what was there: it takes none until the thumb has
  // rested for half a second. An intro's end makes it take them again.
  void LetSettle();
  bool IsTransitioningIn() const final { return m_isTransitioningIn; }
  bool IsTransitioningOut() const final { return m_isTransitioningOut; }
  // On, at rest, and open to touches.
  bool IsReady() const { return m_isOn && !m_isTransitioningIn && !m_isTransitioningOut && m_interactable; }
  void EndTransition() override;
  void ResetPopup() final;
  engine::GameObject& GetGameObject() const final { return Object(); }
  std::string ToString() const override;

  // The hook of that name, then the event. For transitions that tell of their ends in another way than usual.
  void DispatchIntroStartEvent();
  void DispatchIntroEndEvent();
  void DispatchOutroStartEvent();
  void DispatchOutroEndEvent();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  // An override calls its base first.
  virtual void OnIntroStart();
  virtual void OnIntroEnd();
  virtual void OnOutroStart();
  virtual void OnOutroEnd();
  virtual void OnBackButton() {}
  virtual void Show() { visuals_.Show(); }
  virtual void Hide();
  // Whether the end of an intro or outro is still to come.
  virtual bool IsUnderWay() const { return m_isTransitioningIn || m_isTransitioningOut; }
  // Takes what moves the popup back to where it was before the first intro, without any event.
  virtual void Rewind() {}

  void OnStart() override;
  void OnUpdate() override;
  // An override calls its base last.
  void OnDisable() override;

  engine::Ref<engine::CanvasGroup> canvasGroup;  // Closes the whole popup to touches.
  bool m_isOn = false;

 private:
  void Preview() { SetIsOn(true); }
  engine::Routine HideUnlessOn();
  engine::Routine Settle();
  void LetInteract(bool interactable);

  bool m_interactable = true;
  bool m_isTransitioningIn = false;
  bool m_isTransitioningOut = false;
  Visuals visuals_;
  engine::RoutineHandle settling_;
};

}  // namespace game
