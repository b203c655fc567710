/*
 * Plays the box game through its popup, with the stages and the coins set by each test, and checks
 * prizes, prices and what ends a run. A run opens one box per roll and gathers the prizes in the
 * popup; they reach the player's coins when the run is won, stopped, given up or broken off. A
 * bomb halts the run until a video or coins undo it or the player gives up. Both Prizes() and
 * Bombs() read the popup, so they need it open.
 */
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "PlaysBoxGame.h"
#include "engine/canvas/ImageView.h"
#include "engine/resources/Asset.h"
#include "events/chooseone/ChooseOneEventPopup.h"
#include "events/chooseone/DailyStarts.h"
#include "events/chooseone/screen/ChooseOneEventRewardsController.h"
#include "events/chooseone/screen/ChooseOneRewardUIElement.h"
#include "services/ads/Advertising.h"
#include "story/links/Deeplinks.h"
#include "support/CoinStoreTest.h"
#include "support/CutOffTexts.h"
#include "support/EventMaps.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum BoosterType;

class BoxGameTest : public PlaysBoxGame<CoinStoreTest> {
 protected:
  // Adds the difference, which may be negative, so the player has exactly this many coins after
  // the village's start.
  void Begin(int coins, const Stages& stages) {
    StartInVillage(30, LeaveOutOtherEvents);
    SetStages(stages);
    Record().AddCoins(coins - Coins());
  }
  engine::GameObject& Popup() { return Play().Find("ChooseOneEventPopupSPRING(Clone)"); }

  std::vector<int> Prizes() {
    std::vector<int> amounts;
    for (auto* prize : Popup().GetAllInChildren<ChooseOneRewardUIElement>())
      amounts.push_back(prize->GetAmount());
    return amounts;
  }
  // The boxes that show a bomb, by their numbers.
  std::string Bombs() {
    const auto bomb = engine::Load<engine::Sprite>("ChooseOneEvents/Art/Bomb");
    std::string found;
    for (const std::string box : {"0", "1", "2"})
      if (Play().Find("Box" + box + "/Art/Content/Icon").Get<engine::ImageView>()->GetSprite() == bomb)
        found += box;
    return found;
  }
  void TapThroughRewards() {
    Play().WaitUntil("the prizes", [&] { return Play().IsShown("RewardSequencePopup(Clone)"); });
    // Taps through however many prizes there are, but ten times at most, so a popup that sticks
    // fails the test instead of hanging it.
    for (int taps = 0; taps < 10 && !ArePopupsAtRest(); ++taps) {
      Play().Wait(1);
      Play().TapAt({270, 480});
      Play().Wait(1);
    }
    ASSERT_TRUE(ArePopupsAtRest());
  }
};

TEST_F(BoxGameTest, ARunWonToTheEndPaysOnceAndAPaidOneFollowsIt) {
  Begin(1200, {{kSafe, kSafe}, {kSafe, kWenlas}, {kSafe, kSafe, kSafe}});
  StartRun();
  Picture("boxes-start");
  EXPECT_FALSE(Play().IsShown("Stop")) << "there is nothing to take yet";
  std::string counter;
  for (int roll = 0; roll < 7; ++roll) {
    AwaitBoxes();
    const bool isWenlas = roll == 3;
    // The sign shows the rolls left in the stage, and the seven turns read 10, 1W and 210, with W
    // for Wenla's roll, where there is no sign.
    counter += Play().IsShown("Rolls/Sign") ? Play().TextOf("Rolls/Sign/Left") : "W";
    EXPECT_EQ(Play().IsShown("Stop"), roll > 0 && !isWenlas) << roll;
    EXPECT_EQ(Play().Find("Booth/Wenla").transform.LocalScale().x, isWenlas ? 1 : 0) << roll;
    if (isWenlas) Picture("boxes-wenla");
    Play().Tap("Box1");
    Popup().Get<ChooseOneEventPopup>()->OpenBox(0);  // A second finger.
    Play().Wait(1);
    EXPECT_THAT(Bombs(), testing::MatchesRegex(isWenlas ? "" : "[02]")) << roll;
    if (roll == 1) Picture("boxes-open");
  }
  EXPECT_EQ(counter, "101W210");
  // Six boxes at 10 and Wenla's at 100 make 160, hence 1200 + 160 = 1360 and, after the paid start
  // at 1200, 160 again.
  EXPECT_THAT(Prizes(), ElementsAre(160));
  TapThroughRewards();
  EXPECT_EQ(Coins(), 1360);
  EXPECT_FALSE(ChooseOneEventManager::IsRunActive());

  StartRun("PaidStart");
  EXPECT_EQ(Coins(), 160);
  EXPECT_EQ(Play().TextOf("Rolls/Sign/Left"), "1");
  Win(1);
  EXPECT_THAT(Prizes(), ElementsAre(10));
}

