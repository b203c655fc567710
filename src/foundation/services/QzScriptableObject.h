#pragma once

#include <memory>

#include "engine/base/PerRun.h"
#include "engine/resources/Asset.h"
#include "foundation/logging/ClassName.h"

namespace game {

// A data asset of which the game has one, authored under its class's name.
class QzScriptableObject : public engine::DataAsset {
 public:
  // Loaded by the first call and kept for the run. Any call may bring the value that the remote configuration
  // has for the asset: its members replace those that it has. Without an authored file the class's defaults
  // hold.
  template <class T>
  static std::shared_ptr<T> Get(const engine::Json& remote = {}) {
    static engine::PerRun<std::shared_ptr<T>> kept;
    std::shared_ptr<T>& asset = *kept;
    if (!asset) asset = engine::Load<T>(ClassName(typeid(T)));
    if (!asset) asset = std::make_shared<T>();
    Overwrite(*asset, remote);
    return asset;
  }

 private:
  static void Overwrite(engine::DataAsset& asset, const engine::Json& remote);
};

}  // namespace game
