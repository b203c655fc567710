#pragma once

#include <string>
#include <string_view>

#include "online/backend/BackendRecords.h"
#include "online/backend/service/PlayerCall.h"

// What others see of a player: name, team and statistics.
namespace online::profiles {

inline constexpr std::size_t kLongestName = 25;

AccountInfo GetAccountInfo(PlayerCall& call, const AccountInfoRequest& request);
PlayerProfile GetProfile(PlayerCall& call, const ProfileRequest& request);
DisplayName UpdateDisplayName(PlayerCall& call, const DisplayName& request);
Nothing UpdateAvatarUrl(PlayerCall& call, const AvatarUrl& request);

// For the server's own use: these ask for no rights.
bool Exists(PlayerCall& call, std::string_view playerId);
// Both refuse an unknown id.
std::string EntityIdOf(PlayerCall& call, std::string_view playerId);
std::string PlayerOfEntity(PlayerCall& call, std::string_view entityId);
// The player whom a request names, which is the caller for an empty id. Refuses an unknown one.
std::string Named(PlayerCall& call, const std::string& playerId);
void SetAvatarUrl(PlayerCall& call, std::string_view playerId, std::string_view avatarUrl);

}  // namespace online::profiles
