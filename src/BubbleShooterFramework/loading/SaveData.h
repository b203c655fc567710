#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

namespace shooter {

// One saved value of a bubble: a flag, a whole number or a text. Enumerations are saved by their number.
// Flags and numbers can be read as one another.
class SaveValue {
 public:
  SaveValue() = default;
  SaveValue(bool value) : value_(value) {}
  template <class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>)
  SaveValue(T value) : value_(static_cast<std::int64_t>(value)) {}
  SaveValue(std::string value) : value_(std::move(value)) {}
  SaveValue(const char* value) : value_(std::string(value)) {}

  bool IsBool() const { return std::holds_alternative<bool>(value_); }
  bool IsInt() const { return std::holds_alternative<std::int64_t>(value_); }
  bool IsText() const { return std::holds_alternative<std::string>(value_); }

  bool AsBool() const { return AsInt() != 0; }
  // A text reads as 0.
  std::int64_t AsInt() const {
    if (const bool* flag = std::get_if<bool>(&value_)) return *flag;
    const std::int64_t* number = std::get_if<std::int64_t>(&value_);
    return number ? *number : 0;
  }
  // As a flag, a whole number, an enumeration or a text.
  template <class T>
  T As() const {
    if constexpr (std::is_same_v<T, bool>) {
      return AsBool();
    } else if constexpr (std::is_same_v<T, std::string>) {
      return ToString();
    } else {
      return static_cast<T>(AsInt());
    }
  }
  // For the log, and the text itself where it is one.
  std::string ToString() const {
    if (IsBool()) return AsBool() ? "true" : "false";
    return IsInt() ? std::to_string(AsInt()) : std::get<std::string>(value_);
  }

  friend bool operator==(const SaveValue&, const SaveValue&) = default;

 private:
  std::variant<std::int64_t, bool, std::string> value_;
};

// What a bubble keeps in levels and board snapshots: values by name, in the order in which they were set.
class SaveData {
 public:
  using Entry = std::pair<std::string, SaveValue>;

  SaveData() = default;
  SaveData(std::initializer_list<Entry> entries) : entries_(entries) {}

  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  std::size_t size() const { return entries_.size(); }
  void reserve(std::size_t size) { entries_.reserve(size); }

  const SaveValue* Find(std::string_view key) const {
    for (const Entry& entry : entries_)
      if (entry.first == key) return &entry.second;
    return nullptr;
  }
  void Set(std::string_view key, SaveValue value) {
    if (const SaveValue* found = Find(key)) {
      const_cast<SaveValue&>(*found) = std::move(value);
    } else {
      Add(key, std::move(value));
    }
  }
  // For a key that isn't there yet.
  void Add(std::string_view key, SaveValue value) { entries_.emplace_back(key, std::move(value)); }

  friend bool operator==(const SaveData&, const SaveData&) = default;

 private:
  std::vector<Entry> entries_;
};

}  // namespace shooter
