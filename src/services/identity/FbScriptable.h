#pragma once

#include "engine/resources/Asset.h"
#include "services/identity/TypeRegistry.h"

namespace game {

// The authored settings of a module.
class FbScriptable : public engine::DataAsset {
 public:
  // Loaded by the first call that finds it and kept for the run; null while there is none.
  template <class T>
  static T* Get() {
    if (T* found = TypeRegistry<FbScriptable>::Find<T>()) return found;
    std::shared_ptr<T> loaded = engine::Load<T>(T().ResourcePath());
    return loaded ? &TypeRegistry<FbScriptable>::Add(std::move(loaded)) : nullptr;
  }

  virtual std::string ResourcePath() const = 0;
};

}  // namespace game
