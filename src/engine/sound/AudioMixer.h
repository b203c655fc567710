#pragma once

#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/AudioVoice.h"

namespace engine {

class AudioClip;
class AudioDevice;
class AudioTrack;

// Plays any number of clips at once. Without a device, in tests and on a machine that has none, nothing is
// heard and the clips keep time by the frames.
class AudioMixer {
 public:
  // The game's own; every frame moves it on.
  static AudioMixer& Instance();

  AudioMixer();
  ~AudioMixer();

  // Until OpenDevice, which the first picture comes before, clips stand still: else nobody would hear them
  // begin.
  void AwaitDevice() { isAwaited_ = true; }
  // False where there is no device: all goes on in silence.
  bool OpenDevice();
  void CloseDevice();
  // Holds what plays while the game is out of sight.
  void Pause(bool paused);
  // Moves fades and, without a device, the clips.
  void Update(float seconds);

  // A missing clip gives a voice that doesn't play.
  AudioVoice Play(std::shared_ptr<const AudioClip> clip, const AudioVoiceSettings& settings = {});

  // Fills the next stretch of interleaved stereo. The device calls this.
  void Mix(std::span<float> stereo);

 private:
  // Held by the device while it mixes: only the list is changed under it.
  std::mutex lock_;
  std::vector<std::shared_ptr<AudioTrack>> tracks_;
  bool isAwaited_ = false;
  std::unique_ptr<AudioDevice> device_;  // The last member: it is closed before the others go.
};

}  // namespace engine
