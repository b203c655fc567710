/*
 * Gives the signed-in player's id and picture from the cached back-end data. The picture lives as
 * three statistics, one each for portrait, frame and background; until they are there, the one
 * kept on the device stands in. Changes here touch the cache only.
 */
#include "account/backend/PfConstants.h"
#include "account/players/OwnProfile.h"
#include "account/players/PfUserDataClass.h"

namespace game {

using namespace PfConstants;

std::string PlayerAccount::PlayerId() {
  return *PlayerProfile ? (*PlayerProfile)->playerId : "";
}

void PlayerAccount::SetPlayerAvatar(int selectedProfileIndex, int selectedFrameIndex,
                                    int selectedBackgroundIndex) {
  // The order differs from that of the parameters: for (3, 5, 7) the portrait gets 3, the frame 5
  // and the background 7.
  const std::pair<const char*, int> picks[] = {{PlayerBaseShield, selectedBackgroundIndex},
                                               {PlayerBaseAvatar, selectedProfileIndex},
                                               {PlayerFrameShield, selectedFrameIndex}};
  for (const auto& [name, pick] : picks) {
    // A missing entry is created here, which is why its name is set too. From then on the getter
    // below reads the statistics, not OwnProfile.
    online::Statistic& statistic = (*PlayerStatistics::Statistics)[name];
    statistic.name = name;
    statistic.value = pick;
  }
}

AvatarIndexes PlayerAccount::GetPlayerAvatarIndexes() {
  // Before the server has answered.
  if (!PlayerStatistics::Statistics->contains(PlayerBaseAvatar))
    return OwnProfile::Last().picture.value_or(AvatarIndexes());
  return {PlayerStatistics::GetStatistic(PlayerBaseAvatar), PlayerStatistics::GetStatistic(PlayerFrameShield),
          PlayerStatistics::GetStatistic(PlayerBaseShield)};
}

std::vector<std::pair<std::string, std::string>> PlayerAccount::GetPlayerMetadataDictionary() {
  const AvatarIndexes avatar = GetPlayerAvatarIndexes();
  return {{PlayerBaseAvatar, std::to_string(avatar.profile)},
          {PlayerFrameShield, std::to_string(avatar.frame)},
          {PlayerBaseShield, std::to_string(avatar.background)},
          {MetadataPlayFabPlayerId, PlayerId()},
          {MetadataPlayerName, *PlayerName}};
}

}  // namespace game
