/*
 * Plays on several named devices of one player and checks that syncing through the cloud row
 * neither loses progress nor counts it twice. A test changes Record(), lets Sync, SyncPlayerData
 * or Save(true) carry it to the server, and compares it with what Load or RawRow finds there.
 * SignInOn changes the device, whose own stored record then takes part in the next sync. Some
 * tests repeat a disturbance one frame later each round, until it falls after the end of the sync,
 * so that no frame in between goes untested.
 */
#include "SyncTest.h"
#include "account/cloud/Keys.h"
#include "account/cloud/PlayerDeletion.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "account/players/PfUserDataClass.h"
#include "engine/data/Crypto.h"
#include "engine/files/Preferences.h"
#include "online/codec/PayloadCodec.h"
#include "playerdata/currency/WumpleInventory.h"
#include "support/FullRecord.h"

namespace game {
namespace {

using engine::Json;
using online::Fault;
using testing::Contains;
using testing::HasSubstr;

class CloudTest : public SyncTest {
 protected:
  // The default ID is read anew at each call, so it follows whoever is signed in at that moment.
  LoadFromAzureResult Load(const std::string& id = Service().playFabId) {
    return Answer<LoadFromAzureResult>(
        [&](auto done) { VuvavedDynamoDB::Instance()->LoadPlayerById(done, id); });
  }
  // No rowKey and an empty one are different things: without one the signed-in player's row is
  // written, while an empty string names a row that doesn't exist. The record is passed by
  // pointer, which is fine because Answer waits for the result.
  bool Save(const VuvavedPlayerData& record, std::optional<std::string> rowKey = {}) {
    return Answer<bool>([&](auto done) { VuvavedDynamoDB::Instance()->SavePlayer(done, &record, rowKey); });
  }
  // Also of the one that runs, if any.
  int CountSyncs() {
    // Starts at 1 if a sync is under way, then counts each change from idle to syncing over 120
    // frames. A sync that starts in the same frame in which another ends is not told apart from
    // it.
    int syncs = Service().isSyncingPlayerData;
    for (int frame = 0; frame < 120; ++frame) {
      const bool wasSyncing = Service().isSyncingPlayerData;
      Play().Frames();
      syncs += !wasSyncing && Service().isSyncingPlayerData;
    }
    return syncs;
  }
  // Without what the device remembers of the sync.
  static std::string Progress() {
    // Works on a copy, because clearing the device part of the real record would make the next
    // sync forget its state.
    VuvavedPlayerData record = Record();
    record.device = {};
    return engine::ToJson(record).Write();
  }
  static void Buy(const std::string& costume, const std::string& decoration, int price) {
    Record().AddCoins(-price);
    Record().ownedCostumes.push_back(costume);
    Record().unlockedNPCs.push_back(decoration);
    // The price also sets the place: 100 gives column 10 and 250 gives column 25, so the two
    // purchases of the provider test don't stand on each other.
    Record().placematPositions.Edit().emplace_back(NpcPlacematData::NewUniqueId(decoration), decoration,
                                                   kDefaultLocation, int2{price / 10, 9}, true);
  }
};

// --- the row ---

TEST_F(CloudTest, ARecordComesBackToTheLetter) {
  SignInOn("phone");
  VuvavedPlayerData record = FullRecord();
  record.facebookId.clear();
  // The values are picked to break a careless codec: quotes need escaping, the language has
  // letters and an emoji beyond ASCII, and the sale time is above 2^53, so its last digits would
  // be lost on the way through a double.
  record.playerId = "a \"quoted\" id";
  record.appleId = "001.5e2f0c6a9b7d4e31";
  record.playerLanguage = "Português do Brasil 🫧";
  record.NewLocationSaleEndTime = 639'123'456'789'012'345;
  record.adFreePointsAccumulated = 1.2345678f;
  record.AddLevelScore(7, 1200);
  ASSERT_TRUE(Save(record));
  EXPECT_EQ(engine::ToJson(*Load().playerData).Write(), engine::ToJson(record).Write());

  const std::string body = engine::ToText(online::CompressionTool::LoadData<engine::Bytes>(RawRow()));
  const std::string time = Json::Parse(body)["playerData"]["time"].AsText();
  EXPECT_NEAR(std::stod(time), static_cast<double>(Now().UnixMilliseconds()), 5000);
  // The signature covers the bare player ID, without the backslashes that the body puts before its
  // quotes, followed by the key and the very digits of the time in the body.
  const std::string signature = engine::ToHex(engine::Md5(record.playerId + Keys::LAMBDA_SEC_SIG() + time));
  EXPECT_THAT(body, testing::StartsWith(
                        R"({"signature":")" + signature + R"(","playerData":{"time":")" + time +
                        R"(","playerid":"a \"quoted\" id","appleId":"001.5e2f0c6a9b7d4e31","playerdata":{)"));
  // The letters are taken as unsigned because a signed char would make bytes from 128 up negative,
  // and they would pass.
  EXPECT_TRUE(std::ranges::all_of(body, [](unsigned char letter) { return letter < 128; }));

  EXPECT_FALSE(Save(record, "")) << "there is no such row";
  EXPECT_FALSE(Save(record, "ben")) << "the function refuses another player's row";
}

TEST_F(CloudTest, OlderRowsLoadAndDamagedOnesAreNeverOverwritten) {
  SignInOn("phone");
  EXPECT_TRUE(Load().notFound);
  Record().highScore = 77;
  const Json current = Json::MakeObject({{"playerdata", engine::ToJson(Record())}});
  auto plain = [](const Json& container) {
    return engine::ToBase64(Json::MakeObject({{"playerData", container}}).Write());
  };
  const std::string unpadded = plain(current).substr(0, plain(current).find('='));
  // The forms in turn: plain Base64; Base64 in quotes, without padding and with a stray backslash;
  // the container as JSON text instead of an object; an old version; and no version at all. All
  // must give the high score of 77.
  for (const std::string& row :
       {plain(current), "\"" + unpadded + "\\\"", plain(current.Write()),
        plain(Json::Parse(R"({"playerdata": {"version": "2.13.1", "highScore": 77}})")),
        plain(Json::Parse(R"({"playerdata": {"highScore": 77}})"))}) {
    PutRawRow(row);
    const LoadFromAzureResult loaded = Load();
    ASSERT_TRUE(loaded.isSuccessful) << row;
    EXPECT_EQ(loaded.playerData->highScore, 77);
  }

  // An unreadable row must be reported as corrupted and not as missing. A missing row is simply
  // written anew by a sync, which would destroy what could still be rescued from a damaged one.
  for (const std::string& row : {std::string(), std::string("not Base64!"), engine::ToBase64("no JSON"),
                                 plain(Json::Parse(R"({"playerdata": 5})"))}) {
    PutRawRow(row);
    const LoadFromAzureResult loaded = Load();
    EXPECT_TRUE(loaded.isCorrupted && !loaded.isSuccessful && !loaded.notFound) << row;
    EXPECT_FALSE(Sync());
    EXPECT_EQ(RawRow(), row);
    EXPECT_FALSE(TakeErrors().empty());
  }
}

TEST_F(CloudTest, TheRemoteFlagsSwitchReadingWritingAndSimplifying) {
  Configure("VEZ", {{"SimplifyPlayerData", true}, {"sendTimesToPlayFab", true}});
  SignInOn("phone");
  Record().AddCoins(40);
  Record().AddLevelScore(7, 1200);
  const int coins = Record().GetCoins();
  // Empties the list of requests, so that the next check sees only those of the sync.
  TakeRequests();
  ASSERT_TRUE(Sync());
  EXPECT_THAT(TakeRequests(), Contains(HasSubstr("WriteEvent")));
  // Simplifying leaves the level scores out of the row only. The device must keep its own.
  EXPECT_TRUE(Load().playerData->levelScores.empty());
  EXPECT_EQ(Record().levelScores.size(), 1u);
  const std::string row = RawRow();

  // A device that may not read the row must not sync at all. With only writing switched off, the
  // sync further down succeeds: it brings the coins and leaves the row as it was.
  Configure("VEZ", {{"ReadPlayerDataFromAzure310", false}});
  SignInOn("tablet");
  EXPECT_FALSE(Sync());

  Configure("VEZ", {{"EnableSavePlayerDataToAzure", false}});
  SignInOn("tablet");
  EXPECT_TRUE(Sync());
  EXPECT_EQ(Record().GetCoins(), coins);
  EXPECT_EQ(RawRow(), row);
}

TEST_F(CloudTest, DeletingTheRowTellsTheTruth) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  auto erase = [&] { return Answer<bool>([&](auto done) { DeletePlayerDataFromAzure(user, done); }); };
  // Deleting first reads the row and then removes it. A refusal at either step must give false,
  // and the row must still be there. Deleting a row that is already gone counts as success.
  for (const char* step : {"GetDataFromTable", "DeleteTableData"}) {
    Spoil(Fault::Refuse, {.call = step, .times = 1});
    EXPECT_FALSE(erase()) << step;
  }
  EXPECT_TRUE(Load().isSuccessful);
  EXPECT_TRUE(erase());
  EXPECT_TRUE(Load().notFound);
  EXPECT_TRUE(erase());
}

// --- the sync ---

class ProviderTest : public CloudTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Each, ProviderTest, testing::Values("VEZ", "PlayFab", "Firebase"));

TEST_P(ProviderTest, DevicesThatPlayApartEndWithEverything) {
  Configure(GetParam());
  SignInOn("phone");
  Record().AddCoins(1000);
  const int coins = Record().GetCoins();
  Record().highestLevelCompletedIndex = Record().lastLevelCompleted = 12;
  Record().currentQuestStatusList.emplace_back();
  Record().currentStreakEventId = "harvest";
  Record().activeSeasonalEventId = "spring";
  Record().activeSeasonalEventPlayerStartTime = Now();
  ASSERT_TRUE(Sync());
  // These purchases are made after the phone's sync, so the tablet knows nothing of them when it
  // makes its own.
  Buy("Raincoat", "Bench", 100);
  WumpleInventory::AddCoins(500, CoinEffector::BUYCOINS, "coinpack1");

  SignInOn("tablet");
  ASSERT_TRUE(Sync());
  Buy("StrawHat", "Fountain", 250);
  WumpleInventory::AddCoins(500, CoinEffector::BUYCOINS, "coinpack1");
  ASSERT_TRUE(Sync());

  // The phone comes first because it still has purchases to send. The tablet then fetches them,
  // and the fresh device has nothing but the cloud. Both costumes cost 350 together, and the same
  // coin pack was bought once on each device, so it must count twice.
  for (const char* device : {"phone", "tablet", "fresh"}) {
    SCOPED_TRACE(device);
    SignInOn(device);
    ASSERT_TRUE(Sync());
    EXPECT_EQ(Record().GetCoins(), coins - 350 + 2 * 500);
    EXPECT_THAT(Record().ownedCostumes, testing::UnorderedElementsAre("Raincoat", "StrawHat"));
    for (const char* decoration : {"Bench", "Fountain"})
      EXPECT_THAT(Record().placematPositions.All(),
                  Contains(testing::Field(&NpcPlacematData::npcId, decoration)).Times(1));
    EXPECT_EQ(Record().currentQuestStatusList.size(), 1u);
    EXPECT_EQ(Record().currentStreakEventId, "harvest");
    EXPECT_EQ(Record().activeSeasonalEventId, "spring");
    EXPECT_EQ(Record().playerId, user);
  }
}

TEST_F(CloudTest, AFreshDeviceGetsEveryMemberAndKeepsItOverARestart) {
  SignInOn("phone");
  Record() = FullRecord();
  Record().activeMinimapEventRewardsGiven = false;  // Else the start ends that event.
  Record().firebaseId = user;
  ASSERT_TRUE(Sync());
  const Json onPhone = engine::ToJson(Record());
  SignInOn("tablet");
  ASSERT_TRUE(Sync());
  // Signing in again on the same device restarts the game, so the record compared below is the one
  // the tablet stored, not the one the sync left in memory.
  SignInOn("tablet");
  const Json onTablet = engine::ToJson(Record());
  for (const auto& [key, value] : onPhone.Members()) {
    // The time of a report, lists that a new game adds its own to, and what each device has for itself.
    if (key == "bIU" || key == "pP" || key == "pLo" || key == "uNPC" || key == "dC" || key == "uHOC")
      continue;
    EXPECT_EQ(onTablet[key].Write(), value.Write()) << key;
  }
  EXPECT_TRUE(Record().OwnsWumple("BeehiveDecor"));
}

TEST_F(CloudTest, CoinsWonInAnyFrameOfASyncStay) {
  SignInOn("phone");
  Record().backupData.emplace();
  int coins = Record().GetCoins();
  EXPECT_TRUE(Sync([&] {
    // A second request during a sync is not queued: its call-back hears a failure, and the running
    // sync goes on.
    Service().SyncPlayerData([](bool success, const std::string&) { EXPECT_FALSE(success); });
    for (; Service().isSyncingPlayerData; ++coins) {
      Record().AddCoins(1);
      Play().Frames();
    }
  }));
  EXPECT_EQ(Record().GetCoins(), coins);
  EXPECT_TRUE(*VuvavedSaveService::cloudSyncSuccessful);
}

// The phone may break before the player saves again.
TEST_F(CloudTest, WhatIsSavedInAnyFrameOfASyncReachesTheCloud) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  bool isWithin = true;
  // Each round changes the record one frame later than the last. The final round is the one in
  // which the sync was over before the change. At most two syncs may follow: the running one and
  // one more for what came too late for it.
  for (int frames = 0; isWithin; ++frames) {
    SCOPED_TRACE(frames);
    Service().Save(true);
    Play().Frames(frames);
    isWithin = Service().isSyncingPlayerData;
    Record().AddCoins(1);
    Service().Save(true);
    EXPECT_THAT(CountSyncs(), testing::Le(2));
    EXPECT_EQ(Load().playerData->GetCoins(), Record().GetCoins());
  }
}

