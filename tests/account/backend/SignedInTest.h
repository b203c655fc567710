#pragma once

#include "account/backend/PfAuth.h"
#include "account/backend/PfProfile.h"
#include "account/backend/RemoteConfigController.h"
#include "support/GameTest.h"

namespace game {

// The game without a scene, for tests that talk to its back-end.
class SignedInTest : public GameTest {
 protected:
  void StartConfigured() {
    Start("");
    Play().WaitUntil(
        "a configuration is in force", [] { return RemoteConfigController::Instance()->IsInitialized(); },
        30);
  }

  // Then the game signs nobody in by itself.
  void CutOffIdentityService() {
    Spoil(online::Fault::Refuse, {.service = "identity"});
    AllowErrors("Firebase login failed");
  }

  // Begins an operation with its call-back, and expects that to be called once.
  template <class Result>
  Result Answer(const std::function<void(OnResult<Result>)>& operation) {
    auto results = std::make_shared<std::vector<Result>>();
    operation([results](const Result& result) { results->push_back(result); });
    Play().WaitUntil("the answer comes", [&] { return !results->empty(); }, 40);
    Play().Frames(5);
    EXPECT_EQ(results->size(), 1u);
    return results->front();
  }

  PfLoginResult Login(const std::string& customId, bool createAccount = true) {
    return Answer<PfLoginResult>([&](auto done) { Auth().LoginWithCustomID(customId, createAccount, done); });
  }

  static PfAuth& Auth() { return PfModule::Get<PfAuth>(); }
  static PfProfile& Profile() { return PfModule::Get<PfProfile>(); }
};

}  // namespace game
