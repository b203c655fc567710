/*
 * Checks how a player is signed in: anonymously, through the games platform, with Apple or with a
 * social account, and what happens when a step is refused, stalls or is cancelled. SignInTest
 * starts the game and turns callbacks into results that a test can compare. The Apple and social
 * fixtures build on it and gather the outcome of each attempt in finishes, in order. Most tests
 * then compare user ids and the saved game, since a sign-in may change the user but must not lose
 * what was won.
 */
#include <filesystem>

#include "account/backend/PfAuth.h"
#include "account/backend/RemoteConfigController.h"
#include "account/login/AppleSignInService.h"
#include "account/login/FbAuth.h"
#include "account/login/FirebaseManager.h"
#include "account/login/SignInWithApple.h"
#include "content/constants/GameConstants.h"
#include "content/records/QuestEventBus.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Text.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/resources/Template.h"
#include "online/backend/client/Backend.h"
#include "online/identity/client/GamesPlatform.h"
#include "online/identity/client/Identity.h"
#include "online/server/Database.h"
#include "online/server/Server.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/CoppaCompliance.h"
#include "services/identity/FbStorage.h"
#include "services/identity/apple/AppleSignInButton.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "support/GameTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using online::Fault;
using testing::ElementsAre;
using testing::HasSubstr;

class SignInTest : public GameTest {
 protected:
  static FirebaseManager& Manager() { return *FirebaseManager::Instance(); }

  std::string StartSignedIn(const std::string& scene = "EmptyScene") {
    CoppaCompliance::SetAge(30);
    Start(scene);
    Play().WaitUntil(
        "the player is signed in", [] { return Manager().isLoggedIn; }, 20);
    return Manager().UserId;
  }

  // As the title leaves it.
  void StartWithCloud() {
    StartSignedIn();
    // Being signed in isn't enough for the tests that use the back end: PfAuth and the constants
    // are ready later, each in its own time.
    Play().WaitUntil("the cloud is there", [] {
      return PfModule::Get<PfAuth>().IsInitialized() && GameConstants::ConstantsLoaded();
    });
    Play().Wait(1);
  }

  // Turns a callback into a return value by letting the game run until the answer comes. What is
  // passed as meanwhile runs right after the call and before that wait, so it can disturb a
  // request that is still under way. The callback writes to a local variable, so the method must
  // not return before the answer.
  FbLoginResult ResultOf(
      void (FbAuth::*call)(OnFbResult), const std::function<void()>& meanwhile = [] {}) {
    std::optional<FbLoginResult> result;
    (FbModule::Get<FbAuth>().*call)([&](const FbLoginResult& given) { result = given; });
    meanwhile();
    Play().WaitUntil("there is a result", [&] { return result.has_value(); });
    return *result;
  }

  // The template needs a canvas above it to be shown and tapped. Its copy is found by the name
  // with (Clone) added, as in FacebookBadge(Clone).
  engine::GameObject& Place(const std::string& name) {
    engine::GameObject& screen = engine::NewObject("Screen");
    screen.Add<engine::Canvas>();
    engine::GameObject& object =
        engine::Instantiate(engine::Load<engine::Template>("Accounts/" + name), &screen);
    Play().Frames(2);
    return object;
  }

  // Waits a second before the tap and another after it, so it doesn't suit tests that need to act
  // while the tap still takes effect. Those call Play().Tap themselves.
  void TapWhenThere(const std::string& name) {
    Play().WaitUntil(name, [&] { return Play().IsShown(name); });
    Play().Wait(1);
    Picture(name);
    Play().Tap(name);
    Play().Wait(1);
  }
};

TEST_F(SignInTest, TheAnonymousUserStaysAlsoOfflineAndADamagedFileGivesANewOne) {
  const std::string user = StartSignedIn();
  Quit();
  AllowErrors("The server does not answer");
  Device().isOnline = false;
  // Without a network the user can only come from the file on the device, which is the one damaged
  // below.
  EXPECT_EQ(StartSignedIn(), user);
  Quit();

  Device().isOnline = true;
  ASSERT_TRUE(engine::Files::Write(Device().Path("persistent/Identity/user.json"), "{"));
  AllowErrors("set aside");
  EXPECT_NE(StartSignedIn(), user);
}

