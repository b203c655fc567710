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
  Packing Pack(const VuvavedPlayerData& playerData) override;
  // Hands it to the disk without waiting for it.
  void Save(const std::string& userId, const std::optional<std::string>& packed) override;
  // An entry that can't be read is copied to the user id + ".unreadable", out of the next save's way.
  std::optional<VuvavedPlayerData> Load(const std::string& userId) override;
  bool HasSaveData(const std::string& userId) override;
  void Delete(const std::string& userId) override;
  // Of a record written as JSON. Nothing, and an error in the log, where encoding fails.
  static std::optional<std::string> GetPlayerDataString(const engine::Json& record,
                                                        const std::string& version);
};

}  // namespace game
