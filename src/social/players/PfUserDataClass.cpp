/*
 * Keeps the signed-in player's statistics, friends and team as cached maps and answers questions
 * from them. Statistics are read straight from the cache, while UpdateStatistic writes through one
 * outbox, which SendStatistics empties towards the back-end once there is a profile.
 * CacheStatistics starts that over with the back-end's values, so the profile has to be cached
 * before it is called. A team look-up runs as a chain of tasks: FindClan turns a name into an id,
 * CacheClan reads the team and its members, and Report hands the outcome to the callback.
 */
#include "social/players/PfUserDataClass.h"

#include <algorithm>

#include "online/backend/client/Backend.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/players/OwnProfile.h"
#include "social/players/SentRequests.h"
#include "social/players/StatisticsOutbox.h"
#include "social/players/WeeklyPoints.h"
#include "social/teams/PfClan.h"
#include "ui/screens/AnswerOf.h"

namespace game {

using engine::Task;
using namespace PfConstants;

namespace {

engine::PerRun<std::shared_ptr<StatisticsOutbox>> outbox;

// Made on first use without a player's id, so that something can be written before the statistics
// have come. CacheStatistics puts one with an id in its place.
StatisticsOutbox& Outbox() {
  if (!*outbox) *outbox = std::make_shared<StatisticsOutbox>(*PfUserDataClass::Statistics);
  return **outbox;
}

// Leaves both present but blank, so GetClanMetadataDictionary then gives a blank team's numbers
// and not an empty map.
void ForgetCachedClan() {
  PfUserDataClass::ClanData->emplace();
  PfUserDataClass::ClanMembers->emplace();
}

// A list that hasn't been loaded answers false, just like one without the player.
bool Holds(const std::optional<PfUserDataClass::Friends>& friends, const std::string& playerId) {
  return friends && friends->contains(playerId);
}

Task<ClanLookup> CacheClan(std::string clanID) {
  const GetClanInfoResult info = co_await PfUserDataClass::GetClanInfoAsync(clanID, true);
  // Asked before IsSuccess, or a team that is gone would count as a failed read.
  if (info.Error.ErrorCode == static_cast<int>(online::BackendErrorCode::ItemNotFound))
    co_return ClanLookup::NoSuchClan;
  if (!info.IsSuccess) co_return ClanLookup::ReadFailed;

  // Who has a team waits for no other.
  if (VuvavedSaveService::Instance()) kSentClanRequests.Replace({});

  // If this read fails, the outcome is ReadFailed although the team itself was found and the sent
  // requests are already dropped.
  const GetClanMembershipsResult members = co_await PfUserDataClass::GetClanMembersAsync(clanID);
  co_return members.IsSuccess ? ClanLookup::Found : ClanLookup::ReadFailed;
}

Task<ClanLookup> FindClan(std::string name) {
  // The avatar URL of a profile holds the name of the player's team. No answer means ReadFailed,
  // but an empty URL means that there is no team.
  if (name.empty()) {
    const std::optional<std::string> avatarUrl = co_await PfUserDataClass::GetPlayerProfileAvatarUrlAsync();
    if (!avatarUrl) co_return ClanLookup::ReadFailed;
    name = *avatarUrl;
  }
  if (name.empty()) co_return ClanLookup::NoSuchClan;

  const GetClanListResult search = co_await PfUserDataClass::SearchClanByNameAsync(name);
  if (!search.IsSuccess) co_return ClanLookup::ReadFailed;
  // The search may bring similar names, so just an exact match counts, capitals included.
  for (const auto& [clanID, clanName] : search.Clans)
    if (clanName == name) co_return co_await CacheClan(clanID);
  co_return ClanLookup::NoSuchClan;
}

Task<> Report(Task<ClanLookup> lookup, std::function<void(ClanLookup)> callback) {
  const ClanLookup outcome = co_await lookup;
  if (callback) callback(outcome);
}

}  // namespace

std::string PfUserDataClass::PlayerId() {
  return *PlayerProfile ? (*PlayerProfile)->playerId : "";
}

// The id of the old outbox is read before it is replaced, since it alone tells whether the player
// has changed. An empty one, from before the first sign-in, leaves the cached team alone.
void PfUserDataClass::CacheStatistics(const std::vector<online::Statistic>& statistics) {
  const std::string playerBefore = Outbox().PlayerId();
  if (!playerBefore.empty() && playerBefore != PlayerId()) ForgetCachedClan();

  *outbox = std::make_shared<StatisticsOutbox>(*Statistics, PlayerId());
  // Emptied and refilled in place, because the outbox works on this very map.
  Statistics->clear();
  for (const online::Statistic& statistic : statistics) (*Statistics)[statistic.name] = statistic;
  // In a week without points so far, the bracket goes by the level of today.
  if (GetStatistic(WeeklyLevelIndexKey) != 0 && !Statistics->contains(GetWeeklyLeaderboardKey(false)))
    UpdateStatistic(WeeklyLevelIndexKey, 0);
  // The refill has wiped points that the back-end hasn't counted, so they are put on the board
  // again. ToSend comes first for a reason: it may move points over from another server, and it is
  // empty while the game in play belongs to someone else.
  if (!WeeklyPoints::ToSend().empty())
    Outbox().AddWeeklyPoints(GetWeeklyLeaderboardKey(false), WeeklyPoints::NotCounted());
}

// A missing statistic reads as 0; where the difference matters, ask the map with contains.
int PfUserDataClass::GetStatistic(const std::string& name) {
  auto found = Statistics->find(name);
  return found == Statistics->end() ? 0 : found->second.value;
}

void PfUserDataClass::UpdateStatistic(const std::string& name, int value) {
  Outbox().Write(name, value);
}

void PfUserDataClass::SaveUserStatistics() {
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  const int level = GetPlayerLevel();
  // The level waits for the cloud save, as the device's may be behind until then. The contains
  // test lets a level of 0 be written, too, which GetStatistic can't tell from a missing one.
  if (saves && saves->HasMetCloud() &&
      (!Statistics->contains(PlayerLevelKey) || GetStatistic(PlayerLevelKey) != level))
    UpdateStatistic(PlayerLevelKey, level);
  SendStatistics();
}

// Without a profile nothing is sent, and the changes stay in the outbox.
void PfUserDataClass::SendStatistics() {
  if (*PlayerProfile) Outbox().Send(PlayerId());
}

bool PfUserDataClass::IsSendingStatistics() {
  return Outbox().IsSending();
}

bool PfUserDataClass::HasUnsentStatistics() {
  return Outbox().HasAny();
}

// Until the cloud save has been met, the higher level wins: 3 on a new device and 120 in the
// statistics give 120. After that the save decides alone, even with a lower level.
int PfUserDataClass::GetPlayerLevel() {
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves) return GetStatistic(PlayerLevelKey);
  const int level = saves->playerData.lastLevelCompleted;
  return saves->HasMetCloud() ? level : std::max(level, GetStatistic(PlayerLevelKey));
}

