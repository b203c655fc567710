/*
 * Declares a queue that other threads fill through Add, while curl's handles are driven from the
 * worker's own thread.
 */
#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/web/WebWork.h"

namespace engine {

// The one thread that all transfers share.
class WebWorker {
 public:
  using Work = std::shared_ptr<WebWork>;

  static WebWorker& Instance();

  void Add(Work work);

 private:
  using Active = std::unordered_map<CURL*, Work>;

  WebWorker();
  ~WebWorker();

  void Run();
  void Wake() { curl_multi_wakeup(lines_); }
  void BeginAdded();
  void EndFaulty();
  Active::iterator End(Active::iterator at, const std::string& failure);

  CURLM* lines_;
  std::mutex lock_;
  // Guarded by lock_.
  std::vector<Work> added_;
  // Shares ownership of each work while curl has its handle.
  Active active_;
  std::atomic<bool> stopping_ = false;
  std::thread thread_;
};

}  // namespace engine
