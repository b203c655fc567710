/*
 * Plays the start of the game from the first screen to a free Play button, and from there into a
 * level. The tests vary the device, its network, the faults of the servers and the player's
 * earlier sessions, and set limits on how long Play may take. WaitForPlay is the common yardstick,
 * since it asks for the button and for no popup over it. Several tests then go on in the same run
 * or restart, to see that what failed is made up for and that stored answers, ids and progress
 * hold.
 */
#include <locale>
#include <sstream>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "account/backend/RemoteConfigController.h"
#include "account/login/FirebaseManager.h"
#include "content/constants/GameConstants.h"
#include "content/tables/BoosterDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/PfLeaderboard.h"
#include "events/boards/VezLeaderboard.h"
#include "online/ads/AdNetwork.h"
#include "online/backend/client/Backend.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "services/consent/CoppaCompliance.h"
#include "startup/title/TitleScreenController.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "support/GameTest.h"
#include "support/Reports.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::Preferences;
using online::Fault;
using testing::Contains;
using testing::HasSubstr;

// The name of the instance on screen; the popup service knows the same popup by its key, without
// "(Clone)".
constexpr const char* kNeedInternet = "NeedInternetPopUp(Clone)";
constexpr const char* kConfiguration = "RemoteConfig/production.json";

class StartUpTest : public GameTest {
 protected:
  // Of a player who is asked nothing.
  void StartAsAdult() {
    // Has to come before Start, so that the age is known when the game would ask for it.
    CoppaCompliance::SetAge(30);
    Start();
  }
  // `seconds` is the limit under test, not a pause: the wait ends as soon as Play is free.
  void WaitForPlay(double seconds) {
    Play().WaitUntil(
        "Play is there, and nothing over it", [&] { return Play().IsShown("PlayButton") && IsFree(); },
        seconds);
  }
  // Taps one key for each digit: "34" taps Key3, then Key4, then Okay.
  void EnterAge(const std::string& digits) {
    Play().Wait(1);
    for (char digit : digits) Play().Tap(std::string("Key") + digit);
    Picture("start-age");
    Play().Tap("Okay");
  }
  // A popup that is coming or going counts as well, so that no tap falls into a transition.
  static bool IsFree() {
    return !NewPopupService::Instance()->ActivePopup() && !NewPopupService::Instance()->IsTransitioning();
  }
  // The 999 comes back only when no level is configured, which keeps that case apart from the -1
  // of the first level.
  static int LevelIndex() { return shooter::BaseGameInitializer::GetLevelConfiguration("levelIndex", 999); }
  static TitleScreenController& Title() { return *engine::FindFirst<TitleScreenController>(); }
};

TEST_F(StartUpTest, AFirstStartAsksAndLeadsToTheFirstLevelAndASecondAsksNothing) {
  Device().traits.locale = "de-DE";
  Device().traits.language = "German";
  Start();
  EnterAge("34");
  // Far longer than a start takes, to show that the form waits for an answer and no time limit
  // passes it by.
  Play().Wait(30);
  Picture("start-consent");
  EXPECT_FALSE(Play().IsShown("PlayButton")) << "time with the form on screen doesn't count";
  EXPECT_FALSE(Play().IsShown("Status"));
  Play().Tap("ConsentSheet/Panel/Answers/Agree");
  WaitForPlay(1);
  Picture("start-play");
  EXPECT_TRUE(online::AdNetwork::Instance().HasConsent());
  EXPECT_TRUE(online::Backend::Instance().IsLoggedIn());
  EXPECT_EQ(VuvavedSaveService::Instance()->playFabId, FirebaseManager::Instance()->UserId);
  EXPECT_NE(VuvavedSaveService::Instance()->vezId, "");

  // Leftovers that must not harm the game: a pause time that is no date, and inputs that are all
  // locked. Both must be gone once the level runs.
  Preferences::SetText("LASTTIMEPAUSE", "yesterday");
  shooter::InputLocker::SetAllowedInputs(0);
  EnterGame();
  Play().Wait(3);
  Picture("start-level");
  EXPECT_EQ(LevelIndex(), -1);
  EXPECT_EQ(VuvavedSaveService::Record()->currentMissionId, "FindZinnet");
  EXPECT_EQ(Preferences::GetText("LASTTIMEPAUSE"), "");
  EXPECT_FALSE(shooter::InputLocker::IsLocked(shooter::InputLocker::SHOOT));

  MakeVeteran(4);
  Restart();
  // One second leaves no room for the age or the form, so both answers must have been stored.
  WaitForPlay(1);
  EnterGame();
  AwaitVillage();
  EnterLevel();
  EXPECT_EQ(LevelIndex(), 4);
}

