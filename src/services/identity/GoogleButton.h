#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Button;
}

namespace game {

// Lets the player ask for the sign-in with the games platform.
class GoogleButton : public engine::Component {
 public:
  void OnClick();
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::Button> googleButton;
};

// Marks a button that leads to a sign-in.
class CheckSocialButton : public engine::Component {};

}  // namespace game
