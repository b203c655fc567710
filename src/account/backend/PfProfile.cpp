/*
 * Keeps the ids and the session of the signed-in player and turns back-end answers into the game's
 * result records. `Init` subscribes to the login event, and a successful login fills `PlayerID`
 * and `AuthenticationContext`, which later requests read. Requests go out through the account and
 * table helpers or straight through `Backend`, and return at once; the answer comes by call-back.
 * `FailureTo` passes the error on, while `NothingTo` reduces it to an empty result.
 */
#include "account/backend/PfProfile.h"

#include "account/backend/FabAccount.h"
#include "account/backend/FabAzure.h"
#include "account/backend/FabTitleData.h"
#include "account/backend/PfAuth.h"
#include "account/backend/PfConstants.h"
#include "account/players/OwnProfile.h"
#include "account/players/PfUserDataClass.h"
#include "engine/base/Log.h"
#include "online/backend/client/Backend.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

using namespace online;

namespace {

// Gives the caller a default-built `Result` when a call fails: false for a bool, an empty
// optional, or a `PfSaveRowResult` that is neither written nor outdated. The error itself is
// dropped, so use `FailureTo` where the caller needs the reason.
template <class Result>
OnFailed NothingTo(OnResult<Result> callback) {
  return [callback = std::move(callback)](const BackendError&) {
    if (callback) callback(Result());
  };
}

}  // namespace

// --- who is signed in ---

void PfProfile::Init() {
  // `Registry::Get` lists an instance only after its `Init` has returned. A module fetched here
  // must therefore not call `Get<PfProfile>()` in its own `Init`, or it would start building
  // another profile.
  Auth = &Get<PfAuth>();
  PlayfabData = &FabExecuter::Get<FabAccount>();
  FabTitle = &FabExecuter::Get<FabTitleData>();
  Auth->OnLoginEvent.Add(this, &PfProfile::OnUserLogged);
}

// A failed login changes nothing: ids and session of an earlier one stay in place.
void PfProfile::OnUserLogged(const PfLoginResult& result) {
  if (result.IsSuccess) ParseLoginResult(result);
}

void PfProfile::ParseLoginResult(const PfLoginResult& result) {
  if (!result.Result) return engine::Log::Error("Login result is null");
  const SignInAnswer& answer = *result.Result;
  // Parts that the answer leaves empty don't wipe what is known already.
  if (!answer.playerId.empty()) PlayerID = answer.playerId;
  if (answer.profile) {
    if (!answer.profile->avatarUrl.empty()) AvatarUrl = answer.profile->avatarUrl;
    PlayerProfile = answer.profile;
  }
  // Id and type are taken as a pair, so that the id of one entity never stands beside the type of
  // another.
  if (!answer.entity.id.empty() && !answer.entity.type.empty()) {
    EntityID = answer.entity.id;
    EntityType = answer.entity.type;
  }
  if (!answer.context.sessionTicket.empty()) *AuthenticationContext = answer.context;
  // Reached even when the answer lacked some of the parts above; whoever waits in
  // `WaitForInitialize` goes on from here.
  Initialized = true;
}

void PfProfile::OnLogout() {
  PlayerID = RegistrationDate = AvatarUrl = EntityID = EntityType = "";
  AuthenticationContext->reset();
}

// Reads the id from the session and not from `PlayerID`, so it is empty as soon as the session is
// reset.
std::string PfProfile::SignedInPlayer() {
  return *AuthenticationContext ? (*AuthenticationContext)->playerId : "";
}

engine::Routine PfProfile::WaitForInitialize() {
  co_await engine::Until([this] { return Initialized; });
}

// --- the account ---

void PfProfile::GetAccountInfo(OnResult<PfGetAccountInfoResult> result) {
  // `OnGetAccountInfo` comes before the caller's own call-back, and only on success; a failure
  // reaches the caller alone. The name passed on here is `userName`, whereas `GetUserAccountInfo`
  // puts `displayName` in the same place.
  auto onGet = [this, result](const AccountInfo& info) {
    const PfGetAccountInfoResult got{true, info.userName, info};
    OnGetAccountInfo(got);
    if (result) result(got);
  };
  PlayfabData->GetUserAccountInfo(PlayerID, onGet, FailureTo(result));
}

