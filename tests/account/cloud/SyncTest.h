#pragma once

#include "../backend/SignedInTest.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "account/login/FirebaseManager.h"
#include "engine/files/Files.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

// Devices of one player, who is signed in on each, and syncs when the test says so.
class SyncTest : public SignedInTest {
 protected:
  // The provider decides whether the row's key is the user's id or that of the back-end's player.
  void Configure(const std::string& provider, const engine::Json::Object& flags = {}) {
    engine::Json values = engine::Json::MakeObject(
        {{"EnableSavePlayerDataToAzure", true},
         {"ReadPlayerDataFromAzure310", true},
         {"ConfigData", engine::Json::MakeObject({{"leaderboardProvider", provider}})}});
    for (const auto& [name, value] : flags) values.Set(name, value);
    Serve("RemoteConfig/production.json", values.Write());
  }

  // As the user whom the first device became.
  void SignInOn(const std::string& device) {
    const std::string signIn = UseDevice(device).Path("persistent/Identity/user.json");
    ASSERT_TRUE(keptSignIn_.empty() || engine::Files::Write(signIn, keptSignIn_));
    StartConfigured();
    Play().WaitUntil("the user is known", [] { return FirebaseManager::Instance()->isLoggedIn; });
    keptSignIn_ = engine::Files::ReadText(signIn).value();
    user = FirebaseManager::Instance()->UserId;
    Play().WaitUntil("the back-end knows the user", [] { return Auth().IsInitialized(); });
    Play().Frames(5);
  }

  bool Sync(const std::function<void()>& meanwhile = [] {}) {
    const bool isSynced = Answer<bool>([&](auto done) {
      Service().SyncPlayerData([done](bool success, const std::string&) { done(success); });
      meanwhile();
    });
    EXPECT_FALSE(Service().isSyncingPlayerData);
    return isSynced;
  }

  std::string RawRow() {
    return Answer<PfGetRowResult>([](auto done) { Profile().GetProfileFromAzure(Service().playFabId, done); })
        .Row["RawData"]
        .AsText();
  }
  void PutRawRow(const std::string& rawData) {
    ASSERT_TRUE(
        Answer<bool>([&](auto done) { Profile().SaveProfileToAzure(Service().playFabId, rawData, done); }));
  }

  // Which the player begins on whichever device they come to play for it first.
  static void WinForGoal(int progress) {
    VuvavedPlayerData& record = Record();
    if (AddOnce(record.seasonalEventsPlayed, std::string("roses"))) {
      record.activeSeasonalEventId = "roses";
      record.activeSeasonalEventPlayerStartTime = ServerTime::Now() - engine::TimeSpan::FromHours(1);
    }
    if (!record.activeSeasonalEventId.empty()) record.activeSeasonalEventProgress += progress;
  }

  static VuvavedSaveService& Service() { return *VuvavedSaveService::Instance(); }
  static VuvavedPlayerData& Record() { return Service().playerData; }

  std::string user;

 private:
  std::string keptSignIn_;
};

}  // namespace game
