#pragma once

#include <memory>

#include "ui/motion/AnimatorOneShotAnimation.h"

namespace engine {
class AudioClip;
class ImageView;
class Text;
}  // namespace engine

namespace game {

struct DecorationData;

// Tells, after a win, of the decoration that is for sale from now on.
class DecorationUnlockedPopup : public AnimatorOneShotAnimation {
 public:
  // Makes one over the popups, and lasts until it has played or the player taps.
  static engine::Routine Announce(DecorationData decorationData);

  void Init(const DecorationData& decorationData);
  // Its animation calls it.
  void PlayUnlockSFX();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  engine::Ref<engine::Text> m_unlockedText;
  engine::Ref<engine::ImageView> m_decorationSpriteRenderer;
  std::shared_ptr<engine::AudioClip> m_sfxDecorationUnlock;
};

}  // namespace game
