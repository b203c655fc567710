/*
 * Judges event rows by time and by game version. ParseEventDate() turns a text into a UTC time or
 * an empty optional, IsValidDateTime() rejects a row with an empty one, and the time checks go by
 * the server's clock.
 */
#include "events/schedule/EventDates.h"

#include "engine/device/Device.h"
#include "engine/device/Version.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"

namespace game {

using engine::DateTime;
using engine::Version;

std::optional<DateTime> ParseEventDate(std::string_view text) {
  const auto date = DateTime::Parse(text, engine::Zone::Local);
  return date ? std::optional(date->ToUtc()) : std::nullopt;
}

bool IsValidDateTime(std::optional<DateTime> start, std::optional<DateTime> end, int maxDays) {
  const DateTime now = ServerTime::Now();
  // Both limits are inclusive: with maxDays 3, an event that starts exactly 72 hours from now
  // passes, and so does one that ends this instant.
  return start && end && now <= *end && *start <= now + engine::TimeSpan::FromDays(maxDays);
}

std::optional<engine::TimeSpan> TimeUntil(DateTime end) {
  if (!ServerTime::isServerTimeFetched()) return std::nullopt;
  return end - ServerTime::GetCurrentServerDateTime();
}

bool MeetsMinVersion(const std::string& minVersion, std::string_view reporter) {
  if (minVersion.empty()) return true;
  const std::string& own = engine::Device::Instance().version;
  const std::optional<Version> version = Version::Parse(own), needed = Version::Parse(minVersion);
  if (!version)
    LogIt::Error(reporter,
                 (own.empty() ? "Unexpected appVersionString " : "Unable to parse appVersionString ") + own);
  if (!needed) LogIt::Error(reporter, "Unable to parse minimapMinVersionString. Received " + minVersion);
  // An own version that can't be read counts as 0.0.0, so it fails a higher minimum.
  return needed && version.value_or(Version{0, 0, 0}) >= *needed;
}

}  // namespace game
