#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

// A sound whenever its object comes alive, unless that goes again before the delay is over.
class PlaySoundEffect : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("delay", delay);
    f("audioClip", audioClip);
  }

 protected:
  void OnEnable() override { waiting_ = StartRoutine(Play()); }
  void OnDisable() override { waiting_.Stop(); }

 private:
  engine::Routine Play() {
    if (delay > 0) co_await engine::Seconds(delay);
    AudioManager::Instance().PlaySoundEffect(audioClip);
  }

  float delay = 0;  // In game time.
  std::shared_ptr<engine::AudioClip> audioClip;
  engine::RoutineHandle waiting_;
};
ENGINE_COMPONENT(PlaySoundEffect);

}  // namespace game