TEST_F(CloudTest, WhatAnotherDeviceWritesInAnyFrameOfASyncStays) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  int first = 0, late = 0;
  // Each round ends in one of two ways. Either the tablet's write comes before the phone's, which
  // then has to merge it, or it comes after and is refused because its revision is outdated. The
  // counters add up to the number of frames to wait, so each round writes one frame later.
  for (bool isWithin = true; isWithin;) {
    SCOPED_TRACE(first + late);
    const LoadFromAzureResult read = Load();
    VuvavedPlayerData tablet = *read.playerData;
    // The label changes only after a write that got through, so each gift in the row has its own.
    // A refused write never reached the row, and its label can be used again.
    tablet.AddCoins(30, "tablet" + std::to_string(first));
    Record().AddCoins(1);
    const int coins = Record().GetCoins();
    Service().SyncPlayerData();
    Play().Frames(first + late);
    isWithin = Service().isSyncingPlayerData;
    const auto written = Answer<PfSaveRowResult>(
        [&](auto done) { VuvavedDynamoDB::Instance()->SavePlayer(done, &tablet, {}, read.revision); });
    EXPECT_NE(written.IsSuccess, written.IsOutdated);
    ++(written ? first : late);
    Play().WaitUntil("the sync ends", [] { return !Service().isSyncingPlayerData; });
    EXPECT_EQ(Load().playerData->GetCoins(), coins + (written ? 30 : 0));
  }
  // Makes sure the rounds really hit the sync at several frames before the phone's write and at
  // least once after it.
  EXPECT_GT(first, 3);
  EXPECT_GT(late, 0);
}

