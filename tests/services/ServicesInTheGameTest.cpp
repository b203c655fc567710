// The publisher's services where they meet the real village, store and levels.

#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Settings.h"
#include "engine/render/Camera.h"
#include "level/play/VuvavedActualGame.h"
#include "online/notifications/EmbeddedNotificationCenter.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "services/consent/CoppaCompliance.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "story/links/Deeplinks.h"
#include "story/notifications/LocalNotifications.h"
#include "support/Banner.h"
#include "support/OfferTest.h"
#include "support/Reports.h"
#include "village/hud/LowItemPurchaseFlow.h"

namespace game {
namespace {

using namespace testing;

// The goods here and the numbers in ExpectTheOfferOnce belong together: 900 coins, two star
// showers, one character and one decoration.
constexpr const char* kOffer =
    R"(iap-{"sku": "whalepack2", "coins": 900, "starShower": 2, "NPCUnlock": "CloveWumple, GoldenCupDecor"})";

// Drives the whole game from the village through links, taps and popups. Popups are known by their
// key, and most steps wait for a key and then let the screen settle before going on. What was
// gained is then read from the player's record and not only from what is shown.
class ServicesInTheGameTest : public OfferTest {
 protected:
  void Begin() {
    StartInVillage(12, [this] {
      VEZCampaignManager::Instance()->downloadedCampaigns.clear();
      Record().timeOfInstall = Now() - engine::TimeSpan::FromDays(9);
    });
    // Boosters start from none and that is saved, so later checks can compare Owned with the exact
    // number a test has granted.
    Record().boosterInventory.Clear();
    VuvavedSaveService::Instance()->Save(false);
  }
  // The key of the one in front.
  static std::string Popup() {
    IPopup* popup = NewPopupService::Instance()->ActivePopup();
    const std::string name = popup ? popup->GetGameObject().Name() : "";
    // Instances are named like "BuyBoosterPopup(Clone)", and the part before the bracket is the
    // key. A name without a bracket stays whole, because substr with npos takes everything. With
    // no popup the key is empty.
    return name.substr(0, name.find('('));
  }
  // An empty key waits until no popup is in front. A loading screen also has to be gone, since a
  // popup may already be active beneath it.
  void AwaitPopup(const std::string& key) {
    Play().WaitUntil(
        key, [&] { return Popup() == key && !shooter::LoadingScreen::IsLoading(); }, 40);
    Settle();
    Picture(key);
  }
  void TapWhenThere(const std::string& name) {
    Play().WaitUntil(name, [&] { return Play().IsShown(name); });
    Play().Wait(1);
    Play().Tap(name);
  }
  void GoBack() {
    Play().Back();
    Settle();
  }
  std::string PictureOn(const std::string& image) {
    return std::string(Play().Find(image).Get<engine::ImageView>()->GetSprite()->Name());
  }
  // Answers one entry for each copy that is owned, so something granted twice shows up as two
  // places.
  static std::vector<std::string> PlacesOf(const std::string& npcId) {
    std::vector<std::string> places;
    for (const NpcPlacematData& placed : Record().placematPositions.All())
      if (placed.npcId == npcId) places.push_back(placed.location);
    return places;
  }
  // Exact amounts catch both a missing and a doubled grant. The list of unfulfilled products must
  // be empty too, or the same purchase could be granted again at a later start.
  void ExpectTheOfferOnce(int coinsBefore) {
    EXPECT_EQ(Coins(), coinsBefore + 900);
    EXPECT_EQ(Owned(BoosterType::StarShower), 2);
    EXPECT_THAT(PlacesOf("CloveWumple"), ElementsAre(kInventoryLocation));
    EXPECT_THAT(PlacesOf("GoldenCupDecor"), ElementsAre(kInventoryLocation));
    EXPECT_THAT(PurchaseService::Instance().GetUnfulfilledProducts(), IsEmpty());
  }