TEST_F(SignInTest, WhateverGoesWrongIsReported) {
  AllowErrors("Firebase login failed");
  Spoil(Fault::Stall, {.service = "identity"});
  Start("EmptyScene");
  EXPECT_THAT(ResultOf(&FbAuth::SignInAnonymously).ErrorMessage, HasSubstr("NoAnswer"));
  EXPECT_FALSE(Manager().isLoggedIn);
  Mend();

  // The sign-out comes while the request is under way. The caller still gets an answer, namely
  // that it was canceled.
  EXPECT_EQ(
      ResultOf(&FbAuth::SignInAnonymously, [] { online::Identity::Instance()->SignOut(); }).ErrorMessage,
      "SignInAnonymouslyAsync was canceled.");
  EXPECT_THAT(ResultOf(&FbAuth::LoginCustomToken).ErrorMessage, HasSubstr("InvalidToken"));
  EXPECT_FALSE(ResultOf(&FbAuth::SignInWithAppleToken).IsSuccess);
  EXPECT_FALSE(ResultOf(&FbAuth::LinkAppleAccount).IsSuccess);
  // Even with no Identity to ask, the call has to answer with a failure, or ResultOf would wait in
  // vain.
  online::Identity::Use(nullptr);
  EXPECT_FALSE(ResultOf(&FbAuth::SignInAnonymously).IsSuccess);
}

TEST_F(SignInTest, TheGamesPlatformsPlayerIsOneUserEverywhereAndEachFailureEndsAnonymously) {
  AllowErrors("Firebase login failed");
  auto startOn = [&](const std::string& device) {
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = "pia";
    return StartSignedIn("Title");
  };
  const std::string user = startOn("phone");
  EXPECT_EQ(startOn("tablet"), user);

  // The code is good for one use: the same one is handed in twice, and the second sign-in fails.
  const auto code = online::GamesPlatform::Instance()->RequestServerSideAccess();
  Play().Frames(2);
  std::vector<bool> results;
  for (int use = 0; use < 2; ++use)
    FbModule::Get<FbAuth>().SignInWithGamesCode(code.Result(),
                                                [&](auto& result) { results.push_back(result.IsSuccess); });
  Play().Frames(2);
  EXPECT_THAT(results, ElementsAre(true, false));

  // Each round uses a device named after the call, so no user is stored there from before. Whether
  // the credential or the code is refused, the start still ends signed in, but as somebody else.
  for (const char* call : {"SignInWithCredential", "GamesCode"}) {
    Spoil(Fault::Refuse, {.call = call});
    EXPECT_NE(startOn(call), user);
  }
}

TEST_F(SignInTest, TheStorageAnswersForItsAddressOnly) {
  StartSignedIn();
  std::vector<bool> results;
  for (const char* address : {"", "storage://elsewhere"}) {
    // The address is kept in the reference and not passed along, so it has to be set before each
    // request.
    FbScriptable::Get<CloudStorageReference>()->urlRef = address;
    FbModule::Get<FbStorage>().GetStoreData(
        [&](const FbGetDataResult& result) { results.push_back(result.IsSuccess); });
    Play().Frames(2);
  }
  EXPECT_THAT(results, ElementsAre(true, false));
}

// --- Apple ---

class AppleSignInTest : public SignInTest {
 protected:
  // Can be called for one device after another within a test. Each call places a new button and
  // empties finishes, so the list holds what happened on the latest device.
  void StartOn(const std::string& device) {
    AllowErrors("Credentials error");
    UseDevice(device).settings["APPLE_ACCOUNT"] = "ada";
    StartWithCloud();
    engine::GameObject& object = Place("AppleButton");
    EXPECT_FALSE(object.IsActive());
    // The button starts out hidden, so it is shown by hand before its state is checked.
    object.SetActive(true);
    button = object.Get<AppleSignInButton>();
    button->CheckButtonState();
    finishes.clear();
    button->FinishEvent.Add([this](bool success, const std::string&) { finishes.push_back(success); });
  }

  void Click() {
    button->Clicked();
    Play().Wait(2);
  }

  // The first click tries the silent login, which fails for an account that hasn't been used yet.
  // The second brings up the choice of accounts. The guest's id is noted before, to tell later
  // whether the user stayed the same.
  void ConnectPhone() {
    StartOn("phone");
    guest = Manager().UserId;
    Click();
    Click();
    TapWhenThere("Account");
    Play().Wait(2);
  }

  engine::Ref<AppleSignInButton> button;
  std::vector<bool> finishes;
  std::string guest;  // As whom the phone was played on.
};

