#include "engine/base/MainThread.h"

#include <mutex>
#include <vector>

#include "engine/base/Guarded.h"

namespace engine {
namespace {

std::mutex lock;
std::vector<std::function<void()>> waiting;

}  // namespace

void RunOnMainThread(std::function<void()> work) {
  std::lock_guard guard(lock);
  waiting.push_back(std::move(work));
}

void RunMainThreadWork() {
  std::vector<std::function<void()>> now;
  {
    std::lock_guard guard(lock);
    now.swap(waiting);
  }
  for (auto& work : now) Guarded([] { return "Work from another thread"; }, work);
}

}  // namespace engine
