#pragma once

#include <optional>
#include <string>

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// How a record stands in the preferences, under the user's id.
struct SaveEntry {
  std::string version;
  std::string playerDataString;  // Encrypted.

  void Fields(engine::Fields& f);
};

// Keeps a record on the device for each user who has played there.
struct LocalSaver {
  // Hands it to the disk without waiting. Who must know that it is there calls Preferences::Save.
  static void Save(const std::string& userId, const VuvavedPlayerData& playerData);
  // Nothing for who has none, or none that can be read. That is copied to the user id + ".unreadable", out of
  // the next save's way.
  static std::optional<VuvavedPlayerData> Load(const std::string& userId);
  static bool HasSaveData(const std::string& userId);
};

}  // namespace game
