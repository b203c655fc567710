/*
 * Passes each call on to the track it shares with the mixer. The share keeps the track alive after
 * the mixer drops it, and an empty voice answers false or 0.
 */
#include "engine/sound/AudioVoice.h"

#include "engine/sound/AudioTrack.h"

namespace engine {

bool AudioVoice::IsPlaying() const {
  return track_ && track_->IsPlaying();
}

void AudioVoice::Stop() {
  if (track_) track_->Stop();
}

double AudioVoice::Position() const {
  return IsPlaying() ? track_->Seconds() : 0;
}

void AudioVoice::Set(const AudioVoiceSettings& settings) {
  if (track_) track_->Set(settings);
}

void AudioVoice::FadeTo(float volume, float seconds) {
  if (track_) track_->FadeTo(volume, seconds);
}

}  // namespace engine