// The first question in a week fixes the level, so the bracket stays while the player advances:
// asked at 480, it is still 480 when the player reaches 510. A 0 stands for not fixed yet, which
// is why CacheStatistics writes one to have it chosen anew.
int PfUserDataClass::GetPlayerWeeklyLevel() {
  if (GetStatistic(WeeklyLevelIndexKey) == 0) UpdateStatistic(WeeklyLevelIndexKey, GetPlayerLevel());
  return GetStatistic(WeeklyLevelIndexKey);
}

std::string PfUserDataClass::GetWeeklyLevelKey() {
  return WeeklyLevelIndexKey;
}

// Level 500 is still low, 501 to 2000 are mid, and 2001 is high. Asking may write a statistic, as
// GetPlayerWeeklyLevel fixes the level.
std::string PfUserDataClass::GetWeeklyLeaderboardKey(bool isDebug) {
  if (isDebug) return DebugWeeklyLeaderboardKey;
  const int level = GetPlayerWeeklyLevel();
  if (level <= 500) return WeeklyLeaderboardLowKey;
  return level <= 2000 ? WeeklyLeaderboardMidKey : WeeklyLeaderboardHighKey;
}

// From the player's own bracket downwards: at weekly level 1200 low goes in, then mid in front of
// it, and the loop ends with mid, low.
std::vector<std::string> PfUserDataClass::GetReachedLeaderboardKeys() {
  std::vector<std::string> keys;
  for (const char* key : {WeeklyLeaderboardLowKey, WeeklyLeaderboardMidKey, WeeklyLeaderboardHighKey}) {
    keys.insert(keys.begin(), key);
    if (key == GetWeeklyLeaderboardKey(false)) break;
  }
  return keys;
}

// The record comes first, as CacheStatistics restores the board from it after a refill.
void PfUserDataClass::AddWeeklyPoints(int points) {
  WeeklyPoints::Win(points);
  Outbox().AddWeeklyPoints(GetWeeklyLeaderboardKey(false), points);
}

void PfUserDataClass::EnterLeaderboard(const std::string& key) {
  Outbox().Enter(key);
}

// Changes the cache alone and leaves the outbox out of it. The name is set because the index
// operator may just have made a blank entry.
void PfUserDataClass::SetPlayerAvatar(int selectedProfileIndex, int selectedFrameIndex,
                                      int selectedBackgroundIndex) {
  const std::pair<const char*, int> picks[] = {{PlayerBaseShield, selectedBackgroundIndex},
                                               {PlayerBaseAvatar, selectedProfileIndex},
                                               {PlayerFrameShield, selectedFrameIndex}};
  for (const auto& [name, pick] : picks) {
    online::Statistic& statistic = (*Statistics)[name];
    statistic.name = name;
    statistic.value = pick;
  }
}

