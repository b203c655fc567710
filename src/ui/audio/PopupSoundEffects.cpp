/*
 * Ties four clips to the start and end of a popup's intro and outro. OnCreate finds the popup,
 * OnEnable listens to its four events and OnDisable lets go of them.
 */
#include "ui/audio/PopupSoundEffects.h"

#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(PopupSoundEffects);

void PopupSoundEffects::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("introStartSfx", introStartSfx);
  f("introEndSfx", introEndSfx);
  f("outroStartSfx", outroStartSfx);
  f("outroEndSfx", outroEndSfx);
}

void PopupSoundEffects::OnCreate() {
  popup = Object().Get<IPopup>();
}

void PopupSoundEffects::OnEnable() {
  if (!popup) return;
  // The handlers are virtual, so these member pointers reach the overrides of a derived class.
  popup->IntroStartEvent.Add(this, &PopupSoundEffects::OnIntroStart);
  popup->IntroEndEvent.Add(this, &PopupSoundEffects::OnIntroEnd);
  popup->OutroStartEvent.Add(this, &PopupSoundEffects::OutroStart);
  popup->OutroEndEvent.Add(this, &PopupSoundEffects::OutroEnd);
}

void PopupSoundEffects::OnDisable() {
  if (!popup) return;
  // Has to mirror OnEnable: a handler missing here would still be called while the component is
  // disabled.
  popup->IntroStartEvent.Remove(this, &PopupSoundEffects::OnIntroStart);
  popup->IntroEndEvent.Remove(this, &PopupSoundEffects::OnIntroEnd);
  popup->OutroStartEvent.Remove(this, &PopupSoundEffects::OutroStart);
  popup->OutroEndEvent.Remove(this, &PopupSoundEffects::OutroEnd);
}

void PopupSoundEffects::Play(const Clip& clip) {
  AudioManager::Instance().PlaySoundEffect(clip);
}

}  // namespace game
