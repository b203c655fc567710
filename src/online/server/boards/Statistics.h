#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "online/backend/BackendRecords.h"
#include "online/backend/service/PlayerCall.h"
#include "online/server/boards/Board.h"

// The statistics of players and teams in their current versions, for the server's own use: nothing here asks
// for rights. One that is missing reads as 0.
namespace online::statistics {

inline constexpr char kIsOnGroup[] = "IsOnGroup";
inline constexpr char kClanRole[] = "ClanRole";
inline constexpr char kHeartsToAdd[] = "HeartsToAdd";
inline constexpr char kPlayerLevel[] = "PlayerLevel";
inline constexpr char kMemberGroupScore[] = "MemberGroupScore";
inline constexpr char kGroupLevel[] = "GroupLevel";

// After the back-end's and the boards' own.
Schema Tables();

Board BoardOf(PlayerCall& call, std::string_view name);

// Refuses what no player gets to.
void RequireHonest(std::string_view name, int value);
// Up to the most that anybody can have. Answers how many.
int AddWon(PlayerCall& call, std::string_view playerId, std::string_view name, int points);

// Sorted by name.
std::vector<Statistic> AllOf(PlayerCall& call, std::string_view playerId);
// Those that the server knows by name: what a player makes up is nobody else's business.
std::vector<Statistic> ShownOf(PlayerCall& call, std::string_view playerId);
int Get(PlayerCall& call, std::string_view playerId, std::string_view name);
void Set(PlayerCall& call, std::string_view playerId, std::string_view name, int value);
void Add(PlayerCall& call, std::string_view playerId, std::string_view name, int amount);
// So many points in all under this receipt: adds those that were neither counted for the player, nor for
// anybody before the board was last reset: who is told to have won them may turn out to be somebody else.
// With none at all the player is on the board.
void AddEarned(PlayerCall& call, std::string_view playerId, std::string_view name, int points,
               std::string_view receipt);
// By their names.
std::map<std::string, Score> AllOfTeam(PlayerCall& call, std::string_view teamId);
int GetOfTeam(PlayerCall& call, std::string_view teamId, std::string_view name);
// Never below 0. The team's entry on the statistic's board follows.
void AddToTeam(PlayerCall& call, std::string_view teamId, std::string_view name, int amount);
// Whenever a team's record is stored: the logo is the metadata of "GroupLevel". It puts a new team on the
// board.
void SetTeamLogo(PlayerCall& call, std::string_view teamId, int background, int frame, int icon);
// Its statistics and its entries on boards.
void RemoveTeam(PlayerCall& call, std::string_view teamId);

}  // namespace online::statistics
