#pragma once

#include <cstddef>
#include <functional>
#include <string>

namespace game {

// Does numbered jobs on every core. Each core has a process of its own, since there is one world to a
// process; a job that crashes or hangs takes only that along, and another carries on with the rest.
struct Workers {
  struct Answer {
    std::string text;  // What the job returned, or what went wrong with it.
    bool hasFailed = false;
  };

  // Returns when every job has been answered. The work is done in the other processes and may throw; the
  // answers are taken in this one, as they come.
  void Run(std::size_t jobs, const std::function<std::string(std::size_t job)>& work,
           const std::function<void(std::size_t job, const Answer&)>& take) const;

  std::size_t count = 0;      // None is one for each core.
  unsigned longestJob = 600;  // In seconds.
};

}  // namespace game
