// What another program owes an answer, or has failed at, keeps no player: not in the village, not in a popup.

#include "online/ads/EmbeddedAdNetwork.h"
#include "online/store/EmbeddedStore.h"
#include "support/EventMaps.h"
#include "support/OfferTest.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

// Steps shared by the cases below, in which an advertisement, a store, a sign-in or a download
// answers late or not at all.
class NobodyWaitsTest : public OfferTest {
 protected:
  void EnterVillage() {
    // The record is changed as part of the start: the player is nine days old and has already seen
    // the introduction to rewarded videos, so neither is new to him.
    StartInVillage(16, [this] {
      Record().timeOfInstall = Now() - engine::TimeSpan::FromDays(9);
      Record().rewardedAdsFTUEShown = true;
    });
  }
  // Goes from the coin counter to the store's own sheet and accepts it there. It doesn't wait for
  // the coins, so a caller can silence the store beforehand and watch what the game does.
  void OrderCoins() {
    TapAndSettle("TopBar/CoinCounter/PlusButton");
    TapAndSettle("ShortView/More");
    TapPrice("COIN_PACK2");
    AnswerSheet("Buy");
  }
  static bool IsPlayerFree() {
    // Outside the village there may be no such manager, and then the player doesn't count as free.
    const CollectionHudManager* village = CollectionHudManager::Instance();
    return village && village->IsPlayerFree();
  }
};

TEST_F(NobodyWaitsTest, ForAnotherProgramNorInAPopupWithoutAWayOut) {
  AllowErrors("product");
  // Both outlive the single cases, which change them by reference. What one case silences would
  // stay silent for the next if the loop at the end didn't reset it.
  online::AdFaults ads;
  online::StoreFaults store;
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"a video whose end is never told",
       [&] {
         ads.isSilent = true;
         EnterVillage();
         const int coins = Coins();
         Play().Tap("FreeCoinsButton");
         Play().Wait(1);
         Picture("waits-video-plays");
         Play().Wait(5);
         // Six seconds after the tap the video is gone, but the game hasn't been told of its end
         // and still shows that it is loading.
         EXPECT_FALSE(Play().IsShown("AdVideo"));
         EXPECT_TRUE(NewPopupService::Instance()->IsLoadingIndicatorVisible());
         Picture("waits-video-silent");
         // Nobody presses anything here: the game has to give up waiting by itself, and to pay the
         // reward all the same.
         Play().WaitUntil(
             "the player's reward", [&] { return IsOpen("RewardSequencePopup"); }, 25);
         Picture("waits-video");
         WatchRewards();
         EXPECT_EQ(Coins(), coins + 35);
       }},
      {"such a video, and the back key",
       [&] {
         ads.isSilent = true;
         EnterVillage();
         Play().Tap("FreeCoinsButton");
         Play().Wait(2);
         Play().Back();
         Play().Wait(1);
         // Three seconds after the tap the back key must not have earned anything yet.
         EXPECT_FALSE(IsOpen("RewardSequencePopup")) << "the video still plays";
         Play().Wait(3);
         // By now six seconds have passed since the tap and the video is over, so the same key
         // ends the wait. The reward must come within 3 seconds, not the 25 allowed when nobody
         // presses.
         Play().Back();
         Play().WaitUntil(
             "the player's reward", [&] { return IsOpen("RewardSequencePopup"); }, 3);
         WatchRewards();
       }},
      {"a store that is silent, and the back key",
       [&] {
         EnterVillage();
         const int coins = Coins();
         // The store falls silent only after the village is open and the coins are counted, so
         // that just the purchase is affected.
         store.isSilent = true;
         OrderCoins();
         Play().Wait(1);
         Picture("waits-store");
         // The first step back leaves the wait and brings a popup that says so. The second one
         // closes that popup.
         GoBack();
         EXPECT_EQ(Play().TextOf("PurchaseFailPopup(Clone)/Frame/Ribbon/Title"), "No answer yet");
         Picture("waits-store-left");
         GoBack();
         EXPECT_TRUE(IsPlayerFree());
         // The order was accepted before the player left, so its coins are still to come once the
         // store speaks again.
         store.isSilent = false;
         WatchRewards();
         EXPECT_EQ(Coins(), coins + 3300) << "what is paid for comes all the same";
       }},
      {"a store that is silent, and no back key",
       [&] {
         EnterVillage();
         store.isSilent = true;
         OrderCoins();
         Play().WaitUntil(
             "the game gives up", [&] { return IsOpen("PurchaseFailPopup"); }, 25);
         Settle();
       }},
      {"a lost level's video, without lives",
       [&] {
         EnterVillage();
         Record().activeSpecialSales = {};  // An offer takes the video's place.
         // One heart is enough to enter the level, and losing takes it. With no extra hearts and
         // the refill only just begun, none is left afterwards.
         Record().hearts = 1;
         Record().extraHearts = 0;
         Record().heartReplenishStartTime = Now();
         EnterLevel();
         Await("LevelInfoPopup");
         Lose();
         TapAndSettle("RewardedVideoAttachment");
         Await("PurchaseSuccessPopup");
         TapAndSettle("Take");
         Picture("waits-lost");
         // After the reward is taken, the popup of the lost level must still offer a way out, and
         // the back key must lead to the village.
         EXPECT_TRUE(Play().IsShown("VuvavedLosePopup(Clone)/Frame/CloseButton"));
         Play().Back();
         Play().WaitUntil(
             "the village", [] { return engine::World::Instance().ActiveSceneName() == "Collection"; }, 20);
       }},
      {"a sign-in that is answered after half an hour",
       [&] {
         EnterVillage();
         // Without hearts the play button can't simply start a level, and what it opens offers the
         // sign-in.
         Record().hearts = Record().extraHearts = 0;
         Record().heartReplenishStartTime = Now();
         TapAndSettle("PlayButton");
         Play().Tap("Connect");
         Play().Wait(1);
         // The player leaves while the sign-in is still open and chooses an account only after his
         // return.
         Leave();
         Pass(engine::TimeSpan::FromMinutes(31));
         Return();
         Play().Wait(5);
         Picture("waits-sign-in");
         Play().Tap("Robin");
         Play().WaitUntil(
             "the reward", [&] { return Play().IsShown("Take"); }, 20);
         EXPECT_EQ(Record().facebookId, "social-Robin");
         Play().Wait(1);
         Play().Tap("Take");
       }},
      {"an event map whose art didn't come at first",
       [&] {
         EnterVillage();
         // The refusal is set before the event is scheduled, so that the first try for its picture
         // fails.
         Spoil(online::Fault::Refuse, {.service = "content", .call = "Production/MinimapHalloween.png"});
         MinimapEventManager& maps =
             ScheduleEventMaps(Play(), {{.ID = "fair",
                                         .levelsFileList = {4, "EventMap_1"},
                                         .filesToDownload = {{"UIAtlas", "MinimapHalloween.png"}}}});
         Play().Wait(10);
         Mend();
         Play().Wait(30);
         // A mended line alone doesn't bring the event, even after 30 seconds.
         EXPECT_FALSE(maps.ShownEvent());
         Play().Open("Collection");
         // The village is opened once to fetch the art and, when that has arrived, once more to
         // show the button.
         Play().WaitUntil("its art",
                          [&] { return maps.DownloadRequirementMet(*maps.GetAllMinimapEvents()[0]); });
         Play().Open("Collection");
         Play().Wait(5);
         Picture("waits-map");
         EXPECT_TRUE(Play().IsShown("MapButton"));
       }},
  };
  for (const auto& [wait, live] : cases) {
    SCOPED_TRACE(wait);
    UseDevice(wait);
    // Several cases end with a silent network or store, so each one starts with both answering.
    ads.isSilent = store.isSilent = false;
    live();
    AwaitVillage();
    EXPECT_TRUE(IsPlayerFree());
  }
}

