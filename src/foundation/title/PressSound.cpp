#include "engine/canvas/Pointers.h"
#include "engine/sound/AudioSource.h"

namespace game {

// Lets the sound of its object be heard the moment that a finger touches it.
class PressSound : public engine::Component, public engine::PointerDownHandler {
 public:
  void OnPointerDown(const engine::PointerEvent&) override {
    if (auto* sound = Object().Get<engine::AudioSource>()) sound->Play();
  }
};
ENGINE_COMPONENT(PressSound);

}  // namespace game
