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

// One playing clip within the mixer. The main thread steers it through the atomic members; whoever keeps the
// time, the sound device or the silent clock, moves it on.
class AudioTrack {
 public:
  AudioTrack(std::shared_ptr<const AudioClip> clip, const AudioVoiceSettings& settings);
  ~AudioTrack();

  // Adds the next frames to interleaved stereo.
  void Mix(std::span<float> stereo);
  // Lets time pass unheard.
  void Skip(double seconds);

  void MoveFade(float seconds);

  bool IsOver() const { return over_; }
  double Seconds() const;

  std::atomic<float> volume;
  std::atomic<float> pitch;
  std::atomic<bool> loop;
  std::atomic<bool> mute;
  std::atomic<bool> stopped = false;

  // Only the main thread knows of fades: it moves the volume every frame.
  float fadeTo = 0;
  float fadeSecondsLeft = 0;

 private:
  double Step() const;
  float Gain() const;
  void MoveOn(double frames);
  // Makes the buffer begin at a frame of the clip and hold at least so many.
  void Fetch(std::int64_t first, std::size_t count);

  std::shared_ptr<const AudioClip> clip_;
  std::atomic<double> position_ = 0;  // In frames of the clip.
  std::atomic<bool> over_ = false;
  std::unique_ptr<AudioStream> stream_;
  std::vector<std::int16_t> buffer_;
  std::int64_t bufferStart_ = 0;
  float gain_;
};

}  // namespace engine
