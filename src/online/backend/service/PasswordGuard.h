#pragma once

#include <map>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/machine/DateTime.h"

namespace online {

// Keeps strangers from finding a password by trying: after too many wrong ones for a name, none is looked at
// for a while, not even the right one. Also lets only a few be hashed at a time, since that takes a processor
// for a moment. On any thread.
class PasswordGuard {
 public:
  static constexpr int kMostWrong = 10;
  static constexpr engine::TimeSpan kPause{15 * engine::TimeSpan::kMinute};

  // Around the hashing of one password.
  class Turn {
   public:
    // Refuses where the name has to pause, or too many are at it.
    Turn(PasswordGuard& guard, std::string_view userName, engine::DateTime now);
    ~Turn();
    Turn(const Turn&) = delete;

   private:
    PasswordGuard& guard_;
  };

  void CountWrong(std::string_view userName, engine::DateTime now);

 private:
  struct Tries {
    int wrong = 0;
    engine::DateTime last;
  };

  std::mutex lock_;
  int hashing_ = 0;
  std::map<std::string, Tries> tries_;
};

}  // namespace online