// As after a clock that was a day ahead.
TEST_F(BoxGameTest, AFreeRunOfADayThatComesTwicePaysToo) {
  Begin(0, {{kSafe}});
  for (const int coins : {10, 20}) {
    StartRun();
    Win(1);
    TapThroughRewards();
    EXPECT_EQ(Coins(), coins);
    // The record is set back so that the same day offers its free run again; the second payment
    // brings the coins from 10 to 20.
    Record().lastTimeChooseOneEventPlayer = -1;
    Record().retryTimesChooseOneEvent = 0;
  }
}

TEST_F(BoxGameTest, ARunWaitsForAPlayerWhoIsAwayForAnHour) {
  Begin(300, {{kSafe, kSafe, kSafe}});
  StartRun();
  Win(2);
  Leave();
  Pass(engine::TimeSpan::FromHours(1));
  Return();
  Play().Wait(5);
  ASSERT_TRUE(ChooseOneEventManager::IsRunActive() && Play().IsShown("ChooseOneEventPopupSPRING(Clone)"));
  Win(1);
  TapThroughRewards();
  EXPECT_EQ(Coins(), 330);
  // The reference turns false once this village is destroyed, which is to happen after the run has
  // ended and not during it.
  const engine::Ref village = CollectionHudManager::Instance();
  Play().WaitUntil(
      "today's village", [&] { return !village; }, 20);
}

TEST_F(BoxGameTest, WhateverBreaksOffARunLeavesWhatItHasWonOrCost) {
  const auto comeBack = [this] {
    StartToPlay();
    EnterGame();
  };
  const std::pair<const char*, std::function<void()>> breaks[] = {
      {"a kill",
       [&] {
         Kill();
         comeBack();
       }},
      {"a closed window",
       [&] {
         Quit();
         comeBack();
       }},
      {"a link",
       [&] {
         Deeplinks::Process("minimap");
         Play().WaitUntil("the map", [] {
           return engine::World::Instance().ActiveSceneName() != "Collection" &&
                  !shooter::LoadingScreen::IsLoading();
         });
         shooter::LoadingScreen::LoadLevel("Collection");
       }},
      {"another popup in its place",
       [&] {
         IPopupService& popups = *NewPopupService::Instance();
         popups.OpenAndCloseOthers(popups.GetPopup<ClosePopup>("AboutPopup"));
         Settle();
         popups.CloseAllPopups();
         Settle();
         // A run broken off may bring its prizes without help; only when nothing is open does the
         // button have to call them up.
         if (ArePopupsAtRest()) Play().Tap("ChooseOneButton");
       }},
  };
  for (const auto& [what, breakOff] : breaks) {
    // After the start 500 of the 1700 coins are left. With no box opened the 1200 come back; with
    // two, 20 is added to make 520, and the bomb in the third takes nothing away.
    struct Case {
      int boxes;
      int coins;
    };
    // The start costs 1200, the first two boxes hold 10 each, and the third is a bomb.
    for (const auto [boxes, coins] : {Case{0, 1700}, Case{2, 520}, Case{3, 520}}) {
      SCOPED_TRACE(std::string(what) + " after " + std::to_string(boxes));
      UseDevice(std::string(what) + std::to_string(boxes));
      Begin(1700, {{kSafe, kSafe, kBomb, kSafe}});
      JoinEventMap(Play(), {.ID = "running", .levelsFileList = {4, "EventMap_1"}});
      DailyStarts(Record()).CountStart();
      StartRun("PaidStart");
      Win(boxes);
      breakOff();
      Play().WaitUntil(
          "the prizes", [&] { return Play().IsShown("RewardSequencePopup(Clone)"); }, 40);
      Play().Wait(1);
      Picture(std::string("boxes-broken-off-by ") + what + std::to_string(boxes));
      // Killing the game here proves that the coins were saved with the prizes and not merely
      // counted on the screen.
      Kill();
      Start("");
      EXPECT_EQ(Coins(), coins);
    }
  }
}

