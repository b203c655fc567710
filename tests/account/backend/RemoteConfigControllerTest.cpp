/*
 * Runs RemoteConfigController::Init as a routine against scripted services and checks which values
 * reach GameConstants. The test holds the end of the fetch in its hand: Init waits until the fetch
 * source is set or its patience ends, and Frames lets the routine go on. The configuration must be
 * in place before the source is set, since the controller reads it once the fetch has ended. Two
 * states are told apart throughout: constants may be loaded from local values while the controller
 * is still not initialized.
 */
#include "account/backend/EngineRemoteSettings.h"
#include "account/backend/RemoteConfigController.h"
#include "content/constants/ConfigData.h"
#include "content/constants/GameConstants.h"
#include "engine/device/Device.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using online::GameServices;
using online::GameServicesError;
using testing::ElementsAre;
using testing::HasSubstr;

// Does what the test says, when it says so.
struct ScriptedServices : GameServices {
  engine::Task<> Initialize(std::string name) override {
    calls.push_back(name);
    co_return;
  }
  engine::Task<> SignInAnonymously() override {
    calls.push_back("sign in");
    // Refusals are taken from the back, one for each sign-in, so a list of several would be thrown
    // last one first. Once the list is empty, signing in succeeds.
    if (!refusals.empty()) {
      GameServicesError error = refusals.back();
      refusals.pop_back();
      throw error;
    }
    player = "player";
    co_return;
  }
  std::string PlayerId() const override { return player; }
  std::string PlayerName() const override { return {}; }
  engine::Task<std::string> GetPlayerName(bool) override { co_return ""; }
  void ClearSessionToken() override { calls.push_back("clear"); }
  // Not a coroutine itself: it hands out the task of the source. The caller waits until the test
  // calls Set, or goes on with the result if that was set beforehand.
  engine::Task<Fetched> FetchConfiguration() override {
    calls.push_back("fetch");
    return fetch.GetTask();
  }
  const engine::Json& Configuration() const override { return configuration; }
  online::ScoreBoards& Boards() override { throw std::logic_error("The configuration needs no boards"); }

  // Keeps the order of the calls. Initialize leaves the name it was given, the others a fixed
  // word.
  std::vector<std::string> calls;
  std::string player;
  std::vector<GameServicesError> refusals;
  engine::TaskSource<Fetched> fetch;
  engine::Json configuration;
};

class RemoteConfigControllerTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    GameConstants::Reset();
    engine::Device::Instance().isOnline = [this] { return isOnline_; };
    auto services = std::make_unique<ScriptedServices>();
    // GameServices takes ownership in the next line, so this plain pointer is good only until
    // TearDown puts other services in their place.
    services_ = services.get();
    GameServices::Use(std::move(services));
    controller_ = &engine::NewObject<RemoteConfigController>("RemoteConfig");
  }
  // The device's isOnline captures this fixture, so it has to be reset before the fixture goes.
  // The constants are static and would otherwise carry remote values into the next test.
  void TearDown() override {
    GameServices::Use(GameServices::MakeOwn());
    engine::Device::Instance() = {};
    GameConstants::Reset();
    WorldTest::TearDown();
  }

  // The handle converts to true as long as the routine runs, which is how the tests see whether
  // Init still waits.
  engine::RoutineHandle Init() { return engine::StartRoutine(controller_->Init()); }

  bool isOnline_ = true;
  ScriptedServices* services_;
  RemoteConfigController* controller_;
};

