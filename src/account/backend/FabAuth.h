/*
 * Declares signing in to the back-end and out again, as an interface and the class behind it. Each
 * login method takes an identity or credential and two call-backs, and returns nothing, so the
 * outcome comes through the call-backs alone. PfAuth keeps a pointer to the interface and adds the
 * game's own results and events on top. The private part turns a login into a request and puts the
 * caching of account data between the back-end's answer and the caller's success call-back.
 */
#pragma once

#include <string>

#include "account/backend/FabExecuter.h"
#include "engine/routines/Routine.h"

namespace game {

// The name alone is enough here, because the class below holds just a pointer; code that calls
// through it needs the full type.
class FabAccount;

// The ways into an account. A sign-in succeeds once the title data, the profile and the statistics are
// cached.
class IFabAuth {
 public:
  using OnSignIn = OnAnswer<online::SignInAnswer>;

  virtual bool IsLogged() const = 0;
  virtual void LoginWithCustomID(const std::string& id, OnSignIn onSuccess, OnFailed onFailed) = 0;
  // Throws std::logic_error: a device signs in with its id as a custom id.
  virtual void LoginWithDeviceID(const std::string& id, OnSignIn onSuccess, OnFailed onFailed) = 0;
  // Fails where there is no such account.
  virtual void LoginWithCustomIDNoAccount(const std::string& id, OnSignIn onSuccess, OnFailed onFailed) = 0;
  virtual void LoginWithGoogle(const std::string& serverAuthCode, OnSignIn onSuccess, OnFailed onFailed) = 0;
  virtual void LoginWithFacebook(const std::string& accessToken, OnSignIn onSuccess, OnFailed onFailed) = 0;
  // Has no call-backs, so a caller goes straight on with its own clean-up, as PfAuth::Logout does.
  virtual void Logout() = 0;
  // The success answer carries no data: which of the two call-backs runs is the whole result.
  virtual void UnlinkFacebook(OnAnswer<online::Nothing> onSuccess, OnFailed onFailed) = 0;
  virtual void LoginWithPlayFab(const std::string& user, const std::string& password, OnSignIn onSuccess,
                                OnFailed onFailed) = 0;
  // Caches nothing.
  virtual void RegisterPlayFabUser(const std::string& user, const std::string& password, OnSignIn onSuccess,
                                   OnFailed onFailed) = 0;
  virtual void LoginWithApple(const std::string& identityToken, OnSignIn onSuccess, OnFailed onFailed) = 0;

 protected:
  // Protected and not virtual: nobody can delete the object through this interface, so its
  // lifetime is managed elsewhere.
  ~IFabAuth() = default;
};

class FabAuth : public FabExecuter, public IFabAuth {
 public:
  bool IsLogged() const override;
  void LoginWithCustomID(const std::string& id, OnSignIn onSuccess, OnFailed onFailed) override;
  void LoginWithDeviceID(const std::string& id, OnSignIn onSuccess, OnFailed onFailed) override;
  void LoginWithCustomIDNoAccount(const std::string& id, OnSignIn onSuccess, OnFailed onFailed) override;
  void LoginWithGoogle(const std::string& serverAuthCode, OnSignIn onSuccess, OnFailed onFailed) override;
  void LoginWithFacebook(const std::string& accessToken, OnSignIn onSuccess, OnFailed onFailed) override;
  void Logout() override;
  void UnlinkFacebook(OnAnswer<online::Nothing> onSuccess, OnFailed onFailed) override;
  void LoginWithPlayFab(const std::string& user, const std::string& password, OnSignIn onSuccess,
                        OnFailed onFailed) override;
  void RegisterPlayFabUser(const std::string& user, const std::string& password, OnSignIn onSuccess,
                           OnFailed onFailed) override;
  void LoginWithApple(const std::string& identityToken, OnSignIn onSuccess, OnFailed onFailed) override;

 protected:
  void Init() override;

 private:
  void SignIn(const online::SignInRequest& request, OnSignIn onSuccess, OnFailed onFailed);
  // The function returned has the type of the caller's own call-back, so it can take that one's
  // place in a sign-in.
  OnSignIn Caching(OnSignIn onSuccess, OnFailed onFailed);
  // Takes its arguments by value, since a routine may go on after its starter has returned, when
  // references to the starter's objects could dangle.
  engine::Routine PostRegistrationProccess(online::SignInAnswer answer, OnSignIn onLogin, OnFailed onFailed);
  engine::Routine CacheAccountInfo(online::SignInAnswer answer);

  // Null at first, so nothing may go through it before it has been set.
  FabAccount* PlayfabAccount = nullptr;
  // It may wait long, and must not outlast its session.
  engine::RoutineHandle accountCaching_;
};

}  // namespace game
