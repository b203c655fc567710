#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace engine {

// The file of a clip, and its samples from the moment that they are decoded.
struct AudioData {
  std::string packed;
  std::vector<std::int16_t> samples;
  std::atomic<bool> isDecoded = false;
};

// Decodes clips whole, one after the other. Its thread stays: the game would often take longer to start one
// than for the rest of a frame.
class AudioDecoder {
 public:
  static AudioDecoder& Instance();
  ~AudioDecoder();

  void Add(std::shared_ptr<AudioData> data);

 private:
  AudioDecoder() : thread_([this] { Run(); }) {}
  void Run();

  std::mutex lock_;
  std::condition_variable changed_;
  std::deque<std::shared_ptr<AudioData>> waiting_;
  bool isEnding_ = false;
  std::thread thread_;
};

}  // namespace engine