TEST_F(AppleSignInTest, TheRowStaysThatOfTheAccountWhenTheConfigurationComesAgain) {
  Serve("RemoteConfig/production.json", R"({"ConfigData": {"leaderboardProvider": "PlayFab"}})");
  ConnectPhone();
  const std::string player = online::Backend::Instance().Session()->playerId;
  StartOn("tablet");
  // If the tablet already had the phone's row, the checks below would prove nothing.
  ASSERT_NE(VuvavedSaveService::Instance()->playFabId, player);
  // One click is enough here, with no account to choose, because the silent login already works
  // once the phone has connected.
  Click();
  EXPECT_EQ(VuvavedSaveService::Instance()->playFabId, player);

  RemoteConfigController& remoteConfig = *RemoteConfigController::Instance();
  // Loading the configuration again must not put the tablet's earlier row back in place of the
  // account's.
  remoteConfig.StartRoutine(remoteConfig.Init());
  Play().Wait(1);
  EXPECT_EQ(VuvavedSaveService::Instance()->playFabId, player);
}

TEST_F(AppleSignInTest, ASecondDeviceGetsTheSameGame) {
  const auto win = [&](int boosters) {
    VuvavedPlayerData& record = *VuvavedSaveService::Record();
    record.boosterInventory.items[BoosterType::SuperFill] += boosters;
    VuvavedSaveService::Instance()->Save(true);
    Play().Wait(2);
  };
  // The level of 17 and the 10 boosters belong to the phone's game. The tablet wins 2 of its own
  // before it connects, so the joined game has level 17 and 10 + 2 = 12 boosters.
  Prepare(R"({"highestLevelCompletedIndex": 17, "lastLevelCompleted": 17})");
  ConnectPhone();
  win(10);
  EXPECT_THAT(finishes, ElementsAre(false, true)) << "The first tap tries the silent login";
  using std::filesystem::perms;
  // The file holds the Apple sign-in, so nobody but its owner may read or write it.
  EXPECT_EQ(std::filesystem::status(SignInWithApple::PersistedSignWithAppleDataPath()).permissions(),
            perms::owner_read | perms::owner_write);
  const std::string user = Manager().UserId;

  StartOn("tablet");
  EXPECT_NE(Manager().UserId, user);
  win(2);
  // The refusal strikes after the silent login, so the click ends in a failure. The next click
  // asks for the account again and succeeds.
  Spoil(Fault::Refuse, {.call = "SignInWithCredential"});
  Click();
  EXPECT_THAT(finishes, ElementsAre(false));
  Mend();
  finishes.clear();
  Click();
  TapWhenThere("Account");
  Play().Wait(2);
  EXPECT_THAT(finishes, ElementsAre(true));
  EXPECT_EQ(Manager().UserId, user);
  EXPECT_EQ(VuvavedSaveService::Record()->highestLevelCompletedIndex, 17);
  EXPECT_EQ(VuvavedSaveService::Record()->boosterInventory.GetQuantity(BoosterType::SuperFill), 12);
}

TEST_F(AppleSignInTest, WhatIsSavedWhileItConnectsIsNoFailure) {
  StartOn("phone");
  Click();
  Click();
  // Tapped directly, without the waits of TapWhenThere, so that the 60 saves fall into the time in
  // which the account is being connected.
  Play().Tap("Account");
  for (int frame = 0; frame < 60; ++frame) {
    VuvavedSaveService::Instance()->Save(true);
    Play().Frames();
  }
  Play().Wait(2);
  EXPECT_THAT(finishes, ElementsAre(false, true)) << "The first tap tries the silent login";
}

TEST_F(AppleSignInTest, AFailedLoginToTheBackEndIsNoSuccessAndALaterOneBringsTheGame) {
  Prepare(R"({"highestLevelCompletedIndex": 17, "lastLevelCompleted": 17})");
  ConnectPhone();
  const std::string row = VuvavedSaveService::Instance()->playFabId;
  StartOn("tablet");
  const std::string rowBefore = VuvavedSaveService::Instance()->playFabId;
  // Identity still answers while the back end doesn't, so the user changes but nobody is logged in
  // there. That must count as a failure, and the row of the earlier user must not stay in use.
  Spoil(Fault::Refuse, {.service = "backend"});
  Click();
  EXPECT_THAT(finishes, ElementsAre(false));
  EXPECT_NE(VuvavedSaveService::Instance()->playFabId, rowBefore) << "that is the row of another user";
  EXPECT_FALSE(online::Backend::Instance().IsLoggedIn());

  Mend();
  // Nobody clicks again: after Mend the game has to log in by itself, and then fetch the saved
  // level with a later sync.
  Play().WaitUntil(
      "somebody is logged in", [] { return online::Backend::Instance().IsLoggedIn(); }, 35);
  Play().Wait(1);
  EXPECT_EQ(VuvavedSaveService::Instance()->playFabId, row);
  Play().WaitUntil(
      "the game is there", [] { return VuvavedSaveService::Record()->highestLevelCompletedIndex == 17; }, 65);
}

