#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "account/backend/PfModule.h"
#include "account/backend/PfSaveRowResult.h"
#include "engine/base/Event.h"
#include "engine/routines/Routine.h"
#include "online/backend/BackendRecords.h"

namespace game {

struct PfGetAccountInfoResult {
  bool IsSuccess = false;
  std::string DisplayName;
  online::AccountInfo Result;
  SimpleError Error;
};

struct PfUpdateDisplayNameResult {
  bool IsSuccess = false;
  std::string DisplayName;
  SimpleError Error;
};

struct PfSaveProfileDataResult {
  bool IsSuccess = false;
  SimpleError Error;
};

struct PfGetProfileDataResult {
  bool IsSuccess = false;
  SimpleError Error;
  online::TextMap Data;
};

struct PfGetTitleDataResult {
  bool IsSuccess = false;
  online::TextMap Data;
  SimpleError Error;
};

struct PfAddVirtualCurrencyResult {
  bool IsSuccess = false;
  SimpleError Error;
};

struct PfGetRowResult {
  // The back-end has answered, with a row or without.
  bool IsSuccess = false;
  // Null when there is none.
  engine::Json Row;

  // What tells the row from a later one: empty for none. Older servers don't say.
  std::optional<std::string> Revision() const;
};

struct Item {
  std::string Value;
};

struct ChallengeRewardCustomData {
  std::string chestPath;
  int byteCode = 0;
};

// The signed-in player on the back-end. Every operation calls back once.
class IProfile {
 public:
  using Keys = std::vector<std::string>;

  engine::Event<const PfGetAccountInfoResult&> OnGetAccountInfo;

  // All empty while nobody is signed in.
  std::string PlayerID;
  std::string RegistrationDate;
  std::string EntityID;
  std::string EntityType;
  // The name of the player's team.
  std::string AvatarUrl;

  online::EntityKey EntityKey() const { return {EntityID, EntityType}; }
  virtual const std::optional<online::SessionContext>& authenticationContext() const = 0;
  // Until the first sign-in has been taken in.
  virtual engine::Routine WaitForInitialize() = 0;

  // Its `DisplayName` is the user name that the player signs in with.
  virtual void GetAccountInfo(OnResult<PfGetAccountInfoResult> result = {}) = 0;
  virtual void GetUserAccountInfo(const std::string& userID, OnResult<PfGetAccountInfoResult> result) = 0;
  // The name shows at once, and the old one again if the back-end doesn't take it.
  virtual void UpdateUserName(std::string userName, OnResult<PfUpdateDisplayNameResult> result = {}) = 0;

  // --- user data, which every player may read ---

  void GetProfileData(const std::string& key, OnResult<PfGetProfileDataResult> result) {
    GetProfileData(Keys{key}, std::move(result));
  }
  void GetProfileData(const Keys& keys, OnResult<PfGetProfileDataResult> result) {
    GetProfileDataByPlayerID(PlayerID, keys, std::move(result));
  }
  void GetProfileDataByPlayerID(const std::string& playerID, const std::string& key,
                                OnResult<PfGetProfileDataResult> result) {
    GetPlayerData(playerID, Keys{key}, std::move(result));
  }
  void GetProfileDataByPlayerID(const std::string& playerID, const Keys& keys,
                                OnResult<PfGetProfileDataResult> result) {
    GetPlayerData(playerID, keys, std::move(result));
  }
  void SaveProfileData(const std::string& key, const std::string& value,
                       OnResult<PfSaveProfileDataResult> result = {}) {
    SaveProfileData(online::TextMap{{key, value}}, std::move(result));
  }
  virtual void SaveProfileData(const online::TextMap& data,
                               OnResult<PfSaveProfileDataResult> result = {}) = 0;

  // --- title data ---

  // Answers with all entries: from the cache, at once, if the key is among them.
  virtual void GetTitleData(const std::string& key, OnResult<PfGetTitleDataResult> result) = 0;
  // No keys means all. What comes takes the place of the whole cache.
  virtual void GetTitleData(const Keys& keys, OnResult<PfGetTitleDataResult> result) = 0;

  // --- belongings ---

  virtual void AddVirtualCurrency(const std::string& currency, int amount,
                                  OnResult<PfAddVirtualCurrencyResult> result = {}) = 0;
  virtual void GetPlayerInventory(std::function<void()> callback) = 0;

  // --- the row with the player's record ---

  // With a revision, only in place of the row that has it.
  virtual void SaveProfileToAzure(const std::string& playerId, std::string playerdata,
                                  OnResult<PfSaveRowResult> callback,
                                  std::optional<std::string> revision = {}) = 0;
  virtual void GetProfileFromAzure(const std::string& playerId, OnResult<PfGetRowResult> callback) = 0;

 protected:
  virtual ~IProfile() = default;

  virtual void GetPlayerData(const std::string& profileID, const Keys& keys,
                             OnResult<PfGetProfileDataResult> result) = 0;
};

}  // namespace game
