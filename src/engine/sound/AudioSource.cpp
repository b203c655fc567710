/*
 * Ties a clip and its settings to a component. The voice from the last Play is kept, and through
 * it a stop or a changed setting reaches the sound.
 */
#include "engine/sound/AudioSource.h"

#include "engine/objects/Methods.h"
#include "engine/sound/AudioMixer.h"

namespace engine {

ENGINE_COMPONENT(AudioSource);

void AudioSource::Fields(engine::Fields& fields) {
  Component::Fields(fields);
  fields("clip", clip_);
  fields("volume", settings_.volume);
  fields("loop", settings_.loop);
  fields("playOnEnable", playOnEnable);
}

void AudioSource::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Play", &AudioSource::Play);
  m("Stop", &AudioSource::Stop);
}

void AudioSource::Play() {
  Stop();
  // On a disabled component or an inactive object, Play only stops what was playing.
  if (IsEnabled() && Object().IsActive()) voice_ = AudioMixer::Instance().Play(clip_, settings_);
}

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  if (clip == clip_) return;
  Stop();
  clip_ = std::move(clip);
}

void AudioSource::OnEnable() {
  if (playOnEnable) Play();
}

}  // namespace engine
