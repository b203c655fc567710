/*
 * Registers a method with the engine under its name, so that it can be called by that name with a
 * sound as its argument; an unset sound is skipped.
 */
#include "engine/objects/Component.h"
#include "engine/objects/Methods.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

// Lets the clips of the event map play sounds.
class VuvavedMinimapEventAnimSFX : public engine::Component {
 public:
  void PlayAudioClip(std::shared_ptr<engine::AudioClip> clip) {
    if (clip) AudioManager::Instance().PlaySoundEffect(clip);
  }

  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("PlayAudioClip", &VuvavedMinimapEventAnimSFX::PlayAudioClip);
  }
};

ENGINE_COMPONENT(VuvavedMinimapEventAnimSFX);

}  // namespace game
