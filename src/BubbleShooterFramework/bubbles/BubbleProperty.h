#pragma once

#include <string_view>
#include <vector>

#include "BubbleShooterFramework/loading/SaveData.h"

namespace shooter {

class BaseBubble;

// One value that a kind of bubble keeps in levels and board snapshots: its key, and how it is read and set.
struct BubbleProperty {
  std::string_view key;
  SaveValue (*get)(const BaseBubble& bubble);
  void (*set)(BaseBubble& bubble, const SaveValue& value);
};

// All that a kind keeps, its base's first.
using BubbleProperties = std::vector<BubbleProperty>;

inline BubbleProperties operator+(BubbleProperties base, const BubbleProperties& own) {
  base.insert(base.end(), own.begin(), own.end());
  return base;
}

namespace detail {

template <class Member>
struct MemberOf;
template <class Class, class Type>
struct MemberOf<Type Class::*> {
  using Owner = Class;
  using Value = Type;
};
template <class Class, class Type>
struct MemberOf<Type (Class::*)() const> {
  using Owner = Class;
  using Value = Type;
};
template <class Class, class Type>
struct MemberOf<void (Class::*)(Type)> {
  using Owner = Class;
  using Value = Type;
};

}  // namespace detail

// Kept in a field: Property<&CloudBubble::height>("height").
template <auto Field>
BubbleProperty Property(std::string_view key) {
  using Member = detail::MemberOf<decltype(Field)>;
  return {key,
          [](const BaseBubble& bubble) -> SaveValue {
            return static_cast<const typename Member::Owner&>(bubble).*Field;
          },
          [](BaseBubble& bubble, const SaveValue& value) {
            static_cast<typename Member::Owner&>(bubble).*Field = value.As<typename Member::Value>();
          }};
}

// Within a field: Property<&CloudBubble::rain, &Rain::amount>("rain").
template <auto Field, auto Inner>
requires std::is_member_object_pointer_v<decltype(Inner)> BubbleProperty Property(std::string_view key) {
  using Owner = typename detail::MemberOf<decltype(Field)>::Owner;
  using Value = typename detail::MemberOf<decltype(Inner)>::Value;
  return {
      key,
      [](const BaseBubble& bubble) -> SaveValue { return static_cast<const Owner&>(bubble).*Field.*Inner; },
      [](BaseBubble& bubble, const SaveValue& value) {
        static_cast<Owner&>(bubble).*Field.*Inner = value.As<Value>();
      }};
}

// Behind a getter and a setter: Property<&CloudBubble::Height, &CloudBubble::SetHeight>("height").
template <auto Getter, auto Setter>
requires std::is_member_function_pointer_v<decltype(Setter)> BubbleProperty Property(std::string_view key) {
  using Got = detail::MemberOf<decltype(Getter)>;
  using Set = detail::MemberOf<decltype(Setter)>;
  return {key,
          [](const BaseBubble& bubble) -> SaveValue {
            return (static_cast<const typename Got::Owner&>(bubble).*Getter)();
          },
          [](BaseBubble& bubble, const SaveValue& value) {
            (static_cast<typename Set::Owner&>(bubble).*Setter)(value.As<typename Set::Value>());
          }};
}

}  // namespace shooter
