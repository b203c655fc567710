#pragma once

#include <optional>
#include <string>

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// How a record stands in the preferences.
struct SaveEntry {
  std::string version;
  std::string playerDataString;

  void Fields(engine::Fields& f);
};

// Keeps a record on the device for each user who has played there.
class LocalSaver {
 public:
  // Hands it to the disk without waiting for it. Where it can't be encoded, the old entry stays.
  static void Save(const std::string& userId, const VuvavedPlayerData& playerData);
  // An entry that can't be read is copied to the user id + ".unreadable", out of the next save's way.
  static std::optional<VuvavedPlayerData> Load(const std::string& userId);
  static bool HasSaveData(const std::string& userId);
  // Nothing, and an error in the log, where encoding fails.
  static std::optional<std::string> GetPlayerDataString(const VuvavedPlayerData& playerData);
};

}  // namespace game
