/*
 * Carries out one sync between the record in play and the player's cloud rows. Run waits for
 * sign-in and server time, gathers the rows through LoadByIds and LoadOwnRow, merges them with the
 * record, saves locally, writes to the cloud and then hands the merged record to the service. Load
 * leaves its outcome in last_, so callers must use it before the next Load. The game runs on
 * during the waits, so Run checks afterwards that the same player and record are still in play.
 */
#include "playerdata/cloud/CloudSync.h"

#include <utility>

#include "engine/device/Device.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/backend/FabTitleData.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/cloud/Yieldables.h"
#include "playerdata/record/Books.h"
#include "playerdata/repair/RecordRepair.h"
#include "playerdata/repair/VillageSnapshot.h"
#include "playerdata/saving/RecordMerge.h"
#include "playerdata/saving/SaveSeal.h"
#include "playerdata/saving/Topics.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FirebaseManager.h"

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
  // Passes on when the question was asked, since the answer arrives some time after that.
  PfModule::Get<PfProfile>().GetServerTime([askedAt = engine::Time::Real()](const PfGetTimeResult& result) {
    if (result.IsSuccess) ServerTime::Take(result.date, askedAt);
  });
}

std::string IdentityUserId() {
  return FirebaseManager::Instance() ? FirebaseManager::Instance()->UserId : "";
}

// A playerId that differs from the firebaseId is the older one: "d1" beside "f7" gives "d1", while
// "f7" beside "f7" gives nothing.
std::string OldPlayerIdOf(const VuvavedPlayerData& record) {
  if (!record.oldPlayerId.empty()) return record.oldPlayerId;
  return record.playerId != record.firebaseId ? record.playerId : "";
}

}  // namespace

Routine CloudSync::Run() {
  const double end = engine::Time::Real() + kSignInLimit;
  while (!IsSignedIn() && engine::Time::Real() < end) co_await engine::NextFrame();
  // Ending early leaves isSuccessful false, and the record untouched.
  if (!IsSignedIn()) co_return;
  if (!ServerTime::isServerTimeFetched()) AskBackEndForTime();
  // Other devices would take what is dated by a wrong clock for newer than theirs.
  const double timeEnd = engine::Time::Real() + kTimeLimit;
  while (!ServerTime::isServerTimeFetched() && engine::Time::Real() < timeEnd) co_await engine::NextFrame();
  if (!ServerTime::isServerTimeFetched()) co_return;

  // Another player's record may take its place while this waits.
  const std::string user = service_.UserId();
  VuvavedPlayerData& record = service_.playerData;
  // Comes before the next line, so that playerId is compared with the firebaseId the record came
  // with, not with the one filled in now.
  oldPlayerId_ = OldPlayerIdOf(record);
  if (record.firebaseId.empty()) record.firebaseId = IdentityUserId();

  co_await LoadByIds();
  if (isCloudKnown_) co_await LoadOwnRow();
  // Without an answer about the rows, a write could replace progress that was never seen.
  if (!isCloudKnown_ || service_.UserId() != user) co_return;

  // This merge goes to the cloud. The game goes on meanwhile, so its result is merged once more.
  if (cloud_) CorrectPlayerData(*cloud_);
  WriteBook(record);
  record.device.isSyncDue = false;
  // With no row in the cloud the record is merged with itself, so the steps below are the same in
  // both cases.
  merged_ = std::make_shared<VuvavedPlayerData>(MergePlayerData(record, cloud_ ? *cloud_ : record));
  VuvavedPlayerData& merged = *merged_;
  SetPlayerIdFromFirebase(merged);
  applyBackupData(merged, false);
  // Taken before the waits, so that NoteSync is told what was sent and not what the player has
  // changed since.
  const Topics::Fingerprints sent = Topics::FingerprintsOf(record);
  // A save that doesn't know of this sync is an older one from now on.
  record.device.seal = SaveSeal::Renew(record.device.id);
  const std::string deviceId = record.device.id;
  co_await engine::NextFrame();
  // The renewed seal reaches the local save before the cloud is written.
  service_.Save(false);
  co_await engine::NextFrame();

  // Hands over the revision that was read with the row, against which a write by another device
  // shows.
  SavePlayerYieldable save(*client_, merged, rowKey_, answered_[rowKey_]);
  co_await save.Wait(kAnswerLimit);
  co_await engine::NextFrame();
  // The user alone isn't enough: the same user's record may have been replaced during the wait,
  // and then the result belongs to neither.
  const bool isSameRecord = service_.UserId() == user && record.device.id == deviceId;
  isOutdated = isSameRecord && save.isOutdated;
  // A new device shows the player's game also while nothing can be written back.
  const bool isFirstSight =
      cloud_ && cloud_->highestLevelCompletedIndex > -2 && record.highestLevelCompletedIndex == -2;
  if (!isSameRecord || !(save.isSuccessful || isFirstSight)) co_return;
  // At a first sight without a write this stays false and NoteSync is skipped, so the merged game
  // is shown but doesn't count as synced.
  isSuccessful = save.isSuccessful;
  if (isSuccessful) record.device.NoteSync(sent);
  merged.device.id = deviceId;  // Whose it is.
  service_.Receive(merged_);
}

