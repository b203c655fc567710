#pragma once

#include <functional>
#include <optional>
#include <string>

namespace game {

// Keeps a record on the device for each user who has played there.
template <class T>
class ILocalSaver {
 public:
  virtual ~ILocalSaver() = default;

  // Saving takes two steps, of which the long one may be done on any thread: it has all that it needs of the
  // record. It answers nothing where that can't be encoded; the old entry then stays.
  using Packing = std::function<std::optional<std::string>()>;
  virtual Packing Pack(const T& playerData) = 0;
  virtual void Save(const std::string& userId, const std::optional<std::string>& packed) = 0;
  // Nothing for who has none, or none that can be read.
  virtual std::optional<T> Load(const std::string& userId) = 0;
  virtual bool HasSaveData(const std::string& userId) = 0;
  virtual void Delete(const std::string& userId) = 0;
};

}  // namespace game
