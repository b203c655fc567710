/*
 * Gathers names and limits as compile-time constants, so that the code that writes an entry and
 * the code that reads it use the same spelling. Most are strings matched against something outside
 * the program, such as configuration, tables or statistics, so changing a value cuts the link to
 * what is stored under the old one. Being inline, they can be included in many source files
 * without clashing. They are character arrays: comparing two with == compares addresses, so one
 * side should be a std::string or a string view.
 */
#pragma once

// The names that the account, the teams, the friends and the leaderboards share with the back-end.
namespace game::PfConstants {

// Keys of the build's configuration.
inline constexpr char AzureKey[] = "PfAzureKey";
// The constant holds the name under which a setting is looked up, not the setting itself.
inline constexpr char AzureStorageKey[] = "PfAzureStorage";
inline constexpr char FunctionMasterKey[] = "PfFunctionsMasterKey";
inline constexpr char FunctionURLKey[] = "PfFunctionsURLKey";
// A path to an asset, unlike the key names above it; the space in it is part of the path.
inline constexpr char AzureConfigPath[] = "Assets/Data/PlayFab Scriptables/AzureConfig.asset";

// Flags of the remote configuration.
inline constexpr char EnableSavePlayerDataToAzure[] = "EnableSavePlayerDataToAzure";
inline constexpr char SimplifyPlayerData[] = "SimplifyPlayerData";
inline constexpr char SendEventsToPlayFab[] = "SendEventsToPlayFab";
// Begins with a small letter, unlike its neighbours, and must keep it wherever names are matched
// by case.
inline constexpr char SendTimesToPlayFab[] = "sendTimesToPlayFab";
inline constexpr char DisableOldSavePlayer[] = "DisableOldSavePlayer";
// The value ends in 310, which the constant's name doesn't show, so a search for the flag has to
// use the value.
inline constexpr char ReadPlayerDataFromAzure[] = "ReadPlayerDataFromAzure310";
inline constexpr char EnableNewLeaderboards[] = "EnableNewLeaderboards";
inline constexpr char EnableFriendSystem[] = "EnableFriendSystem";

// Values of the remote configuration.
inline constexpr char SocialUnlockLevel[] = "SocialUnlockLevel";
inline constexpr char TeamBattleUnlockLevel[] = "TeamBattleUnlockLevel";
inline constexpr char LivesExpirationTimeKey[] = "LivesExpirationTime";
inline constexpr char CheckStatisticsInterval[] = "CheckStatisticsInterval";
inline constexpr char WeeklyRewardCoinRangeKey[] = "WeeklyRewardCoinRange";
inline constexpr char ChallengeConfigKey[] = "ChallengeConfig";

// A preference.
inline constexpr char ShowEditProfilePopupOnStart[] = "ShowEditProfilePopupOnStart";

// Cache files.
inline constexpr char ClanRequestFile[] = "ClanRequests";
// A bare name, with neither folder nor extension.
inline constexpr char FriendRequestFile[] = "FriendRequests";

// Tables.
inline constexpr char PlayerDataTable[] = "PlayerData";
inline constexpr char ClansTableID[] = "ClansReferenceTable";
inline constexpr char ClanCustomDataTable[] = "ClanDataTable";
inline constexpr char LiveRequestsDataTable[] = "LiveRequestsDataTable";
inline constexpr char ClanMembersDataTable[] = "ClanMembersDataTable";

// Types of entity.
inline constexpr char EntityPlayerType[] = "title_player_account";
// In PlayFab's entity model a team is a group and a player within one title is a
// title_player_account; both strings are the service's own.
inline constexpr char ClanEntityType[] = "group";

// Limits.
inline constexpr int MaxClanFetchCount = 50;
// A count of members, while the limit above is on how many teams are fetched; the two are
// independent.
inline constexpr int MaxClanMembersAllowed = 20;

// A text.
inline constexpr char ExceedMembersErrorMessage[] = "ShowMembersExceed";

// Tags of a friend.
inline constexpr char FriendRequestTag[] = "Request";
inline constexpr char FriendAcceptTag[] = "Accept";

// Statistics of a player.
inline constexpr char PlayerRoleMemberKey[] = "ClanRole";
inline constexpr char PlayerGroupScoreKey[] = "MemberGroupScore";
inline constexpr char PlayerLevelKey[] = "PlayerLevel";
// The same statistic with Debug_ in front, which keeps its values apart from those under
// PlayerLevel. The two weekly indexes below have such twins as well.
inline constexpr char DebugPlayerLevelKey[] = "Debug_PlayerLevel";
inline constexpr char PlayerIsOnGroupKey[] = "IsOnGroup";
inline constexpr char PlayerBaseShield[] = "PlayerBaseShield";
inline constexpr char PlayerFrameShield[] = "PlayerFrameShield";
inline constexpr char PlayerBaseAvatar[] = "PlayerBaseAvatar";
inline constexpr char HeartsToAdd[] = "HeartsToAdd";
inline constexpr char WeeklyLevelIndexKey[] = "WeeklyLevelIndex";
inline constexpr char DebugWeeklyLevelIndexKey[] = "Debug_WeeklyLevelIndex";
inline constexpr char WeeklyVersionsIndexKey[] = "WeeklyVersionsIndex";
inline constexpr char DebugWeeklyVersionsIndexKey[] = "Debug_WeeklyVersionsIndex";

// Statistics and metadata of a team.
inline constexpr char GroupLevelScoreKey[] = "GroupLevel";
inline constexpr char GroupIndexKey[] = "GroupIndex";
inline constexpr char ClanBackgroundIndex[] = "ClanBackgroundIndex";
inline constexpr char ClanFrameIndex[] = "ClanFrameIndex";
// The value says Profile where the constant says Icon; data already stored goes by the value.
inline constexpr char ClanIconIndex[] = "ClanProfileIndex";
inline constexpr char MetadataPlayFabPlayerId[] = "PlayerId";
inline constexpr char MetadataPlayerName[] = "PlayerName";

// Leaderboards.
inline constexpr char GroupLevelScoreLeaderboard[] = "GroupLevelScores";
// Has no range in its name, whereas the other weekly boards are split in three.
inline constexpr char DebugWeeklyLeaderboardKey[] = "Debug_WeeklyLeaderboard";
// The ranges in these three names meet without gap or overlap: 500 belongs to the first, 501 and
// 2000 to the second, and 2001 to the third. Code that picks a board has to use the same bounds.
inline constexpr char WeeklyLeaderboardLowKey[] = "WeeklyLeaderboard_0_to_500";
inline constexpr char WeeklyLeaderboardMidKey[] = "WeeklyLeaderboard_501_to_2000";
inline constexpr char WeeklyLeaderboardHighKey[] = "WeeklyLeaderboard_2001_to_Max";

}  // namespace game::PfConstants
