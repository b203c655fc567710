#include "engine/objects/Methods.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

// Lets the clips of an event's art make sounds.
class VuvavedEventAnimSFX : public engine::Component {
 public:
  void PlayAudioClip(const std::shared_ptr<engine::AudioClip>& clip) {
    if (clip) AudioManager::Instance().PlaySoundEffect(clip);
  }

  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("PlayAudioClip", &VuvavedEventAnimSFX::PlayAudioClip);
  }
};
ENGINE_COMPONENT(VuvavedEventAnimSFX);

}  // namespace game