// Whoever asks for coins gets those that he has paid for, before he is sold others.
TEST_F(NobodyWaitsTest, CoinsThatComeLateAreThereForTheSecondChanceTheyWereBoughtFor) {
  AllowErrors("product");
  online::StoreFaults store;
  EnterVillage();
  // With no coins left the second chance can't be paid for, and what is counted at the end comes
  // from the pack alone. The free second chance is marked as used for the same reason: it would
  // cost nothing.
  WumpleInventory::RemoveCoins(Coins(), CoinEffector::OTHER);
  Record().usedFreebeeSecondChance = true;
  EnterLevel();
  Await("LevelInfoPopup");
  Play().Tap("Answers/Play");
  // Looked up at each call, as there is no shooter until the level has loaded.
  const auto shooter = [] { return engine::FindFirst<VuvavedBubbleShooter>(); };
  Play().WaitUntil("the turn", [&] { return shooter() && shooter()->InputEnabled(); });
  shooter()->GetBubbleQueue()->SetBubbleCount(0);
  shooter()->Lose();
  Await("SecondChancePopup");

  store.isSilent = true;
  TapAndSettle("Buy");
  TapPrice("COIN_PACK2");
  AnswerSheet("Buy");
  Play().Wait(1);
  // As in the village, one step leaves the wait and the next closes the popup about it. The second
  // chance must then still be on offer.
  GoBack();
  GoBack();
  Await("SecondChancePopup");
  store.isSilent = false;
  Play().Wait(2);
  Play().Tap("Buy");
  WatchRewards();
  // Exactly one pack: the tap on Buy brought the late coins and has neither spent them nor sold
  // others.
  EXPECT_EQ(Coins(), 3300);
  Await("SecondChancePopup");
  Picture("second-chance-late-coins");
  Play().Tap("Buy");
  Play().WaitUntil("the turn", [&] { return shooter()->InputEnabled(); });
  // The turn went on and the sum fell, so the second chance was paid for from those coins.
  EXPECT_LT(Coins(), 3300);
}

}  // namespace
}  // namespace game
