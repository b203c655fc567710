// Asking the team for lives, and sending them.
#include <algorithm>

#include "account/backend/IProfile.h"
#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/players/PfUserDataClass.h"
#include "account/teams/PfClan.h"
#include "account/teams/RequestInfo.h"
#include "account/teams/calls/ClanCalls.h"
#include "account/teams/calls/ClanRows.h"
#include "account/teams/calls/FabClan.h"

namespace game {
namespace {

using namespace clan;

// 1440 minutes, the fallback when the remote config holds zero or a negative number.
constexpr int kUsualMinutesOfRequest = 24 * 60;

// Each team has its own table, so these calls need the team's id in the cached player data.
// Without a team the name is only the common prefix.
std::string LivesTable() {
  return PfConstants::LiveRequestsDataTable + CachedTeamId();
}

// Gives a moment, not a duration: a configured 30 means 30 minutes from now, and a configured 0
// means 1440 minutes from now.
std::int64_t ExpiryOfNewRequest() {
  const int minutes = RemoteConfigController::GetConfigDataFromInt(PfConstants::LivesExpirationTimeKey);
  return (ClanRequestUser::Now() +
          engine::TimeSpan::FromMinutes(minutes > 0 ? minutes : kUsualMinutesOfRequest))
      .Ticks();
}

// The mates get the profile as it stands in the request.
void GiveAvatar(online::PlayerProfile& profile) {
  // Statistics that came with the profile are kept as they are. Only an empty list is filled from
  // the cached ones.
  if (!profile.statistics.empty()) return;
  for (const char* name :
       {PfConstants::PlayerFrameShield, PfConstants::PlayerBaseShield, PfConstants::PlayerBaseAvatar})
    if (PfUserDataClass::Statistics->contains(name))
      profile.statistics.push_back({name, PfUserDataClass::GetStatistic(name)});
}

}  // namespace

void PfClan::SendRequestHearts(OnResult<RequestHeartsResult> result) {
  // A copy, since the player may change the avatar before the next request.
  std::optional<online::PlayerProfile> profile = *PfUserDataClass::PlayerProfile;
  if (profile) GiveAvatar(*profile);
  // Taken once, so that the expiry reported to the caller is the one written in the row.
  const std::int64_t expires = ExpiryOfNewRequest();
  RequestInfo request;
  request.Profile = {.ProfileId = Profile->PlayerID,
                     .EntityId = Profile->EntityID,
                     .Expires = expires,
                     .PlayerProfile = std::move(profile)};
  request.requestType = RequestType::LivesRequest;
  WriteRequest(request, [result, expires](const SendHeartResult& written) {
    Report(result, {written.IsSuccess, written.Error, written.IsSuccess ? expires : 0});
  });
}

// Serves both a new request and a sent life. The row key is the asker's ProfileId, so both go to
// the same row.
void PfClan::WriteRequest(const RequestInfo& request, OnResult<SendHeartResult> result) {
  const std::string encoded = online::PlayFabDataModule::PrepareSaveData(request);
  if (encoded.empty())
    return Report(
        result, {.Error = ErrorOf(online::BackendErrorCode::MalformedCall, "The request can't be encoded")});
  FabAzure->UpdateTableData(
      {.TableId = LivesTable(), .RowKey = request.Profile.ProfileId, .RawData = encoded},
      Checked(result, [result](const engine::Json&) { Report(result, {.IsSuccess = true}); }),
      FailureTo(result));
}

void PfClan::SendHeartToPlayer(RequestInfo& playerInfo, OnResult<SendHeartResult> result) {
  // At the cap the count stays put, but the request is still written.
  if (playerInfo.Lives < kMaxRequestedLives) ++playerInfo.Lives;
  WriteRequest(playerInfo, std::move(result));
}

void PfClan::GetRequestLives(OnResult<GetRequestLivesResult> result) {
  // Runs when the rows arrive, so this object must outlive the call.
  auto read = [this, result](const std::vector<RequestLivesTable>& rows) {
    GetRequestLivesResult standing{.IsSuccess = true};
    for (const RequestLivesTable& row : rows) {
      std::optional<RequestInfo> request = Decode<RequestInfo>(row.RawData);
      // One unreadable row, or one that names no asker, doesn't spoil the rest of the list.
      if (!request || request->Profile.ProfileId.empty()) continue;
      // Reading also clears the board of old requests. The empty callback means that the list
      // doesn't wait for the deletion.
      if (request->Profile.IsExpired()) {
        DeleteRequestLives(request->Profile.ProfileId, {});
        continue;
      }
      // Only the profile is handed on, so the count from the request and the flag from the row are
      // copied into it before the move.
      request->Profile.Lives = request->Lives;
      request->Profile.IsAnswered = row.IsAnswered;
      standing.Requests.push_back(std::move(request->Profile));
    }
    Report(result, standing);
  };
  FabClan->GetRequestLives(CachedTeamId(), Reading<std::vector<RequestLivesTable>>(result, read),
                           FailureTo(result));
}

void PfClan::DeleteRequestLives(const std::string& playerId, std::function<void()> done) {
  // Takes its argument as auto because it serves as both the answer and the failure callback. So
  // done runs either way and can't tell which it was.
  auto ended = [done](const auto&) {
    if (done) done();
  };
  FabAzure->DeleteTableData({.TableId = LivesTable(), .RowKey = playerId}, ended, ended);
}

}  // namespace game
