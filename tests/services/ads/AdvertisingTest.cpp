/*
 * Plays rewarded videos, interstitials and banners against the embedded ad network and checks who
 * gets them, how often, and what they do to the music, the record, the screen and the reports.
 * Begin starts the game with served rules and gives consent, and only then may the network's
 * client come up. Answers of videos arrive frames after the call and gather in results, so tests
 * let time pass before they look. The AdLimitsTest cases ask the limits directly, with a record
 * and a clock of their own.
 */
#include "content/constants/GameConstants.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "engine/render/Camera.h"
#include "online/ads/EmbeddedAdNetwork.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/AdFreeManager.h"
#include "services/ads/AdLimits.h"
#include "services/ads/AdService.h"
#include "services/ads/Advertising.h"
#include "services/consent/CoppaCompliance.h"
#include "services/consent/UPMManager.h"
#include "services/publisher/VEZManager.h"
#include "store/purchases/PurchaseService.h"
#include "support/Banner.h"
#include "support/GameTest.h"
#include "support/Reports.h"
#include "ui/audio/AudioManager.h"

namespace game {
namespace {

using enum AdLocation;
using engine::TimeSpan;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class AdvertisingTest : public GameTest {
 protected:
  // The order matters: the rules must be loaded and the age known before UPMManager::Init lets the
  // network start. It can be called again after Kill or Quit to start the game anew within one
  // test.
  void Begin(int lastLevel = 40) {
    Serve("RemoteConfig/production.json", kWithBanner);
    Start("");
    CoppaCompliance::SetAge(30);
    Record().lastLevelCompleted = lastLevel;
    Play().WaitUntil("the rules", GameConstants::ConstantsLoaded);
    const AdService& client = *Advertising::Instance()->Object().Get<AdService>();
    EXPECT_FALSE(client.IsInitialized) << "before the player was asked for consent";
    UPMManager::Init();
    Play().WaitUntil("the ad network", [&] { return client.IsInitialized; });
    Play().Frames(3);
  }
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  // Reads back what was written, while Record is the running game's own copy. A check on this one
  // shows that a change has also been saved.
  VuvavedPlayerData Saved() { return engine::FromJson<VuvavedPlayerData>(SavedRecord()); }
  static float Music() { return AudioManager::Instance().bgmVolume(); }

  // The returned value tells whether the video was taken on. Whether it was watched comes later,
  // through the callback into results.
  bool PlayVideo(AdLocation placement = OUTOFHEARTS) {
    return Advertising::PlayRewardedVideo(placement, "HEART",
                                          [this](bool didWatch) { results.push_back(didWatch); });
  }
  // Until it is refused; answers how many it were.
  int WatchAll(AdLocation placement) {
    int count = 0;
    // The bound of 20 is twice the highest cap that a test expects, so a cap that fails gives a
    // wrong count and not an endless loop.
    for (; count < 20 && Advertising::IsPlacementReady(placement); ++count) {
      PlayVideo(placement);
      // A video takes about five seconds: the first test finds no answer after 4.8 and has one
      // after 5.2.
      Play().Wait(5.2);
    }
    return count;
  }
  // As the popup before a level does. True when an interstitial came.
  bool PlayLevel() {
    // The play is counted before the interstitial is asked for, so the sixth play is the first
    // that can show one.
    ++Record().interstitialPlaysSinceView;
    const bool isShown = Advertising::PlayInterstitial(0);
    Play().Wait(1.2);
    if (isShown) {
      Picture("interstitial");
      Play().Tap("Continue");
    }
    // Waits also after a play without an ad, which leaves time for the next interstitial to load.
    Play().Wait(1.2);
    return isShown;
  }

  std::vector<bool> results;
};

TEST_F(AdvertisingTest, AVideoSilencesTheMusicAndEarnsOnceAtItsEnd) {
  Begin();
  AudioManager::Instance().SetBackgroundMusicVolume(0.7f);
  Advertising::Instance()->onRewardedAdFinished.Add([&](bool didWatch) { results.push_back(didWatch); });
  ASSERT_TRUE(PlayVideo());
  // A second request during a video is refused and leaves no answer, since exactly two come in the
  // end: one from the callback of PlayVideo and one from the listener above.
  EXPECT_FALSE(PlayVideo());
  Play().Wait(4.8);
  Picture("video");
  EXPECT_EQ(Music(), 0);
  EXPECT_TRUE(results.empty());

  Play().Wait(0.4);
  EXPECT_THAT(results, ElementsAre(true, true));
  EXPECT_EQ(Music(), 0.7f);
  EXPECT_EQ(Saved().rvViewsToday, 1);
  EXPECT_THAT(TakeReportTexts(),
              Contains(HasSubstr("ad_unit_name=AdVideo ad_format=RewardedVideo currency=USD")));
}

TEST_F(AdvertisingTest, AVideoThatIsClosedFailsOrIsMissingGivesNothingAndTheNextOneWorks) {
  Begin();
  const float volume = Music();
  PlayVideo();
  Play().Wait(2);
  Play().Tap("CloseAd");
  Play().Frames(4);
  {
    // The fault holds only while this object lives, so the end of the block makes the network work
    // again.
    online::AdFaults faults;
    faults.error = "No fill";
    PlayVideo();
    Play().Frames(4);
  }
  Device().isOnline = false;
  EXPECT_FALSE(Advertising::IsPlacementReady(OUTOFHEARTS));
  PlayVideo();
  // The offline failure is the third, and it must not be answered before the call returns. It
  // joins the other two within the next frames.
  EXPECT_EQ(results.size(), 2u) << "never inside the call";
  Play().Frames(4);
  EXPECT_EQ(Music(), volume);
  // Closed, failed and missing videos use up nothing of the day's allowance.
  EXPECT_EQ(Record().rvViewsToday, 0);

  Device().isOnline = true;
  PlayVideo();
  Play().Wait(5.2);
  EXPECT_THAT(results, ElementsAre(false, false, false, true));
}

TEST_F(AdvertisingTest, AnImpressionIsBookedUnderTheAdThatWasSeen) {
  Begin();
  const auto expectImpressionOf = [](const char* name) {
    EXPECT_THAT(TakeReportTexts(),
                Contains(testing::AllOf(testing::StartsWith("ad_impression"),
                                        testing::EndsWith(std::string(" ad_name=") + name))));
  };
  // Drops the reports of the start, so that each check finds only the impression of the ad just
  // shown.
  TakeReports();
  PlayVideo(SECONDCHANCE);
  Play().Wait(5.2);
  expectImpressionOf("SECONDCHANCE");
  ASSERT_TRUE(Advertising::ShowAdBanner());
  Play().Wait(2);
  expectImpressionOf("BANNER");
  // One that isn't seen to its end is told of by nothing else.
  PlayVideo(OUTOFHEARTS);
  Play().Wait(2);
  Play().Tap("CloseAd");
  Play().Frames(4);
  expectImpressionOf("OUTOFHEARTS");
}

TEST_F(AdvertisingTest, TheMusicIsBackAfterAKillButNotOnceItIsSwitchedOff) {
  Begin();
  AudioManager::Instance().SetBackgroundMusicVolume(0.7f);
  PlayVideo();
  Play().Wait(1);
  // The game goes to the background and dies while the video has the music at 0, so the player's
  // own 0.7 has to be restored at the next start.
  Leave();
  Kill();
  Begin();
  EXPECT_EQ(Music(), 0.7f);

  // Here 0 is the player's choice. Restoring the music must not take it for the silence left
  // behind by a video.
  AudioManager::Instance().SetBackgroundMusicVolume(0);
  Quit();
  Begin();
  EXPECT_EQ(Music(), 0);
}

TEST_F(AdvertisingTest, ASilentNetworksVideoCountsOnceAfterAResume) {
  Begin();
  online::AdFaults faults;
  // A silent network never tells that the video has ended, so the game has to settle the answer by
  // itself after the return.
  faults.isSilent = true;
  PlayVideo();
  Play().Wait(1);
  Leave();
  Return();
  Play().Wait(27);
  EXPECT_THAT(results, ElementsAre(true));
  // Once the network speaks again, a late answer must not count the same video twice.
  faults.isSilent = false;
  Play().Frames(4);
  EXPECT_EQ(results.size(), 1u);
  EXPECT_EQ(Record().rvViewsToday, 1);
}

TEST_F(AdvertisingTest, CapsHoldOverMidnightAndAClockThatJumps) {
  SetDate("2027-03-01T23:50:00Z");
  Begin(7);
  // Nothing is offered after level 7, while level 8 below opens the videos.
  EXPECT_EQ(WatchAll(OUTOFHEARTS) + WatchAll(COLLECTIONCOINS) + WatchAll(INGAMEBOOSTER), 0);
  Record().lastLevelCompleted = 8;
  Record().timeOfInstall = Now() - TimeSpan::FromDays(9);
  EXPECT_EQ(WatchAll(OUTOFHEARTS), 10);
  // OUTOFHEARTS has used up all ten views and SECONDCHANCE gets none, so the two share one cap.
  // The double berries below have ten of their own.
  EXPECT_EQ(WatchAll(SECONDCHANCE), 0);
  EXPECT_EQ(WatchAll(POSTLEVELDOUBLEWUMPLEBERRY), 10);
  EXPECT_EQ(WatchAll(COLLECTIONCOINS), 3);
  EXPECT_EQ(WatchAll(INGAMEBOOSTER), 1);

  // Setting the clock two days back and then right again must not start a fresh day and refill the
  // counts.
  for (int days : {-2, 0}) {
    Device().clockAhead = TimeSpan::FromDays(days);
    EXPECT_EQ(WatchAll(OUTOFHEARTS) + WatchAll(COLLECTIONCOINS), 0) << days;
  }
  // It is past midnight now, so the shared count is cleared, but only about a quarter of an hour
  // has gone by and the two placements with cooldowns stay shut. The 46 minutes below make it 61,
  // which opens them again for 3 and 1.
  Pass(TimeSpan::FromMinutes(15));
  EXPECT_TRUE(Advertising::IsPlacementReady(PRERANDOMBOOSTER));
  EXPECT_EQ(WatchAll(COLLECTIONCOINS) + WatchAll(INGAMEBOOSTER), 0);
  Pass(TimeSpan::FromMinutes(46));
  EXPECT_EQ(WatchAll(COLLECTIONCOINS) + WatchAll(INGAMEBOOSTER), 4);
}

TEST(AdLimitsTest, ACooldownIncludesItsLastMomentAndOutlastsMidnight) {
  AdRules rules;
  rules.rewarded.sharedViewsPerDay = 5;
  rules.rewarded.sharedTimer = 30;
  const auto viewed = *engine::DateTime::Of(2027, 3, 1, 23, 50, 0, engine::Zone::Utc);
  VuvavedPlayerData record;
  record.timeOfInstall = viewed;
  record.lastLevelCompleted = 0;
  // The view is counted into the record, so each AdLimits built from it later knows of it. At
  // 23:50 a cooldown of 30 minutes ends at 00:20, on the next day.
  AdLimits(rules, record, viewed).CountVideo(OUTOFHEARTS);
  const auto end = viewed + TimeSpan::FromMinutes(30);
  EXPECT_TRUE(AdLimits(rules, record, end).AgainstVideo(OUTOFHEARTS));
  // One tick, the smallest step of a TimeSpan, decides: at 00:20 sharp the video is still held
  // back.
  EXPECT_FALSE(AdLimits(rules, record, end + TimeSpan(1)).AgainstVideo(OUTOFHEARTS));
}

TEST(AdLimitsTest, OnlyALaterDayClearsTheCountOfInterstitials) {
  AdRules rules;
  rules.interstitial.maxViewsPerDay = 1;
  const auto viewed = *engine::DateTime::Of(2027, 3, 1, 23, 50, 0, engine::Zone::Utc);
  VuvavedPlayerData record;
  record.lastLevelCompleted = 0;
  AdLimits(rules, record, viewed).CountInterstitial();
  // The one view allowed is used up. An earlier day must not clear it, or turning the clock back
  // would win another view, while ten minutes more reach midnight and the next day.
  for (const auto now : {viewed - TimeSpan::FromDays(1), viewed})
    EXPECT_TRUE(AdLimits(rules, record, now).AgainstLoadingInterstitial());
  EXPECT_FALSE(AdLimits(rules, record, viewed + TimeSpan::FromMinutes(10)).AgainstLoadingInterstitial());
}

TEST_F(AdvertisingTest, RulesComeFromTheResourceInUseAndABrokenValueEndsTheReading) {
  Begin(5);
  VEZResourceManager& resources = VEZManager::Instance().SDK.ResourceManager;
  // Only the second set of conditions is in use, and it has interstitials allowed at level 5, too
  // early under the served rules. "perhaps" can't be read as yes or no, which logs one error and
  // leaves OUTOFHEARTS enabled.
  resources.SetResourcesFromJSON({{"IAD_RULES_CONDITIONS_1", {{"resourceInUse", "0"}, {"enabled", "0"}}},
                                  {"IAD_RULES_CONDITIONS_2", {{"resourceInUse", "1"}, {"enabled", "1"}}},
                                  {"RAD_RULES_STATES", {{"allowIngameBooster", "perhaps"}}}});
  Advertising::OnVEZResourcesUpdated();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("OnVEZResourcesUpdated failed: ")));
  EXPECT_TRUE(Advertising::IsInterstitialMinimumLevelReached());
  EXPECT_TRUE(Advertising::IsPlacementEnabled(OUTOFHEARTS));
}

