#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace shooter {

// One saved value of a bubble: a flag, a whole number or a text. Enumerations are saved by their number.
// Flags and numbers can be read as one another.
class SaveValue {
 public:
  SaveValue() = default;
  SaveValue(bool value) : kind_(Kind::Flag), number_(value) {}
  template <class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>)
  SaveValue(T value) : number_(static_cast<std::int64_t>(value)) {}
  SaveValue(std::string value) : kind_(Kind::Text), text_(std::move(value)) {}
  SaveValue(const char* value) : SaveValue(std::string(value)) {}

  bool IsBool() const { return kind_ == Kind::Flag; }
  bool IsInt() const { return kind_ == Kind::Number; }
  bool IsText() const { return kind_ == Kind::Text; }

  bool AsBool() const { return AsInt() != 0; }
  // A text reads as 0.
  std::int64_t AsInt() const { return number_; }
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
    return IsInt() ? std::to_string(AsInt()) : text_;
  }

  friend bool operator==(const SaveValue&, const SaveValue&) = default;

 private:
  // No std::variant: every bubble includes this, and it would take a quarter of the time to compile.
  enum class Kind { Number, Flag, Text };

  Kind kind_ = Kind::Number;
  std::int64_t number_ = 0;
  std::string text_;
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