TEST_F(StartUpTest, InGermanyOnlyAnAdultWhoAgreesGivesConsentAndASecondStartOfflineKnowsAll) {
  struct Case {
    std::string age, answer;
    bool consent;
  };
  for (const Case& c : {Case{"34", "Agree", true}, Case{"34", "Decline", false}, Case{"15", "", false}}) {
    SCOPED_TRACE(c.age + c.answer);
    // Age and answer also name the device, as in "34Agree", so each case starts with nothing
    // stored.
    UseDevice(c.age + c.answer).traits.locale = "de-DE";
    Start();
    EnterAge(c.age);
    Play().Wait(1);
    // At 15 there is no form to answer, and Play must come without one.
    if (!c.answer.empty()) Play().Tap("ConsentSheet/Panel/Answers/" + c.answer);
    WaitForPlay(1);
    EXPECT_EQ(online::AdNetwork::Instance().HasConsent(), c.consent);
    const std::string user = FirebaseManager::Instance()->UserId;
    EXPECT_NE(user, "");

    AllowErrors("The server does not answer");
    // From here on consent and user id can only come from what the device has stored.
    Device().isOnline = false;
    Restart();
    WaitForPlay(1);
    // A form that came late would show within these seconds.
    Play().Wait(6);
    EXPECT_FALSE(Play().IsShown("ConsentSheet"));
    EXPECT_EQ(online::AdNetwork::Instance().HasConsent(), c.consent);
    EXPECT_EQ(FirebaseManager::Instance()->UserId, user);
  }
}

TEST_F(StartUpTest, AFreshDeviceOfAKnownUserGoesOnWhereTheOtherStopped) {
  // The same platform player on two devices is what ties them to one user.
  Device().settings["GAMES_PLATFORM_PLAYER"] = "wenla";
  StartToPlay();
  VuvavedSaveService::Record()->highestLevelCompletedIndex = 5;
  Restart();
  ReachPlay();

  UseDevice("tablet").settings["GAMES_PLATFORM_PLAYER"] = "wenla";
  // The first two reads of the cloud fail, so the start has to try again instead of beginning a
  // new game at level 0.
  Spoil(Fault::Refuse, {.call = "GetDataFromTable", .times = 2});
  StartToPlay();
  EXPECT_EQ(VuvavedSaveService::Record()->highestLevelCompletedIndex, 5);
}

