#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

namespace engine {

// Hands out the frames of a clip one after the other.
class AudioStream {
 public:
  virtual ~AudioStream() = default;

  // Fills whole frames, often fewer than there is room for; answers the number of samples, 0 at the end.
  virtual std::size_t Read(std::span<std::int16_t> to) = 0;
  virtual void Rewind() = 0;
};

class SampleStream : public AudioStream {
 public:
  explicit SampleStream(std::span<const std::int16_t> samples) : samples_(samples) {}

  std::size_t Read(std::span<std::int16_t> to) override;
  void Rewind() override { next_ = 0; }

 private:
  std::span<const std::int16_t> samples_;
  std::size_t next_ = 0;
};

// Decodes an OGG Vorbis file that lies in memory.
class OggStream : public AudioStream {
 public:
  // Null for a file that is none.
  static std::unique_ptr<OggStream> Open(std::string_view file);
  ~OggStream() override;

  int Rate() const;
  int Channels() const;
  std::int64_t Frames() const;

  std::size_t Read(std::span<std::int16_t> to) override;
  void Rewind() override;

 private:
  struct Decoder;
  explicit OggStream(std::unique_ptr<Decoder> decoder);

  std::unique_ptr<Decoder> decoder_;
};

}  // namespace engine
