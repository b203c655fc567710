#pragma once

#include <condition_variable>
#include <cstdint>
#include <map>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/machine/DateTime.h"

namespace online {

// Keeps strangers from finding a password by trying: after too many wrong ones for a name, none is looked at
// for a while, not even the right one. Also lets only a few be hashed at a time, since that takes a processor
// for a moment; the others wait in a queue. The web server lets nobody stand there more than twice. On any
// thread.
class PasswordGuard {
 public:
  static constexpr int kMostWrong = 10;
  static constexpr engine::TimeSpan kPause{15 * engine::TimeSpan::kMinute};

  // Around the hashing of one password.
  class Turn {
   public:
    // Waits for it. Refuses where the name has to pause, or too many are waiting.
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

  // Both with the lock.
  bool MayTry(std::string_view userName, engine::DateTime now);
  void End();

  std::mutex lock_;
  std::condition_variable ended_;
  // How many have asked for a turn, and have had one.
  std::uint64_t asked_ = 0, served_ = 0;
  std::map<std::string, Tries> tries_;
};

}  // namespace online