TEST_F(AdvertisingTest, AnInterstitialComesAtEverySixthPlayUntilAPurchase) {
  Begin(19);
  for (int play = 0; play < 6; ++play) EXPECT_FALSE(PlayLevel());
  Record().lastLevelCompleted = 20;
  Play().Wait(1.2);
  // Six plays have gathered and the level is reached, yet with 1 in place of the 0 that PlayLevel
  // passes, nothing is shown.
  EXPECT_FALSE(Advertising::PlayInterstitial(1));
  // The first of these is the seventh play and shows at once, which starts the count anew. The
  // sixth after it shows again, so plays 0 and 6 make two views.
  for (int play = 0; play < 12; ++play) EXPECT_EQ(PlayLevel(), play % 6 == 0) << play;
  EXPECT_EQ(Saved().interstitialViewsToday, 2);

  Advertising::UpdateInterstitialGracePeriod(ProductIdOf("coinpack1"));
  // Five plays have gone by since the last view and this is the sixth, so an interstitial is due
  // and only the grace period holds it back.
  EXPECT_FALSE(PlayLevel());
  Pass(Record().interstitialGracePeriodEndDate - Now() + TimeSpan::FromSeconds(1));
  EXPECT_TRUE(PlayLevel());
}

TEST_F(AdvertisingTest, NoInterstitialComesRightAfterAVideo) {
  Begin();
  for (int play = 0; play < 5; ++play) EXPECT_FALSE(PlayLevel());
  PlayVideo();
  Play().Wait(5.2);
  // The sixth play would be due, but the video just watched holds it back. The play after that
  // gets the interstitial.
  EXPECT_FALSE(PlayLevel());
  EXPECT_TRUE(PlayLevel());
}

