#pragma once

#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/base/PerRun.h"

namespace game {

// At most one object of each exact class below Base, for the whole run, in the order in which they came.
template <class Base>
class TypeRegistry {
 public:
  static const std::vector<std::shared_ptr<Base>>& All() { return *entries_; }

  template <class T>
  static T* Find() {
    for (const std::shared_ptr<Base>& entry : All())
      if (Base& object = *entry; typeid(object) == typeid(T)) return static_cast<T*>(&object);
    return nullptr;
  }

  template <class T>
  static T& Add(std::shared_ptr<T> entry) {
    entries_->push_back(entry);
    return *entry;
  }

 private:
  static inline engine::PerRun<std::vector<std::shared_ptr<Base>>> entries_;
};

// For a family of classes that nobody constructs: each is made by the first Get that asks for it.
template <class Base>
class MadeOnRequest {
 public:
  virtual ~MadeOnRequest() = default;

  template <class T>
  static T& Get() {
    if (T* found = TypeRegistry<Base>::template Find<T>()) return *found;
    auto made = std::make_shared<T>();
    static_cast<MadeOnRequest&>(*made).Init();
    return TypeRegistry<Base>::Add(std::move(made));
  }

 protected:
  // Before it is registered, so what it asks for here comes before it.
  virtual void Init() {}
};

}  // namespace game