// It was given up long ago, and the same sent again with more.
TEST_F(CloudTest, AnUploadThatArrivesDuringTheNextOneCountsOnce) {
  SignInOn("phone");
  WinForGoal(5);
  ASSERT_TRUE(Sync());
  const int coins = Record().GetCoins();
  const auto win = [] {
    WinForGoal(2);
    Record().AddCoins(10);
    Record().boosterInventory.Add(BoosterType::SuperFill, 1);
  };
  // The cut upload reaches the row although the phone hears of a failure. Its row is kept aside,
  // the former one put back, and the late one set in again after the next sync has read. That
  // sync's own write then meets a changed row.
  const std::string before = RawRow();
  win();
  Spoil(Fault::Cut, {.call = "UpdateTableData"});
  EXPECT_FALSE(Sync());
  Mend();
  const std::string late = RawRow();
  PutRawRow(before);

  win();
  Service().SyncPlayerData();
  Service().Save(true);
  Play().WaitUntil("it has read the row", [] { return !Record().device.isSyncDue; });
  PutRawRow(late);
  Play().WaitUntil("the sync ends", [] { return !Service().isSyncingPlayerData; });
  for (int sync = 0; sync < 2; ++sync) {
    // The late row holds the first win, and the phone holds both. Counted once each, they make 20
    // coins, two boosters and a progress of 5 + 2 + 2 = 9. The second round makes sure that a
    // further sync adds nothing.
    EXPECT_EQ(Record().GetCoins(), coins + 20);
    EXPECT_EQ(Record().activeSeasonalEventProgress, 9);
    EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::SuperFill), 2);
    EXPECT_EQ(Load().playerData->GetCoins(), coins + 20);
    ASSERT_TRUE(Sync());
  }
}

