#include "account/cloud/CloudSync.h"

#include "account/backend/FabTitleData.h"
#include "account/backend/PfProfile.h"
#include "account/cloud/Yieldables.h"
#include "account/login/FirebaseManager.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/repair/RecordRepair.h"
#include "playerdata/repair/VillageSnapshot.h"
#include "playerdata/saving/RecordMerge.h"
#include "playerdata/saving/SaveSeal.h"
#include "playerdata/saving/Topics.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

using engine::Routine;

namespace {

// In real seconds.
constexpr double kSignInLimit = 10;
constexpr double kAnswerLimit = 15;
constexpr double kTimeLimit = 7;

bool IsSignedIn() {
  return FirebaseManager::Instance() && FirebaseManager::Instance()->isLoggedIn;
}

void AskBackEndForTime() {
  PfModule::Get<PfProfile>().GetServerTime([askedAt = engine::Time::Real()](const PfGetTimeResult& result) {
    if (result.IsSuccess) ServerTime::Take(result.date, askedAt);
  });
}

std::string IdentityUserId() {
  return FirebaseManager::Instance() ? FirebaseManager::Instance()->UserId : "";
}

std::string OldPlayerIdOf(const VuvavedPlayerData& record) {
  if (!record.oldPlayerId.empty()) return record.oldPlayerId;
  return record.playerId != record.firebaseId ? record.playerId : "";
}

// Other devices would take what is dated by a wrong clock for newer than theirs.
Routine AwaitSignInAndTime() {
  const double signInEnd = engine::Time::Real() + kSignInLimit;
  while (!IsSignedIn() && engine::Time::Real() < signInEnd) co_await engine::NextFrame();
  if (!IsSignedIn()) co_return;
  if (!ServerTime::isServerTimeFetched()) AskBackEndForTime();
  const double end = engine::Time::Real() + kTimeLimit;
  while (!ServerTime::isServerTimeFetched() && engine::Time::Real() < end) co_await engine::NextFrame();
}

}  // namespace

Routine CloudSync::Run() {
  co_await AwaitSignInAndTime();
  if (!IsSignedIn() || !ServerTime::isServerTimeFetched()) co_return;

  // Another player's record may take its place while this waits.
  const std::string user = service_.UserId();
  VuvavedPlayerData& record = service_.playerData;
  if (record.firebaseId.empty()) record.firebaseId = IdentityUserId();
  co_await ReadRows();
  if (!isCloudKnown_ || service_.UserId() != user) co_return;

  // This merge goes to the cloud. The game goes on meanwhile, so its result is merged once more.
  if (cloud_) CorrectPlayerData(*cloud_);
  record.device.isSyncDue = false;
  const auto result = std::make_shared<VuvavedPlayerData>(MergePlayerData(record, cloud_ ? *cloud_ : record));
  SetPlayerIdFromFirebase(*result);
  applyBackupData(*result, false);
  const Topics::Fingerprints sent = Topics::FingerprintsOf(record);
  const std::string deviceId = record.device.id;
  const auto isSameRecord = [&] { return service_.UserId() == user && record.device.id == deviceId; };
  co_await engine::NextFrame();
  if (!isSameRecord()) co_return;
  // A save that doesn't know of this sync is an older one from now on.
  record.device.seal = SaveSeal::Renew(deviceId);
  service_.Save(false);
  co_await engine::NextFrame();

  SavePlayerYieldable save(*client_, *result, rowKey_, revisions_[rowKey_]);
  co_await save.Wait(kAnswerLimit);
  co_await engine::NextFrame();
  if (!isSameRecord()) co_return;
  isOutdated = save.isOutdated;
  isSuccessful = save.isSuccessful;
  // Of what was sent, so that what the player has changed since then still counts as changed.
  if (isSuccessful) record.device.NoteSync(sent);
  // A new device shows the player's game also while nothing can be written back.
  const bool isFirstSight =
      cloud_ && cloud_->highestLevelCompletedIndex > -2 && record.highestLevelCompletedIndex == -2;
  if (!isSuccessful && !isFirstSight) co_return;
  result->device.id = deviceId;  // Whose it is.
  merged = result;
}

Routine CloudSync::ReadRows() {
  const VuvavedPlayerData& record = service_.playerData;
  const bool isByIdentity = !record.firebaseId.empty() && record.playerId != record.firebaseId;
  const std::string key = isByIdentity              ? record.firebaseId
                          : record.playerId.empty() ? VuvavedSaveService::GetHashedDeviceId()
                                                    : record.playerId;
  co_await Read(key);
  if (!revisions_.contains(key)) co_return;
  if (!isByIdentity && cloud_) co_await Read(cloud_->facebookId);
  rowKey_ = service_.playFabId;
  co_await Read(rowKey_, true);
  isCloudKnown_ = rowKey_.empty() || revisions_.contains(rowKey_);
}

Routine CloudSync::Read(std::string key, bool leads) {
  if (key.empty() || revisions_.contains(key)) co_return;
  LoadPlayerYieldable row(*client_, key);
  co_await row.Wait(kAnswerLimit);
  if (!row.isSuccessful && !row.notFound) co_return;
  revisions_[key] = row.revision;
  if (!row.isSuccessful) co_return;
  // Reading a large record was enough for one frame.
  co_await engine::NextFrame();
  if (leads) cloud_.swap(row.playerData);
  if (cloud_ && row.playerData) *cloud_ = MergePlayerData(*cloud_, *row.playerData);
  if (!cloud_) cloud_ = row.playerData;
}

void CloudSync::SetPlayerIdFromFirebase(VuvavedPlayerData& merged) {
  VuvavedPlayerData& record = service_.playerData;
  const std::string before = OldPlayerIdOf(record);
  if (!IdentityUserId().empty()) record.firebaseId = IdentityUserId();
  if (record.firebaseId.empty() && merged.firebaseId.empty()) {
    merged.playerId = VuvavedSaveService::GetHashedDeviceId();
    return;
  }
  merged.oldPlayerId = before;
  merged.playerId = record.firebaseId.empty() ? merged.firebaseId : record.firebaseId;
  merged.firebaseId = record.firebaseId;
}

}  // namespace game