// The base avatar stands for all three: once it is cached, a missing frame or background reads as
// 0 and isn't taken from the last picture.
AvatarIndexes PfUserDataClass::GetPlayerAvatarIndexes() {
  // Before the server has answered.
  if (!Statistics->contains(PlayerBaseAvatar)) return OwnProfile::Last().picture.value_or(AvatarIndexes());
  return {GetStatistic(PlayerBaseAvatar), GetStatistic(PlayerFrameShield), GetStatistic(PlayerBaseShield)};
}

std::vector<std::pair<std::string, std::string>> PfUserDataClass::GetPlayerMetadataDictionary() {
  const AvatarIndexes avatar = GetPlayerAvatarIndexes();
  return {{PlayerBaseAvatar, std::to_string(avatar.profile)},
          {PlayerFrameShield, std::to_string(avatar.frame)},
          {PlayerBaseShield, std::to_string(avatar.background)},
          {MetadataPlayFabPlayerId, PlayerId()},
          {MetadataPlayerName, *PlayerName}};
}

bool PfUserDataClass::IsAcceptedFriend(const std::string& playerId) {
  return Holds(*AcceptedFriendDictionary, playerId);
}

bool PfUserDataClass::IsRequestedFriend(const std::string& playerId) {
  return Holds(*RequestedFriendDictionary, playerId);
}

bool PfUserDataClass::IsNoTagFriend(const std::string& playerId) {
  return Holds(*NoTagFriendDictionary, playerId);
}

// A list that hasn't been loaded stays so, since one with a single friend would pass for the
// whole.
void PfUserDataClass::CacheAcceptedFriend(const PfFriendInfo& info) {
  if (*RequestedFriendDictionary) (*RequestedFriendDictionary)->erase(info.ProfileID);
  if (*AcceptedFriendDictionary) (*AcceptedFriendDictionary)->insert_or_assign(info.ProfileID, info);
}

// Both tests are needed: the data is absent before a team is cached, and present with an empty id
// after ForgetCachedClan.
bool PfUserDataClass::HasClan() {
  return *ClanData && !(*ClanData)->clanId.empty();
}

ClanRole PfUserDataClass::GetPlayerRole() {
  return static_cast<ClanRole>(GetStatistic(PlayerRoleMemberKey));
}

std::map<int, int> PfUserDataClass::GetClanMetadataDictionary() {
  if (!*ClanData) return {};
  const game::ClanData& team = **ClanData;
  return {{1, team.clanBackground}, {2, team.clanFrame}, {3, team.clanIcon}};
}

// Despite its name, avatarUrl is the team's name to search for; an empty one means the team named
// in the player's own profile.
void PfUserDataClass::GetClanData(const std::string& avatarUrl, std::function<void(ClanLookup)> callback) {
  Report(FindClan(avatarUrl), std::move(callback));
}

// Empty optional for no answer, empty text for a profile without a URL; FindClan tells the two
// apart.
Task<std::optional<std::string>> PfUserDataClass::GetPlayerProfileAvatarUrlAsync() {
  const auto profile = co_await AnswerOf<std::optional<online::PlayerProfile>>(
      [](auto done) { PfModule::Get<PfProfile>().GetPlayerProfile(done); });
  co_return profile ? std::optional(profile->avatarUrl) : std::nullopt;
}

Task<GetClanListResult> PfUserDataClass::SearchClanByNameAsync(std::string name) {
  return AnswerOf<GetClanListResult>(
      [&](auto done) { PfModule::Get<PfClan>().SearchClanByName(name, done, false); });
}

Task<GetClanInfoResult> PfUserDataClass::GetClanInfoAsync(std::string clanID, bool includeMembers) {
  return AnswerOf<GetClanInfoResult>(
      [&](auto done) { PfModule::Get<PfClan>().GetClanInfo(clanID, includeMembers, done); });
}

Task<GetClanMembershipsResult> PfUserDataClass::GetClanMembersAsync(std::string clanID) {
  return AnswerOf<GetClanMembershipsResult>(
      [&](auto done) { PfModule::Get<PfClan>().GetClanMembers(clanID, done); });
}

// The URLs go as well, since they name the team. The statistics are just written here, and sending
// them is left to the caller.
void PfUserDataClass::ForgetClan() {
  UpdateStatistic(PlayerIsOnGroupKey, 0);
  UpdateStatistic(PlayerRoleMemberKey, kNoClanRole);
  ForgetCachedClan();
  PfModule::Get<PfProfile>().AvatarUrl.clear();
  if (*PlayerProfile) (*PlayerProfile)->avatarUrl.clear();
}

// The score is written before SaveUserStatistics so that it leaves together with the other two.
// The back-end's URL has to be emptied as well, or FindClan would read the old team's name from
// it.
void PfUserDataClass::ResetClanPlayerStatistics() {
  ForgetClan();
  UpdateStatistic(PlayerGroupScoreKey, 0);
  SaveUserStatistics();
  online::Backend::Instance().Call(online::calls::kUpdateAvatarUrl, {""});
}

}  // namespace game
