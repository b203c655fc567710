// How date and time are written and read.

#include <algorithm>
#include <array>
#include <cctype>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"

namespace engine {
namespace {

constexpr std::array<std::string_view, 12> kMonths{"January",   "February", "March",    "April",
                                                   "May",       "June",     "July",     "August",
                                                   "September", "October",  "November", "December"};
constexpr std::array<std::string_view, 7> kWeekdays{"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                    "Thursday", "Friday", "Saturday"};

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

std::string DateTimeOffset::Format(std::string_view pattern) const {
  return Write(reading_, pattern, OffsetText(offset_));
}

std::optional<DateTimeOffset> DateTimeOffset::Parse(std::string_view text) {
  auto parts = FreeReader::Read(text);
  auto reading = parts ? parts->Reading(Zone::Local) : std::nullopt;
  if (!reading) return {};
  return parts->offset ? DateTimeOffset(*reading, *parts->offset) : DateTimeOffset(*reading);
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