TEST_F(RemoteConfigControllerTest, ConstantsFollowTheFetchedConfiguration) {
  // An authentication error makes the controller clear the session token and start over with
  // Initialize, hence the second "production" and "sign in" before the fetch.
  services_->refusals = {{GameServicesError::Kind::Authentication, 401, "unknown token"}};
  engine::RoutineHandle init = Init();
  Frames(5);
  EXPECT_TRUE(init);
  EXPECT_THAT(services_->calls,
              ElementsAre("production", "sign in", "clear", "production", "sign in", "fetch"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Authentication Error: 401 - unknown token")));

  services_->configuration = engine::Json::Parse(R"({
      "flag": true, "HEART_COST": 900, "share": 0.5, "name": "text", "nothing": null,
      "COINPACK1": {"amount": 1500, "superFill": "2", "sku": null}, "STORE_ITEM_COIN_PACK1": {"sku": "remote"}})");
  services_->fetch.Set({.isFromServer = true});
  Frames(3);
  EXPECT_FALSE(init);
  EXPECT_TRUE(controller_->IsInitialized());
  using Controller = RemoteConfigController;
  EXPECT_EQ(Controller::GetConfigDataFromInt("HEART_COST"), 900);
  // A missing number reads as -999, not 0, so callers can tell it from a configured 0. A missing
  // flag reads as plain false.
  EXPECT_EQ(Controller::GetConfigDataFromInt("missing"), -999);
  EXPECT_EQ(Controller::GetConfigDataFromFloat("share"), 0.5f);
  EXPECT_TRUE(Controller::GetConfigDataFromBool("flag"));
  EXPECT_FALSE(Controller::GetConfigDataFromBool("missing"));
  EXPECT_EQ(Controller::GetConfigDataFromString("name"), "text");
  EXPECT_EQ(Controller::GetConfigDataFromJson("COINPACK1")["amount"].AsInt(), 1500);

  // A remote object replaces the local resource as a whole: "discount" is gone from COINPACK1
  // although the configuration doesn't mention it. Members that are null are left out, like "sku"
  // and "nothing". A single value becomes a resource with one attribute of the same name, and
  // "local", unknown to the configuration, stays.
  VEZResourceManager::Resources resources{{"COINPACK1", {{"discount", "5"}}}, {"local", {{"a", "1"}}}};
  Controller::LoadAllVEZResources(resources);
  const VEZResourceManager::Resources expected{{"COINPACK1", {{"amount", "1500"}, {"superFill", "2"}}},
                                               {"local", {{"a", "1"}}},
                                               {"flag", {{"flag", "true"}}},
                                               {"HEART_COST", {{"HEART_COST", "900"}}},
                                               {"share", {{"share", "0.5"}}},
                                               {"name", {{"name", "text"}}},
                                               {"STORE_ITEM_COIN_PACK1", {{"sku", "remote"}}}};
  EXPECT_EQ(resources, expected);
  EXPECT_EQ(GameConstants::GetInt("HEART_COST"), 900);
  EXPECT_EQ(GameConstants::CoinpackInfos[0].coinAmount, 1500);
  EXPECT_FALSE(GameConstants::StoreItemDataInfos.empty()) << "the local ones stay";
}

TEST_F(RemoteConfigControllerTest, SingleValuesAndListsOfAttributesAreRead) {
  // The key "a" occurs twice in the list, and the later value, "3", wins.
  services_->configuration = engine::Json::Parse(R"({"lives": 7, "name": "text", "list": {"attributes": [
      {"key": "a", "value": "1"}, {"key": "b", "value": "2"}, {"key": "a", "value": "3"}]}})");
  EXPECT_EQ(RemoteConfigController::GetResourceAttributes("list"),
            (VEZResource::AttributeMap{{"a", "3"}, {"b", "2"}}));
  EXPECT_FALSE(RemoteConfigController::GetResourceAttributes("missing"));
  EXPECT_FALSE(RemoteConfigController::GetResourceAttributes("name"));

  // The settings start from local values. The result of TryGet tells whether the value is remote,
  // and the output is filled either way: "lives" gives true and 7 instead of 5, "motto" gives
  // false and the local text. An empty key gives 0 and an error.
  const EngineRemoteSettings settings({{"motto", "local"}}, {{"lives", 5}});
  int number = 0;
  std::string text;
  EXPECT_TRUE(settings.TryGetInt("lives", number));
  EXPECT_EQ(number, 7);
  EXPECT_FALSE(settings.TryGetString("motto", text));
  EXPECT_EQ(text, "local");
  EXPECT_FALSE(settings.TryGetInt("", number));
  EXPECT_EQ(number, 0);
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("key 'name' to attributes"), HasSubstr("null or empty key")));
}

TEST_F(RemoteConfigControllerTest, TheGameGoesOnWithoutServices) {
  isOnline_ = false;
  // Offline, the routine ends within its first step, before any frame has passed, and counts as
  // initialized. A failed fetch, by contrast, leaves the controller uninitialized.
  EXPECT_FALSE(Init());
  EXPECT_THAT(services_->calls, ElementsAre("production")) << "which asks nobody";
  EXPECT_TRUE(controller_->IsInitialized());
  EXPECT_TRUE(GameConstants::ConstantsLoaded());
  EXPECT_FALSE(GameConstants::StoreItemDataInfos.empty());
}

TEST_F(RemoteConfigControllerTest, AFailedFetchLeavesTheLocalConfiguration) {
  // An error of the kind Request is only reported: the fetch is still tried, and its own failure
  // makes the second error.
  services_->refusals = {{GameServicesError::Kind::Request, 503, "busy"}};
  services_->fetch.Set({.failure = "HTTP status 500"});
  engine::RoutineHandle init = Init();
  Frames(5);
  EXPECT_FALSE(init);
  EXPECT_FALSE(controller_->IsInitialized());
  EXPECT_TRUE(GameConstants::ConstantsLoaded());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Request Failed Error: 503 - busy"),
                                        HasSubstr("Error loading remote settings: HTTP status 500")));
}

TEST_F(RemoteConfigControllerTest, ALateConfigurationStillComesIntoForce) {
  engine::RoutineHandle init = Init();
  // 99 frames of 0.1 seconds make 9.9 seconds, and three more make 10.2. Init gives up waiting in
  // between, at about ten seconds, and loads the local constants.
  Frames(99, 0.1f);
  EXPECT_TRUE(init);
  EXPECT_FALSE(GameConstants::ConstantsLoaded());
  Frames(3, 0.1f);
  EXPECT_FALSE(init);
  EXPECT_TRUE(GameConstants::ConstantsLoaded());
  EXPECT_FALSE(controller_->IsInitialized());

  // The first fetch is still open, so this Init joins it instead of asking again. The three calls
  // are those of the first Init: "production", "sign in" and "fetch".
  engine::RoutineHandle again = Init();
  services_->configuration =
      engine::Json::Parse(R"({"HEART_COST": 900, "ConfigData": {"leaderboardProvider": "PlayFab"}})");
  services_->fetch.Set({});
  Frames(3);
  EXPECT_FALSE(again);
  EXPECT_THAT(services_->calls, testing::SizeIs(3)) << "one fetch served both";
  EXPECT_TRUE(controller_->IsInitialized());
  EXPECT_EQ(GameConstants::GetInt("HEART_COST"), 900);
  EXPECT_EQ(controller_->GetConfigData().leaderboardProvider, LeaderboardProviders::PlayFab);
}

}  // namespace
}  // namespace game