TEST_F(StartUpTest, TwoPlayersWhoShareADeviceKeepTheirOwnGames) {
  // Starts the game anew and returns the record of that run, which is used before the next start.
  auto startAs = [&](const char* device, const char* player) -> VuvavedPlayerData& {
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
    return *VuvavedSaveService::Record();
  };
  for (auto [device, player, level] : {std::tuple("phone", "wenla", 20), {"tablet", "pia", 5}}) {
    startAs(device, player).highestLevelCompletedIndex = level;
    VuvavedSaveService::Instance()->Save(true);
    // The save goes on after the call returns; changing the device earlier could cut it short.
    Play().WaitUntil("the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
  }
  // After the first round each device has seen both players. Coming back to the phone shows that
  // neither player's stay on the tablet has changed what the other has.
  for (const char* device : {"phone", "tablet", "phone"}) {
    EXPECT_EQ(startAs(device, "wenla").highestLevelCompletedIndex, 20);
    EXPECT_EQ(startAs(device, "pia").highestLevelCompletedIndex, 5);
  }
}

TEST_F(StartUpTest, AGameBegunWithoutANetworkIsAddedToThePlayersOther) {
  AllowErrors("");
  // Adds to whatever the record holds, so what is left after the merge shows where each booster
  // came from.
  const auto win = [&](int boosters) {
    VuvavedPlayerData& record = *VuvavedSaveService::Record();
    record.boosterInventory.items[BoosterType::SuperFill] += boosters;
    VuvavedSaveService::Instance()->Save(true);
    Play().WaitUntil("the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
  };
  UseDevice("tablet").settings["GAMES_PLATFORM_PLAYER"] = "wenla";
  StartToPlay();
  win(10);

  UseDevice("phone").settings["GAMES_PLATFORM_PLAYER"] = "wenla";
  // Offline from the start, so the phone begins a game of its own that knows nothing of the ten
  // boosters on the tablet.
  Device().isOnline = false;
  StartToPlay();
  Device().isOnline = true;
  // Without an identity there is no player to whom the save could belong in the cloud.
  Play().WaitUntil(
      "there is an identity", [] { return FirebaseManager::Instance()->isLoggedIn; }, 60);
  win(2);
  Restart();
  ReachPlay();
  // The sum of 10 and 2. Taking the newer game would leave 2, and taking the richer one 10.
  EXPECT_EQ(VuvavedSaveService::Record()->boosterInventory.GetQuantity(BoosterType::SuperFill), 12);
}

TEST_F(StartUpTest, WithoutANetworkPlayComesAtOnce) {
  AllowErrors("");
  Device().traits.locale = "fr-FR";
  Device().isOnline = false;
  Start();
  EnterAge("12");
  // Short enough to show that the start doesn't sit out any time limit while the device knows it
  // is offline.
  WaitForPlay(1);
  EXPECT_FALSE(online::AdNetwork::Instance().HasConsent());
  Restart();
  WaitForPlay(1);
  EXPECT_TRUE(GameConstants::ConstantsLoaded());
  EnterGame();
}

TEST_F(StartUpTest, AStartWithoutANetworkIsMadeUpForWhenThereIsOne) {
  AllowErrors("The server does not answer");
  StartToPlay();
  Device().isOnline = false;
  Restart();
  ReachPlay();
  VuvavedSaveService& saves = *VuvavedSaveService::Instance();
  // Clears the flag first, so that a success from an earlier sync isn't taken for this one.
  const auto isSynced = [&] {
    *VuvavedSaveService::cloudSyncSuccessful = false;
    saves.Save(true);
    Play().Wait(2);
    return *VuvavedSaveService::cloudSyncSuccessful;
  };
  EXPECT_FALSE(isSynced());
  Device().isOnline = true;
  // Time for the game to notice the network by itself; nothing restarts it or signs in by hand.
  Play().Wait(5);
  EXPECT_TRUE(isSynced());
  EXPECT_TRUE(LeaderboardController::Instance()->Initialized);
}

TEST_F(StartUpTest, WithoutANetworkTheValuesOfTheLastSessionHoldUntilNewOnesCome) {
  AllowErrors("");
  // serve("VEZ", "123") yields "leaderboardProvider": "VEZ" and "BOOSTERPRICE_STARSHOWER": 123.
  // The price goes in without quotes, as a number.
  const auto serve = [&](const std::string& provider, const std::string& price) {
    Serve(kConfiguration, R"({"EnableNewLeaderboards": true, "ConfigData": {"leaderboardProvider": ")" +
                              provider + R"("}, "BOOSTERPRICE_STARSHOWER": )" + price + "}");
  };
  const auto price = [] {
    return engine::Load<BoosterDatabase>("BoosterDatabase")->GetCoinCost(BoosterType::StarShower);
  };
  const auto provider = [] { return LeaderboardController::Instance()->LeaderboardProvider; };
  serve("VEZ", "123");
  StartToPlay();
  Device().isOnline = false;
  // Offline now, so the 123 and the provider can only be those kept from the session before.
  Restart();
  ReachPlay();
  EXPECT_EQ(price(), 123);
  EXPECT_EQ(provider(), &LeaderboardProviderModule::Get<VezLeaderboard>());

  serve("PlayFab", "456");
  Device().isOnline = true;
  // The new values must take hold in the running game, as there is no restart.
  Play().Wait(10);
  EXPECT_EQ(price(), 456);
  EXPECT_EQ(provider(), &LeaderboardProviderModule::Get<PfLeaderboard>());
}