  // The level's info popup must be on its way when this is called. It returns when the shooter
  // takes input and no loading screen is left, so a tap afterwards is a shot.
  void BeginLevel() {
    AwaitPopup("LevelInfoPopup");
    Play().Tap("Play");
    Play().WaitUntil(
        "the player's turn",
        [] {
          const auto* shooter = engine::FindFirst<VuvavedBubbleShooter>();
          return shooter && shooter->InputEnabled() && !shooter::LoadingScreen::IsLoading();
        },
        40);
    Play().Wait(1);
  }
  // From the village and back to it, as a player far enough for all ads. Tells which came.
  std::string WinLevel() {
    // Both values lie well above what the ads ask for: AdvertisingTest sees the first banner at
    // level 28, and interstitials from level 20 at every sixth play.
    Record().lastLevelCompleted = 40;
    Record().interstitialPlaysSinceView = 9;
    EnterLevel();
    BeginLevel();
    // The answer is "banner interstitial" when both came, " interstitial" with its leading space
    // when only that came, and empty when there were none.
    std::string ads = Play().IsShown("AdBanner") ? "banner" : "";
    // An interstitial lies over the level and has to be closed before the winning shot can be
    // tapped.
    if (Play().IsShown("AdInterstitial")) {
      ads += " interstitial";
      TapWhenThere("Continue");
    }
    engine::FindFirst<VuvavedBubbleShooter>()->isWinCheatActivated = true;
    Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
    AwaitPopup("MissionTallyPopup");
    // Set once more, so that the player still counts as far enough for ads back in the village,
    // whatever the win has written there.
    Record().lastLevelCompleted = 40;
    GoBack();
    AwaitVillage();
    return ads;
  }
  void BuyCoins() {
    Play().Tap("TopBar/CoinCounter/PlusButton");
    Settle();
    Buy("COIN_PACK2");
    Collect();
  }
};

// --- commands ---

TEST_F(ServicesInTheGameTest, CommandsOpenTheVillagesPopupsAndGiveWhatTheyName) {
  Begin();
  const int coins = Coins();
  // An empty popup key stands for a link that opens the platform's store sheet and no popup of the
  // game. A null answer means that the popup is just closed again.
  const struct {
    const char *link, *popup, *shown, *answer;
  } cases[] = {
      {"showShop", "CoinStoreV2Popup", "ShortView", nullptr},
      {"showShop-Coins", "CoinStoreV2Popup", "LongView", nullptr},
      {"showSettings", "SettingsPopup", "About", nullptr},
      {"grantCoins-500", "PurchaseSuccessPopup", "Frame", nullptr},
      {"grantBooster-superFill-2", "PurchaseSuccessPopup", "Frame", nullptr},
      {R"(purchaseByCoins-{"boosterType":"colorClear","quantity":3,"cost":100})", "BuyBoosterPopup", "Buy",
       "Buy"},
      // Nothing is for free: this one costs its usual 299.
      {R"(purchaseByCoins-{"boosterType":"starShower","quantity":1,"cost":0})", "BuyBoosterPopup", "Buy",
       "Buy"},
      {"iap-coinpack1-70", "", "StoreSheet", "Cancel"},
  };
  for (const auto& it : cases) {
    SCOPED_TRACE(it.link);
    Deeplinks::Process(it.link);
    AwaitPopup(it.popup);
    EXPECT_TRUE(Play().IsShown(it.shown));
    if (it.answer) {
      Play().Tap(it.answer);
      // Buying in a popup must end in success, while the one case without a popup cancels the
      // platform's sheet and must end in the failure popup.
      AwaitPopup(*it.popup ? "PurchaseSuccessPopup" : "PurchaseFailPopup");
    }
    GoBack();
    EXPECT_EQ(Popup(), "");
    // If the flag stayed set, it would reach into the next link of the loop.
    EXPECT_FALSE(*LowItemPurchaseFlow::BlockEvent);
  }
  // The sum is 101 more than before: 500 granted, 100 paid for the three color clears and 299 for
  // the star shower, whose link asked for 0. The cancelled purchase adds nothing.
  EXPECT_EQ(Coins(), coins + 500 - 100 - 299);
  EXPECT_EQ(Owned(BoosterType::SuperFill), 2);
  EXPECT_EQ(Owned(BoosterType::ColorClear), 3);

  // Drops the reports of the cases above, so that the count of "sale" below covers these links
  // alone.
  TakeReports();
  for (const char* link : {"event-iam.sale", "heartSend", "levelsChallenge", "minimap", "mission", "fbLike"})
    Deeplinks::Process(link);
  Settle();
  EXPECT_EQ(Popup(), "");
  // ElementsAre wants exactly one opened page for all six links together.
  EXPECT_THAT(Device().openedUrls, ElementsAre(engine::Settings::Get("SOCIAL_PAGE")));
  EXPECT_THAT(TakeReportTexts(), Contains(HasSubstr("sale")).Times(1));
}

TEST_F(ServicesInTheGameTest, AnEarlyShopCommandOpensTheStoreInTheWelcomeWhichGoesOnAlsoOffline) {
  for (bool isOnline : {true, false}) {
    UseDevice(isOnline ? "online" : "offline");
    StartToPlay();
    MakeVeteran(12);
    VEZCampaignManager::Instance()->downloadedCampaigns.clear();
    // The link has to arrive just as the village's scene has loaded, before the welcome is
    // through. The connection also changes only at this moment, so the start itself doesn't depend
    // on isOnline set here.
    engine::World::Instance().SceneLoaded.Add([&](const std::string& scene) {
      if (scene != "Collection") return;
      Device().isOnline = isOnline;
      Deeplinks::Process("showShop");
    });
    EnterGame();
    AwaitPopup(isOnline ? "CoinStoreV2Popup" : "FbNoInternetPopup");
    // The popup opened by the link is left alone here, and the welcome must still come to its end.
    AwaitVillage();
  }
}

TEST_F(ServicesInTheGameTest, ABoosterOfferThatALevelHasCutShortDoesNotHoldUpTheNextWelcome) {
  Begin();
  Deeplinks::Process(R"(purchaseByCoins-{"boosterType":"colorClear","quantity":3,"cost":100})");
  AwaitPopup("BuyBoosterPopup");
  // The level takes the place of an offer that nobody has answered. If the offer still counted as
  // open, the welcome would wait for it and AwaitVillage at the end would run out of time.
  Deeplinks::Process("startLevel");
  AwaitPopup("LevelInfoPopup");
  GoBack();
  AwaitVillage();
}

TEST_F(ServicesInTheGameTest, ABoosterOfferStillAnswersAfterOtherLinks) {
  Begin();
  const std::string offer = R"(purchaseByCoins-{"boosterType":"colorClear","quantity":3,"cost":100})";
  for (const char* next : {"showShop", R"(purchaseByCoins-{"boosterType":"superFill","quantity":0,"cost":5})",
                           "grantCoins-5", "showSettings"}) {
    SCOPED_TRACE(next);
    Deeplinks::Process(offer);
    AwaitPopup("BuyBoosterPopup");
    Deeplinks::Process(next);
    Settle();
    // Some of the links leave one popup and others more, so all are closed in turn. The bound of
    // three turns a popup that won't close into a failed check instead of an endless loop.
    for (int popups = 0; popups < 3 && !Popup().empty(); ++popups) GoBack();
    EXPECT_EQ(Popup(), "");
  }
  // Only the link with a quantity of 0 may log an error, and only once over all four rounds.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Cannot sell 0 boosters.")));
}

TEST_F(ServicesInTheGameTest, TheChallengeCommandOpensAnEndlessLevel) {
  Begin();
  Deeplinks::Process("brunkosChallenge");
  AwaitPopup("LevelInfoPopup");
  EXPECT_TRUE(engine::FindFirst<VuvavedActualGame>()->isInfinityLevel);
}

TEST_F(ServicesInTheGameTest, AGiftIsShownAndItsLastThingFliesOntoTheMat) {
  Begin();
  const int coins = Coins();
  // The decoration is named twice on purpose: both copies must arrive, and neither may be dropped
  // as a duplicate.
  Deeplinks::Process(R"(grantRewards-{"coins": 40, "NPCCostume": "brunko_chef",
      "NPCUnlock": "GoldenCupDecor, CloveWumple, GoldenCupDecor"})");
  AwaitPopup("RewardSequencePopup");
  // The number of taps that the sequence needs isn't fixed here. The loop ends with the popup, or
  // after 30 taps at the latest.
  for (int taps = 0; taps < 30 && !Popup().empty(); ++taps) {
    Play().TapAt({270, 480});
    Play().Wait(0.6);
  }
  Picture("gift-flight");
  // The popup is already gone while the gift is still flying, so the coins are what tells that it
  // has landed.
  Play().WaitUntil("it has landed", [&] { return Coins() > coins; });
  Play().Wait(1);
  Picture("gift-landed");
  // A kill leaves only what was saved, so the checks below prove that the whole gift had reached
  // the stored record: the character stands in the village and both decorations lie in the
  // inventory.
  Kill();
  Start("");
  EXPECT_EQ(Coins(), coins + 40);
  EXPECT_THAT(Record().ownedCostumes, Contains("brunko_chef"));
  EXPECT_THAT(PlacesOf("CloveWumple"), ElementsAre("villageLocation"));
  EXPECT_THAT(PlacesOf("GoldenCupDecor"), ElementsAre(kInventoryLocation, kInventoryLocation));
}

TEST_F(ServicesInTheGameTest, AnOfferBoughtInTheVillageIsShownAndCanBePlaced) {
  Begin();
  const int coins = Coins();
  Deeplinks::Process(kOffer);
  AnswerSheet("Buy");
  AwaitPopup("PurchaseCompletePopup");
  EXPECT_EQ(PictureOn("TwoKinds/Character"), "CloveWumple");
  EXPECT_EQ(PictureOn("TwoKinds/Decoration"), "GoldenCupDecor");
  Collect();
  EXPECT_EQ(Popup(), "");
  ExpectTheOfferOnce(coins);
}

TEST_F(ServicesInTheGameTest, AnOfferBoughtInALevelIsShownAndCanBePlaced) {
  Begin();
  const int coins = Coins();
  EnterLevel();
  BeginLevel();
  Deeplinks::Process("showShop");
  AwaitPopup("CoinStoreV2Popup");
  // The shop is opened and closed first, so the offer also has to work in a level where the store
  // has been used before.
  GoBack();
  Deeplinks::Process(kOffer);
  AnswerSheet("Buy");
  // The same offer is shown by another popup in a level than in the village, where it is
  // PurchaseCompletePopup.
  AwaitPopup("MultiPurchaseSuccessPopup");
  EXPECT_EQ(PictureOn("Goods/Booster2/Picture"), "CloveWumple");
  EXPECT_EQ(PictureOn("Goods/Booster3/Picture"), "GoldenCupDecor");
  GoBack();
  EXPECT_EQ(Popup(), "");
  // With both popups closed the shooter must take input again, or the level would be stuck.
  EXPECT_TRUE(engine::FindFirst<VuvavedBubbleShooter>()->InputEnabled());
  ExpectTheOfferOnce(coins);
}

TEST_F(ServicesInTheGameTest, AnOfferPaidJustBeforeAKillIsGrantedOnTheWayIntoTheVillage) {
  Begin();
  const int coins = Coins();
  Deeplinks::Process(kOffer);
  // The sheet has to be up before the kill is armed, so that the saves made on the way to it don't
  // count.
  Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
  const auto pay = [&] {
    AnswerSheet("Buy");
    AwaitPopup("PurchaseCompletePopup");
  };
  // KillAtSave has to answer true, or the game was never killed during the purchase and the rest
  // would prove nothing.
  ASSERT_TRUE(KillAtSave(1, pay));
  StartToPlay();
  // The payment went through but no coins were stored, so the grant is still owed after the
  // restart. It must come on the way into the village, and just once.
  EXPECT_EQ(Coins(), coins);
  EnterGame();
  WatchRewards();
  AwaitVillage();
  ExpectTheOfferOnce(coins);
}

// --- ads and reports ---

TEST_F(ServicesInTheGameTest, AdsEndWithAPurchaseAndEachStepIsReportedOnce) {
  // The version is set before the first start, so that the change to 3.10.2 later is noticed as an
  // update from this one.
  Device().traits.version = "3.10.1";
  Serve("RemoteConfig/production.json", kWithBanner);
  Begin();
  TakeReports();
  EXPECT_EQ(WinLevel(), "banner interstitial");
  EXPECT_FALSE(Play().IsShown("AdBanner"));
  // With the banner gone its strip at the bottom must be given back, or the village would keep an
  // empty margin.
  EXPECT_EQ(engine::Screen::SafeArea().y, 0);
  BuyCoins();
  Quit();
  Device().traits.version = "3.10.2";
  StartToPlay();
  const std::vector<std::string> reports = TakeReportTexts();
  auto last = reports.begin();
  for (const char* start :
       {"level_start mission_id=13 level_name=HISTORY_13 difficulty=0 level_type=PROGRESSION",
        "level_end mission_id=13 level_name=HISTORY_13 success=1 difficulty=0 mission_initials=",
        "earn_virtual_currency virtual_currency_name=BERRY", "iam.shop.purchaseMade",
        "earn_virtual_currency virtual_currency_name=COIN value=3300", "sessionStart",
        "appUpdated version=3.10.2 previousVersion=3.10.1"}) {
    EXPECT_THAT(reports, Contains(StartsWith(start)).Times(1));
    // Each search begins at the report found before, so the starts must appear in the order of
    // this list, with other reports allowed in between. Contains with Times(1) has already made
    // sure that none comes twice.
    last = std::find_if(last, reports.end(), Matches(StartsWith(start)));
    ASSERT_NE(last, reports.end()) << start << " is out of order";
  }

  EnterGame();
  AwaitVillage();
  // The record is set far enough for ads again, so the purchase is the one thing that keeps both
  // kinds away.
  EXPECT_EQ(WinLevel(), "");
}

TEST_F(ServicesInTheGameTest, ALevelThatIsClosedBeforeItBeginsReportsNothingOfTheOneBefore) {
  Begin();
  // A finished level has to come first, so that there are results which could leak into the next
  // report.
  WinLevel();
  Pass(engine::TimeSpan::FromHours(3));
  EnterLevel();
  AwaitPopup("LevelInfoPopup");
  TakeReports();
  GoBack();
  AwaitVillage();
  // A level closed at its info popup still reports its end, with success=-1. Figures kept from the
  // level won before would stand in place of these zeros.
  EXPECT_THAT(TakeReportTexts(),
              Contains(AllOf(StartsWith("level_end "), HasSubstr(" success=-1 "),
                             HasSubstr("mission_initials=0 mission_results=0_0_0_0_0_0_0 "))));
}

TEST_F(ServicesInTheGameTest, ABannerCoversNoButtonOfTheVillage) {
  // The configuration must be served before the game starts and reads it.
  Serve("RemoteConfig/production.json", kWithBanner);
  Begin();
  Record().lastLevelCompleted = 40;
  ASSERT_TRUE(Advertising::ShowAdBanner());
  Play().Wait(2);
  Picture("village-banner");
  const float top = Play().Find("AdBanner/Strip").Get<engine::RectTransform>()->OnScreen().Max().y;
  const auto buttons = engine::FindAll<engine::Button>();
  // Without a button the loop below would check nothing and pass.
  ASSERT_THAT(buttons, Not(IsEmpty()));
  for (engine::Button* button : buttons) {
    // Screen heights grow upward, so a button is clear of the strip when its lower edge is at the
    // strip's top or higher. One pixel is allowed for rounding.
    const auto area = button->Object().Get<engine::RectTransform>()->OnScreen();
    // A closed pane waits below the screen.
    EXPECT_TRUE(area.y >= top - 1 || area.Max().y <= 0) << button->ToText();
  }
}

// --- the social network ---

TEST_F(ServicesInTheGameTest, TheBadgeAndThenTheLikeButtonPayOnce) {
  Begin();
  const int coins = Coins(), berries = WumpleInventory::WumpleBerryCount();
  EXPECT_FALSE(Play().IsShown("FacebookLikeButton"));
  Picture("badge");
  Play().Tap("FacebookBadge");
  TapWhenThere("Robin");
  TapWhenThere("Take");
  Play().WaitUntil("the village is loaded anew", [&] { return Play().IsShown("FacebookLikeButton"); });
  AwaitVillage();
  Picture("connected");
  EXPECT_FALSE(Play().IsShown("FacebookBadge"));
  Play().Tap("FacebookLikeButton");
  TapWhenThere("Visit");
  Play().Wait(3);
  // After the restart both rewards are compared with the amounts from before the connection, so
  // paying either of them again would show up in the sums below.
  Restart();
  ReachPlay();
  EnterGame();
  AwaitVillage();
  EXPECT_FALSE(Play().IsShown("FacebookLikeButton"));
  EXPECT_EQ(Coins(), coins + 500);
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), berries + 3000);
}

