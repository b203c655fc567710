#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "ui/audio/LocalizedAudio.h"

namespace engine {
class Animator;
class AudioClip;
class Renderer;
}  // namespace engine

namespace game {

// The figure of a boss, hidden until its intro.
class BossAnimationController : public engine::Component {
 public:
  using Clip = std::shared_ptr<engine::AudioClip>;

  void Intro();
  void GetHit();
  void Cast();
  void Die();
  void LowHealth();
  void RaiseBubbles();
  // With a move that has yet to be seen, before he begins another.
  bool IsBusy() const;
  // Nothing is played over the sound of the intro.
  std::optional<int> PlaySFX(const Clip& clip);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Routine PlayCastSfxAfter(float seconds);
  engine::Routine ShowOncePosed();

  engine::Ref<engine::Animator> m_bossAnimator;
  engine::Ref<engine::Renderer> m_renderer;
  Clip m_bossHitSFX, m_bossIntroSFX;
  LocalizedAudio m_bossCastSFX, m_bossRaiseBubblesSFX;
  std::optional<int> introSfxId_;
};

}  // namespace game
