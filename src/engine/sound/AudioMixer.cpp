#include "engine/sound/AudioMixer.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioDevice.h"
#include "engine/sound/AudioTrack.h"

namespace engine {
namespace {

// Many voices together bend towards full scale instead of breaking off there.
float Soften(float sample) {
  constexpr float kKnee = 0.75f;
  const float over = std::abs(sample) - kKnee;
  if (over <= 0) return sample;
  return std::copysign(kKnee + (1 - kKnee) * std::tanh(over / (1 - kKnee)), sample);
}

// Early in the frame: what starts in this one has not yet played for its length.
const bool registered =
    AddFrameStep(FramePhase::Input, 0, [] { AudioMixer::Instance().Update(Time::RealDelta()); });

}  // namespace

AudioMixer& AudioMixer::Instance() {
  static AudioMixer mixer;
  return mixer;
}

AudioMixer::AudioMixer() = default;
AudioMixer::~AudioMixer() = default;

bool AudioMixer::OpenDevice() {
  isAwaited_ = false;
  if (!device_) device_ = AudioDevice::Open([this](std::span<float> stereo) { Mix(stereo); });
  return device_ != nullptr;
}

void AudioMixer::CloseDevice() {
  isAwaited_ = false;
  device_.reset();
}

void AudioMixer::Pause(bool paused) {
  if (device_) device_->Pause(paused);
}

AudioVoice AudioMixer::Play(std::shared_ptr<const AudioClip> clip, const AudioVoiceSettings& settings) {
  if (!clip) return {};
  clip->Prepare();
  auto track = std::make_shared<AudioTrack>(std::move(clip), settings);
  std::lock_guard guard(lock_);
  tracks_.push_back(track);
  return AudioVoice(track);
}

void AudioMixer::Update(float seconds) {
  // Freed after the lock, so that the device need not wait for it.
  std::vector<std::shared_ptr<AudioTrack>> over;
  std::lock_guard guard(lock_);
  for (auto& track : tracks_) {
    track->MoveFade(seconds);
    if (!device_ && !isAwaited_) track->Skip(seconds);
  }
  auto ended = std::partition(tracks_.begin(), tracks_.end(), [](auto& track) { return !track->IsOver(); });
  over.assign(std::make_move_iterator(ended), std::make_move_iterator(tracks_.end()));
  tracks_.erase(ended, tracks_.end());
}

void AudioMixer::Mix(std::span<float> stereo) {
  std::ranges::fill(stereo, 0.0f);
  {
    std::lock_guard guard(lock_);
    for (auto& track : tracks_)
      if (!track->IsOver()) track->Mix(stereo);
  }
  std::ranges::transform(stereo, stereo.begin(), Soften);
}

}  // namespace engine