void PfProfile::GetUserAccountInfo(const std::string& userID, OnResult<PfGetAccountInfoResult> result) {
  auto onGet = [result](const AccountInfo& info) {
    if (result) result({true, info.displayName, info});
  };
  PlayfabData->GetUserAccountInfo(userID, onGet, FailureTo(result));
}

void PfProfile::GetPlayerProfile(OnResult<std::optional<online::PlayerProfile>> callback) {
  Backend::Instance().Call(calls::kGetProfile,
                           {PlayerID, {.displayName = true, .avatarUrl = true, .statistics = true}}, callback,
                           NothingTo(callback), *AuthenticationContext);
}

void PfProfile::UpdateUserName(std::string userName, OnResult<PfUpdateDisplayNameResult> result) {
  // The new name shows at once, before the back-end has agreed. Going from "Ann" to "Bob",
  // `PlayerName` is "Bob" during the call and "Ann" again if it is refused.
  const std::string before = std::exchange(*PfUserDataClass::PlayerName, userName);
  auto onUpdate = [=, this](const DisplayName&) {
    *PfUserDataClass::PlayerName = userName;
    // The kept profile and the player's own row change only after the name was accepted, so a
    // refusal has just `PlayerName` to put back.
    OwnProfile::KeepName(userName);
    PfUserDataClass::UpdateOwnRow();
    const PfUpdateDisplayNameResult taken{true, userName};
    if (result) result(taken);
    OnDisplayNameUpdated(taken);
  };
  auto onFailed = [=, this](const BackendError& error) {
    *PfUserDataClass::PlayerName = before;
    const PfUpdateDisplayNameResult refused{.Error = SimpleError::FromTemplate(error)};
    // Here the event comes before the caller's call-back; on success it is the other way round.
    OnDisplayNameUpdated(refused);
    if (result) result(refused);
  };
  PlayfabData->UpdateUserDisplayName({userName}, onUpdate, onFailed);
}

// Unlike the name, the picture changes locally only after the back-end has taken it, so a failure
// needs no undoing and just reports false.
void PfProfile::UpdateUserPicture(const AvatarIndexes& picture, OnResult<bool> result) {
  auto onUpdate = [=](const Nothing&) {
    PfUserDataClass::SetPlayerAvatar(picture.profile, picture.frame, picture.background);
    OwnProfile::KeepPicture(picture);
    PfUserDataClass::UpdateOwnRow();
    if (result) result(true);
  };
  // The three indexes travel in one call. Mind the pairing: the background goes to
  // `PlayerBaseShield` and the frame to `PlayerFrameShield`.
  Backend::Instance().Call(calls::kUpdateStatistics,
                           {{{PfConstants::PlayerBaseShield, picture.background},
                             {PfConstants::PlayerBaseAvatar, picture.profile},
                             {PfConstants::PlayerFrameShield, picture.frame}}},
                           onUpdate, NothingTo(result));
}

// --- user data and title data ---

void PfProfile::SaveProfileData(const TextMap& data, OnResult<PfSaveProfileDataResult> result) {
  PlayfabData->SavePlayerData(data, SuccessTo(result), FailureTo(result));
}

void PfProfile::GetPlayerData(const std::string& profileID, const Keys& keys,
                              OnResult<PfGetProfileDataResult> result) {
  auto onGet = [result](const DataAnswer& answer) {
    // An answer without data counts as a failure although the call went through; `Data` is then an
    // empty map and no error is filled in.
    if (result) result({.IsSuccess = answer.data.has_value(), .Data = answer.data.value_or(TextMap())});
  };
  PlayfabData->GetPlayerData(profileID, keys, onGet, FailureTo(result));
}

void PfProfile::GetTitleData(const std::string& key, OnResult<PfGetTitleDataResult> result) {
  // Answered from the cache, within this call, if the key is there. Otherwise the request names no
  // keys at all, and its answer becomes the new cache. A key that this answer lacks isn't
  // remembered as missing, so the next call asks again.
  if (_cacheTitleData.contains(key)) {
    if (result) result({true, _cacheTitleData});
    return;
  }
  engine::Log::Info("---------------------------GetTitleData---------------------------------");
  GetTitleData(Keys(), std::move(result));
}

