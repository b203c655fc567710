#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Button;
}

namespace game {

// A window of the social screens, which PopupViewer opens and keeps. It stays switched on: its animator's
// "Show" brings it in and takes it away. Templates build on Social/Windows/Window.
class SocialWindow : public engine::Component {
 public:
  bool IsShown() const { return isShown_; }
  // What the close button, the back key and a tap beside the window do. An override calls its base.
  virtual void Hide();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void Show();
  void OnUpdate() override;

 private:
  engine::Ref<engine::Animator> animator;
  bool isShown_ = false;
};

// Explains teams. It has nothing but its texts.
class TeamInfoPopup : public SocialWindow {
 public:
  void Setup() { Show(); }
};

}  // namespace game
