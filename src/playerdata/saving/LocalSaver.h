#pragma once

#include <optional>
#include <string>

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Keeps a record on the device for each user who has played there.
template <class T>
class ILocalSaver {
 public:
  virtual ~ILocalSaver() = default;

  // Hands it to the disk without waiting for it. What can't be encoded leaves the old entry.
  virtual void Save(const std::string& userId, const T& playerData) = 0;
  // Nothing for who has none, or none that can be read.
  virtual std::optional<T> Load(const std::string& userId) = 0;
  virtual bool HasSaveData(const std::string& userId) = 0;
};

// How a record stands in the preferences.
struct SaveEntry {
  std::string version;
  std::string playerDataString;

  void Fields(engine::Fields& f);
};

// In the preferences, by the user's id.
class LocalSaver : public ILocalSaver<VuvavedPlayerData> {
 public:
  void Save(const std::string& userId, const VuvavedPlayerData& playerData) override;
  // An entry that can't be read is copied to the user id + ".unreadable", out of the next save's way.
  std::optional<VuvavedPlayerData> Load(const std::string& userId) override;
  bool HasSaveData(const std::string& userId) override;

 private:
  static std::string GetPlayerDataString(const VuvavedPlayerData& playerData);
};

}  // namespace game
