#include "engine/objects/Methods.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

// A sound that something in the title calls for, as loud as the player lets effects be.
class TitleSound : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("clip", clip_);
    f("volume", volume_);
  }
  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("Play", &TitleSound::Play);
  }

 private:
  void Play() {
    int id;
    AudioManager::Instance().PlaySoundEffect(clip_, AudioClipConfiguration{.volume = volume_}, id);
  }

  std::shared_ptr<engine::AudioClip> clip_;
  float volume_ = 1;
};
ENGINE_COMPONENT(TitleSound);

}  // namespace game
