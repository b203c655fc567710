/*
 * Lets each of the four popup sounds be limited to its first time. The handlers ask their own
 * Sound whether it is due and then leave the playing to the base class.
 */
#include "ui/audio/PopupSoundEffects.h"

namespace game {

// Some of the sounds are heard only the first time.
class PopupSoundEffectsOnce : public PopupSoundEffects {
 public:
  void Fields(engine::Fields& f) override {
    PopupSoundEffects::Fields(f);
    f("introStartSfxOnce", introStart_.once);
    f("introEndSfxOnce", introEnd_.once);
    f("outroStartSfxOnce", outroStart_.once);
    f("outroEndSfxOnce", outroEnd_.once);
  }

 protected:
  void OnIntroStart(IPopup& popup) override {
    if (introStart_.IsDue()) PopupSoundEffects::OnIntroStart(popup);
  }
  void OnIntroEnd(IPopup& popup) override {
    if (introEnd_.IsDue()) PopupSoundEffects::OnIntroEnd(popup);
  }
  void OutroStart(IPopup& popup) override {
    if (outroStart_.IsDue()) PopupSoundEffects::OutroStart(popup);
  }
  void OutroEnd(IPopup& popup) override {
    if (outroEnd_.IsDue()) PopupSoundEffects::OutroEnd(popup);
  }

 private:
  struct Sound {
    bool once = false;
    bool done = false;
    // Marks the sound as done and looks at what was there before. With once set, the answers are
    // true, false, false; without it, true every time. Nothing here resets done when the popup
    // closes.
    bool IsDue() { return !std::exchange(done, true) || !once; }
  };
  Sound introStart_;
  Sound introEnd_;
  Sound outroStart_;
  Sound outroEnd_;
};
ENGINE_COMPONENT(PopupSoundEffectsOnce);

}  // namespace game
