/*
 * Holds the part of the rate-limit retry that needs no template, and a helper that sorts elapsed
 * time into ten-second ranges. The bool from RetryOnce tells the template in the header whether
 * the stored result may be used.
 */
#include "events/boards/Utils.h"

#include "foundation/logging/LogIt.h"
#include "foundation/services/CancellationTokenHelper.h"

namespace game::Utils {

engine::Task<bool> detail::RetryOnce(std::function<engine::Task<>()> attempt, int retryAfterSeconds) {
  constexpr int kLongestWait = 60;
  const std::string seconds = std::to_string(retryAfterSeconds) + " seconds";
  if (retryAfterSeconds > kLongestWait) {
    LogIt::Log("Economy returned a rate limit exception with an extended Retry After time of " + seconds +
               ". Suggest manually retrying at a later time.");
    co_return false;
  }
  LogIt::Log("Economy returned a rate limit exception. Retrying after " + seconds);
  const CancellationTokenHelper cancellation;
  try {
    co_await engine::RealSeconds(retryAfterSeconds);
    co_await attempt();
  } catch (const std::exception& error) {
    LogIt::Error("Utils", Describe(error));
    co_return false;
  }
  // Looked at after the attempt, so a cancelled retry may have run, but its result is dropped.
  if (cancellation.CancellationToken().stop_requested()) co_return false;
  LogIt::Log("Economy retry successfully completed");
  co_return true;
}

std::string GetElapsedTimeRange(engine::DateTime startTime) {
  const double seconds = (engine::DateTime::Now() - startTime).TotalSeconds();
  if (seconds < 0) return "N/A";
  // For 37 seconds, 3.7 is cut to 3 and low is 30; exactly 40 opens the next range.
  const std::int64_t low = static_cast<std::int64_t>(seconds / 10) * 10;
  return "[" + std::to_string(low) + ", " + std::to_string(low + 10) + ") seconds";
}

}  // namespace game::Utils
