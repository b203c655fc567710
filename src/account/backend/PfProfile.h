#pragma once

#include "account/backend/IProfile.h"

namespace game {

class IAuth;
class IFabAccount;
class IFabTitle;
struct AvatarIndexes;
struct BaseResult;
struct PfGetTimeResult;
struct PfLoginResult;

// Takes the player's ids and the session from each sign-in, and forgets them when the player signs out.
class PfProfile : public PfModule, public IProfile {
 public:
  // A secret: never log it.
  static inline engine::PerRun<std::optional<online::SessionContext>> AuthenticationContext;

  // Whether the name was taken or refused.
  engine::Event<const PfUpdateDisplayNameResult&> OnDisplayNameUpdated;
  // As of the last sign-in.
  std::optional<online::PlayerProfile> PlayerProfile;
  bool Initialized = false;

  const std::optional<online::SessionContext>& authenticationContext() const override {
    return *AuthenticationContext;
  }
  // Empty while nobody is.
  static std::string SignedInPlayer();
  engine::Routine WaitForInitialize() override;

  void GetAccountInfo(OnResult<PfGetAccountInfoResult> result = {}) override;
  void GetUserAccountInfo(const std::string& userID, OnResult<PfGetAccountInfoResult> result) override;
  // Fresh from the back-end, with name, team and statistics; none when that fails.
  void GetPlayerProfile(OnResult<std::optional<online::PlayerProfile>> callback);
  void UpdateUserName(std::string userName, OnResult<PfUpdateDisplayNameResult> result = {}) override;
  void UpdateUserPicture(const AvatarIndexes& picture, OnResult<bool> result);

  using IProfile::SaveProfileData;
  void SaveProfileData(const online::TextMap& data, OnResult<PfSaveProfileDataResult> result = {}) override;

  void GetTitleData(const std::string& key, OnResult<PfGetTitleDataResult> result) override;
  void GetTitleData(const Keys& keys, OnResult<PfGetTitleDataResult> result) override;
  void GetServerTime(OnResult<PfGetTimeResult> result);

  void AddVirtualCurrency(const std::string& currency, int amount,
                          OnResult<PfAddVirtualCurrencyResult> result = {}) override;
  void GetPlayerInventory(std::function<void()> callback) override;

  void SaveProfileToAzure(const std::string& playerId, std::string playerdata,
                          OnResult<PfSaveRowResult> callback,
                          std::optional<std::string> revision = {}) override;
  void GetProfileFromAzure(const std::string& playerId, OnResult<PfGetRowResult> callback) override;
  void DeleteProfileFromAzure(const std::string& playerId, OnResult<bool> callback);

 protected:
  void Init() override;
  void OnLogout() override;
  void GetPlayerData(const std::string& profileID, const Keys& keys,
                     OnResult<PfGetProfileDataResult> result) override;

 private:
  void OnUserLogged(const PfLoginResult& result);
  void ParseLoginResult(const PfLoginResult& result);
  engine::Routine ReadInventory(std::function<void()> callback);

  online::TextMap _cacheTitleData;
  IFabAccount* PlayfabData = nullptr;
  IFabTitle* FabTitle = nullptr;
  IAuth* Auth = nullptr;
};

}  // namespace game
