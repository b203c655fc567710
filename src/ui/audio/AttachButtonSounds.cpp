#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"

namespace game {

// Notes in a template which sounds are meant for the buttons of an object. It plays nothing; that is up to
// ButtonSoundEffects.
class AttachButtonSounds : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("downSfx", downSfx);
    f("upSfx", upSfx);
  }

 private:
  std::shared_ptr<engine::AudioClip> downSfx;
  std::shared_ptr<engine::AudioClip> upSfx;
};
ENGINE_COMPONENT(AttachButtonSounds);

}  // namespace game
