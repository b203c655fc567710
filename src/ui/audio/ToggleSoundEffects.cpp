/*
 * Plays one clip when a toggle goes on and another when it goes off. The toggle is looked up once
 * in OnCreate and listened to only while the component is enabled, so changes in between are
 * silent.
 */
#include "engine/canvas/Toggle.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

// What the toggle on its object sounds like when it changes.
class ToggleSoundEffects : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("onSfx", onSfx);
    f("offSfx", offSfx);
  }

 protected:
  void OnCreate() override { toggle = Object().Get<engine::Toggle>(); }
  void OnEnable() override {
    if (toggle) toggle->ValueChanged.Add(this, &ToggleSoundEffects::Play);
  }
  void OnDisable() override {
    if (toggle) toggle->ValueChanged.Remove(this, &ToggleSoundEffects::Play);
  }

 private:
  // A side without a clip is silent, as PlaySoundEffect turns null away.
  void Play(bool isOn) { AudioManager::Instance().PlaySoundEffect(isOn ? onSfx : offSfx); }

  engine::Ref<engine::Toggle> toggle;
  std::shared_ptr<engine::AudioClip> onSfx;
  std::shared_ptr<engine::AudioClip> offSfx;
};
ENGINE_COMPONENT(ToggleSoundEffects);

}  // namespace game
