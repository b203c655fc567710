#pragma once

#include <cstdint>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// A JSON value whose objects keep their members in order. Reading a member or element that is missing, or a
// value of another kind, answers null or the given default, so that stored data can be read without tests.
class Json {
 public:
  enum class Kind { Null, Bool, Int, Double, Text, Array, Object };
  using Array = std::vector<Json>;
  using Member = std::pair<std::string, Json>;
  using Object = std::vector<Member>;

  Json() = default;
  Json(std::nullptr_t) {}
  Json(bool value) : kind_(Kind::Bool), int_(value) {}
  Json(int value) : kind_(Kind::Int), int_(value) {}
  Json(long value) : kind_(Kind::Int), int_(value) {}
  Json(long long value) : kind_(Kind::Int), int_(value) {}
  Json(unsigned value) : kind_(Kind::Int), int_(value) {}
  Json(unsigned long value);  // A decimal from 2^63 on.
  Json(float value) : kind_(Kind::Double), double_(value), single_(true) {}
  Json(double value) : kind_(Kind::Double), double_(value) {}
  Json(std::string value) : kind_(Kind::Text), text_(std::move(value)) {}
  Json(std::string_view value) : kind_(Kind::Text), text_(value) {}
  Json(const char* value) : kind_(Kind::Text), text_(value) {}

  static Json MakeArray(Array elements = {});
  static Json MakeObject(Object members = {});

  // Throws JsonError, which names line and column. Comments and a trailing comma are allowed on request.
  static Json Parse(std::string_view text, bool allowComments = false);
  // Compact without an indent; otherwise one member a line.
  std::string Write(int indent = -1) const;
  // Compact, every letter beyond ASCII as "\u00e9".
  std::string WriteAscii() const;

  Kind GetKind() const { return kind_; }
  bool IsNull() const { return kind_ == Kind::Null; }
  bool IsBool() const { return kind_ == Kind::Bool; }
  bool IsNumber() const { return kind_ == Kind::Int || kind_ == Kind::Double; }
  bool IsInt() const { return kind_ == Kind::Int; }
  bool IsText() const { return kind_ == Kind::Text; }
  bool IsArray() const { return kind_ == Kind::Array; }
  bool IsObject() const { return kind_ == Kind::Object; }

  bool AsBool(bool otherwise = false) const { return IsBool() ? int_ != 0 : otherwise; }
  std::int64_t AsInt(std::int64_t otherwise = 0) const;
  double AsDouble(double otherwise = 0) const;
  const std::string& AsText() const { return text_; }
  std::string AsText(std::string_view otherwise) const { return IsText() ? text_ : std::string(otherwise); }

  std::size_t Size() const { return IsArray() ? elements_.size() : members_.size(); }
  const Array& Elements() const { return elements_; }
  Array& Elements() { return elements_; }
  const Object& Members() const { return members_; }
  Object& Members() { return members_; }

  const Json* Find(std::string_view name) const;
  Json* Find(std::string_view name);
  bool Has(std::string_view name) const { return Find(name) != nullptr; }
  const Json& operator[](std::string_view name) const;
  const Json& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
  const Json& At(std::size_t index) const;

  // Makes an object of a null; replaces a member that is there.
  Json& Set(std::string_view name, Json value);
  void Remove(std::string_view name);
  // Makes an array of a null.
  Json& Add(Json value);

  friend bool operator==(const Json& a, const Json& b);

 private:
  Kind kind_ = Kind::Null;
  std::int64_t int_ = 0;
  double double_ = 0;
  bool single_ = false;  // Came from a float: written with as few digits as a float needs.
  std::string text_;
  Array elements_;
  Object members_;
};

class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace engine
