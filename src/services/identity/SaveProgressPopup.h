#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
}

namespace game {

class VuvavedAppleSignInButton;

// Offers to keep the progress with an account; who takes none is signed in anonymously. It stands in a scene
// or a template, whose owner shows it and hides it again at OnClose.
class SaveProgressPopup : public engine::Component {
 public:
  engine::Event<> OnClose;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnCloseClicked();
  void OnAppleClicked();

  // Either may be missing.
  engine::Ref<VuvavedAppleSignInButton> appleButton;
  engine::Ref<engine::Button> closeButton;
};

}  // namespace game