TEST_F(CloudTest, WhatCouldNotBeSentReachesTheCloudByItself) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  const auto check = [this](const std::string& obstacle, const std::function<void()>& remove) {
    SCOPED_TRACE(obstacle);
    // Who saves often waits no longer.
    for (int save = 0; save < 10; ++save) {
      Record().AddCoins(1);
      Service().Save(true);
      Play().Frames(10);
    }
    // The obstacle outlasts the saves. After it is removed nothing saves or syncs on the test's
    // behalf, so only a retry of the service can bring the row up to date within the second wait.
    Play().Wait(20);
    remove();
    Play().Wait(70);
    EXPECT_EQ(Load().playerData->GetCoins(), Record().GetCoins());
  };
  for (const char* call : {"GetDataFromTable", "UpdateTableData"}) {
    for (const Fault fault : {Fault::Refuse, Fault::Stall}) {
      Spoil(fault, {.call = call});
      check(call + std::to_string(static_cast<int>(fault)), [this] { Mend(); });
    }
  }
  Device().isOnline = false;
  check("no network", [this] { Device().isOnline = true; });
}

// Who signs in with a social account does.
TEST_F(CloudTest, WhoWaitsForASyncToEndIsNextToSync) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  std::vector<bool> synced;
  // Takes the vector as a parameter because a coroutine keeps its parameters in its frame, but not
  // the captures of its lambda.
  const auto syncNext = [](std::vector<bool>& synced) -> engine::Routine {
    co_await engine::NextFrame();
    co_await engine::Until([] { return !Service().isSyncingPlayerData; });
    Service().SyncPlayerData([&synced](bool success, const std::string&) { synced.push_back(success); });
  };
  engine::StartRoutine(syncNext(synced));
  for (int save = 0; save < 2; ++save) Service().Save(true);
  Play().WaitUntil("the sync has taken its copy", [] { return !Record().device.isSyncDue; });
  // This save comes after the running sync took its copy, so another sync is due. The waiting
  // routine must get that turn: two syncs in all, and its call-back hears a success.
  Service().Save(true);
  EXPECT_EQ(CountSyncs(), 2);
  EXPECT_THAT(synced, testing::ElementsAre(true));
}

