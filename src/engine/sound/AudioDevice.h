#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>

namespace engine {

// The machine's loudspeaker: asks for stereo at kMixRate whenever it runs low, on a thread of its own.
class AudioDevice {
 public:
  using Source = std::function<void(std::span<float> stereo)>;

  // Null, with the reason in the log, where there is none.
  static std::unique_ptr<AudioDevice> Open(Source source);
  ~AudioDevice();

  // Asks for nothing meanwhile, and goes on from there.
  void Pause(bool paused);

 private:
  explicit AudioDevice(Source source) : source_(std::move(source)) {}

  Source source_;
  std::uint32_t id_ = 0;
};

}  // namespace engine