TEST_F(AppleSignInTest, AnAccountHasOneUserAndAUsedTokenIsReplaced) {
  // Refuses the first link. The guest must still become the account's user, and not be replaced by
  // a new one.
  Spoil(Fault::Refuse, {.call = "Link", .times = 1});
  ConnectPhone();
  const std::string user = Manager().UserId;
  EXPECT_EQ(user, guest) << "or the guest's friends and team are gone";
  const auto usedToken = SignInWithApple::SignInData()->identityToken;
  // Signs in again with the token that is already spent. The login notices the duplicate, gets a
  // fresh token and ends with the same user.
  const engine::Task<> again = Manager().FirebaseLoginIOS();
  Play().WaitUntil(
      "it has ended", [&] { return again.IsDone(); }, 12);
  EXPECT_THAT(Log(), HasSubstr("Duplicate credential received"));
  EXPECT_NE(SignInWithApple::SignInData().value().identityToken, usedToken);
  EXPECT_EQ(Manager().UserId, user);

  // A copy, since the logout ends the Apple sign-in. Written back afterwards, it lets the
  // anonymous user try to link an account that already belongs to somebody. That fails and leaves
  // the anonymous user signed in.
  const SignInWithAppleData kept = *SignInWithApple::SignInData();
  Manager().Logout();
  Play().Wait(1);
  const std::string anonymous = Manager().UserId;
  EXPECT_NE(anonymous, user);
  EXPECT_FALSE(AppleSignInService::Instance().IsLoggedInToApple());
  SignInWithApple::WriteJson(kept);
  EXPECT_THAT(ResultOf(&FbAuth::LinkAppleAccount).ErrorMessage, HasSubstr("Already linked"));
  EXPECT_EQ(online::Identity::Instance()->CurrentUserId(), anonymous);
}

TEST_F(AppleSignInTest, WithoutAResultForTenSecondsThePlayerIsSignedInAnonymously) {
  const std::string before = StartSignedIn();
  online::Identity::Instance()->SignOut();
  VuvavedSaveService::Instance()->SetEnabled(false);
  const engine::Task<> login = Manager().FirebaseLoginIOS();
  // Still waiting after 9 seconds and done by 12 at the latest, which places the limit of ten
  // seconds in between.
  Play().Wait(9);
  EXPECT_FALSE(login.IsDone());
  Play().WaitUntil(
      "it has ended", [&] { return login.IsDone(); }, 3);
  EXPECT_NE(Manager().UserId, before);
}

TEST_F(AppleSignInTest, ARevokedOrDamagedSignInEndsAsAnAnonymousOne) {
  AllowErrors("Can't load parse json");
  ConnectPhone();
  const std::string path = SignInWithApple::PersistedSignWithAppleDataPath();
  // Read before the revocation, which deletes the file. The loop below writes it back to try a
  // sign-in that is well formed but no longer valid, after one that can't be parsed and one that
  // lacks its data.
  const std::string revoked = *engine::Files::ReadText(path);
  online::AppleAuth::Instance()->Revoke();
  Play().Wait(1);
  EXPECT_FALSE(engine::Files::Exists(path));

  for (const std::string& kept : {std::string("{ damaged"), std::string(R"({"user": "ada"})"), revoked}) {
    const std::string before = Manager().UserId;
    online::Identity::Instance()->SignOut();
    ASSERT_TRUE(engine::Files::Write(path, kept));
    const engine::Task<> login = Manager().FirebaseLoginIOS();
    // Two seconds are far less than the ten that a login waits for a result, so a bad file has to
    // be noticed at once.
    Play().WaitUntil(
        "it has ended", [&] { return login.IsDone(); }, 2);
    EXPECT_NE(Manager().UserId, before);
  }

  bool isNotFound = false;
  AppleSignInService::OnCredentialsNotFound.Add([&] { isNotFound = true; });
  AppleSignInService::Instance().Init(true);
  Play().Wait(1);
  EXPECT_TRUE(isNotFound);
  EXPECT_FALSE(engine::Files::Exists(path));
}