TEST_F(CloudTest, AFaultAtAnyStepLosesNothing) {
  Configure("PlayFab");
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  // The second target lets one read pass and strikes the next, so the sync also fails after it has
  // already seen the row.
  const online::Faults::Target steps[] = {
      {.call = "GetDataFromTable"}, {.call = "GetDataFromTable", .after = 1}, {.call = "UpdateTableData"}};
  for (const auto& step : steps) {
    for (Fault fault : {Fault::Refuse, Fault::Garble, Fault::Cut, Fault::Stall}) {
      SCOPED_TRACE(step.call + " " + std::to_string(step.after) + ", fault " + std::to_string(int(fault)));
      Record().AddCoins(5);
      const std::string record = Progress(), row = RawRow();
      Spoil(fault, step);
      EXPECT_FALSE(Sync());
      Mend();
      EXPECT_EQ(Progress(), record);
      // Only its answer was lost.
      const bool wasWritten =
          step.call == "UpdateTableData" && (fault == Fault::Garble || fault == Fault::Cut);
      EXPECT_EQ(RawRow() != row, wasWritten);
      // Where the row was written although the sync failed, the five coins are already in it. The
      // repeated sync must not add them again.
      ASSERT_TRUE(Sync());
      EXPECT_EQ(Load().playerData->GetCoins(), Record().GetCoins());
    }
  }
}

