#pragma once

#include <memory>

namespace engine {

class AudioTrack;

struct AudioVoiceSettings {
  float volume = 1;
  bool loop = false;
};

// Steers a clip that plays. It may be dropped: the clip plays on to its end. Once it has ended, and on a
// voice that never played, all calls do nothing.
class AudioVoice {
 public:
  AudioVoice() = default;

  bool IsPlaying() const;
  void Stop();
  // Seconds into the clip.
  double Position() const;

  void Set(const AudioVoiceSettings& settings);
  // Moves the volume evenly, by the time of the frames.
  void FadeTo(float volume, float seconds);

 private:
  friend class AudioMixer;
  explicit AudioVoice(std::shared_ptr<AudioTrack> track) : track_(std::move(track)) {}

  std::shared_ptr<AudioTrack> track_;
};

}  // namespace engine
