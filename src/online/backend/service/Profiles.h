#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "online/backend/BackendRecords.h"
#include "online/backend/service/Call.h"

// What others see of a player: name, team and statistics.
namespace online::profiles {

AccountInfo GetAccountInfo(Call& call, const AccountInfoRequest& request);
PlayerProfile GetProfile(Call& call, const ProfileRequest& request);
DisplayName UpdateDisplayName(Call& call, const DisplayName& request);
Nothing UpdateAvatarUrl(Call& call, const AvatarUrl& request);
Nothing UpdateStatistics(Call& call, const StatisticList& request);
StatisticList GetStatistics(Call& call, const KeyList& request);

// For the server's own use: these ask for no rights.
bool Exists(Call& call, std::string_view playerId);
// The player whom a request names, which is the caller for an empty id. Refuses an unknown one.
std::string Named(Call& call, const std::string& playerId);
std::vector<Statistic> StatisticsOf(Call& call, std::string_view playerId);
void SetStatistic(Call& call, std::string_view playerId, std::string_view name, int value);
void SetAvatarUrl(Call& call, std::string_view playerId, std::string_view avatarUrl);

}  // namespace online::profiles
