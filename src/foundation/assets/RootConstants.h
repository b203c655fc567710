#pragma once

#include <map>
#include <string>
#include <string_view>

#include "foundation/logging/ClassName.h"

namespace game {

// The folders of a project in which tools create new assets of each type.
struct RootConstants {
  static constexpr std::string_view PrefabsPath = "Assets/Prefabs/";
  static constexpr std::string_view AreaChallengeDataPath = "Assets/Data/Challenges/AreaChallenge/";
  static constexpr std::string_view BrunkoChallengeDataPath = "Assets/Data/Challenges/BrunkoChallenge/";
  static constexpr std::string_view ResourcePrefabsPath = "Assets/Data/Prefabs/";
  static constexpr std::string_view ProfileAvatarDataPath = "Assets/Data/Profile/Avatar/";
  static constexpr std::string_view ProfileFrameDataPath = "Assets/Data/Profile/Frame/";
  static constexpr std::string_view ProfileBackgroundDataPath = "Assets/Data/Profile/Background/";
  static constexpr std::string_view RewardsDataPath = "Assets/Data/Rewards/";
  static constexpr std::string_view PlayerProfileAvatarDataPath = "Assets/Data/Profile/PlayerAvatar/";
  static constexpr std::string_view PlayerProfileFrameDataPath = "Assets/Data/Profile/PlayerFrame/";
  static constexpr std::string_view PlayerProfileBackgroundDataPath = "Assets/Data/Profile/PlayerBackground/";
  static constexpr std::string_view VEZCampaignDataPath = "Assets/Data/Campaigns/";

  // By the name of the class, since the classes belong to subsystems above this one.
  static const std::map<std::string, std::string_view> TypePathMap;

  // Empty for a type that has no folder.
  static std::string_view GetPath(const std::type_info& type);
  template <class T>
  static std::string GetName(const T& object) {
    return ClassName(typeid(object));
  }
  // Makes the folder where it is missing. False, and an error in the log, where that fails.
  static bool CheckDirectory(const std::string& path);
};

}  // namespace game
