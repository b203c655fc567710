/*
 * Plays a clip when the one-shot animation on the same object raises its StartEvent. The animation
 * is looked up once in OnCreate, and the handler is attached only while the component is enabled.
 */
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"
#include "ui/motion/IOneShotAnimation.h"

namespace game {

// What the one-shot animation on its object sounds like.
class OneShotAnimationSoundEffect : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("sfx", sfx);
  }

 protected:
  void OnCreate() override { anim = Object().Get<IOneShotAnimation>(); }
  void OnEnable() override {
    // On an object without such an animation nothing is attached and the component stays silent.
    if (anim) anim->StartEvent.Add(this, &OneShotAnimationSoundEffect::Play);
  }
  void OnDisable() override {
    if (anim) anim->StartEvent.Remove(this, &OneShotAnimationSoundEffect::Play);
  }

 private:
  void Play(IOneShotAnimation&) { AudioManager::Instance().PlaySoundEffect(sfx); }

  engine::Ref<IOneShotAnimation> anim;
  std::shared_ptr<engine::AudioClip> sfx;
};
ENGINE_COMPONENT(OneShotAnimationSoundEffect);

}  // namespace game
