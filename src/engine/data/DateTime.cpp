#include "engine/data/DateTime.h"

#include <unicode/timezone.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <memory>
#include <mutex>
#include <stdexcept>

namespace engine {
namespace {

constexpr std::int64_t kUnixStart = 62'135'596'800 * TimeSpan::kSecond;
constexpr std::int64_t kEnd = 3'155'378'976'000'000'000 - 1;

// Background work reads the clock too.
std::mutex clockLock;
std::function<DateTime()> utcClock;

std::unique_ptr<icu::TimeZone>& DeviceZone() {
  static std::unique_ptr<icu::TimeZone> zone(icu::TimeZone::detectHostTimeZone());
  return zone;
}

// How far the device's clock is ahead of UTC at a moment, given as UTC or as that clock shows it.
TimeSpan DeviceOffset(std::int64_t ticks, bool isLocal) {
  std::int32_t zone = 0, summer = 0;
  UErrorCode error = U_ZERO_ERROR;
  DeviceZone()->getOffset(static_cast<UDate>((ticks - kUnixStart) / 10'000), isLocal, zone, summer, error);
  return TimeSpan((zone + summer) * std::int64_t{10'000});
}

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
  return TimeSpan(std::llround(std::clamp(seconds * kSecond, -9.2e18, 9.2e18)));
}

DateTime::DateTime(std::int64_t ticks, Zone zone)
    : ticks_(std::clamp<std::int64_t>(ticks, 0, kEnd)), zone_(zone) {}

std::optional<DateTime> DateTime::Of(int year, int month, int day, int hour, int minute, int second,
                                     Zone zone) {
  using namespace std::chrono;
  if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > 31) return {};
  year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                      std::chrono::day(static_cast<unsigned>(day))};
  if (!date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
    return {};
  std::int64_t days = sys_days(date).time_since_epoch().count();
  return DateTime(kUnixStart + days * TimeSpan::kDay + hour * TimeSpan::kHour + minute * TimeSpan::kMinute +
                      second * TimeSpan::kSecond,
                  zone);
}

DateTime DateTime::FromUnixSeconds(std::int64_t seconds) {
  constexpr std::int64_t kMost = kEnd / TimeSpan::kSecond;
  return DateTime(kUnixStart + std::clamp(seconds, -kMost, kMost) * TimeSpan::kSecond, Zone::Utc);
}

DateTime DateTime::FromUnixMilliseconds(std::int64_t milliseconds) {
  return FromUnixSeconds(milliseconds / 1000) + TimeSpan(milliseconds % 1000 * (TimeSpan::kSecond / 1000));
}

DateTime DateTime::UtcNow() {
  {
    std::lock_guard guard(clockLock);
    if (utcClock) return utcClock().ToUtc();
  }
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return DateTime(kUnixStart + std::chrono::nanoseconds(now).count() / 100, Zone::Utc);
}

DateTime DateTime::Now() {
  return UtcNow().ToLocal();
}

DateTime::Date DateTime::GetDate() const {
  using namespace std::chrono;
  year_month_day date(sys_days(days((ticks_ / TimeSpan::kDay - kUnixStart / TimeSpan::kDay))));
  return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
          static_cast<int>(static_cast<unsigned>(date.day()))};
}

// The first day of all was a Monday.
int DateTime::Weekday() const {
  return static_cast<int>((ticks_ / TimeSpan::kDay + 1) % 7);
}

DateTime DateTime::ToUtc() const {
  if (zone_ == Zone::Utc || ticks_ == 0) return As(Zone::Utc);
  return DateTime(ticks_ - DeviceOffset(ticks_, true).Ticks(), Zone::Utc);
}

DateTime DateTime::ToLocal() const {
  if (zone_ != Zone::Utc || ticks_ == 0) return As(Zone::Local);
  return DateTime(ticks_ + DeviceOffset(ticks_, false).Ticks(), Zone::Local);
}

std::int64_t DateTime::UnixSeconds() const {
  return ToUtc().ticks_ / TimeSpan::kSecond - kUnixStart / TimeSpan::kSecond;
}

std::int64_t DateTime::UnixMilliseconds() const {
  return ToUtc().ticks_ / 10'000 - kUnixStart / 10'000;
}

DateTime operator+(DateTime time, TimeSpan span) {
  return {time.ticks_ + std::clamp(span.Ticks(), -kEnd, kEnd), time.zone_};
}

DateTimeOffset::DateTimeOffset(DateTime time) : reading_(time.As(Zone::None)) {
  if (time) offset_ = time.As(Zone::Utc) - time;
}

DateTimeOffset::DateTimeOffset(DateTime reading, TimeSpan offset)
    : reading_(reading.As(Zone::None)), offset_(offset) {}

void SetUtcClock(std::function<DateTime()> clock) {
  std::lock_guard guard(clockLock);
  utcClock = std::move(clock);
}

void SetTimeZone(const std::string& name) {
  std::unique_ptr<icu::TimeZone> zone(name.empty() ? icu::TimeZone::detectHostTimeZone()
                                                   : icu::TimeZone::createTimeZone(name.c_str()));
  if (!name.empty() && *zone == icu::TimeZone::getUnknown())
    throw std::invalid_argument("No time zone has the name " + name);
  DeviceZone() = std::move(zone);
}

}  // namespace engine
