#pragma once

#include <algorithm>

#include "engine/base/PerRun.h"
#include "engine/objects/Time.h"

namespace engine {

// Where nothing moves, frames are left out. But what has just begun may take a few until it is seen, and
// these must not be among them.
class Activity {
 public:
  // Longer than that only those wait who look out for something in each frame.
  static constexpr int kFramesUntilSeen = 10;

  // From now on.
  static void Expect(int frames) { *end_ = std::max(*end_, Time::Frame() + frames); }
  static bool IsExpected() { return Time::Frame() < *end_; }

 private:
  static inline PerRun<long long> end_;
};

}  // namespace engine
