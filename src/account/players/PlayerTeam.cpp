/*
 * Looks up the player's team in several asynchronous steps and keeps the cached team, the player's
 * statistics and the profile in line with each other. GetClanData starts the lookup without
 * waiting for its end: FindClan settles the name and searches for it, CacheClan reads the team and
 * then its members, and Report hands the outcome to the callback. The outcome keeps a team that
 * doesn't exist apart from one that couldn't be read, so that a failed call isn't taken for having
 * no team. Leaving goes the other way, through ForgetClan, which changes cached values that a
 * later save sends.
 */
#include "account/backend/PfConstants.h"
#include "account/backend/PfProfile.h"
#include "account/players/PfUserDataClass.h"
#include "account/players/SentRequests.h"
#include "account/statistics/ILeaderboard.h"
#include "account/teams/PfClan.h"
#include "online/backend/client/Backend.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/screens/AnswerOf.h"

namespace game {

using engine::Task;
using namespace PfConstants;

namespace {

// Leaves an empty team and an empty list rather than unset ones. HasClan goes by the id, so it
// says no afterwards.
void ForgetCachedClan() {
  PlayerTeam::ClanData->emplace();
  PlayerTeam::ClanMembers->emplace();
}

// The id is taken by value, because the coroutine may go on after the caller's string is gone.
Task<ClanLookup> CacheClan(std::string clanID) {
  const GetClanInfoResult info = co_await PlayerTeam::GetClanInfoAsync(clanID, true);
  // Tested before the general failure, since this error alone proves that there is no such team.
  if (info.Error.ErrorCode == static_cast<int>(online::BackendErrorCode::ItemNotFound))
    co_return ClanLookup::NoSuchClan;
  if (!info.IsSuccess) co_return ClanLookup::ReadFailed;

  // Who has a team waits for no other.
  if (VuvavedSaveService::Instance()) kSentClanRequests.Replace({});

  // The team has been read by now, so a ReadFailed from here can leave it cached without a fresh
  // list of members.
  const GetClanMembershipsResult members = co_await PlayerTeam::GetClanMembersAsync(clanID);
  co_return members.IsSuccess ? ClanLookup::Found : ClanLookup::ReadFailed;
}

Task<ClanLookup> FindClan(std::string name) {
  if (name.empty()) {
    // The profile's avatarUrl carries the name of the player's team. An unset answer means that
    // the profile couldn't be read, an empty one that it names no team.
    const std::optional<std::string> avatarUrl = co_await PlayerTeam::GetPlayerProfileAvatarUrlAsync();
    if (!avatarUrl) co_return ClanLookup::ReadFailed;
    name = *avatarUrl;
  }
  if (name.empty()) co_return ClanLookup::NoSuchClan;

  const GetClanListResult search = co_await PlayerTeam::SearchClanByNameAsync(name);
  if (!search.IsSuccess) co_return ClanLookup::ReadFailed;
  // The name has to be the same to the letter: a search for "Fox" passes over "Foxes" and "fox".
  // The first such team is taken.
  for (const auto& [clanID, clanName] : search.Clans)
    if (clanName == name) co_return co_await CacheClan(clanID);
  co_return ClanLookup::NoSuchClan;
}

// Holds the task by value, so that it lives until its outcome is there. The callback may be empty.
Task<> Report(Task<ClanLookup> lookup, std::function<void(ClanLookup)> callback) {
  const ClanLookup outcome = co_await lookup;
  if (callback) callback(outcome);
}

}  // namespace

bool PlayerTeam::HasClan() {
  return *ClanData && !(*ClanData)->clanId.empty();
}

ClanRole PlayerTeam::GetPlayerRole() {
  return static_cast<ClanRole>(PlayerStatistics::GetStatistic(PlayerRoleMemberKey));
}

std::map<int, int> PlayerTeam::GetClanMetadataDictionary() {
  if (!*ClanData) return {};
  const game::ClanData& team = **ClanData;
  return {{1, team.clanBackground}, {2, team.clanFrame}, {3, team.clanIcon}};
}

void PlayerTeam::GetClanData(const std::string& avatarUrl, std::function<void(ClanLookup)> callback) {
  Report(FindClan(avatarUrl), std::move(callback));
}

Task<std::optional<std::string>> PlayerTeam::GetPlayerProfileAvatarUrlAsync() {
  const auto profile = co_await AnswerOf<std::optional<online::PlayerProfile>>(
      [](auto done) { PfModule::Get<PfProfile>().GetPlayerProfile(done); });
  co_return profile ? std::optional(profile->avatarUrl) : std::nullopt;
}

Task<GetClanListResult> PlayerTeam::SearchClanByNameAsync(std::string name) {
  return AnswerOf<GetClanListResult>(
      [&](auto done) { PfModule::Get<PfClan>().SearchClanByName(name, done, false); });
}

Task<GetClanInfoResult> PlayerTeam::GetClanInfoAsync(std::string clanID, bool includeMembers) {
  return AnswerOf<GetClanInfoResult>(
      [&](auto done) { PfModule::Get<PfClan>().GetClanInfo(clanID, includeMembers, done); });
}

Task<GetClanMembershipsResult> PlayerTeam::GetClanMembersAsync(std::string clanID) {
  return AnswerOf<GetClanMembershipsResult>(
      [&](auto done) { PfModule::Get<PfClan>().GetClanMembers(clanID, done); });
}

void PlayerTeam::AddPoints(ILeaderboard& leaderboards, int points) {
  const std::optional<game::ClanData>& team = *ClanData;
  // The points go to the leaderboard under the owner's id, past the player's own cache and outbox.
  // Without a team nothing is sent.
  if (team && !team->clanId.empty())
    leaderboards.UpdateStatisticListByPlayerID(team->ownerId, {{PfConstants::PlayerGroupScoreKey, points}});
}

void PlayerTeam::UpdateOwnRow() {
  ClanMember* own = PfClan::GetClanMember(PlayerAccount::PlayerId());
  if (!HasClan() || !own) return;
  // The row is changed in place through the pointer, so a copy has to be taken first. The
  // comparison at the end then spares the call when nothing is different.
  const ClanMember before = *own;
  const AvatarIndexes picture = PlayerAccount::GetPlayerAvatarIndexes();
  own->displayName = *PlayerAccount::PlayerName;
  own->backgroundIndex = picture.background;
  own->frameIndex = picture.frame;
  own->profileIndex = picture.profile;
  // The score in the row is the level as well: at level 31 both are 31.
  own->playerLevel = own->playerScore = PlayerStatistics::GetPlayerLevel();
  if (*own != before) PfModule::Get<PfClan>().SetOrUpdateMemberClanData((*ClanData)->clanId, *own, {});
}

void PlayerTeam::ForgetClan() {
  // These two wait in the outbox until the statistics are next sent.
  PlayerStatistics::UpdateStatistic(PlayerIsOnGroupKey, 0);
  PlayerStatistics::UpdateStatistic(PlayerRoleMemberKey, kNoClanRole);
  ForgetCachedClan();
  // The name of the team stands in both of these places, so both are emptied along with the cached
  // team.
  PfModule::Get<PfProfile>().AvatarUrl.clear();
  if (*PlayerAccount::PlayerProfile) (*PlayerAccount::PlayerProfile)->avatarUrl.clear();
}

void PlayerTeam::ResetClanPlayerStatistics() {
  ForgetClan();
  // Written before the save, so that one batch can carry it together with the two statistics from
  // ForgetClan.
  PlayerStatistics::UpdateStatistic(PlayerGroupScoreKey, 0);
  PlayerStatistics::SaveUserStatistics();
  // The avatar URL is no statistic, so the save doesn't cover it and it takes a call of its own.
  online::Backend::Instance().Call(online::calls::kUpdateAvatarUrl, {""});
}

}  // namespace game
