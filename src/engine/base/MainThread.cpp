/*
 * Queues work under a lock and runs it in the order given.
 */
#include "engine/base/MainThread.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/base/Guarded.h"

namespace engine {
namespace {

std::mutex lock;
std::vector<std::function<void()>> waiting;

std::vector<std::function<void()>> TakeWaiting() {
  // The list is taken whole and the lock freed before the work runs, so that work can queue more,
  // which waits for the next call.
  std::lock_guard guard(lock);
  return std::exchange(waiting, {});
}

}  // namespace

void RunOnMainThread(std::function<void()> work) {
  std::lock_guard guard(lock);
  waiting.push_back(std::move(work));
}

void RunMainThreadWork() {
  for (auto& work : TakeWaiting()) Guarded([] { return "Work from another thread"; }, work);
}

void DropMainThreadWork() {
  TakeWaiting();
}

}  // namespace engine
