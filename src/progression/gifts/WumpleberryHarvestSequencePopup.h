#pragma once

#include <memory>

#include "ui/popups/AnimatorPopup.h"

namespace engine {
class AnimationClip;
class AudioClip;
}  // namespace engine

namespace game {

// The bush that a tap picks. Who opens it grants the berries and closes it.
class WumpleberryHarvestSequencePopup : public AnimatorPopup {
 public:
  void OnHarvestDone() { DoneAction(); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;

 private:
  static bool IsTaught();
  engine::Routine Pick();
  engine::Routine TeachFirstHarvest();

  engine::Ref<engine::Button> m_harvestButton;
  engine::Ref<engine::Animator> m_berryBustAnimator;
  std::shared_ptr<engine::AnimationClip> m_berryPickAnimation;
  std::shared_ptr<engine::AudioClip> m_berryHarvestSFX;
  engine::Ref<engine::GameObject> m_hint;  // Says what to do, until it is done.
  // Both only for the first harvest.
  engine::Ref<engine::GameObject> m_handContainer;
  engine::Ref<AnimatorPopup> m_ftuePopup;
};

}  // namespace game
