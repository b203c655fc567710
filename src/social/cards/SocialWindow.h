#pragma once

#include <vector>

#include "ui/screens/UIView.h"

namespace engine {
class Animator;
class Button;
class CanvasGroup;
}  // namespace engine

namespace game {

// A window of the social screens, which PopupViewer opens and keeps. It stays switched on: its animator's
// "Show" brings it in and takes it away. Templates build on Social/Windows/Window.
class SocialWindow : public engine::Component, public IWindow {
 public:
  bool IsShown() const { return isShown_; }
  bool IsInSight() const override;
  // What the close button, the back key and a tap beside the window do. An override calls its base.
  virtual void Hide() { SetShow(false); }
  // Forgets whom or what the window is about. It does so by itself once it is out of sight.
  virtual void ResetData() {}

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void Show() { SetShow(true); }
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void SetShow(bool isShown);

  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  std::vector<engine::Ref<engine::Button>> hideButtons;
  bool isShown_ = false;
  bool wasInSight_ = false;
};

// Explains teams. It has nothing but its texts.
class TeamInfoPopup : public SocialWindow {
 public:
  void Setup() { Show(); }
};

}  // namespace game
