#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "account/players/AvatarIndexes.h"
#include "engine/base/PerRun.h"
#include "online/backend/BackendRecords.h"

namespace game {

// Who the signed-in player is for others: id, name and picture.
class PlayerAccount {
 public:
  static inline engine::PerRun<std::optional<online::AccountInfo>> AccountInfo;
  static inline engine::PerRun<std::optional<online::PlayerProfile>> PlayerProfile;
  static inline engine::PerRun<std::string> PlayerName;

  // Empty before the sign-in.
  static std::string PlayerId();

  // In the cache alone: SaveUserStatistics doesn't send it, for another device may have changed it by then.
  static void SetPlayerAvatar(int selectedProfileIndex, int selectedFrameIndex, int selectedBackgroundIndex);
  static AvatarIndexes GetPlayerAvatarIndexes();
  // Portrait, id and name, as they go with a score.
  static std::vector<std::pair<std::string, std::string>> GetPlayerMetadataDictionary();
};

}  // namespace game
