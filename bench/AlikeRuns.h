#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <functional>
#include <numeric>
#include <vector>

#include "GameSession.h"

namespace game {

// Runs of the same play, alike frame by frame. Other programs disturb some frames, so of each the shortest
// processor time counts.
class AlikeRuns {
 public:
  void Begin() { frame_ = 0; }
  void Frame(const std::function<void()>& work) {
    const double start = ProcessorSeconds();
    work();
    const double seconds = ProcessorSeconds() - start;
    if (frame_ == shortest_.size()) shortest_.push_back(seconds);
    shortest_[frame_] = std::min(shortest_[frame_], seconds);
    ++frame_;
  }

  // Each run has had as many frames as the others, or they aren't alike.
  void Report(benchmark::State& state) const {
    if (frame_ != shortest_.size()) return state.SkipWithError("the runs differ");
    const auto longest = std::ranges::max_element(shortest_);
    const double sum = std::accumulate(shortest_.begin(), shortest_.end(), 0.0);
    state.counters["frames"] = static_cast<double>(shortest_.size());
    state.counters["mean_cpu_ms"] = 1000 * sum / static_cast<double>(shortest_.size());
    state.counters["longest_cpu_ms"] = 1000 * *longest;
    state.counters["longest_frame"] = static_cast<double>(longest - shortest_.begin());
  }

 private:
  std::vector<double> shortest_;
  std::size_t frame_ = 0;
};

}  // namespace game
