#pragma once

#include "engine/base/PerRun.h"
#include "engine/resources/Asset.h"

namespace game {

// The authored settings of a module.
class FbScriptable : public engine::DataAsset {
 public:
  // Loaded by the first call that finds it and kept for the run; null while there is none.
  template <class T>
  static T* Get() {
    static engine::PerRun<std::shared_ptr<T>> kept;
    if (!*kept) *kept = engine::Load<T>(T().ResourcePath());
    return kept->get();
  }

  virtual std::string ResourcePath() const = 0;
};

}  // namespace game