TEST_F(StartUpTest, AVeryFirstStartThatFailedIsMadeUpForInTheSameRun) {
  AllowErrors("");
  // The identity is refused once only, while the configuration and the services are refused until
  // Mend.
  const struct {
    const char* name;
    bool isOnline;
    std::vector<online::Faults::Target> refused;
  } cases[] = {{"without a network", false, {}},
               {"without an identity", true, {{.service = "identity", .times = 1}}},
               {"without a configuration", true, {{.call = kConfiguration}, {.service = "services"}}}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    UseDevice(each.name).isOnline = each.isOnline;
    for (const auto& target : each.refused) Spoil(Fault::Refuse, target);
    StartToPlay();
    // The faults end before the game is entered, but the device without a network stays offline
    // until after that, so its recovery happens away from the title.
    Mend();
    EnterGame();
    Device().isOnline = true;
    Play().Wait(60);
    EXPECT_FALSE(FirebaseManager::Instance()->UserId.empty());
    EXPECT_TRUE(online::Backend::Instance().IsLoggedIn());
    EXPECT_TRUE(RemoteConfigController::Instance()->IsInitialized());
    EXPECT_TRUE(LeaderboardController::Instance()->Initialized);
    *VuvavedSaveService::cloudSyncSuccessful = false;
    VuvavedSaveService::Instance()->Save(true);
    Play().Wait(2);
    EXPECT_TRUE(*VuvavedSaveService::cloudSyncSuccessful);
  }
}

TEST_F(StartUpTest, NoFailingServiceKeepsPlayAwayOrNagsThePlayer) {
  AllowErrors("");
  for (const std::string service : {"identity", "backend", "content", ""}) {
    for (Fault fault : {Fault::Refuse, Fault::Garble, Fault::Stall}) {
      const std::string name = service + std::to_string(static_cast<int>(fault));
      SCOPED_TRACE(name);
      UseDevice(name);
      Spoil(fault, {.service = service});
      StartAsAdult();
      int warnings = 0;
      // Counts each time the warning begins to appear, even if it were gone again by the next
      // look.
      NewPopupService::Instance()->GetPopup<IPopup>("NeedInternetPopUp")->IntroStartEvent.Add([&](IPopup&) {
        ++warnings;
      });
      // Frames of half a second: the budgets count time, not frames.
      int frames = 0;
      // At most 120 frames of half a second, which is one minute.
      for (; frames < 120 && !Play().IsShown("PlayButton"); ++frames) {
        // From the thirteenth frame on, after 6.5 seconds, the player must see that something is
        // going on.
        if (frames > 12) EXPECT_TRUE(Play().IsShown("Status"));
        // Closes the warning as a player would, but not in mid-transition. Left open it would
        // cover Play, and WaitForPlay would fail.
        if (Play().IsShown(kNeedInternet) && !NewPopupService::Instance()->IsTransitioning()) Play().Back();
        Pass(engine::TimeSpan::FromSeconds(0.5));
      }
      WaitForPlay(1);
      // The bool counts as 1 or 0: exactly one warning where the content fails, and none where
      // only the identity or the backend does.
      EXPECT_EQ(warnings, service == "content" || service.empty());
      // Ends the faults, or they would add up over the twelve rounds.
      Mend();
    }
  }
}

TEST_F(StartUpTest, ACloudThatDoesNotAnswerHoldsANewPlayerUpForTwentySeconds) {
  AllowErrors("");
  Spoil(Fault::Stall, {.call = "GetDataFromTable"});
  StartAsAdult();
  // Two seconds more than the twenty, for the rest of the start.
  WaitForPlay(22);
}

TEST_F(StartUpTest, AServerThatReturnsEndsTheWait) {
  AllowErrors("");
  Spoil(Fault::Refuse, {.call = kConfiguration});
  Spoil(Fault::Refuse, {.service = "backend"});
  StartAsAdult();
  Play().Wait(5);
  Picture("start-slow");
  EXPECT_TRUE(Play().IsShown(kNeedInternet));
  EXPECT_EQ(Play().TextOf("Status"), "Loading resources...");
  Mend();
  // Nobody taps the warning away here. As WaitForPlay accepts no active popup, it has to close by
  // itself once the server is back.
  WaitForPlay(4);
  EXPECT_TRUE(RemoteConfigController::Instance()->IsInitialized());
  EXPECT_TRUE(online::Backend::Instance().IsLoggedIn());
}

