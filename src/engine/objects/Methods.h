#pragma once

#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

#include "engine/objects/GameObject.h"

namespace engine {

// A component names once, in `void Methods(engine::Methods& m)`, what authored data may call: buttons, and
// events in animation clips. A method takes nothing or one value of any kind that a field can have.
//
//   void ExitPopup::Methods(engine::Methods& m) {
//     ClosePopup::Methods(m);
//     m("Quit", &ExitPopup::Quit);
//   }
class Methods {
 public:
  enum class Purpose { Check, Call };

  Methods(Component& component, std::string_view name, const Json& argument, FieldReader& reader,
          Purpose purpose)
      : component_(component), name_(name), argument_(argument), reader_(reader), purpose_(purpose) {}

  template <class T, class Result, class... Args>
  void operator()(std::string_view name, Result (T::*method)(Args...)) {
    static_assert(sizeof...(Args) <= 1, "authored calls have one argument at most");
    if (found_ || name != name_) return;
    found_ = true;
    if constexpr (sizeof...(Args) == 0) {
      if (purpose_ == Purpose::Call) (Target<T>().*method)();
    } else {
      std::tuple<Held<std::decay_t<Args>>...> argument;
      using Value = std::tuple_element_t<0, decltype(argument)>;
      std::size_t problems = reader_.Problems().size();
      FieldType<Value>::Read(std::get<0>(argument), argument_, reader_);
      if (purpose_ == Purpose::Call && reader_.Problems().size() == problems)
        (Target<T>().*method)(std::get<0>(argument));
    }
  }
  bool Found() const { return found_; }

 private:
  // What an argument is read into.
  template <class T>
  using Held = std::conditional_t<std::is_same_v<T, std::string_view>, std::string, T>;

  template <class T>
  T& Target() {
    if constexpr (std::is_base_of_v<Component, T>) {
      return static_cast<T&>(component_);
    } else {
      return dynamic_cast<T&>(component_);
    }
  }

  Component& component_;
  std::string_view name_;
  const Json& argument_;
  FieldReader& reader_;
  Purpose purpose_;
  bool found_ = false;
};

// Calls the method on the first component of the object that has it. False, and nothing in the log, if none
// has.
bool CallMethod(const GameObject& object, std::string_view name, const Json& argument = {});

// An authored call, ready to be made: "ExitPopup.Quit", or {"call": "TeamPane.ShowView", "with": "Members"}
// with an argument and, where the nearest such component is not meant, "on" with the name of its object. The
// nearest is looked for on the object itself, then in its parents, then in the whole tree.
class MethodCall {
 public:
  void operator()() const;

 private:
  friend struct FieldType<MethodCall>;
  void Read(const Json& from, FieldReader& reader);

  Ref<Component> caller_;
  Ref<Component> target_;
  std::string method_;
  Json argument_;
};

template <>
struct FieldType<MethodCall> {
  static void Read(MethodCall& value, const Json& from, FieldReader& reader) { value.Read(from, reader); }
  static Json Write(const MethodCall& value) { return value.method_; }
  static void Adopt(MethodCall& value, const CloneMap& clones) {
    FieldType<Ref<Component>>::Adopt(value.caller_, clones);
    FieldType<Ref<Component>>::Adopt(value.target_, clones);
  }
};

// What a widget does beside raising its event: one authored call or a list of them.
struct MethodCalls {
  std::vector<MethodCall> calls;

  void operator()() const {
    // A call may change the list, or destroy what holds it.
    for (const MethodCall& call : std::vector<MethodCall>(calls)) call();
  }
};

template <>
struct FieldType<MethodCalls> {
  static void Read(MethodCalls& value, const Json& from, FieldReader& reader) {
    if (from.IsArray()) return FieldType<std::vector<MethodCall>>::Read(value.calls, from, reader);
    FieldType<MethodCall>::Read(value.calls.emplace_back(), from, reader);
  }
  static Json Write(const MethodCalls& value) { return ToJson(value.calls); }
  static void Adopt(MethodCalls& value, const CloneMap& clones) {
    FieldType<std::vector<MethodCall>>::Adopt(value.calls, clones);
  }
};

}  // namespace engine
