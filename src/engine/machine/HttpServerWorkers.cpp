/*
 * Runs work on up to limit_ threads, with the sources taking turns. Add puts work into its
 * source's queue, Update gives the source a place in turns_ once it may run something, and a
 * thread in Run takes the front one, does one piece of its work and calls Update again. Hold and
 * Release count the bytes of answers, so a Release can bring on a turn that was held back.
 */
#include "engine/machine/HttpServerWorkers.h"

#include "engine/machine/HttpServerLines.h"

namespace engine {

void HttpServerWorkers::Add(std::uint64_t address, Work work) {
  std::unique_lock guard(lock_);
  if (isStopping_) {
    // The work runs on the caller's thread without the lock, so that it may call Hold or Release.
    guard.unlock();
    return work();
  }
  Source& source = sources_[address];
  source.waiting.push_back(std::move(work));
  Update(address, source);
}

void HttpServerWorkers::Hold(std::uint64_t address, std::size_t bytes) {
  std::lock_guard guard(lock_);
  sources_[address].bytes += bytes;
  bytes_ += bytes;
}

void HttpServerWorkers::Release(std::uint64_t address, std::size_t bytes) {
  std::lock_guard guard(lock_);
  Source& source = sources_[address];
  source.bytes -= bytes;
  bytes_ -= bytes;
  Update(address, source);
}

void HttpServerWorkers::Update(std::uint64_t address, Source& source) {
  const bool mayHold = source.bytes < (bytes_ < bytesLimit_ ? bytesEach_ : kSmallTraffic);
  const bool mayWork = source.working < limitEach_ && (mayHold || isStopping_);
  if (!source.hasTurn && !source.waiting.empty() && mayWork) {
    source.hasTurn = true;
    turns_.push_back(address);
    if (turns_.size() > idle_ && threads_.size() < limit_ && !isStopping_)
      threads_.emplace_back([this] { Run(); });
    wake_.notify_one();
  }
  // This comes last, since source may be gone after it.
  if (source.waiting.empty() && source.working == 0 && source.bytes == 0) sources_.erase(address);
}

void HttpServerWorkers::Stop() {
  {
    std::lock_guard guard(lock_);
    isStopping_ = true;
    // Sources without waiting work are skipped, as Update could erase them and break the loop.
    for (auto& [address, source] : sources_)
      if (!source.waiting.empty()) Update(address, source);
  }
  wake_.notify_all();
  // Joins the threads, without the lock, which they need to finish.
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
    source.hasTurn = false;
    Work work = std::move(source.waiting.front());
    source.waiting.pop_front();
    ++source.working;
    Update(address, source);

    guard.unlock();
    work();
    work = nullptr;
    guard.lock();
    // The reference still holds: Update doesn't erase a source while working isn't 0, and
    // insertions don't move it.
    --source.working;
    Update(address, source);
  }
}

}  // namespace engine
