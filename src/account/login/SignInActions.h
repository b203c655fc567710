#pragma once

#include "account/login/FbResults.h"
#include "engine/base/PerRun.h"
#include "engine/graphs/GraphAction.h"

namespace game {

// Waits for the next result of a sign-in, and sends one of two events.
class AwaitSignInAction : public engine::GraphAction, public engine::Trackable {
 public:
  void Fields(engine::Fields& f) override;
  void Enter() override;
  void Exit() override;

 protected:
  virtual void Begin() {}

 private:
  void OnResult(const FbLoginResult& result);

  std::string onConnected;
  std::string onFailed;
};

// Signs in with the code of the games platform.
class FirebaseSignInAction : public AwaitSignInAction {
 public:
  // Of the last sign-in or link with a provider.
  static inline engine::PerRun<std::string> firebaseId;

 protected:
  void Begin() override;
};

class AnonymousSignInAction : public AwaitSignInAction {
 protected:
  void Begin() override;
};

// For a sign-in that a button has begun.
class TryAppleSignInAction : public AwaitSignInAction {};
class TryFacebookSignInAction : public AwaitSignInAction {};

// After a failure: tells whether the record knows a social account to try instead.
class FirebaseLoginFailAction : public engine::GraphAction {
 public:
  void Fields(engine::Fields& f) override;
  void Enter() override;

 private:
  std::string onFacebookIdExits;
  std::string onAppleIdExists;
  std::string onFailed;
};

}  // namespace game
