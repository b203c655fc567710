#pragma once

#include <map>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/machine/DateTime.h"

namespace online {

// Keeps strangers from finding a password by trying: after too many wrong ones for a name, none is looked at
// for a while, not even the right one. Each address from which the owner has signed in before counts by
// itself, or anybody could keep the owner out. On any thread.
class PasswordGuard {
 public:
  static constexpr int kMostWrong = 10;
  static constexpr engine::TimeSpan kPause{15 * engine::TimeSpan::kMinute};

  // By KnownHouseholds; empty for all others together.
  struct Guesser {
    std::string_view userName;
    std::string_view household;
  };

  // Refuses whoever has to pause.
  void RequireNoPause(const Guesser& guesser, engine::DateTime now);
  void CountWrong(const Guesser& guesser, engine::DateTime now);

 private:
  struct Tries {
    int wrong = 0;
    engine::DateTime last;
  };

  std::mutex lock_;
  std::map<std::pair<std::string, std::string>, Tries> tries_;
};

}  // namespace online
