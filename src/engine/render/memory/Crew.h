#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <stop_token>
#include <thread>
#include <vector>

namespace engine {

// Threads that help the caller with work that can be parted.
class Crew {
 public:
  explicit Crew(int helpers);

  // Each of the jobs once, from 0 on; returns when all are done.
  void Do(int jobs, const std::function<void(int)>& job);

 private:
  using Lock = std::unique_lock<std::mutex>;
  void Help(const std::stop_token& stop);
  void TakeJobs(Lock& lock);

  std::mutex mutex_;
  std::condition_variable_any hasJobs_;
  std::condition_variable isDone_;
  const std::function<void(int)>* job_ = nullptr;
  int next_ = 0;
  int jobs_ = 0;
  int unfinished_ = 0;
  std::vector<std::jthread> helpers_;  // Last, so that they end first.
};

}  // namespace engine
