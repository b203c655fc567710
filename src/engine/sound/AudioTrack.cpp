/*
 * Resamples one clip to the mixer's rate and adds it to the output. Mix has Fetch line the buffer
 * up with the position, blends neighbouring frames and lets MoveOn advance; Skip advances without
 * decoding. Both set over_ once the clip has ended or was stopped, and the mixer then drops the
 * track. The atomic members are those that the main thread and the device's thread share.
 */
#include "engine/sound/AudioTrack.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Math.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioStream.h"

namespace engine {
namespace {

constexpr std::size_t kReadFrames = 1024;

}  // namespace

AudioTrack::AudioTrack(std::shared_ptr<const AudioClip> clip, const AudioVoiceSettings& settings)
    : clip_(std::move(clip)) {
  Set(settings);
  // Starts at its goal, so the first block isn't faded in.
  gain_ = Gain();
}

AudioTrack::~AudioTrack() = default;

double AudioTrack::Seconds() const {
  return position_ / clip_->Rate();
}

double AudioTrack::Step() const {
  // Frames of the clip for each frame of output: a clip at 22050 gives 0.5.
  return static_cast<double>(clip_->Rate()) / kMixRate;
}

float AudioTrack::Gain() const {
  return std::max<float>(volume_, 0) / 32768;
}

void AudioTrack::Set(const AudioVoiceSettings& settings) {
  // A fade of no length also ends one that is under way.
  FadeTo(settings.volume, 0);
  loop_ = settings.loop;
}

void AudioTrack::FadeTo(float volume, float seconds) {
  fadeTo_ = volume;
  fadeSecondsLeft_ = seconds;
  if (seconds <= 0) volume_ = volume;
}

void AudioTrack::Mix(std::span<float> stereo) {
  // Read once, since Stop may come while this block is mixed. Such a stop waits for the next
  // block, which then fades out in full.
  const bool ending = stopped_;
  const double step = Step();
  const std::int64_t first = static_cast<std::int64_t>(position_);
  double at = position_ - first;
  std::size_t frames = stereo.size() / 2;
  // Rounded up so that the position reaches the end: 10 frames left at a step of 0.5 fill 20.
  if (!loop_)
    frames = std::min(frames, static_cast<std::size_t>(std::ceil((clip_->Frames() - position_) / step)));
  // The two more are for the last frame and the neighbour it is blended with.
  Fetch(first, static_cast<std::size_t>(at + frames * step) + 2);

  // The way to a new volume takes a whole block, and so does the end of a stopped sound: neither clicks.
  const float change = ((ending ? 0 : Gain()) - gain_) / (stereo.size() / 2);
  const int channels = clip_->Channels();
  for (std::size_t i = 0; i < frames; ++i, at += step) {
    const std::size_t whole = static_cast<std::size_t>(at);
    const float part = static_cast<float>(at - whole);
    const std::int16_t* now = &buffer_[whole * channels];
    const std::int16_t* next = now + channels;
    gain_ += change;
    for (int side = 0; side < 2; ++side) {
      // With one channel this is 0 for both sides, so mono plays on each.
      int channel = side % channels;
      stereo[2 * i + side] += gain_ * (now[channel] + (next[channel] - now[channel]) * part);
    }
  }
  MoveOn(frames * step);
  if (ending) over_ = true;
}

void AudioTrack::Skip(double seconds) {
  MoveOn(seconds * kMixRate * Step());
  if (stopped_) over_ = true;
}

void AudioTrack::MoveFade(float seconds) {
  if (fadeSecondsLeft_ <= 0) return;
  // The share of the time left keeps the fade even: from 1 to 0 in one second, steps of 0.25 s
  // take 1/4, then 1/3 of what remains, giving 0.75, then 0.5.
  const float part = Clamp01(seconds / fadeSecondsLeft_);
  volume_ = Lerp(volume_, fadeTo_, part);
  fadeSecondsLeft_ -= seconds;
}

void AudioTrack::MoveOn(double frames) {
  double position = position_ + frames;
  const std::int64_t length = clip_->Frames();
  // At a length of 1000, position 2300 becomes 300. The buffer's start drops by the same 2000,
  // perhaps below zero, so its frames keep their distance to the position.
  if (loop_ && position >= length) {
    const std::int64_t rounds = static_cast<std::int64_t>(position / length);
    position -= rounds * length;
    bufferStart_ -= rounds * length;
  }
  position_ = position;
  if (position >= length) over_ = true;
}

void AudioTrack::Fetch(std::int64_t first, std::size_t count) {
  // Only here, since in silence nothing needs decoding.
  if (!stream_) stream_ = clip_->OpenStream();
  const std::size_t channels = clip_->Channels();
  bool rewound = false;
  while (true) {
    std::size_t held = buffer_.size() / channels;
    // Where the buffer ends before the wanted frame, all of it goes and the loop reads on.
    std::size_t old = std::min<std::size_t>(held, first - bufferStart_);
    buffer_.erase(buffer_.begin(), buffer_.begin() + old * channels);
    bufferStart_ += old;
    held -= old;
    if (bufferStart_ == first && held >= count) return;

    buffer_.resize((held + kReadFrames) * channels);
    std::size_t read = stream_->Read(std::span(buffer_).subspan(held * channels));
    // Rewinding once without getting a sample means that the stream is empty; silence then keeps
    // this from looping forever.
    if (read == 0 && loop_ && !rewound) {
      stream_->Rewind();
      rewound = true;
    } else if (read == 0) {
      // Silence behind the end, and for a file that breaks off early.
      read = kReadFrames * channels;
      std::fill(buffer_.end() - read, buffer_.end(), std::int16_t{0});
    } else {
      rewound = false;
    }
    buffer_.resize(held * channels + read);
  }
}

}  // namespace engine
