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

// All frames from one moment of play to another, drawn as in a window.
struct Trip {
  enum class Frame { Free, Fade, Reading };

  Cost work;         // The logic of all frames, and the last picture.
  Cost picture;      // The last one.
  Cost longest;      // Of the frames, with their pictures.
  int fades = 0;     // Frames in which the player could do nothing, and nothing was missing.
  int readings = 0;  // Frames that waited for pictures to be read.
  Cost late;         // What these two kinds took beyond a sixtieth of a second each, with their pictures.

  void AddFrame(Frame kind, Cost logic, Cost drawing);
};

// As the counters "longest_frame_ms" and "longest_frame_cpu_ms".
void ReportLongestFrame(benchmark::State& state, Cost frame);

}  // namespace game
