#pragma once

#include <memory>

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"
#include "ui/popups/IPopup.h"

namespace game {

// What the popup on its object sounds like. A clip that isn't set is silence.
class PopupSoundEffects : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnIntroStart(IPopup&) { Play(introStartSfx); }
  virtual void OnIntroEnd(IPopup&) { Play(introEndSfx); }
  virtual void OutroStart(IPopup&) { Play(outroStartSfx); }
  virtual void OutroEnd(IPopup&) { Play(outroEndSfx); }
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  using Clip = std::shared_ptr<engine::AudioClip>;
  static void Play(const Clip& clip);

  engine::Ref<IPopup> popup;
  Clip introStartSfx;
  Clip introEndSfx;
  Clip outroStartSfx;
  Clip outroEndSfx;
};

}  // namespace game
