/*
 * Plays one sound when a button is pressed and another when it is let go. OnPointerDown notes in
 * m_playedPress whether the press was heard, and the release or the pointer's leaving uses that
 * note up, so a heard press is followed by at most one release sound.
 */
#include "engine/canvas/Pointers.h"
#include "engine/canvas/Selectable.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

// What the press and the release of a button sound like; nothing while the button doesn't react.
class ButtonSoundEffects : public engine::Component,
                           public engine::PointerDownHandler,
                           public engine::PointerUpHandler,
                           public engine::PointerExitHandler {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_downSfx", m_downSfx);
    f("m_upSfx", m_upSfx);
    f("m_playReleaseOnExit", m_playReleaseOnExit);
  }

  void OnPointerDown(const engine::PointerEvent&) override {
    const auto* button = Object().Get<engine::Selectable>();
    // An object without a Selectable counts as reacting. Without m_downSfx the release is silent
    // as well.
    m_playedPress = m_downSfx && (!button || button->Reacts());
    if (m_playedPress) AudioManager::Instance().PlaySoundEffect(m_downSfx);
  }
  void OnPointerUp(const engine::PointerEvent& event) override {
    // Letting go after a drag makes no sound; the next press sets the note afresh.
    if (!event.isDragging) PlayRelease();
  }
  void OnPointerExit(const engine::PointerEvent&) override {
    if (m_playReleaseOnExit) PlayRelease();
  }

 private:
  void PlayRelease() {
    if (std::exchange(m_playedPress, false)) AudioManager::Instance().PlaySoundEffect(m_upSfx);
  }

  std::shared_ptr<engine::AudioClip> m_downSfx;
  std::shared_ptr<engine::AudioClip> m_upSfx;
  bool m_playReleaseOnExit = true;
  bool m_playedPress = false;
};
ENGINE_COMPONENT(ButtonSoundEffects);

}  // namespace game
