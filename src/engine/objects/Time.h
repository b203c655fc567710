#pragma once

#include <utility>

namespace engine {

// The frame's clock. All values stand still during a frame; a test moves them as it likes.
class Time {
 public:
  // Seconds of game time since the start: they stop and stretch with the scale.
  static double Now() { return now_; }
  // Since the last frame or, during a fixed step, since the last step.
  static float Delta() { return delta_; }
  // Seconds since the start by the clock on the wall.
  static double Real() { return real_; }
  static float RealDelta() { return realDelta_; }
  static long long Frame() { return frame_; }

  static float Scale() { return scale_; }
  static void SetScale(float scale) { scale_ = scale; }

  static constexpr float kFixedStep = 0.02f;

  // For the frame loop: begins a frame that comes so many real seconds after the last.
  static void Advance(float seconds);
  // Calls for each fixed step that has come due.
  template <class Step>
  static void RunFixedSteps(Step step) {
    behind_ += delta_;
    const float frame = std::exchange(delta_, kFixedStep);
    for (; behind_ >= kFixedStep; behind_ -= kFixedStep) step();
    delta_ = frame;
  }
  static void Reset();

 private:
  static inline double now_ = 0;
  static inline double real_ = 0;
  static inline float delta_ = 0;
  static inline float realDelta_ = 0;
  static inline float behind_ = 0;
  static inline float scale_ = 1;
  static inline long long frame_ = 0;
};

}  // namespace engine
