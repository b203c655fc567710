#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/sound/AudioVoice.h"

namespace engine {

class AudioClip;
class AudioStream;

inline constexpr int kMixRate = 44100;

// One playing clip within the mixer. The main thread steers it; whoever keeps the time, the sound device or
// the frames, moves it on.
class AudioTrack {
 public:
  AudioTrack(std::shared_ptr<const AudioClip> clip, const AudioVoiceSettings& settings);
  ~AudioTrack();

  void Set(const AudioVoiceSettings& settings);
  void FadeTo(float volume, float seconds);
  void MoveFade(float seconds);
  void Stop() { stopped_ = true; }
  bool IsPlaying() const { return !stopped_ && !over_; }
  double Seconds() const;

  // Adds the next frames to interleaved stereo.
  void Mix(std::span<float> stereo);
  // Lets time pass unheard.
  void Skip(double seconds);
  // Ended, or stopped and faded away.
  bool IsOver() const { return over_; }

 private:
  double Step() const;
  float Gain() const;
  void MoveOn(double frames);
  // Makes the buffer begin at a frame of the clip and hold at least so many.
  void Fetch(std::int64_t first, std::size_t count);

  std::shared_ptr<const AudioClip> clip_;
  std::atomic<float> volume_;
  std::atomic<bool> loop_;
  std::atomic<bool> stopped_ = false;
  // Fades belong to the main thread: it moves the volume every frame.
  float fadeTo_ = 0;
  float fadeSecondsLeft_ = 0;

  std::atomic<double> position_ = 0;  // In frames of the clip.
  std::atomic<bool> over_ = false;
  std::unique_ptr<AudioStream> stream_;
  std::vector<std::int16_t> buffer_;
  std::int64_t bufferStart_ = 0;
  float gain_;
};

}  // namespace engine
