/*
 * Adds up what frames cost, by the clock and by processor time, over a stretch or a trip of play.
 */
#include "Cost.h"

#include <algorithm>

#include "../GameSession.h"

namespace game {

Cost Cost::Of(const std::function<void()>& work) {
  const Clock::time_point start = Clock::now();
  const double used = ProcessorSeconds();
  work();
  return {SecondsSince(start), ProcessorSeconds() - used};
}

void Cost::Add(Cost other) {
  clock += other.clock;
  processor += other.processor;
}

// The two maxima are independent and may come from different frames: {10, 2} and {4, 3} give {10,
// 3}.
void Cost::KeepLongest(Cost other) {
  clock = std::max(clock, other.clock);
  processor = std::max(processor, other.processor);
}

void Stretch::Add(Cost frame) {
  ++frames;
  total.Add(frame);
  longest.KeepLongest(frame);
}

void Trip::AddFrame(Frame kind, Cost logic, Cost drawing) {
  // The previous picture is swapped for the new one. Logic 2 with picture 5, then 3 with 4, gives
  // 7 + 3 + 4 - 5 = 9.
  work.Add(
      {logic.clock + drawing.clock - picture.clock, logic.processor + drawing.processor - picture.processor});
  picture = drawing;
  Cost frame = logic;
  frame.Add(drawing);
  longest.KeepLongest(frame);
  if (kind == Frame::Free) return;
  ++(kind == Frame::Fade ? fades : readings);
  constexpr double kFrame = engine::Driver::kFrame;
  // Clamped at zero, so a quick frame can't make up for a slow one.
  late.Add({std::max(0.0, frame.clock - kFrame), std::max(0.0, frame.processor - kFrame)});
}

void ReportLongestFrame(benchmark::State& state, Cost frame) {
  state.counters["longest_frame_ms"] = 1000 * frame.clock;
  state.counters["longest_frame_cpu_ms"] = 1000 * frame.processor;
}

}  // namespace game