TEST_F(ServicesInTheGameTest, AChildIsAskedToConnectNowhereAndSeesItsNextLifeComing) {
  StartInVillage(12, [this] {
    CoppaCompliance::SetAge(12);
    // No hearts and a timer that starts now make the next life a full wait away, so the countdown
    // is sure to be running in the popup.
    Record().hearts = 0;
    Record().heartReplenishStartTime = Now();
  });
  EXPECT_FALSE(Play().IsShown("FacebookBadge"));
  Play().Tap("PlayButton");
  AwaitPopup("NoHeartsPopup");
  EXPECT_FALSE(Play().IsShown("Incentive"));
  const std::string wait = Play().TextOf("Timer");
  Play().Wait(1);
  // The two are compared as text, which works while they are equally long: 29:58 sorts before
  // 29:59.
  EXPECT_LT(Play().TextOf("Timer"), wait);
  GoBack();
  // With one heart the plus button leads to the refill popup, the second place where a child must
  // not be asked to connect.
  Record().hearts = 1;
  Play().Tap("HeartCounter/PlusButton");
  AwaitPopup("BuyHeartRefillPopup");
  EXPECT_FALSE(Play().IsShown("Incentive"));
}

// --- reminders ---

TEST_F(ServicesInTheGameTest, AMissionIsAnnouncedFromFourLevelsBeforeUnlessItHasAReminderOfItsOwn) {
  StartToPlay();
  // Replaces the level data with just two missions, so that no other one can cause an
  // announcement.
  LevelMetaDatabase::InitializeFrom(
      R"([{"levelIndex": 24, "isMissionLevel": true}, {"levelIndex": 40, "isMissionLevel": true}])");
  const auto isAnnounced = [&](int mission, int levelsToGo) {
    // Puts the player levelsToGo levels before the mission. For mission 40 and 4 to go, the
    // highest completed index is 35; for 0 it is 39, and for -1 the mission itself is already
    // done.
    Record().levelIndexOfLastCollectedMissionReward = mission - 1;
    Record().highestLevelCompletedIndex = mission - 1 - levelsToGo;
    // The game gains and then loses focus, and the reminders are read after it has gone to the
    // background.
    Focus(true);
    Focus(false);
    const auto& center =
        dynamic_cast<online::EmbeddedNotificationCenter&>(*online::NotificationCenter::Instance());
    return std::ranges::any_of(center.All(), [&](const auto& each) {
      return LocalNotifications::Ids(each.id) == LocalNotifications::Ids::UnlockWumple;
    });
  };
  // These are the values just inside and just outside both ends of the range from 0 to 4.
  for (int levelsToGo : {-1, 0, 4, 5})
    EXPECT_EQ(isAnnounced(40, levelsToGo), levelsToGo == 0 || levelsToGo == 4) << levelsToGo;
  // Two levels to go lies inside that range, so the distance can't be the reason for the silence
  // here.
  EXPECT_FALSE(isAnnounced(24, 2));
}

}  // namespace
}  // namespace game