TEST_F(BoxGameTest, BombsAreUndoneByAVideoByCoinsAndByWayOfTheStoreAndThenAllIsClaimed) {
  Begin(450, {{kSafe, kSafe, kBomb, kBomb, kBomb, kSafe, kWenlas}});
  StartRun();
  Win(2);
  Open("Box2");
  EXPECT_EQ(Bombs(), "2");
  EXPECT_EQ(Play().TextOf("Retry/Price"), "200");
  Picture("boxes-bomb");
  Play().Tap("Others/Video");
  Play().Wait(2);
  Popup().Get<ChooseOneEventPopup>()->ClaimRewardsButton();
  EXPECT_TRUE(ChooseOneEventManager::IsRunActive()) << "not while the video plays";
  Play().Tap("CloseAd");
  Play().Wait(2);
  EXPECT_TRUE(Run().bombRoll) << "half a video buys nothing";
  Play().Tap("Others/Video");
  Play().Wait(6);
  Win(1);
  EXPECT_EQ(Coins(), 450);

  Open("Box0");
  EXPECT_FALSE(Play().IsShown("Others/Video")) << "only for the first retry";
  Play().Tap("Retry");
  // The retries cost 200, 400 and 800: the first was undone by the video for nothing, the second
  // takes 450 down to 50, and the third needs the store.
  EXPECT_EQ(Coins(), 50);
  Win(1);

  Open("Box0");
  Play().Tap("Retry");
  Settle();
  Buy("COIN_PACK2");
  Collect();
  if (Play().IsShown(ButtonOf("COIN_PACK2"))) Play().Back();
  Settle();
  Picture("boxes-back-from-store");
  const int bought = Coins();
  ASSERT_GE(bought, 800);
  // Two boxes at 10 and two won after a bomb at 100 each; the third retry brings 320, while the
  // store has left the run as it was.
  EXPECT_THAT(Prizes(), ElementsAre(220));
  EXPECT_EQ(Play().TextOf("Rolls/Sign/Left"), "2");
  Play().Tap("Retry");
  Win(1);

  AwaitBoxes();
  Play().Tap("Stop");
  Open("Box0");
  EXPECT_THAT(Prizes(), ElementsAre(320)) << "no box opens while the question stands";
  Picture("boxes-stop");
  Play().Tap("Stopping/Claim");
  Popup().Get<ChooseOneEventPopup>()->ClaimRewardsButton();  // A double tap.
  TapThroughRewards();
  // 800 for the last retry, and the prizes once in spite of the double tap.
  EXPECT_EQ(Coins(), bought - 800 + 320);
}

TEST_F(BoxGameTest, ARunOutlastsAStoreThatCannotBeReached) {
  Begin(0, {{kSafe, kSafe, kBomb, kSafe}});
  StartRun();
  Win(3);
  // With no coins the retry leads to the store; coming back from it must leave the bomb, the 20
  // coins won and the chance to retry.
  Device().isOnline = false;
  Play().Tap("Retry");
  Settle();
  Play().Back();
  Settle();
  EXPECT_THAT(Prizes(), ElementsAre(20));
  EXPECT_TRUE(Play().IsShown("Rolls/Sign"));
  Record().AddCoins(200);
  Play().Tap("Retry");
  Win(1);
  EXPECT_THAT(Prizes(), ElementsAre(120));
}

TEST_F(BoxGameTest, GivingUpAfterABombAsksFirstAndPaysWhatWasWonEvenIfTheVideoWouldNotStart) {
  Begin(0, {{kSafe, kSafe, kBomb}});
  StartRun();
  Win(3);
  Play().Back();
  Play().Wait(0.5);
  Picture("boxes-give-up");
  Play().Tap("KeepPlaying");
  Play().Wait(1);
  EXPECT_FALSE(Play().Find("Box0").Get<engine::Button>()->IsInteractable());
  std::set<std::string> cutOff;
  for (const std::string& language : Localization::GetActiveLanguages()) {
    Localization::SetLanguage(language);
    Play().Frames(2);
    FindCutOffTexts(Popup(), language, cutOff);
    if (language == "German") Picture("boxes-bomb-german");
  }
  EXPECT_THAT(cutOff, IsEmpty());

  // While another one plays, no video starts.
  ASSERT_TRUE(Advertising::PlayRewardedVideo(AdLocation::OUTOFHEARTS, "HEART", [](bool) {}));
  // The refused video must not leave the popup waiting, or the taps that follow would do nothing.
  Popup().Get<ChooseOneEventPopup>()->WatchVideoRetry();
  Play().Wait(6);
  Play().Tap("Others/GiveUp");
  Play().Tap("Stopping/Claim");
  TapThroughRewards();
  EXPECT_FALSE(ChooseOneEventManager::IsRunActive());
  EXPECT_EQ(Coins(), 20);
}

TEST_F(BoxGameTest, CharactersStayApartAndARunOutlastsAPopupInFrontButNotOneInItsPlace) {
  Begin(0, {{kSafe, kSafe, kSafe, kSafe}});
  StartRun();
  for (const char* id : {"PipWumple", "IsolWumple", "PipWumple"})
    Popup().Get<ChooseOneEventRewardsController>()->SelectBox({NPCUnlock, 1, id});
  // The same character adds up and a different one gets its own entry: 2 for PipWumple, 1 for
  // IsolWumple.
  EXPECT_THAT(Prizes(), ElementsAre(2, 1));

  IPopupService& popups = *NewPopupService::Instance();
  auto* other = popups.GetPopup<ClosePopup>("AboutPopup");
  Play().Tap("Box0");
  popups.OpenAndGoToFrontOfQueue(other);
  Settle();
  popups.ClosePopup(other);
  Settle();
  Win(1);
  // The box tapped just before the other popup came in front still counts, so two boxes make 20.
  EXPECT_THAT(Prizes(), ElementsAre(2, 1, 20));

  popups.OpenAndCloseOthers(popups.GetPopup<ClosePopup>("AboutPopup"));
  Settle();
  // Being replaced closes the run's popup for good, and that ends the run.
  EXPECT_FALSE(ChooseOneEventManager::IsRunActive());
}

}  // namespace
}  // namespace game
