/*
 * Checks the gifts that cost no money: coins or berries for a watched video, and the berry bush
 * that ripens again after twelve hours. Most tests show a single button on its own, tap it through
 * to the reward and compare the record in memory or the saved one with what it held before. Two
 * repeat this with a kill at each save in turn, and the last goes through the whole village, with
 * and without a store.
 */
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "engine/canvas/Screen.h"
#include "online/store/EmbeddedStore.h"
#include "progression/gifts/CollectWumpleBerries.h"
#include "progression/gifts/RewardedAdFreeCoins.h"
#include "progression/quests/QuestManager.h"
#include "services/ads/Advertising.h"
#include "services/consent/CoppaCompliance.h"
#include "services/consent/UPMManager.h"
#include "story/cinematics/CinematicPopup.h"
#include "support/QuestTally.h"
#include "support/RewardTest.h"

namespace game {
namespace {

using engine::TimeSpan;

class FreeGiftsTest : public RewardTest {
 protected:
  void BeginWithVideos() {
    Begin();
    CoppaCompliance::SetAge(30);
    UPMManager::Init();
    Play().WaitUntil("a video", [] { return Advertising::IsPlacementReady(AdLocation::COLLECTIONCOINS); });
  }
  // Serves first and later harvests alike: the loop over the dialogue does not run if nobody
  // speaks. It returns when the popup is gone, so callers can read the saved berries at once.
  void Harvest(const std::string& button = "StoreHarvestButton") {
    const auto saysWhatToTap = [this] {
      return Play().IsShown("WumpleberryHarvestSequencePopup(Clone)/Frame/Stage/Hint");
    };
    Play().Tap(button);
    Play().Wait(1.5);
    Picture("bush");
    // Exactly one of the two may be in view: the hint while nobody speaks, or the speaker without
    // the hint.
    EXPECT_NE(saysWhatToTap(), engine::FindFirst<CinematicPopup>() != nullptr) << "behind who speaks";
    // The first harvest is explained.
    for (; engine::FindFirst<CinematicPopup>(); Play().Wait(1.2)) Play().TapAt(engine::Screen::Size() / 2);
    Picture("bush-ripe");
    EXPECT_TRUE(saysWhatToTap());
    TapReward();
    Play().Wait(0.55);
    Picture("bush-picked");
    AwaitNoPopup();
  }
};

TEST_F(FreeGiftsTest, AVideoThatIsWatchedIsPaidBeforeItsPopupAndOneBrokenOffIsNot) {
  BeginWithVideos();
  const int coins = Record().GetCoins();
  int ends = 0;
  QuestTally quests;
  RewardedAdFreeCoins::RewardedVideoFinished.Add([&] { ++ends; });
  auto& button = Show<RewardedAdFreeCoins>("Village/FreeCoins");
  ASSERT_TRUE(button.ShowAdFTUE());
  Play().Frames(2);
  Picture("free-coins-tutorial");
  Play().Tap("FreeCoinsTutorialButton");
  EXPECT_TRUE(Saved().rewardedAdsFTUEShown);
  Play().Wait(2);
  Play().Tap("CloseAd");
  Play().Wait(1);
  // The video that was closed early still reports its end, but the coins stay as they were.
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(Record().GetCoins(), coins);

  Play().Tap("FreeCoinsButton");
  // Asks for a video again on top of the tap. The 35 coins and the single quest step below show
  // that only one is paid.
  button.ShowAd();
  Play().WaitUntil("the reward", [this] { return Play().IsShown("Item/Quantity"); });
  // Read from the saved record while the popup is still showing the reward, so a player who quits
  // here keeps the coins.
  EXPECT_EQ(Saved().GetCoins(), coins + 35);
  Play().Wait(0.8);
  Picture("free-coins");
  EXPECT_EQ(Play().TextOf("Item/Quantity"), "x35");
  AwaitNoPopup();
  EXPECT_EQ(Record().GetCoins(), coins + 35);
  EXPECT_EQ(quests[QuestType::watchAd], 1);
  EXPECT_EQ(ends, 1) << "a handler hears of one end";
}

TEST_F(FreeGiftsTest, TheStoresVideoPaysBerriesWhereOnlyTheyAreSetEvenIfTheStoreIsGone) {
  BeginWithVideos();
  GameConstants::ints["COLLECTION_AD_COINS_MIN_AMOUNT"] = 0;
  GameConstants::ints["COLLECTION_AD_WUMPLEBERRIES_MIN_AMOUNT"] = 5;
  GameConstants::ints["COLLECTION_AD_WUMPLEBERRIES_MAX_AMOUNT"] = 8;
  auto& button = Show<RewardedAdFreeCoinsShop>("Store/FreeCoins");
  Device().isOnline = false;
  button.Init();
  EXPECT_TRUE(Play().IsShown("NoVideo") && !Play().IsShown("StoreVideoButton"));
  Device().isOnline = true;
  Play().Wait(1.1);
  EXPECT_TRUE(Play().IsShown("StoreVideoButton")) << "it comes with the network";
  button.Init();

  const int berries = Record().GetWumpleBerries();
  Play().Tap("StoreVideoButton");
  // The button goes while its video is still to be watched, so the payment must not depend on the
  // button being alive.
  engine::Destroy(&button.Object());
  Play().Wait(6);
  AwaitNoPopup();
  // This allows 5 to 8 berries, the two amounts set above. Paying twice, say because Init ran
  // twice, would give at least 10 and fail.
  EXPECT_NEAR(Saved().GetWumpleBerries() - berries, 6.5, 1.5);
}

// Progress is 0 or 1 in whatever was saved last, so the coins must be up by 0 or by 35 to match.
// Coins without the quest step, or the step without coins, would mean that they were saved apart.
TEST_F(FreeGiftsTest, KilledAtAnySaveAVideoIsPaidOnceAndTogetherWithItsQuest) {
  for (int save = 1;; ++save) {
    UseDevice("phone" + std::to_string(save));
    BeginWithVideos();
    Record().currentQuestStatusList = {{"watchAd5"}};
    QuestManager::Initialize();
    VuvavedSaveService::Instance()->Save(false);
    const int coins = Record().GetCoins();
    Show<RewardedAdFreeCoinsShop>("Store/FreeCoins").Init();
    const bool wasKilled = KillAtSave(save, [this] {
      Play().Tap("StoreVideoButton");
      Play().Wait(6);
      AwaitNoPopup();
    });
    const int videos = Saved().currentQuestStatusList.at(0).progress;
    EXPECT_EQ(Saved().GetCoins(), coins + 35 * videos) << save;
    if (wasKilled) continue;
    EXPECT_EQ(videos, 1);
    EXPECT_GT(save, 1);
    return;
  }
}

TEST_F(FreeGiftsTest, KilledAtAnySaveThePlayerHasTheBerriesOrStillARipeBush) {
  for (int save = 1;; ++save) {
    UseDevice("phone" + std::to_string(save));
    Begin();
    Record().wumpleberryFTUEShown = true;
    VuvavedSaveService::Instance()->Save(false);
    const VuvavedPlayerData before = Saved();
    Show<CollectWumpleBerriesShop>("Store/Harvest").Init();
    const bool wasKilled = KillAtSave(save, [this] {
      Play().Tap("StoreHarvestButton");
      TapReward();
      AwaitNoPopup();
    });
    const bool isPaid = Saved().GetWumpleBerries() > before.GetWumpleBerries();
    // Paid exactly when the harvest time has changed. Berries with the old time could be picked
    // twice, and a new time without berries would cost the player a harvest.
    EXPECT_NE(isPaid, Saved().wumpleBerriesLastCollectedTime == before.wumpleBerriesLastCollectedTime)
        << save;
    if (wasKilled) continue;
    EXPECT_TRUE(isPaid && save > 1);
    return;
  }
}

TEST_F(FreeGiftsTest, TheBushPaysOnceEachPeriodWhateverTheClockIsSetTo) {
  Begin(1);
  const int berries = Record().GetWumpleBerries();
  Show<CollectWumpleBerriesShop>("Store/Harvest").Init();
  EXPECT_EQ(Play().TextOf("Amount"), "50 - 100");
  Harvest();
  const int after = Saved().GetWumpleBerries();
  // The label's upper number is not itself paid: 50 to 99 are the possible amounts.
  EXPECT_TRUE(after >= berries + 50 && after <= berries + 99) << after - berries;
  EXPECT_TRUE(Saved().wumpleberryFTUEShown);

  // Fifteen hours is more than the whole twelve-hour period, so a countdown that followed the
  // device's clock would be over or far too long. It must stay just under twelve hours each time,
  // and the tap must open nothing.
  for (const int hoursAhead : {0, -15, 15}) {
    Device().clockAhead = TimeSpan::FromHours(hoursAhead);
    Play().Tap("StoreHarvestButton");
    Play().Wait(1.1);
    EXPECT_TRUE(ArePopupsAtRest());
    EXPECT_THAT(Play().TextOf("Countdown"), testing::StartsWith("11:59:"));
  }
  Pass(TimeSpan::FromHours(11.5));
  Play().Wait(1.1);
  EXPECT_THAT(Play().TextOf("Countdown"), testing::StartsWith("00:29:"));
  Pass(TimeSpan::FromHours(0.5));
  Play().Wait(1.1);
  EXPECT_TRUE(Play().IsShown("Pick") && !Play().IsShown("Countdown"));
  Harvest();
  EXPECT_GT(Saved().GetWumpleBerries(), after);
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("Countdown"));
}

TEST_F(FreeGiftsTest, TheVillagesButtonCountsDownAndLeadsToTheStoreFromTheSecondLevelOn) {
  Begin(1);
  engine::GameObject& early = Show<CollectWumpleBerries>("Village/Harvest").Object();
  Play().Frames(2);
  EXPECT_FALSE(Play().IsShown("HarvestButton"));
  // Removed at once, so that the lookups by name below find the second button and not this one.
  engine::DestroyNow(&early);

  // The index counts from 0, so 1 means that two levels are won.
  Record().highestLevelCompletedIndex = 1;
  Record().wumpleberryFTUEShown = true;
  Record().wumpleBerriesLastCollectedTime = engine::DateTime::UtcNow();
  int taps = 0;
  CollectWumpleBerries::OnBerriesButtonClick.Add([&] { ++taps; });
  auto& button = Show<CollectWumpleBerries>("Village/Harvest");
  Play().Frames(2);
  EXPECT_TRUE(Play().IsShown("Countdown") && !Play().IsShown("HarvestButton/Label"));
  Pass(TimeSpan::FromHours(12));
  Play().Wait(1.1);
  EXPECT_TRUE(!Play().IsShown("Countdown") && Play().IsShown("HarvestButton/Label"));

  button.ShowFTUE();
  Play().Wait(0.7);
  Picture("harvest-notice");
  Play().Tap("Ok");
  AwaitNoPopup();
  Play().Tap("HarvestTutorialButton");
  EXPECT_EQ(taps, 1);
  shooter::InputLocker::SetAllowedInputs(shooter::InputLocker::OTHER);
  Play().Tap("HarvestButton");
  EXPECT_EQ(taps, 1);
}

TEST_F(FreeGiftsTest, TheVillageLeadsThroughTheStoreToAHarvestAndStraightToItWithoutAStore) {
  AllowErrors("Error initializing IAP");
  for (const std::string store : {"open", "closed", "out of reach"}) {
    SCOPED_TRACE(store);
    UseDevice(store);
    const bool isOpen = store == "open";
    online::StoreFaults faults;
    // This failure strikes while the store initializes, so it is set before the village starts.
    // The store that is out of reach differs: there the network goes only once the village is up.
    if (store == "closed") faults.initialization = online::StoreFailure::PurchasingUnavailable;
    StartInVillage(26);
    Device().isOnline = store != "out of reach";
    const int berries = Record().GetWumpleBerries();
    if (isOpen) {
      Play().Tap("HarvestButton");
      Play().WaitUntil("the store", [this] { return Play().IsShown("StoreHarvestButton"); });
      Play().Wait(1.5);
      Picture("store-free");
    }
    Harvest(isOpen ? "StoreHarvestButton" : "HarvestButton");
    Play().Wait(1);
    EXPECT_GE(Saved().GetWumpleBerries(), berries + 50);
    EXPECT_TRUE(Play().IsShown("HarvestButton/Countdown"));
    Play().Wait(3);
    Picture("after-harvest");
    EXPECT_EQ(Play().IsShown("StoreHarvestButton"), isOpen);
    // Without a store the berries are still paid, straight from the village's button, and the
    // notice comes in place of the store.
    EXPECT_EQ(Play().IsShown("FbNoInternetPopup(Clone)"), !isOpen);
  }
}

}  // namespace
}  // namespace game