// --- the social network ---

class SocialLoginTest : public SignInTest {
 protected:
  void StartListening() {
    StartWithCloud();
    // Each attempt that ends adds one entry, so the length of the list also tells whether an
    // attempt ended twice or not at all.
    flow.FinishEvent.Add([this](auto& ended) { finishes.push_back(ended.isFacebookLoginSuccessful); });
  }

  FacebookLoginFlowController flow;
  std::vector<bool> finishes;
};

TEST_F(SocialLoginTest, ConnectingPaysOnce) {
  StartListening();
  int questEvents = 0;
  QuestEventBus::Published.Add(
      [&](QuestType type, int, auto&) { questEvents += type == QuestType::connectToFacebook; });
  const int coins = WumpleInventory::CoinCount();
  flow.StartFlow();
  TapWhenThere("Robin");
  EXPECT_EQ(Play().TextOf("Amount"), "500");
  // The flow isn't over while the reward waits to be taken. It reports its end after Take.
  EXPECT_TRUE(finishes.empty());
  TapWhenThere("Take");
  EXPECT_EQ(questEvents, 1);

  // The second time there is nothing to take and the flow ends by itself. The total read after a
  // restart is 500 higher and not 1000, so the reward was both saved and paid once.
  flow.StartFlow();
  TapWhenThere("Robin");
  EXPECT_THAT(finishes, ElementsAre(true, true));
  Restart("EmptyScene");
  EXPECT_EQ(WumpleInventory::CoinCount(), coins + 500);
  EXPECT_EQ(VuvavedSaveService::Record()->facebookId, "social-Robin");
}

TEST_F(SocialLoginTest, TheCoinsCountAlsoWhenSomethingElseTakesThePlaceOfTheirPopup) {
  StartListening();
  flow.StartFlow();
  TapWhenThere("Robin");
  // Nobody taps Take here. The coins shown must still catch up with those owned, and the flow must
  // still end as a success.
  NewPopupService::Instance()->CloseAllPopups();
  Play().Wait(1);
  EXPECT_EQ(WumpleInventory::ShownCoins(), WumpleInventory::CoinCount());
  EXPECT_THAT(finishes, ElementsAre(true));
}

// Who has connected a social account is known to the games platform only later, and connects it again.
TEST_F(SocialLoginTest, ALateSignInLosesNothingThatWasWonAsEither) {
  const auto win = [&](int boosters) {
    VuvavedPlayerData& record = *VuvavedSaveService::Record();
    record.boosterInventory.items[BoosterType::SuperFill] += boosters;
  };
  const auto connect = [&](bool isPaid) {
    flow.StartFlow();
    TapWhenThere("Robin");
    if (isPaid) TapWhenThere("Take");
    Play().WaitUntil("it has ended", [&] { return !flow.isActive; });
  };
  const auto boosters = [] {
    return VuvavedSaveService::Record()->boosterInventory.GetQuantity(BoosterType::SuperFill);
  };
  const auto sync = [&] {
    VuvavedSaveService::Instance()->Save(true);
    Play().Wait(2);
  };
  // Tries each combination of syncing before the second sign-in, after it, at both times or not at
  // all, since either game may be known to the server or not when they meet.
  for (const char* synced : {"", "first", "second", "both"}) {
    SCOPED_TRACE(synced);
    UseDevice(std::string("phone") + synced);
    StartSignedIn("Title");
    Play().Wait(5);
    win(10);
    connect(true);
    win(5);
    // Wrapped in std::string so that the texts are compared and not the addresses of the literals.
    if (synced == std::string("first") || synced == std::string("both")) sync();

    Quit();
    Device().settings["GAMES_PLATFORM_PLAYER"] = std::string("robin") + synced;
    StartSignedIn("Title");
    Play().Wait(5);
    EXPECT_EQ(boosters(), 15);
    win(2);
    if (synced == std::string("second") || synced == std::string("both")) sync();
    connect(false);
    // 10 + 5 + 2 = 17. Checked once more after a sync, which must not add either game's boosters a
    // second time.
    for (int i = 0; i < 2; ++i) {
      EXPECT_EQ(boosters(), 17);
      sync();
    }
  }
}

