#pragma once

#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Mover.h"

namespace engine {

// Plays one clip on its object, without a controller.
class SimpleAnimation : public Component {
 public:
  // From the start. Takes the place of a clip that plays.
  void Play();
  void Play(std::shared_ptr<AnimationClip> other);
  // Stays as it is.
  void Stop();
  // Shows the clip's first moment and stops there.
  void Rewind();
  bool IsPlaying() const { return playing_; }

  void Fields(engine::Fields& f) override;

  std::shared_ptr<AnimationClip> clip;
  bool playOnEnable = true;
  float speed = 1;

 protected:
  void OnEnable() override;

 private:
  friend class Mover;
  bool Step(float seconds);

  ClipPlayer player_;
  bool playing_ = false;
  Mover mover_{*this, *this, Mover::Turn::Animator};
};

}  // namespace engine
