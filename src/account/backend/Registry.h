#pragma once

#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/base/PerRun.h"

namespace game {

// Keeps one instance of each class derived from Base, from its first use to the end of the run.
template <class Base>
class Registry {
 public:
  // In the order in which they became ready.
  static inline engine::PerRun<std::vector<std::shared_ptr<Base>>> Modules;

  // Of exactly this class: one derived from it doesn't count.
  template <class T>
  static T& Get() {
    for (const std::shared_ptr<Base>& entry : *Modules)
      if (Base* module = entry.get(); module && typeid(*module) == typeid(T)) return static_cast<T&>(*module);
    auto made = std::make_shared<T>();
    static_cast<Registry&>(*made).Init();
    Modules->push_back(made);
    return *made;
  }

 protected:
  virtual ~Registry() = default;

  // Where an instance takes the others that it works with.
  virtual void Init() {}
};

}  // namespace game
