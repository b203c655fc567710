#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
}

namespace game {

// A button of the village that leads to a board, and tells whoever had it opened when the player has left.
class BoardButton : public engine::Component {
 public:
  using Callback = std::function<void()>;

  void HideHUD();

  void Fields(engine::Fields& f) override;

  // Called once, and then forgotten.
  Callback CloseCallback;

 protected:
  void PopOn();
  // An empty one leaves the present one in place.
  void KeepCloseCallback(Callback callback);
  void TellOfClosing();

 private:
  engine::Ref<engine::Animator> m_challengeHudAnimator;
};

}  // namespace game