TEST_F(AdvertisingTest, AnInterstitialThatIsGoneIsLoadedAgainAndNeverShownToALockedChild) {
  Begin();
  // Nine plays are more than the six needed, so from here on only the connection and the child
  // lock decide.
  Record().interstitialPlaysSinceView = 9;
  Play().Wait(1.2);
  Device().isOnline = false;
  EXPECT_FALSE(PlayLevel());
  EXPECT_FALSE(PlayLevel());
  Device().isOnline = true;
  Play().Wait(1.2);
  GameConstants::ints["CHILDLOCK_INTERSTITIALS"] = 1;
  CoppaCompliance::SetAge(9);
  // The interstitial is loaded by now and due, so the lock alone stops it. With the lock lifted
  // the same child sees it.
  EXPECT_FALSE(PlayLevel());
  GameConstants::ints["CHILDLOCK_INTERSTITIALS"] = 0;
  EXPECT_TRUE(PlayLevel());
}

TEST_F(AdvertisingTest, TheBannerCoversNoButtonOfALevel) {
  Begin(27);
  EXPECT_FALSE(Advertising::ShowAdBanner());
  Record().lastLevelCompleted = 28;
  Play().Open("VuvavedGameplay");
  const auto worldHeightAt = [](float pixels) {
    return engine::Camera::Main()->ScreenToWorld({0, pixels}).y;
  };
  // Both heights are taken before the banner comes, as the measure for how the view changes.
  const float ground = worldHeightAt(0), ceiling = worldHeightAt(engine::Screen::Size().y);
  EXPECT_TRUE(Advertising::ShowAdBanner());
  Play().Wait(5);
  Picture("banner");
  const float top = Play().Find("AdBanner/Strip").Get<engine::RectTransform>()->OnScreen().Max().y;
  EXPECT_GT(top, 50);
  EXPECT_NEAR(engine::Screen::SafeArea().y, top, 1);
  // The strip's top now shows what was at the bottom edge, and the next check finds the ceiling
  // unmoved, so the whole level is fitted into the space above the banner.
  EXPECT_NEAR(worldHeightAt(top), ground, 0.05) << "The shooter moves up with the boosters";
  EXPECT_NEAR(worldHeightAt(engine::Screen::Size().y), ceiling, 0.05);
  const auto buttons = engine::FindAll<engine::Button>();
  ASSERT_FALSE(buttons.empty());
  for (engine::Button* button : buttons)
    EXPECT_GE(button->Object().Get<engine::RectTransform>()->OnScreen().y, top - 1) << button->ToText();

  Advertising::DestroyAdBanner();
  EXPECT_EQ(engine::Screen::SafeArea().y, 0);
  // A single purchase in the history is enough to keep the banner away.
  Record().iapPurchaseHistory.push_back({.date = Now()});
  EXPECT_FALSE(Advertising::ShowAdBanner());
}