// The account has a game of its own on this device, which begins with a guest's.
TEST_F(SocialLoginTest, WhatIsSavedWhileItConnectsHoldsNoRewardBack) {
  // Puts a game under the social account's name that belongs to another user, so connecting has to
  // switch games and not just carry on with the guest's.
  Prepare(R"({"firebaseId": "another user"})", "social-Robin");
  Prepare("{}");
  StartListening();
  flow.StartFlow();
  Play().WaitUntil("the accounts", [&] { return Play().IsShown("Robin"); });
  Play().Wait(0.5);
  Play().Tap("Robin");
  // Saving begins as soon as the other game is in place and goes on each frame, while the reward
  // is still to come.
  Play().WaitUntil("its game", [] { return VuvavedSaveService::Instance()->UserId() == "social-Robin"; });
  for (int frame = 0; frame < 30; ++frame) {
    VuvavedSaveService::Instance()->Save(true);
    Play().Frames();
  }
  TapWhenThere("Take");
  EXPECT_THAT(finishes, ElementsAre(true));
}

TEST_F(SocialLoginTest, CancelledOfflineOrUnansweredTheFlowEndsAndGivesNothing) {
  StartListening();
  flow.StartFlow();
  // Started twice while one flow is active, this gives no result of its own: four starts, but
  // three ends, by cancel, by a stalled provider and without a network.
  flow.StartFlow();
  TapWhenThere("Cancel");
  Spoil(Fault::Stall, {.service = "providers"});
  flow.StartFlow();
  TapWhenThere("Sam");
  Play().Wait(6);
  Device().isOnline = false;
  flow.StartFlow();
  Play().Frames(2);
  EXPECT_THAT(finishes, ElementsAre(false, false, false));
  EXPECT_EQ(VuvavedSaveService::Record()->facebookId, "");
}

TEST_F(SocialLoginTest, TheBadgeAnswersAgainAfterACancel) {
  StartSignedIn();
  Place("FacebookBadge");
  // The second round proves that a cancelled flow leaves the badge ready for another tap.
  for (int time = 0; time < 2; ++time) {
    TapWhenThere("FacebookBadge(Clone)");
    TapWhenThere("Cancel");
  }
}

TEST_F(SocialLoginTest, TheLikeButtonPaysAConnectedAdultOnce) {
  StartWithCloud();
  // The button is hidden without a connected account, then with one at the age of 12. With an
  // account and an age of 30 it shows.
  EXPECT_FALSE(Place("FacebookLikeButton").IsActive());
  VuvavedSaveService::Record()->facebookId = "social-Sam";
  CoppaCompliance::SetAge(12);
  EXPECT_FALSE(Place("FacebookLikeButton").IsActive());
  CoppaCompliance::SetAge(30);
  const int berries = WumpleInventory::WumpleBerryCount();
  const engine::GameObject& button = Place("FacebookLikeButton");
  EXPECT_EQ(button.Find("Tag/Label")->Get<engine::Text>()->GetText(), "3000");

  TapWhenThere("FacebookLikeButton(Clone)");
  // Later closes the offer and pays nothing, so the button must work again. After Visit, another
  // tap while the thanks are on their way must neither open the page again nor pay again.
  TapWhenThere("Later");
  Play().Tap("FacebookLikeButton(Clone)");
  TapWhenThere("Visit");
  Play().Tap("FacebookLikeButton(Clone)");
  Play().Wait(3);
  EXPECT_FALSE(Play().IsShown("Visit"));
  EXPECT_FALSE(button.IsActive());
  EXPECT_THAT(Device().openedUrls, ElementsAre(engine::Settings::Get("SOCIAL_PAGE")));
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), berries + 3000);
  EXPECT_FALSE(Place("FacebookLikeButton").IsActive());

  // Another device is quicker, of which a sync tells while the thanks are on their way.
  VuvavedSaveService::Record()->earnedFacebookLikeIncent = false;
  Place("FacebookLikeButton");
  TapWhenThere("FacebookLikeButton(Clone)");
  TapWhenThere("Visit");
  // Set after the visit but before the payment, so the flag has to be looked at again when the
  // thanks arrive. The total stays at one reward of 3000.
  VuvavedSaveService::Record()->earnedFacebookLikeIncent = true;
  Play().Wait(3);
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), berries + 3000);
}

}  // namespace
}  // namespace game