void PfProfile::GetTitleData(const Keys& keys, OnResult<PfGetTitleDataResult> result) {
  auto onGet = [this, result](const DataAnswer& answer) {
    // Replaces the cache instead of adding to it: after an answer that holds only "a", a "b" from
    // before is gone and has to be fetched anew.
    _cacheTitleData = answer.data.value_or(TextMap());
    if (result) result({true, _cacheTitleData});
  };
  Backend::Instance().Call(calls::kGetTitleData, {keys}, onGet, FailureTo(result), *AuthenticationContext);
}

void PfProfile::GetServerTime(OnResult<PfGetTimeResult> result) {
  FabTitle->GetServerTime(std::move(result));
}

// --- belongings ---

void PfProfile::AddVirtualCurrency(const std::string& currency, int amount,
                                   OnResult<PfAddVirtualCurrencyResult> result) {
  Backend::Instance().Call(calls::kAddCurrency, {currency, amount}, SuccessTo(result), FailureTo(result));
}

void PfProfile::GetPlayerInventory(std::function<void()> callback) {
  engine::StartRoutine(ReadInventory(std::move(callback)));
}

engine::Routine PfProfile::ReadInventory(std::function<void()> callback) {
  // Puts the request off by a frame, so the call-back can't run while the caller is still inside
  // `GetPlayerInventory`.
  co_await engine::NextFrame();
  // Serves as both success and failure call-back, so the caller learns that the call is over, not
  // how it went.
  auto onEnd = [callback](const auto&) {
    if (callback) callback();
  };
  Backend::Instance().Call(calls::kGetInventory, {}, onEnd, onEnd);
}

// --- the row with the player's record ---

std::optional<std::string> PfGetRowResult::Revision() const {
  // Three outcomes: nothing when the revision isn't known, "" when the read worked but there is no
  // row, and otherwise the row's text. {"Revision": "7"} gives "7", while {"Revision": 7} gives
  // nothing because it isn't text.
  if (!IsSuccess) return {};
  if (Row.IsNull()) return "";
  const engine::Json& revision = Row["Revision"];
  return revision.IsText() ? std::optional(revision.AsText()) : std::nullopt;
}

void PfProfile::SaveProfileToAzure(const std::string& playerId, std::string playerdata,
                                   OnResult<PfSaveRowResult> callback, std::optional<std::string> revision) {
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  auto onAnswer = [callback](const FunctionAnswer& answer) {
    // The call can go through and the function still report an error. Only the one named
    // `RowChanged` marks the save as outdated, so `IsOutdated` always comes with `IsSuccess`
    // false.
    const bool isOutdated =
        answer.error && answer.error->name == engine::EnumName(BackendErrorCode::RowChanged);
    if (callback) callback({.IsSuccess = !answer.error, .IsOutdated = isOutdated});
  };
  FabExecuter::Get<FabAzure>().UpdateTableData({.TableId = PfConstants::PlayerDataTable,
                                                .RowKey = playerId,
                                                .RawData = std::move(playerdata),
                                                .VezId = saves ? saves->vezId : "",
                                                .Revision = std::move(revision)},
                                               onAnswer, NothingTo(callback));
}

void PfProfile::GetProfileFromAzure(const std::string& playerId, OnResult<PfGetRowResult> callback) {
  auto onGet = [callback](const FunctionAnswer& answer) {
    if (callback) callback({!answer.error, answer.result});
  };
  FabExecuter::Get<FabAzure>().GetDataFromTable(
      true, {.TableId = PfConstants::PlayerDataTable, .nTop = 1, .RowKey = playerId}, onGet,
      NothingTo(callback));
}

void PfProfile::DeleteProfileFromAzure(const std::string& playerId, OnResult<bool> callback) {
  // True only if the function ran without an error; a call that failed altogether gives false
  // through `NothingTo`.
  auto onAnswer = [callback](const FunctionAnswer& answer) {
    if (callback) callback(!answer.error);
  };
  FabExecuter::Get<FabAzure>().DeleteTableData({.TableId = PfConstants::PlayerDataTable, .RowKey = playerId},
                                               onAnswer, NothingTo(callback));
}

}  // namespace game
