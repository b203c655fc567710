#include "engine/machine/HttpServerWorkers.h"

namespace engine {

void HttpServerWorkers::Add(std::uint64_t address, Work work) {
  std::unique_lock guard(lock_);
  if (isStopping_) {
    guard.unlock();
    return work();
  }
  Source& source = sources_[address];
  if (source.waiting.empty() && source.working < limitEach_) turns_.push_back(address);
  source.waiting.push_back(std::move(work));
  if (turns_.size() > idle_ && threads_.size() < limit_) threads_.emplace_back([this] { Run(); });
  wake_.notify_one();
}

void HttpServerWorkers::Stop() {
  {
    std::lock_guard guard(lock_);
    isStopping_ = true;
  }
  wake_.notify_all();
  threads_.clear();
}

void HttpServerWorkers::Run() {
  std::unique_lock guard(lock_);
  while (true) {
    ++idle_;
    wake_.wait(guard, [&] { return !turns_.empty() || isStopping_; });
    --idle_;
    if (turns_.empty()) return;
    const std::uint64_t address = turns_.front();
    turns_.pop_front();
    Source& source = sources_[address];
    Work work = std::move(source.waiting.front());
    source.waiting.pop_front();
    if (++source.working < limitEach_ && !source.waiting.empty()) turns_.push_back(address);

    guard.unlock();
    work();
    work = nullptr;
    guard.lock();
    if (source.working-- == limitEach_ && !source.waiting.empty()) turns_.push_back(address);
    if (source.working == 0 && source.waiting.empty()) sources_.erase(address);
  }
}

}  // namespace engine
