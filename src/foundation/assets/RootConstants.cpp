/*
 * Finds the project folder for an asset type by its class name, and creates folders on demand. The
 * table's keys must match what ClassName returns, so renaming a class means changing its key here
 * too.
 */
#include "foundation/assets/RootConstants.h"

#include <filesystem>

#include "foundation/logging/LogIt.h"

namespace game {

// The views point to string constants in the header, so they stay valid for the whole run.
const std::map<std::string, std::string_view> RootConstants::TypePathMap = {
    {"Template", PrefabsPath},
    {"AreaChallengeData", AreaChallengeDataPath},
    {"BrunkoChallengeData", BrunkoChallengeDataPath},
    {"ResourcePrefabs", ResourcePrefabsPath},
    {"ProfileAvatarData", ProfileAvatarDataPath},
    {"ProfileFrameData", ProfileFrameDataPath},
    {"ProfileBackgroundData", ProfileBackgroundDataPath},
    {"TeamBattleRewardData", RewardsDataPath},
    {"PlayerProfileAvatarData", PlayerProfileAvatarDataPath},
    {"PlayerProfileFrameData", PlayerProfileFrameDataPath},
    {"PlayerProfileBackgroundData", PlayerProfileBackgroundDataPath},
    {"VEZCampaignData", VEZCampaignDataPath},
};

std::string_view RootConstants::GetPath(const std::type_info& type) {
  auto entry = TypePathMap.find(ClassName(type));
  return entry == TypePathMap.end() ? std::string_view() : entry->second;
}

bool RootConstants::CheckDirectory(const std::string& path) {
  std::error_code error;
  std::filesystem::create_directories(path, error);
  // The error code is tested, not the call's result, which is also false for a folder that already
  // exists.
  if (error) LogIt::Error("RootConstants", "The folder " + path + " can't be made: " + error.message());
  return !error;
}

}  // namespace game
