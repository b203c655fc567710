#pragma once

#include <map>
#include <mutex>
#include <string>

#include "engine/data/DateTime.h"

namespace online {

// Keeps strangers from finding a password by trying: after too many wrong ones for a name, none is looked at
// for a while, not even the right one. On any thread.
class PasswordGuard {
 public:
  static constexpr int kMostWrong = 10;
  static constexpr engine::TimeSpan kPause{15 * engine::TimeSpan::kMinute};

  // Refuses whoever has to pause.
  void RequireNoPause(const std::string& userName, engine::DateTime now);
  void CountWrong(const std::string& userName, engine::DateTime now);

 private:
  struct Tries {
    int wrong = 0;
    engine::DateTime last;
  };

  std::mutex lock_;
  std::map<std::string, Tries> tries_;
};

}  // namespace online
