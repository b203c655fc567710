#pragma once

#include <optional>
#include <string>

namespace game {

// Keeps a record on the device for each user who has played there.
template <class T>
class ILocalSaver {
 public:
  virtual ~ILocalSaver() = default;

  virtual void Save(const std::string& userId, const T& playerData) = 0;
  // Nothing for who has none, or none that can be read.
  virtual std::optional<T> Load(const std::string& userId) = 0;
  virtual bool HasSaveData(const std::string& userId) = 0;
  virtual void Delete(const std::string& userId) = 0;
};

}  // namespace game
