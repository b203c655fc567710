/*
 * Turns account requests into calls of the shared Backend, which gets the caller's callbacks to
 * answer through. Reading and renaming pass nothing beyond the request and the callbacks, while
 * saving adds a stored sign-in context. Both logins meet in SignIn, which starts none of the
 * caching that FabAuth does after its own sign-ins.
 */
#include "account/backend/FabAccount.h"

#include "account/backend/PfProfile.h"
#include "engine/device/Device.h"
#include "online/backend/client/Backend.h"

namespace game {

using namespace online;

namespace {

void SignIn(const std::string& titleId, Credential credential, FabAccount::OnSignIn onGet,
            OnFailed onFailed) {
  Backend::Instance().Call(
      calls::kSignIn, {.credential = std::move(credential), .createAccount = true, .titleId = titleId},
      [onGet = std::move(onGet)](const SignInAnswer& answer) {
        // The id is handed over on its own as well, so a caller needn't take it from the answer.
        // Calling an empty std::function would throw, hence the test.
        if (onGet) onGet(answer, answer.playerId);
      },
      std::move(onFailed));
}

}  // namespace

void FabAccount::GetUserAccountInfo(const std::string& playerId, OnAnswer<AccountInfo> onGet,
                                    OnFailed onFailed) {
  Backend::Instance().Call(calls::kGetAccountInfo, {playerId}, std::move(onGet), std::move(onFailed));
}

void FabAccount::UpdateUserDisplayName(const DisplayName& name, OnAnswer<DisplayName> onUpdate,
                                       OnFailed onFailed) {
  Backend::Instance().Call(calls::kUpdateDisplayName, name, std::move(onUpdate), std::move(onFailed));
}

void FabAccount::SavePlayerData(const TextMap& data, OnAnswer<Nothing> onSet, OnFailed onFailed) {
  // The context is the one that FabAuth::CacheAccountInfo stores, which happens only once the
  // remote configuration is ready and so can be later than the sign-in itself.
  Backend::Instance().Call(calls::kUpdateUserData, {.data = data, .isPublic = true}, std::move(onSet),
                           std::move(onFailed), *PfProfile::AuthenticationContext);
}

void FabAccount::GetPlayerData(const std::string& playerId, const std::vector<std::string>& keys,
                               OnAnswer<DataAnswer> onGet, OnFailed onFailed) {
  Backend::Instance().Call(calls::kGetUserData, {playerId, keys}, std::move(onGet), std::move(onFailed));
}

void FabAccount::LoginWithPc(const std::string& titleID, const std::string& playerID, OnSignIn onGet,
                             OnFailed onFailed) {
  // The id counts as a custom id, as in FabAuth::LoginWithCustomID, and nothing about the device
  // goes along.
  SignIn(titleID, {.kind = CredentialKind::CustomId, .value = playerID}, std::move(onGet),
         std::move(onFailed));
}

void FabAccount::LoginWithAndroid(const std::string& titleID, const std::string& playerID, OnSignIn onGet,
                                  OnFailed onFailed) {
  const engine::Device& device = engine::Device::Instance();
  SignIn(titleID,
         {.kind = CredentialKind::AndroidDevice,
          .value = playerID,
          .deviceModel = device.model,
          .operatingSystem = device.system},
         std::move(onGet), std::move(onFailed));
}

}  // namespace game