TEST_F(CloudTest, AnErrorInTheAnswerFailsTheSync) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  Record().AddCoins(5);
  const std::string record = Progress(), row = RawRow();
  Service().playFabId = "ben";
  EXPECT_FALSE(Sync()) << "the function refuses to write another player's row";
  Service().playFabId = user;
  EXPECT_EQ(Progress(), record);
  EXPECT_EQ(RawRow(), row);
  EXPECT_TRUE(Sync());
}

TEST_F(CloudTest, ASyncGivesUpWithoutANetworkOrASignIn) {
  // With nobody signed in, the sync waits about ten seconds for a sign-in before it fails. Without
  // a network it doesn't even begin, as the second part shows.
  CutOffIdentityService();
  StartConfigured();
  const engine::DateTime start = Now();
  EXPECT_FALSE(Sync());
  EXPECT_NEAR((Now() - start).TotalSeconds(), 10, 0.5);

  Mend();
  SignInOn("phone");
  Device().isOnline = false;
  EXPECT_FALSE(Sync([] { EXPECT_FALSE(Service().isSyncingPlayerData); }));
}

TEST_F(CloudTest, ASyncKeepsTheFormerIdAndSendsTheLevel) {
  SignInOn("phone");
  Record().playerId = VuvavedSaveService::GetHashedDeviceId();
  Record().highestLevelCompletedIndex = Record().lastLevelCompleted = 12;
  ASSERT_TRUE(Sync());
  const auto cloud = Load().playerData;
  EXPECT_EQ(cloud->playerId, user);
  EXPECT_EQ(cloud->oldPlayerId, VuvavedSaveService::GetHashedDeviceId());
  SignInOn("tablet");
  EXPECT_EQ(PfUserDataClass::GetStatistic("PlayerLevel"), 12);
}

TEST_F(CloudTest, ProgressUnderASocialIdOrAnotherProvidersKeyIsTakenIn) {
  SignInOn("phone");
  Record().facebookId = "social";
  Record().AddCoins(100);
  const int coins = Record().GetCoins();
  ASSERT_TRUE(Sync());
  VuvavedPlayerData social = VuvavedSaveService::NewSave();
  social.playerId = "social";
  social.AddCoins(20, "gift");
  // Creates the account and signs in to it, because the function lets a player write only their
  // own row.
  Login("social");
  ASSERT_TRUE(Save(social, "social"));

  Configure("PlayFab");
  SignInOn("tablet");
  // The first sync brings the phone's record, stored under the other provider, and with it the
  // facebookId. Only then does the tablet know the social ID, so the gift of 20 coins arrives with
  // the second sync.
  ASSERT_TRUE(Sync());
  EXPECT_EQ(Record().GetCoins(), coins);
  ASSERT_TRUE(Sync());
  EXPECT_EQ(Load().playerData->GetCoins(), coins + 20);
}

TEST_F(CloudTest, TheCloudBringsBackWhatADamagedDeviceHasLost) {
  SignInOn("phone");
  Record().highestLevelCompletedIndex = 30;
  Service().Save(true);
  Play().WaitUntil("the sync ends", [] { return !Service().isSyncingPlayerData; });
  // The game must have quit before its stored record is replaced, or it could write the good one
  // over the damaged one.
  Quit();
  engine::Preferences::SetText("anonymousUser", R"({"version": "3.10.0", "playerDataString": "damaged"})");
  engine::Preferences::Save();

  SignInOn("phone");
  TakeErrors();
  // The damaged record was given up for a new one, whose level lies below the 30 in the cloud. The
  // sync must take the higher value and not upload the reset one.
  EXPECT_EQ(Record().highestLevelCompletedIndex, -2);
  ASSERT_TRUE(Sync());
  EXPECT_EQ(Record().highestLevelCompletedIndex, 30);
}

}  // namespace
}  // namespace game