TEST_F(StartUpTest, ALoginWaitsForItsIdAndTheConfigurationChoosesThePlayersId) {
  AllowErrors("");
  Serve(kConfiguration, R"({"ConfigData": {"leaderboardProvider": "PlayFab"}})");
  Spoil(Fault::Refuse, {.service = "identity"});
  StartAsAdult();
  WaitForPlay(2);
  // A login needs the id from the identity service, so until there is one not a single request may
  // go to the backend.
  EXPECT_THAT(TakeRequests(), testing::Not(Contains(HasSubstr("backend"))));
  Mend();
  FirebaseManager::Instance()->SignInAnonymous();
  Play().Wait(1);
  ASSERT_TRUE(online::Backend::Instance().IsLoggedIn());
  // With this provider the player's id is that of the backend's session; in the first test, which
  // serves no configuration of its own, it is the user id.
  EXPECT_EQ(VuvavedSaveService::Instance()->playFabId, online::Backend::Instance().Session()->playerId);
}

// Kills the start at its first save, then on a new device at its second, and so on, and starts
// again after each kill. The loop ends when a start gets through without reaching the save asked
// for.
TEST_F(StartUpTest, KilledAtAnyStepTheNextStartWorks) {
  int kills = 0;
  for (;; ++kills) {
    UseDevice(std::to_string(kills)).traits.locale = "de-DE";
    if (!KillAtSave(kills + 1, [&] { StartToPlay(); })) break;
    StartToPlay();
    EXPECT_TRUE(online::Backend::Instance().IsLoggedIn()) << kills;
  }
  // At least two saves must have been interrupted, or the loop would have shown little.
  EXPECT_GT(kills, 1);
}

TEST_F(StartUpTest, SupportCanBeReachedFromTheTitle) {
  StartToPlay();
  std::vector<std::string> links;
  // Collects the links instead of opening them, so the test can see that there was exactly one.
  engine::Device::Instance().openUrl = [&](const std::string& url) { links.push_back(url); };
  for (const char* button : {"SettingsButton", "Support"}) {
    Play().Tap(button);
    Play().Wait(1);
  }
  EXPECT_THAT(links, testing::ElementsAre(testing::StartsWith("mailto:")));
}

TEST_F(StartUpTest, RemoteValuesHoldInTheSameRunAndEnteringAgainDoublesNothing) {
  Serve(kConfiguration, R"({"THEME": "Dusk", "BOOSTERPRICE_STARSHOWER": 123,
                            "Campaigns": {"Campaigns": [{"campaignName": "Spring"}]}})");
  StartAsAdult();
  std::size_t campaignsAtEvent = 0;
  // Added while the start is under way, so it sees the state at the moment of the event. The
  // campaigns must already be there then; if they came later, the count would stay 0.
  GameConstants::ConstantsLoadedEvent.Add([&] {
    if (auto* manager = VEZCampaignManager::Instance())
      campaignsAtEvent = manager->downloadedCampaigns.size();
  });
  WaitForPlay(1);
  Picture("start-theme");
  EXPECT_EQ(campaignsAtEvent, 1u);
  EXPECT_EQ(engine::Load<BoosterDatabase>("BoosterDatabase")->GetCoinCost(BoosterType::StarShower), 123);
  // The served theme "Dusk" becomes part of the picture's name.
  EXPECT_EQ(Play().Find("Sky").Get<engine::ImageView>()->GetSprite(),
            engine::Load<engine::Sprite>("Title/SkyDusk"));

  // Root objects would grow if entering again created services a second time, and the store items
  // if the constants were added to the old ones.
  const auto countObjects = [] {
    int roots = 0;
    engine::World::Instance().ForEachRoot([&](engine::GameObject&) { ++roots; });
    return std::pair(roots, GameConstants::StoreItemDataInfos.size());
  };
  const auto before = countObjects();
  Play().Open("Title");
  // Runs the set-up by hand on the title just opened again, the harshest case of entering twice.
  Title().Init();
  WaitForPlay(1);
  EXPECT_EQ(countObjects(), before);
}

TEST_F(StartUpTest, TheAdRulesAreInForceWhenTheConstantsAreAnnounced) {
  StartAsAdult();
  // The banners must be off beforehand, or finding them on at the event would prove nothing.
  ASSERT_FALSE(Advertising::UseInGameBanners());
  std::vector<bool> bannersAtEvent;
  GameConstants::ConstantsLoadedEvent.Add([&] { bannersAtEvent.push_back(Advertising::UseInGameBanners()); });
  WaitForPlay(1);
  // One element also means that the event came exactly once.
  EXPECT_THAT(bannersAtEvent, testing::ElementsAre(true));
}

