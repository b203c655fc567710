#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The names of an enumeration's values, in the order of declaration.
class EnumTable {
 public:
  template <class E>
  EnumTable(std::string_view type, std::string_view names, std::initializer_list<E> values) : type_(type) {
    for (E value : values) Add(names, static_cast<long long>(value));
  }

  std::string_view Type() const { return type_; }
  const std::vector<std::pair<std::string_view, long long>>& Entries() const { return entries_; }
  // Empty for a value without a name.
  std::string_view NameOf(long long value) const;
  const long long* ValueOf(std::string_view name) const;

 private:
  void Add(std::string_view& names, long long value);

  std::string_view type_;
  std::vector<std::pair<std::string_view, long long>> entries_;
};

template <class E>
concept NamedEnum = requires(E value) { EnumTableOf(value); };

template <NamedEnum E>
std::string EnumName(E value) {
  std::string_view name = EnumTableOf(value).NameOf(static_cast<long long>(value));
  return name.empty() ? std::to_string(static_cast<long long>(value)) : std::string(name);
}

// Answers false, and leaves the value as it was, for a name that the enumeration lacks.
template <NamedEnum E>
bool ParseEnum(std::string_view name, E& value) {
  const long long* found = EnumTableOf(value).ValueOf(name);
  if (found) value = static_cast<E>(*found);
  return found != nullptr;
}

}  // namespace engine

// ENGINE_ENUM(Fruit, Apple, Pear) beside the enumeration, in its namespace, gives its values their names.
#define ENGINE_ENUM(Type, ...)                                                                       \
  [[maybe_unused]] inline const ::engine::EnumTable& EnumTableOf(Type) {                             \
    using enum Type;                                                                                 \
    static const ::engine::EnumTable table(#Type, #__VA_ARGS__, std::initializer_list<Type>{__VA_ARGS__}); \
    return table;                                                                                    \
  }