Routine CloudSync::LoadByIds() {
  const std::string firebaseId = service_.playerData.firebaseId;
  const std::string playerId = service_.playerData.playerId;
  // With playerId "d1" and firebaseId "f7" the row "f7" is read. When both are "f7", or there is
  // no firebaseId, playerId is used, and without either the hashed device id.
  const bool isByIdentity = !firebaseId.empty() && playerId != firebaseId;
  if (isByIdentity) {
    co_await Load(firebaseId);
  } else {
    co_await Load(playerId.empty() ? VuvavedSaveService::GetHashedDeviceId() : playerId);
  }
  // Settled before the Facebook row is tried, so a failure there doesn't stop the sync.
  isCloudKnown_ = IsAnswered();
  cloud_ = last_.playerData;

  if (isByIdentity || !cloud_ || cloud_->facebookId.empty()) co_return;
  co_await Load(cloud_->facebookId);
  // The row found by id leads, and the Facebook row is merged into it.
  if (last_.isSuccessful) *cloud_ = MergePlayerData(*cloud_, *last_.playerData);
}

Routine CloudSync::LoadOwnRow() {
  rowKey_ = service_.playFabId;
  // No key, or LoadByIds has read this very row: what is known already stands.
  if (rowKey_.empty() || answered_.contains(rowKey_)) co_return;
  co_await Load(rowKey_);
  // This overrides the answer of LoadByIds: if the player's own row can't be read, Run stops. A
  // row that doesn't exist counts as an answer and keeps what the other rows gave.
  isCloudKnown_ = IsAnswered();
  if (!last_.isSuccessful) co_return;
  // This is the row that is kept up, so it leads.
  if (cloud_) {
    *last_.playerData = MergePlayerData(*last_.playerData, *cloud_);
  }
  cloud_ = last_.playerData;
}

Routine CloudSync::Load(std::string id) {
  LoadPlayerYieldable load(*client_, id);
  co_await load.Wait(kAnswerLimit);
  // Copies the outcome, since the yieldable ends with this routine.
  last_ = load;
  // Only answered rows are entered; after a timeout the id stays out, so it isn't mistaken for a
  // row that was read.
  if (IsAnswered()) answered_[id] = last_.revision;
  // Reading a large record was enough for one frame.
  if (last_.isSuccessful) co_await engine::NextFrame();
}

void CloudSync::SetPlayerIdFromFirebase(VuvavedPlayerData& merged) {
  std::string& firebaseId = service_.playerData.firebaseId;
  // The identity signed in now wins over the id in the record, and is kept in the record in play
  // as well.
  if (!IdentityUserId().empty()) firebaseId = IdentityUserId();
  // No identity on either side: the player goes by the device.
  if (firebaseId.empty() && merged.firebaseId.empty()) {
    merged.playerId = VuvavedSaveService::GetHashedDeviceId();
    return;
  }
  merged.oldPlayerId = oldPlayerId_;
  // The id of the record in play comes first, and the merged one serves only where that is empty.
  merged.playerId = firebaseId.empty() ? merged.firebaseId : firebaseId;
  merged.firebaseId = firebaseId;
}

}  // namespace game
