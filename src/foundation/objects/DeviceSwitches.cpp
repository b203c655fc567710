#include "engine/app/Application.h"
#include "engine/device/Input.h"
#include "engine/objects/Component.h"

namespace game {

// Lets the game draw as often as the screen can show it.
class UnlockFrameRate : public engine::Component {
 protected:
  void OnCreate() override { engine::Application::SetFrameRate(300); }
};
ENGINE_COMPONENT(UnlockFrameRate);

// Gives all fingers back when its scene ends, whoever took them.
class DisableMultitouch : public engine::Component {
 protected:
  void OnDestroy() override { engine::Input::SetMultiTouch(true); }
};
ENGINE_COMPONENT(DisableMultitouch);

// Scenes may carry these two; the screen sets the pace, and sorting layers the order.
class FrameLimiter : public engine::Component {};
ENGINE_COMPONENT(FrameLimiter);
class IncrementRenderQueue : public engine::Component {};
ENGINE_COMPONENT(IncrementRenderQueue);

}  // namespace game