TEST_F(StartUpTest, AGermanDeviceStoresNumbersAndDatesAsAnyOther) {
  struct DecimalComma : std::numpunct<char> {
    char do_decimal_point() const override { return ','; }
  };
  // The locale owns the facet and deletes it. It is made global before the start, so the game
  // meets a device that writes 1,5.
  std::locale::global(std::locale(std::locale::classic(), new DecimalComma));
  Device().traits.locale = "de-DE";
  Device().traits.language = "German";
  StartToPlay();
  // A new stream takes the global locale, so this shows that the start has put the decimal point
  // back.
  EXPECT_EQ((std::ostringstream() << 1.5).str(), "1.5");
  VuvavedSaveService::Record()->adFreePointsAccumulated = 1.5f;
  const engine::DateTime end = Now() + engine::TimeSpan::FromDays(1);
  VuvavedSaveService::Record()->interstitialGracePeriodEndDate = end;
  VuvavedSaveService::Instance()->Save(false);
  Restart();
  EXPECT_EQ(VuvavedSaveService::Record()->adFreePointsAccumulated, 1.5f);
  // Looks at the stored text itself, as a value written and read with the same comma would come
  // back right and hide the mistake.
  EXPECT_THAT(SavedRecord().Write(), HasSubstr(":1.5"));
  EXPECT_EQ(VuvavedSaveService::Record()->interstitialGracePeriodEndDate, end);
  EXPECT_THAT(SavedRecord().Write(), HasSubstr("2027-03-02T12:"));
}

TEST_F(StartUpTest, TheMessagesThatPlayAsksForOutliveTheTitle) {
  StartToPlay();
  VuvavedSaveService::Record()->highestLevelCompletedIndex = 3;
  EnterGame();
  Play().Wait(2);
  const std::vector<std::string> reports = TakeReportTexts();
  // Each must arrive exactly once, although the title that began them is gone by now.
  for (const char* last : {"shopGameplayLayout", "checkSales5"})
    EXPECT_THAT(reports, Contains(HasSubstr(last)).Times(1));
}

TEST_F(StartUpTest, TheBackKeyAsksButNotOverAPopupOrDuringALoad) {
  Start();
  Play().Wait(1);
  // The age must be given, so Back must not close this popup.
  Play().Back();
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("AgeGatePopup(Clone)"));
  ReachPlay();
  // The first Back brings up the question whether to leave, the second closes it.
  for (bool isAsked : {true, false}) {
    Play().Back();
    Play().Wait(1);
    EXPECT_EQ(Play().IsShown("ExitPopup(Clone)"), isAsked);
  }
  Play().Tap("PlayButton");
  Play().Back();
  // A second press while the level loads must not start another load, and the Back before it must
  // not open a popup. The title is still there to be called, because the load hasn't replaced it
  // yet.
  Title().OnPlayButtonClicked();
  EXPECT_TRUE(IsFree());
  EXPECT_THAT(Log(), testing::Not(HasSubstr("multiple levels")));
}

TEST_F(StartUpTest, ItsOwnPanelsOpenAndCloseAndLeavePlayFree) {
  StartToPlay();
  Title().OpenSocialPopup();
  Play().Wait(1);
  Picture("title-social");
  // Called directly, as if the login had been refused, since no real sign-in can run here.
  Title().OnAppleFinishEvent(false, "refused");
  Play().Wait(1);
  Picture("title-error");
  Play().Tap("LogginErrorPopup(Clone)/Frame/Answers/Ok");
  // Also proves that the error and the panel below it are closed, as any popup left would keep
  // Play from being free.
  WaitForPlay(1);
  Title().ShowEULegalPopup();
  Play().Wait(1);
  Picture("title-legal");
  Play().Back();
  WaitForPlay(1);
  Play().Wait(0.5);
  Picture("title");

  // Consent is given first, so that declining has something to take back.
  online::AdNetwork::Instance().SetConsent(true);
  Title().ShowAdvertisementPopup();
  Play().Wait(1);
  Picture("title-consent");
  Play().Tap("Decline");
  EXPECT_FALSE(online::AdNetwork::Instance().HasConsent());
  // This tells whether the question has been answered, not what the answer was: it is true even
  // after Decline.
  EXPECT_TRUE(TitleScreenController::HasAdvertisementConsent());
  EnterGame();
}

}  // namespace
}  // namespace game
