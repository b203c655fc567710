/*
 * Declares what can be done with a player's account and data, as an interface and as the class
 * that does it through the back-end. No method returns a result; answers and failures reach the
 * caller through the callbacks. The two logins are left out of the interface, so code that holds
 * an IFabAccount can read, rename and save, but not sign in.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "account/backend/FabExecuter.h"

namespace game {

// A player's account and user data.
class IFabAccount {
 public:
  virtual void GetUserAccountInfo(const std::string& playerId, OnAnswer<online::AccountInfo> onGet,
                                  OnFailed onFailed) = 0;
  virtual void UpdateUserDisplayName(const online::DisplayName& name, OnAnswer<online::DisplayName> onUpdate,
                                     OnFailed onFailed) = 0;
  // Every player may read what is saved here.
  void SavePlayerData(const std::string& key, const std::string& value, OnAnswer<online::Nothing> onSet,
                      OnFailed onFailed) {
    // Wraps the pair in a map of one entry and calls the virtual overload, so an implementer
    // writes the saving just once.
    SavePlayerData(online::TextMap{{key, value}}, std::move(onSet), std::move(onFailed));
  }
  virtual void SavePlayerData(const online::TextMap& data, OnAnswer<online::Nothing> onSet,
                              OnFailed onFailed) = 0;
  virtual void GetPlayerData(const std::string& playerId, const std::vector<std::string>& keys,
                             OnAnswer<online::DataAnswer> onGet, OnFailed onFailed) = 0;

 protected:
  // Protected and not virtual: deleting through a pointer to the interface doesn't compile, so an
  // owner has to hold the object by another type.
  ~IFabAccount() = default;
};

class FabAccount : public FabExecuter, public IFabAccount {
 public:
  using OnSignIn = std::function<void(const online::SignInAnswer&, const std::string& playerId)>;

  void GetUserAccountInfo(const std::string& playerId, OnAnswer<online::AccountInfo> onGet,
                          OnFailed onFailed) override;
  void UpdateUserDisplayName(const online::DisplayName& name, OnAnswer<online::DisplayName> onUpdate,
                             OnFailed onFailed) override;
  using IFabAccount::SavePlayerData;
  // Declaring this overload alone would hide the one for a single pair from callers that hold a
  // FabAccount; the using above keeps it visible.
  void SavePlayerData(const online::TextMap& data, OnAnswer<online::Nothing> onSet,
                      OnFailed onFailed) override;
  void GetPlayerData(const std::string& playerId, const std::vector<std::string>& keys,
                     OnAnswer<online::DataAnswer> onGet, OnFailed onFailed) override;

  // Bare sign-ins that fill no cache. Both make a missing account.
  void LoginWithPc(const std::string& titleID, const std::string& playerID, OnSignIn onGet,
                   OnFailed onFailed);
  void LoginWithAndroid(const std::string& titleID, const std::string& playerID, OnSignIn onGet,
                        OnFailed onFailed);
};

}  // namespace game
