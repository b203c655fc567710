#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class FieldReader;
class Json;
template <class T>
struct FieldType;

// A length of time in ticks of 100 ns.
class TimeSpan {
 public:
  static constexpr std::int64_t kSecond = 10'000'000;
  static constexpr std::int64_t kMinute = 60 * kSecond;
  static constexpr std::int64_t kHour = 60 * kMinute;
  static constexpr std::int64_t kDay = 24 * kHour;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(std::int64_t ticks) : ticks_(ticks) {}
  static TimeSpan FromSeconds(double seconds);
  static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
  static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

  constexpr std::int64_t Ticks() const { return ticks_; }
  // The parts it is written with: 26 hours are 1 day and 2 hours.
  constexpr int Days() const { return static_cast<int>(ticks_ / kDay); }
  constexpr int Hours() const { return static_cast<int>(ticks_ / kHour % 24); }
  constexpr int Minutes() const { return static_cast<int>(ticks_ / kMinute % 60); }
  constexpr int Seconds() const { return static_cast<int>(ticks_ / kSecond % 60); }
  // The whole of it in one unit.
  constexpr double TotalDays() const { return static_cast<double>(ticks_) / kDay; }
  constexpr double TotalHours() const { return static_cast<double>(ticks_) / kHour; }
  constexpr double TotalMinutes() const { return static_cast<double>(ticks_) / kMinute; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / kSecond; }

  friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks_ + b.ticks_); }
  friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks_ - b.ticks_); }
  friend constexpr TimeSpan operator-(TimeSpan a) { return TimeSpan(-a.ticks_); }
  friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

 private:
  std::int64_t ticks_ = 0;
};

// Whose clock a reading is from. None counts as the device's own.
enum class Zone { None, Utc, Local };

// A reading of date and time on one clock, from the year 1 to 9999; results beyond that stop at the ends. The
// first moment of all stands for "never": it tests false and stays itself in every zone. Comparing two
// readings compares the moments they mean.
class DateTime {
 public:
  DateTime() = default;
  // Ticks of 100 ns since the start of the year 1.
  DateTime(std::int64_t ticks, Zone zone);
  // Nothing for a date or time that does not exist.
  static std::optional<DateTime> Of(int year, int month, int day, int hour, int minute, int second,
                                    Zone zone);
  static DateTime FromUnixSeconds(std::int64_t seconds);
  static DateTime FromUnixMilliseconds(std::int64_t milliseconds);

  static DateTime UtcNow();
  static DateTime Now();

  explicit operator bool() const { return ticks_ != 0; }
  std::int64_t Ticks() const { return ticks_; }
  Zone GetZone() const { return zone_; }
  int Year() const { return GetDate().year; }
  int Month() const { return GetDate().month; }
  int Day() const { return GetDate().day; }
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  int Weekday() const;  // Sunday is 0.
  TimeSpan TimeOfDay() const { return TimeSpan(ticks_ % TimeSpan::kDay); }
  DateTime Midnight() const { return {ticks_ - ticks_ % TimeSpan::kDay, zone_}; }

  DateTime ToUtc() const;
  DateTime ToLocal() const;
  // The same reading, taken to be from another clock.
  DateTime As(Zone zone) const { return {ticks_, zone}; }
  std::int64_t UnixSeconds() const;
  std::int64_t UnixMilliseconds() const;

  // Patterns such as "MM/dd/yyyy HH:mm:ss", always with English names. Letters: y M d H h m s t, f and F for
  // fractions (F without trailing zeros), K for the zone; other text as it is, or in quotes.
  std::string Format(std::string_view pattern) const;
  // Any usual form: "2026-12-18T09:00:00.5Z", "12/18/2026 9:00 PM", "Fri, 18 Dec 2026 09:00:00 GMT". A text
  // without a zone is a reading on the clock that the caller names.
  static std::optional<DateTime> Parse(std::string_view text, Zone zone);

  friend std::strong_ordering operator<=>(DateTime a, DateTime b) {
    return a.ToUtc().ticks_ <=> b.ToUtc().ticks_;
  }
  friend bool operator==(DateTime a, DateTime b) { return (a <=> b) == 0; }
  friend DateTime operator+(DateTime time, TimeSpan span);
  friend DateTime operator-(DateTime time, TimeSpan span) { return time + -span; }
  friend TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.ToUtc().ticks_ - b.ToUtc().ticks_); }

 private:
  struct Date {
    int year, month, day;
  };
  Date GetDate() const;

  std::int64_t ticks_ = 0;
  Zone zone_ = Zone::None;
};

// A moment that remembers how far the clock it was read from was ahead of UTC.
class DateTimeOffset {
 public:
  DateTimeOffset() = default;
  DateTimeOffset(DateTime time);
  DateTimeOffset(DateTime reading, TimeSpan offset);

  explicit operator bool() const { return static_cast<bool>(reading_); }
  DateTime Reading() const { return reading_; }
  TimeSpan Offset() const { return offset_; }
  DateTime ToUtc() const { return reading_ ? (reading_ - offset_).As(Zone::Utc) : reading_.As(Zone::Utc); }
  DateTime ToLocal() const { return ToUtc().ToLocal(); }

  std::string Format(std::string_view pattern) const;
  // A text without a zone is a reading of the device's clock.
  static std::optional<DateTimeOffset> Parse(std::string_view text);

  friend auto operator<=>(DateTimeOffset a, DateTimeOffset b) { return a.ToUtc() <=> b.ToUtc(); }
  friend bool operator==(DateTimeOffset a, DateTimeOffset b) { return a.ToUtc() == b.ToUtc(); }
  friend DateTimeOffset operator+(DateTimeOffset time, TimeSpan span) {
    return {time.reading_ + span, time.offset_};
  }
  friend DateTimeOffset operator-(DateTimeOffset time, TimeSpan span) { return time + -span; }
  friend TimeSpan operator-(DateTimeOffset a, DateTimeOffset b) { return a.ToUtc() - b.ToUtc(); }

 private:
  DateTime reading_;
  TimeSpan offset_;
};

// "2026-12-18T09:00:00.5Z": the fraction only where there is one.
inline constexpr std::string_view kIsoPattern = "yyyy-MM-ddTHH:mm:ss.FFFFFFFK";
// The same with all seven digits.
inline constexpr std::string_view kRoundTripPattern = "yyyy-MM-ddTHH:mm:ss.fffffffK";

// Put other clocks in place of the device's, for a test. An empty function or name brings the device's back.
void SetUtcClock(std::function<DateTime()> clock);
void SetTimeZone(const std::string& name);

template <>
struct FieldType<DateTime> {
  static void Read(DateTime& value, const Json& from, FieldReader& reader);
  static Json Write(DateTime value);
};
template <>
struct FieldType<DateTimeOffset> {
  static void Read(DateTimeOffset& value, const Json& from, FieldReader& reader);
  static Json Write(DateTimeOffset value);
};

}  // namespace engine