TEST_F(AdvertisingTest, ABannerWaitsForTheNetworkOnlyWhileItIsWanted) {
  Begin();
  for (bool isWanted : {false, true}) {
    Device().isOnline = false;
    Advertising::ShowAdBanner();
    Play().Wait(2);
    // Giving up the banner while offline must also drop the pending wish, or it would appear once
    // the network is back. In the second round nobody gives it up, and it must appear.
    if (!isWanted) Advertising::DestroyAdBanner();
    Device().isOnline = true;
    Play().Wait(2);
    EXPECT_EQ(Play().IsShown("AdBanner"), isWanted);
  }
}

TEST_F(AdvertisingTest, AdsEndWhenPurchasesAddUpToTheLifetimePrice) {
  Begin();
  GameConstants::ints["AD_FREE_IS_ENABLED"] = 1;
  GameConstants::strings["AD_FREE_LIFETIME_PURCHASE_SKU"] = "coinpack2";
  const std::string little = ProductIdOf("coinpack1"), enough = ProductIdOf("coinpack2");
  PurchaseService::Instance().InitService({little, enough}, false, {}, *Advertising::Instance());
  Play().WaitUntil("the store", [] { return PurchaseService::Instance().PurchaseEnabled(); });
  AdFreeManager& adFree = AdFreeManager::GetInstance();
  // The limit is the price of the product named as the lifetime SKU, here coinpack2.
  EXPECT_EQ(adFree.GetFreePriceLimit(), "$4.99");
  // The small pack stays below the limit and an unknown product adds nothing, so the banner still
  // comes. The pack that costs the limit itself then ends banners and interstitials.
  adFree.AddToLifetimePoints(little);
  adFree.AddToLifetimePoints("unknown");
  EXPECT_TRUE(Advertising::ShowAdBanner());
  adFree.AddToLifetimePoints(enough);
  EXPECT_FALSE(Advertising::ShowAdBanner());
  EXPECT_FALSE(PlayLevel());
}

}  // namespace
}  // namespace game
