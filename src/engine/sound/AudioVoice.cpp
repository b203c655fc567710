#include "engine/sound/AudioVoice.h"

#include "engine/sound/AudioTrack.h"

namespace engine {

bool AudioVoice::IsPlaying() const {
  return track_ && !track_->stopped && !track_->IsOver();
}

void AudioVoice::Stop() {
  if (track_) track_->stopped = true;
}

double AudioVoice::Position() const {
  return IsPlaying() ? track_->Seconds() : 0;
}

void AudioVoice::SetVolume(float volume) {
  FadeTo(volume, 0);
}

void AudioVoice::SetPitch(float pitch) {
  if (track_) track_->pitch = pitch;
}

void AudioVoice::SetLoop(bool loop) {
  if (track_) track_->loop = loop;
}

void AudioVoice::SetMute(bool mute) {
  if (track_) track_->mute = mute;
}

void AudioVoice::FadeTo(float volume, float seconds) {
  if (!track_) return;
  track_->fadeTo = volume;
  track_->fadeSecondsLeft = seconds;
  if (seconds <= 0) track_->volume = volume;
}

}  // namespace engine
