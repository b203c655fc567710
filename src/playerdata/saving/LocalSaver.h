#pragma once

#include <optional>
#include <string>

#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/ILocalSaver.h"

namespace game {

// How a record stands in the preferences.
struct SaveEntry {
  std::string version;
  std::string playerDataString;

  void Fields(engine::Fields& f);
};

// In the preferences.
class LocalSaver : public ILocalSaver<VuvavedPlayerData> {
 public:
  // Hands it to the disk without waiting for it. Where it can't be encoded, the old entry stays.
  void Save(const std::string& userId, const VuvavedPlayerData& playerData) override;
  // An entry that can't be read is copied to the user id + ".unreadable", out of the next save's way.
  std::optional<VuvavedPlayerData> Load(const std::string& userId) override;
  bool HasSaveData(const std::string& userId) override;
  void Delete(const std::string& userId) override;
  // Nothing, and an error in the log, where encoding fails.
  static std::optional<std::string> GetPlayerDataString(const VuvavedPlayerData& playerData);
};

}  // namespace game
