#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/resources/Asset.h"

namespace engine {

class AudioStream;
struct AudioData;

// A sound that can play any number of times at once. It lies packed in memory and is decoded while it plays,
// so that no frame waits for it; a short one is also decoded whole in the background when it is first played,
// and costs nothing from then on.
class AudioClip : public Asset {
 public:
  // Takes a whole OGG Vorbis or WAV file, told apart by what it holds, not by its name. Answers null, with an
  // error in the log, for anything else. Clips below Data/Resources come from Load<AudioClip>("Sounds/Coin").
  static std::shared_ptr<AudioClip> Open(std::string path, std::string file);

  double Length() const { return static_cast<double>(frames_) / rate_; }
  int Rate() const { return rate_; }
  int Channels() const { return channels_; }
  std::int64_t Frames() const { return frames_; }

  // It is about to be played. Main thread only.
  void Prepare() const;
  // Valid for as long as the clip is.
  std::unique_ptr<AudioStream> OpenStream() const;

 private:
  AudioClip() = default;
  // These answer what is wrong, or nothing.
  std::string ReadOgg(std::string file);
  std::string ReadWav(const std::string& file);
  std::string CheckFormat() const;

  int rate_ = 0;
  int channels_ = 0;
  std::int64_t frames_ = 0;
  std::shared_ptr<AudioData> data_;
  mutable bool isPrepared_ = false;
};

}  // namespace engine
