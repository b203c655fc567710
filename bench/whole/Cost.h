#pragma once

#include <benchmark/benchmark.h>

#include <functional>

namespace game {

// Seconds by the clock, and those of them in which the game's thread had a processor.
struct Cost {
  double clock = 0;
  double processor = 0;

  static Cost Of(const std::function<void()>& work);
  void Add(Cost other);
  void KeepLongest(Cost other);
};

// The frames of a stretch of play.
struct Stretch {
  int frames = 0;
  Cost total;
  Cost longest;

  void Add(Cost frame);
};

// As the counters "longest_frame_ms" and "longest_frame_cpu_ms".
void ReportLongestFrame(benchmark::State& state, Cost frame);

}  // namespace game
