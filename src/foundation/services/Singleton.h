#pragma once

#include "engine/objects/World.h"

namespace game {

// For a component of which the game has one: `class Shop : public engine::Component, public Singleton<Shop>`.
template <class T>
class Singleton {
 public:
  // Null before it is made and after it is destroyed.
  static T* Instance() { return instance_.Get(); }
  static void SetInstance(T* instance) { instance_ = instance; }

 protected:
  // For the OnCreate of a service: the first one stays for the run, a later one destroys its object.
  bool BecomeInstance() {
    T& self = static_cast<T&>(*this);
    if (instance_) {
      engine::Destroy(&self.Object());
      return false;
    }
    instance_ = &self;
    engine::KeepAcrossScenes(self.Object());
    return true;
  }

 private:
  static inline engine::Ref<T> instance_;
};

}  // namespace game
