#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

namespace engine {

// The threads that answer a web server's requests. The addresses from which they come take turns, and none
// has more than its share of the threads, and of the memory for answers that are still being sent: whoever
// asks too much waits for nobody but himself.
class HttpServerWorkers {
 public:
  using Work = std::function<void()>;

  // When the answers to all take so many bytes, only who has read nearly all of his own gets another.
  HttpServerWorkers(int limit, int limitEach, std::size_t bytesEach, std::size_t bytesLimit)
      : limit_(limit), limitEach_(limitEach), bytesEach_(bytesEach), bytesLimit_(bytesLimit) {}
  ~HttpServerWorkers() { Stop(); }

  // After Stop the work is done at once. It throws nothing.
  void Add(std::uint64_t address, Work work);
  // An answer stays in memory from one to the other.
  void Hold(std::uint64_t address, std::size_t bytes);
  void Release(std::uint64_t address, std::size_t bytes);
  // Returns when all work is done.
  void Stop();

 private:
  struct Source {
    std::deque<Work> waiting;
    std::size_t working = 0, bytes = 0;
    bool hasTurn = false;
  };

  void Run();
  // After each change.
  void Update(std::uint64_t address, Source& source);

  const std::size_t limit_, limitEach_, bytesEach_, bytesLimit_;
  std::mutex lock_;
  std::condition_variable wake_;
  std::unordered_map<std::uint64_t, Source> sources_;
  // Those for whom something waits, and who haven't had their share.
  std::deque<std::uint64_t> turns_;
  std::size_t idle_ = 0, bytes_ = 0;
  bool isStopping_ = false;
  std::vector<std::jthread> threads_;
};

}  // namespace engine
