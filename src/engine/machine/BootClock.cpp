/*
 * Pairs the id of the machine's current start with the time passed since it, or hands over to a
 * clock put in by a test.
 */
#include "engine/machine/BootClock.h"

#include <chrono>
#include <ctime>

#include "engine/machine/Files.h"

namespace engine {
namespace {

std::function<BootClock()> otherClock;

// The usual clock stands still on some systems while the machine sleeps.
TimeSpan SinceBoot() {
#ifdef CLOCK_BOOTTIME
  timespec now;
  if (clock_gettime(CLOCK_BOOTTIME, &now) == 0)
    return TimeSpan(now.tv_sec * TimeSpan::kSecond + now.tv_nsec / (1'000'000'000 / TimeSpan::kSecond));
#endif
  const std::chrono::duration<double> passed = std::chrono::steady_clock::now().time_since_epoch();
  return TimeSpan::FromSeconds(passed.count());
}

}  // namespace

BootClock BootClock::Read() {
  if (otherClock) return otherClock();
  // Both are read once, as the id stays the same until the next start; a file that can't be read
  // gives an empty id.
  static const std::string file = Files::ReadText("/proc/sys/kernel/random/boot_id").value_or("");
  static const std::string boot = file.substr(0, file.find('\n'));
  return {boot, SinceBoot()};
}

void SetBootClock(std::function<BootClock()> clock) {
  otherClock = std::move(clock);
}

}  // namespace engine
