/*
 * Drives a ClipPlayer over one clip: starting sets playing_ and wakes the mover, and Step then
 * advances the time, scaled by speed, until the player rests or Stop is called.
 */
#include "engine/animation/SimpleAnimation.h"

namespace engine {

ENGINE_COMPONENT(SimpleAnimation);

void SimpleAnimation::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("clip", clip);
  f("playOnEnable", playOnEnable);
  f("speed", speed);
}

void SimpleAnimation::OnEnable() {
  if (playOnEnable) Play();
  mover_.Wake();
}

void SimpleAnimation::Play() {
  player_.Start(Object(), clip);
  playing_ = clip != nullptr;
  mover_.Wake();
}

void SimpleAnimation::Play(std::shared_ptr<AnimationClip> other) {
  clip = std::move(other);
  Play();
}

void SimpleAnimation::Stop() {
  playing_ = false;
}

void SimpleAnimation::Rewind() {
  player_.Start(Object(), clip);
  player_.SetTime(0);
  player_.Step(0);
  playing_ = false;
}

bool SimpleAnimation::Step(float seconds) {
  if (!playing_) return false;
  player_.Step(seconds * speed);
  // Reads playing_ again, so that a Stop made during the player's step isn't undone.
  playing_ = playing_ && !player_.IsAtRest();
  return playing_;
}

}  // namespace engine
