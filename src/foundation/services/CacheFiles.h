#pragma once

#include <optional>
#include <string>

#include "engine/base/Fields.h"

namespace game {

// Small files in the cache folder, which the device may clear at any time.
class CacheFiles {
 public:
  // False where writing failed.
  template <class T>
  static bool SaveToCache(const std::string& fileName, const T& data, bool compress) {
    return Write(fileName, engine::ToJson(data), compress);
  }
  // Nothing without the file; a new T for one that can't be read.
  template <class T>
  static std::optional<T> LoadFromCache(const std::string& fileName) {
    const std::optional<engine::Json> stored = Read(fileName);
    return stored ? std::optional<T>(engine::FromJson<T>(*stored)) : std::nullopt;
  }

 private:
  static bool Write(const std::string& fileName, const engine::Json& data, bool compress);
  static std::optional<engine::Json> Read(const std::string& fileName);
};

}  // namespace game
