#include "engine/data/DateTime.h"

#include <unicode/timezone.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <chrono>
#include <cmath>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "engine/base/Fields.h"

namespace engine {
namespace {

constexpr std::int64_t kUnixStart = 62'135'596'800 * TimeSpan::kSecond;
constexpr std::int64_t kEnd = 3'155'378'976'000'000'000 - 1;

constexpr std::array<std::string_view, 12> kMonths{"January",   "February", "March",    "April",
                                                   "May",       "June",     "July",     "August",
                                                   "September", "October",  "November", "December"};
constexpr std::array<std::string_view, 7> kWeekdays{"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                    "Thursday", "Friday", "Saturday"};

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

struct Parts {
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int fraction = 0;
  std::optional<bool> afternoon;
  std::optional<TimeSpan> offset;

  std::optional<DateTime> Reading(Zone zone) const {
    int hour24 = hour;
    if (afternoon) {
      if (hour < 1 || hour > 12) return {};
      hour24 = hour % 12 + (*afternoon ? 12 : 0);
    }
    auto time = DateTime::Of(year, month, day, hour24, minute, second, zone);
    return time ? std::optional(*time + TimeSpan(fraction)) : std::nullopt;
  }

  std::optional<DateTime> Moment(Zone zone) const {
    auto time = Reading(offset ? Zone::Utc : zone);
    if (!time || !offset || *offset == TimeSpan()) return time;
    return (*time - *offset).ToLocal();
  }
};

// Reads the pieces that all forms of date and time are made of.
class Scanner {
 public:
  explicit Scanner(std::string_view text) : text_(text) {}

  bool AtEnd() const { return at_ == text_.size(); }
  int Peek() const { return AtEnd() ? 0 : static_cast<unsigned char>(text_[at_]); }
  bool Take(char c) {
    bool there = !AtEnd() && text_[at_] == c;
    at_ += there;
    return there;
  }
  std::string_view TakeWhile(int (*kind)(int), std::size_t most = std::string_view::npos) {
    std::size_t start = at_;
    while (!AtEnd() && at_ - start < most && kind(static_cast<unsigned char>(text_[at_]))) ++at_;
    return text_.substr(start, at_ - start);
  }
  bool TakeNumber(int& value, std::size_t least, std::size_t most) {
    std::string_view digits = TakeWhile(std::isdigit, most);
    value = 0;
    for (char digit : digits) value = value * 10 + (digit - '0');
    return digits.size() >= least;
  }
  // Ticks of 100 ns from the digits behind the point.
  int TakeFraction() {
    const std::string_view digits = TakeWhile(std::isdigit);
    int ticks = 0;
    for (std::size_t i = 0; i < 7; ++i) ticks = ticks * 10 + (i < digits.size() ? digits[i] - '0' : 0);
    return ticks;
  }
  bool TakeOffset(Parts& parts) {
    int sign = Take('-') ? -1 : 1, hours = 0, minutes = 0;
    if (sign > 0 && !Take('+')) return false;
    if (!TakeNumber(hours, 1, 2)) return false;
    Take(':');
    if (std::isdigit(Peek()) && !TakeNumber(minutes, 2, 2)) return false;
    parts.offset = TimeSpan(sign * (hours * TimeSpan::kHour + minutes * TimeSpan::kMinute));
    return hours <= 14 && minutes < 60;
  }

 private:
  std::string_view text_;
  std::size_t at_ = 0;
};

// The place of the name that a word, at least three letters of it, stands for; -1 for another word.
template <std::size_t N>
int FindName(const std::array<std::string_view, N>& names, std::string_view word) {
  auto same = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
  for (std::size_t i = 0; i < N && word.size() >= 3; ++i)
    if (word.size() <= names[i].size() && std::equal(word.begin(), word.end(), names[i].begin(), same))
      return static_cast<int>(i);
  return -1;
}

bool TakeWord(std::string_view word, Parts& parts) {
  auto is = [&](std::string_view other) {
    return word.size() == other.size() && FindName(std::array{other}, word) == 0;
  };
  if (word == "T") return true;
  if (word == "Z" || is("GMT") || is("UTC")) {
    parts.offset = TimeSpan();
  } else if (word == "AM" || word == "PM" || word == "am" || word == "pm") {
    parts.afternoon = std::tolower(word[0]) == 'p';
  } else {
    return FindName(kWeekdays, word) >= 0;
  }
  return true;
}

int FullYear(int year, std::size_t digits) {
  return digits > 2 ? year : year + (year < 50 ? 2000 : 1900);
}

// Any usual order: the year first, a month by its name, or month, day, year.
class FreeReader {
 public:
  static std::optional<Parts> Read(std::string_view text) {
    FreeReader reader(text);
    while (!reader.scan_.AtEnd())
      if (!reader.ReadPiece()) return {};
    return reader.Arrange() ? std::optional(reader.parts_) : std::nullopt;
  }

 private:
  struct Number {
    int value;
    std::size_t digits;
  };

  explicit FreeReader(std::string_view text) : scan_(text) {}

  bool ReadPiece() {
    int next = scan_.Peek();
    if (std::isdigit(next)) return ReadNumber();
    if (std::isalpha(next)) {
      std::string_view word = scan_.TakeWhile(std::isalpha);
      int month = FindName(kMonths, word);
      if (month >= 0) month_ = month + 1;
      return month >= 0 || TakeWord(word, parts_);
    }
    if (hasTime_ && (next == '+' || next == '-')) return scan_.TakeOffset(parts_);
    return scan_.Take(' ') || scan_.Take(',') ||
           (count_ > 0 && (scan_.Take('/') || scan_.Take('-') || scan_.Take('.')));
  }

  bool ReadNumber() {
    std::string_view digits = scan_.TakeWhile(std::isdigit, 5);
    int value = 0;
    Scanner(digits).TakeNumber(value, 1, 5);
    if (!hasTime_ && scan_.Take(':')) return ReadTime(value);
    if (count_ == numbers_.size()) return false;
    numbers_[count_++] = {value, digits.size()};
    return true;
  }

  bool ReadTime(int hour) {
    hasTime_ = true;
    parts_.hour = hour;
    if (!scan_.TakeNumber(parts_.minute, 1, 2)) return false;
    if (!scan_.Take(':')) return true;
    if (!scan_.TakeNumber(parts_.second, 1, 2)) return false;
    if (scan_.Take('.')) parts_.fraction = scan_.TakeFraction();
    return true;
  }

  bool Arrange() {
    Number year, month{month_, 0}, day;
    auto [a, b, c] = numbers_;
    bool yearFirst = a.digits > 2;
    if (month_ > 0 && count_ == 2) {
      year = yearFirst ? a : b;
      day = yearFirst ? b : a;
    } else if (month_ == 0 && count_ == 3) {
      year = yearFirst ? a : c;
      month = yearFirst ? b : a;
      day = yearFirst ? c : b;
    } else {
      return false;
    }
    parts_.year = FullYear(year.value, year.digits);
    parts_.month = month.value;
    parts_.day = day.value;
    return true;
  }

  Scanner scan_;
  Parts parts_;
  std::array<Number, 3> numbers_{};
  std::size_t count_ = 0;
  int month_ = 0;
  bool hasTime_ = false;
};

// One piece of a pattern: a letter with how often it stands there, or plain text.
struct Piece {
  char letter = 0;
  std::size_t count = 0;
  std::string_view text;
};

std::vector<Piece> Split(std::string_view pattern) {
  std::vector<Piece> pieces;
  while (!pattern.empty()) {
    char c = pattern[0];
    std::size_t size = 1;
    if (std::string_view("yMdHhmstfFK").find(c) != std::string_view::npos) {
      size = std::min(pattern.find_first_not_of(c), pattern.size());
      pieces.push_back({c, size, {}});
    } else if (c == '\'' || c == '"') {
      std::size_t end = std::min(pattern.find(c, 1), pattern.size());
      pieces.push_back({0, 0, pattern.substr(1, end - 1)});
      size = std::min(end + 1, pattern.size());
    } else {
      pieces.push_back({0, 0, pattern.substr(0, 1)});
    }
    pattern.remove_prefix(size);
  }
  return pieces;
}

std::string Padded(std::int64_t number, std::size_t digits) {
  std::string text = std::to_string(number);
  return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
}

std::string OffsetText(TimeSpan offset) {
  const std::string sign = offset < TimeSpan() ? "-" : "+";
  if (offset < TimeSpan()) offset = -offset;
  return sign + Padded(offset.Hours(), 2) + ":" + Padded(offset.Minutes(), 2);
}

template <std::size_t N>
std::string NameText(const std::array<std::string_view, N>& names, int index, std::size_t length) {
  return std::string(names[static_cast<std::size_t>(index)].substr(0, length == 3 ? 3 : std::string::npos));
}

// zoneMark is what K stands for.
std::string Write(DateTime time, std::string_view pattern, const std::string& zoneMark) {
  std::string out;
  for (const Piece& piece : Split(pattern)) {
    std::size_t n = piece.count, two = std::min<std::size_t>(n, 2);
    int hour = time.Hour();
    switch (piece.letter) {
      case 'y':
        out += n > 2 ? Padded(time.Year(), n) : Padded(time.Year() % 100, n);
        break;
      case 'M':
        out += n > 2 ? NameText(kMonths, time.Month() - 1, n) : Padded(time.Month(), n);
        break;
      case 'd':
        out += n > 2 ? NameText(kWeekdays, time.Weekday(), n) : Padded(time.Day(), n);
        break;
      case 'H':
        out += Padded(hour, two);
        break;
      case 'h':
        out += Padded((hour + 11) % 12 + 1, two);
        break;
      case 'm':
        out += Padded(time.Minute(), two);
        break;
      case 's':
        out += Padded(time.Second(), two);
        break;
      case 't':
        out += std::string(hour < 12 ? "AM" : "PM", two);
        break;
      case 'K':
        out += zoneMark;
        break;
      case 'f':
      case 'F': {
        std::string digits = Padded(time.Ticks() % TimeSpan::kSecond, 7).substr(0, n);
        if (piece.letter == 'F') digits.erase(digits.find_last_not_of('0') + 1);
        if (digits.empty() && out.ends_with('.')) out.pop_back();
        out += digits;
        break;
      }
      default:
        out += piece.text;
    }
  }
  return out;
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

std::string DateTime::Format(std::string_view pattern) const {
  const bool isLocal = zone_ == Zone::Local;
  return Write(*this, pattern,
               isLocal              ? OffsetText(DateTimeOffset(*this).Offset())
               : zone_ == Zone::Utc ? "Z"
                                    : "");
}

std::optional<DateTime> DateTime::Parse(std::string_view text, Zone zone) {
  auto parts = FreeReader::Read(text);
  return parts ? parts->Moment(zone) : std::nullopt;
}

DateTime operator+(DateTime time, TimeSpan span) {
  return {time.ticks_ + std::clamp(span.Ticks(), -kEnd, kEnd), time.zone_};
}

DateTimeOffset::DateTimeOffset(DateTime time) : reading_(time.As(Zone::None)) {
  if (time) offset_ = time.As(Zone::Utc) - time;
}

DateTimeOffset::DateTimeOffset(DateTime reading, TimeSpan offset)
    : reading_(reading.As(Zone::None)), offset_(offset) {}

std::string DateTimeOffset::Format(std::string_view pattern) const {
  return Write(reading_, pattern, OffsetText(offset_));
}

std::optional<DateTimeOffset> DateTimeOffset::Parse(std::string_view text) {
  auto parts = FreeReader::Read(text);
  auto reading = parts ? parts->Reading(Zone::Local) : std::nullopt;
  if (!reading) return {};
  return parts->offset ? DateTimeOffset(*reading, *parts->offset) : DateTimeOffset(*reading);
}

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

void FieldType<DateTime>::Read(DateTime& value, const Json& from, FieldReader& reader) {
  auto time = DateTime::Parse(from.AsText(), Zone::None);
  if (!time) return reader.Problem("is no date and time");
  value = *time;
}
Json FieldType<DateTime>::Write(DateTime value) {
  return value.Format(kIsoPattern);
}

void FieldType<DateTimeOffset>::Read(DateTimeOffset& value, const Json& from, FieldReader& reader) {
  auto time = DateTimeOffset::Parse(from.AsText());
  if (!time) return reader.Problem("is no date and time");
  value = *time;
}
Json FieldType<DateTimeOffset>::Write(DateTimeOffset value) {
  return value.Format(kIsoPattern);
}

}  // namespace engine
