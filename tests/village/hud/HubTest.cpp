/*
 * Plays the village's main screen as a player would and compares popups, scenes, counters and the
 * saved record: starting levels, lives, the store, tabs and badges, placing decorations, and
 * leaving or resetting the village. Most cases bring the record into shape in the function handed
 * to StartInVillage or right after it, then tap by object name and ask Popup or Scene where that
 * led. Managers are reached through their singletons, which are others after a reload, so what was
 * found before a Reload has to be looked up again. Waits matter, since taps during a slide or a
 * flight are meant to be dropped.
 */
#include <filesystem>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/QuestEventBus.h"
#include "content/records/SpecialSaleData.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Asset.h"
#include "events/chests/RewardChestTooltipButton.h"
#include "events/chooseone/ChooseOneEventPopup.h"
#include "events/chooseone/ChooseOneEventRulePopup.h"
#include "level/play/InfinityModeLevelDatabase.h"
#include "level/popups/EndOfLevelsPopups.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/repair/RecordRepair.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/gifts/CollectWumpleBerries.h"
#include "services/messages/IAM.h"
#include "social/friends/VuvavedLeaderboardPopup.h"
#include "social/friends/VuvavedLeaderboardUserInfoPopup.h"
#include "store/offers/SpecialSaleHomeButton.h"
#include "support/GameTest.h"
#include "support/QuestTally.h"
#include "support/TestFolder.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudHider.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionLocationHelper.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/CollectionShopButton.h"
#include "village/hud/PlayButtonHud.h"
#include "village/hud/parts/CollectionHudEvents.h"
#include "village/hud/parts/CollectionHudFriends.h"
#include "village/hud/parts/CollectionHudOffers.h"
#include "village/hud/parts/CollectionHudPlay.h"
#include "village/placemat/GridDebugDisplay.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/quests/MissionPopups.h"

namespace game {
namespace {

using engine::TimeSpan;
using shooter::InputLocker;
using testing::HasSubstr;
using Tabs = CollectionPanesController::Tabs;

constexpr const char* kStore = "CoinStoreV2Popup";
constexpr const char* kBench = "GardenBenchDecor";

class HubTest : public GameTest {
 protected:
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static CollectionHudManager& Hud() { return *CollectionHudManager::Instance(); }
  static CollectionPanesController& Panes() { return *CollectionPanesController::Instance(); }
  static std::string Scene() { return engine::World::Instance().ActiveSceneName(); }
  // The record only adds, so the difference is added, a negative one when the player has more.
  static void SetCoins(int coins) { Record().AddCoins(coins - Record().GetCoins()); }

  void SetHearts(int hearts) {
    Record().hearts = hearts;
    // Regrowth is counted from this moment, so that no life comes back while a case still relies
    // on the number.
    Record().heartReplenishStartTime = Now();
  }
  void Tap(const std::string& name) {
    Play().Tap(name);
    // A second lets popups and panes finish their motion, so that the next tap doesn't fall into
    // it. Cases that look at the motion itself use Play().Tap instead.
    Play().Wait(1);
  }
  void Back() {
    Play().Back();
    Play().Wait(1);
  }
  // The key of the one on top; empty for none.
  static std::string Popup() {
    const IPopup* popup = NewPopupService::Instance()->ActivePopup();
    const std::string name = popup ? popup->GetGameObject().Name() : "";
    // Copies carry a suffix in brackets, as in "NoHeartsPopup(Clone)", which is cut off. Without a
    // bracket find gives npos, and the whole name stays.
    return name.substr(0, name.find('('));
  }
  void AwaitLevel() {
    Play().WaitUntil("the level", [] { return Scene() == "VuvavedGameplay"; });
  }
  void WithholdAnEssentialFile() {
    // One refused download is enough to keep the needed files incomplete, until Mend is called.
    Spoil(online::Fault::Refuse, {.service = "content", .call = "Production/cdn-minimaps.Android"});
  }
  void Reload() {
    shooter::LoadingScreen::LoadLevel("Collection");
    // Gives the old village time to go. Otherwise the wait could end at once on the village that
    // is about to be left.
    Play().Frames(2);
    AwaitVillage();
  }
  void AwaitCoinTutorial() {
    StartToPlay();
    MakeVeteran(8);
    // Has to come before EnterGame, where the tutorial is chosen, and after MakeVeteran, which
    // fills the record of an experienced player.
    Record().coinShopFTUEPopupShown = false;
    EnterGame();
    Play().WaitUntil("the tutorial", [] { return Popup() == "FtueCoinShopPopup"; });
  }
};

// --- into a level ---

TEST_F(HubTest, PlayNamesTheNextLevelShowsThatItHasACaptiveAndLeadsThere) {
  StartInVillage(8, [] { SetCoins(1234); });
  EXPECT_EQ(Play().TextOf("PlayButton/Plain/Tag/Number"), "9");
  EXPECT_EQ(Play().TextOf("CoinCounter/Number"), "1,234");
  Picture("hub");

  const int mission = 9;
  // The table has to be replaced before the reload, from which the button takes its look.
  LevelMetaDatabase::InitializeFrom(R"([{"levelIndex": 9, "isMissionLevel": true}])");
  MakeVeteran(mission);
  Reload();
  EXPECT_FALSE(Play().IsShown("PlayButton/Plain"));
  // Levels are stored from 0 and shown from 1: with nine done, the next has index 9 and reads 10.
  EXPECT_EQ(Play().TextOf("PlayButton/Villain/Face/Tag/Number"), std::to_string(mission + 1));
  Picture("hub-villain");
  Tap("MissionHud/Goal");
  EXPECT_EQ(Popup(), "MissionGoalPopup");
  const engine::GameObject& goal = engine::FindFirst<MissionGoalPopup>()->Object();
  // The goal is built from parts that chests use too. Its tooltip button has to be off here.
  EXPECT_FALSE(goal.GetInChildren<RewardChestTooltipButton>()->IsEnabled()) << "Brunko is no chest";
  Back();

  // Leaves a trace of an endless game, which starting an ordinary level has to overwrite.
  shooter::BaseGameInitializer::SetLevelConfiguration("isInfinity", true);
  EnterLevel();
  EXPECT_EQ(Scene(), "VuvavedGameplay");
  EXPECT_EQ(shooter::BaseGameInitializer::GetLevelConfiguration("levelIndex", -1), mission);
  // The defaults here and above are the wrong answers, so a setting that is missing altogether
  // fails as well.
  EXPECT_FALSE(shooter::BaseGameInitializer::GetLevelConfiguration("isInfinity", true));
}

// Else who taps twice watches the video that the popup offers there, or opens the shop of decorations.
TEST_F(HubTest, PlayStandsWhereThePopupBeforeTheLevelHasIt) {
  StartInVillage(8);
  const engine::Rect here = engine::RectTransform::Of(Play().Find("PlayButton")).OnScreen();
  Tap("PlayButton");
  Play().WaitUntil("the popup", [&] { return Play().IsShown("Answers/Play"); });
  // The button is visible before the popup has come to rest, and its place counts only then.
  Play().Wait(1);
  const engine::Rect there = engine::RectTransform::Of(Play().Find("Answers/Play")).OnScreen();
  EXPECT_NEAR(here.Center().x, there.Center().x, 1);
  EXPECT_NEAR(here.Center().y, there.Center().y, 2);
}

TEST_F(HubTest, PlayIsDroppedWhileSomethingElseHasTheWord) {
  StartInVillage();
  const auto* play = Play().Find("PlayButton").GetInChildren<engine::Button>();
  InputLocker::SetAllowedInputs(InputLocker::OTHER);
  // Only OTHER input is let through, so the tap must have no effect and the button must look it
  // too.
  Tap("PlayButton");
  EXPECT_FALSE(play->IsInteractable()) << "It still looks ready";
  InputLocker::Reset();
  // The button follows the lock with a short delay, not within the call.
  Play().Wait(0.1);
  EXPECT_TRUE(play->IsInteractable());

  Hud().ModifyScrollInput(false);
  // With scrolling off, neither Play nor the tabs may answer, as both would tear the player away
  // from an item in flight.
  Tap("PlayButton");
  EXPECT_FALSE(play->IsInteractable()) << "something is on its way into storage";
  Tap("CharactersTab");
  EXPECT_FALSE(Panes().IsPaneOpen());
  Hud().ModifyScrollInput(true);

  IAM::Request("iam.screen.test");
  // Called past the button, with a message already asked for. The message goes first, and the
  // launch must not stay marked as running.
  Hud().play->HandleGameplayRequested();
  Play().Wait(1);
  EXPECT_FALSE(Hud().play->IsGameLaunching());
}

TEST_F(HubTest, PlayIsDullInBothItsLooksWhileSomethingElseHasTheWord) {
  StartInVillage(8);
  for (const char* path : {"PlayButton/Plain/Plate", "PlayButton/Villain/Face/Plate"}) {
    SCOPED_TRACE(path);
    const auto& plate = *Play().Find(path).Get<engine::ImageView>();
    // The tint is read before the lock and serves as the measure for both checks, so no colour has
    // to be written down here.
    const engine::Color ready = plate.Tint();
    InputLocker::SetAllowedInputs(InputLocker::OTHER);
    Play().Wait(0.1);
    EXPECT_NE(plate.Tint(), ready);
    InputLocker::Reset();
    Play().Wait(0.1);
    EXPECT_EQ(plate.Tint(), ready);
    // Prepares the second pass: after nine levels the button has its other look. The plate of this
    // pass goes with the old village, which is why each pass finds its own.
    MakeVeteran(9);
    Reload();
  }
}

TEST_F(HubTest, AfterTheLastLevelAnotherButtonStandsThereAndTheEndlessLevelsStillStart) {
  StartInVillage(0, [] { MakeVeteran(MaxPlayableLevel::MaxLevelNumber()); });
  // Entering the village has shown that popup by itself and noted it, so it won't come a second
  // time unasked.
  EXPECT_TRUE(Record().allLevelsCompletedPopupShown);
  EXPECT_FALSE(Play().IsShown("PlayButton"));
  Picture("hub-all-levels");
  Tap("AllLevelsButton");
  EXPECT_EQ(Popup(), "AllLevelsCompletedPopup");
  // The ordinary button is hidden, so the request goes straight to the hub, which has no level
  // left to start.
  Hud().HandleGameplayRequested();
  Play().Wait(1);
  EXPECT_EQ(Popup(), "ComingSoonPopup");

  Hud().HandleBrunkosChallengeGameplayRequested();
  AwaitLevel();
  EXPECT_TRUE(shooter::BaseGameInitializer::GetLevelConfiguration("isInfinity", false));

  // A new pick would be another, since no level comes twice in a pass.
  const std::string begun = *InfinityModeLevelDatabase::loadedInfinityLevelInfo;
  // Ends the game in the middle of the endless level. The text was copied before, since the
  // restart loads it anew.
  Kill();
  StartToPlay();
  EnterGame();
  AwaitVillage();
  Hud().HandleBrunkosChallengeGameplayRequested();
  AwaitLevel();
  // The level that was begun is given again, so quitting is no way to get another.
  EXPECT_EQ(*InfinityModeLevelDatabase::loadedInfinityLevelInfo, begun);
}

TEST_F(HubTest, ALevelThatThisCopyOfTheGameLacksIsComingSoon) {
  StartInVillage();
  // A number below the highest that no file will ever have.
  Hud().m_playButtonHud->SetLevel(-1);
  Tap("PlayButton");
  EXPECT_EQ(Popup(), "ComingSoonPopup");
  // The refusal also has to end the launch, not just show the popup.
  EXPECT_FALSE(Hud().play->IsGameLaunching());
  Picture("hub-coming-soon");
}

TEST_F(HubTest, ALevelWaitsForTheFilesThatTheVillageNeeds) {
  WithholdAnEssentialFile();
  StartInVillage();
  Record().placematPositions.Edit().emplace_back("snow", "SnowWumpleDecor", kInventoryLocation, 0, false);
  Tap("PlayButton");
  // An assertion that stops the case, because the taps that follow make sense only with this popup
  // open.
  ASSERT_EQ(Popup(), "ConnectToInternetPopup");
  Tap("Ok");
  // The back key doesn't get the player out of this wait: the loading bar stays.
  Back();
  EXPECT_EQ(Popup(), "LoadingBarPopup");
  // From here the files arrive, and the level starts without another tap.
  Mend();
  AwaitLevel();
}

TEST_F(HubTest, PlayPulsesOnceTheWelcomeIsOverAndWearsTheCrownOfAStreak) {
  StartInVillage();
  const engine::Transform& button = Play().Find("PlayButton").transform;
  // Two seconds at most for the first swell. Anything above 3 percent counts, as the exact peak is
  // of no interest.
  Play().WaitUntil(
      "it swells", [&] { return button.LocalScale().x > 1.03f; }, 2);
  // First a streak, then none, so that taking the crown off is covered as well as putting it on.
  for (int streak : {3, 0}) {
    Hud().m_playButtonHud->UpdateStreakLevel(streak);
    EXPECT_EQ(Play().IsShown("PlayButton/Crown"), streak > 0);
    Picture("hub-crown-" + std::to_string(streak));
  }
}

TEST_F(HubTest, ThePlayTutorialsCopyOfTheButtonStartsTheLevel) {
  StartInVillage(3);
  Hud().play->OpenFTUEPlayButtonPopup();
  // The back key has no effect here: the copied button is still there to be read and tapped.
  Back();
  EXPECT_EQ(Play().TextOf("TutorialPlayButton/Plain/Tag/Number"), "4");
  Picture("hub-press-play");
  Play().Tap("TutorialPlayButton");
  AwaitLevel();
}

// --- lives ---

TEST_F(HubTest, WithoutLivesPlayOffersOneForAVideoOrAllForCoinsAndThePlusARefill) {
  StartInVillage(19, [this] {
    Record().timeOfInstall = Now() - TimeSpan::FromDays(9);
    // One coin less than the refill costs.
    SetCoins(1099);
    SetHearts(0);
  });
  Tap("HeartCounter/PlusButton");
  EXPECT_EQ(Popup(), "BuyHeartRefillPopup");
  Back();
  Tap("PlayButton");
  ASSERT_EQ(Popup(), "NoHeartsPopup");
  Picture("hub-no-lives");
  // The success popup comes only after the video has run, so there is a long wait instead of the
  // usual second.
  Play().Tap("RewardedVideoAttachment");
  Play().WaitUntil(
      "the life", [] { return Popup() == "PurchaseSuccessPopup"; }, 40);
  // Read from storage rather than from memory, so a game closed right after the video keeps the
  // life.
  EXPECT_EQ(SavedRecord()["hearts"].AsInt(), 1);
  Play().Wait(1);
  Back();

  SetHearts(0);
  Tap("PlayButton");
  Tap("Buy");
  // With too few coins, Buy leads to the store and takes nothing. Closing the store must not bring
  // the popup back.
  EXPECT_EQ(Popup(), kStore);
  EXPECT_EQ(Record().GetCoins(), 1099);
  Back();
  EXPECT_EQ(Popup(), "");

  SetCoins(1100);
  Tap("PlayButton");
  Tap("Buy");
  EXPECT_EQ(Popup(), "");
  EXPECT_EQ(Scene(), "Collection");
  EXPECT_EQ(Record().GetCoins(), 0);
  // For exactly 1100 all five lives come at once, and the player stays in the village instead of
  // being sent into the level.
  EXPECT_EQ(SavedRecord()["hearts"].AsInt(), 5);
}

TEST_F(HubTest, TheRefillChargesOnlyForMissingLivesAndUnlimitedOnesHaveTheirOwnPopup) {
  StartInVillage(12, [] { SetCoins(2500); });
  SetHearts(4);
  // A frame for the counter to take in the new number before its button is used.
  Play().Frames();
  Tap("HeartCounter/PlusButton");
  Picture("hub-refill");
  // The lives fill up while the popup is open, so its offer is out of date when Buy is tapped.
  // There is nothing left to refill and nothing is charged.
  SetHearts(5);
  Tap("Buy");
  EXPECT_EQ(Record().GetCoins(), 2500);

  // A sync brings unlimited ones from another device.
  SetHearts(3);
  Play().Frames();
  Tap("HeartCounter/PlusButton");
  GrantUnlimited(Record(), TimeSpan::FromHours(1));
  Tap("Buy");
  EXPECT_EQ(Popup(), "");
  EXPECT_EQ(Record().GetCoins(), 2500);
  // Takes the unlimited time away again, so that the three lives count once more for the purchase
  // below.
  SetUnlimitedLeft(Record(), {});

  Tap("HeartCounter/PlusButton");
  Tap("Buy");
  EXPECT_EQ(Popup(), "PurchaseSuccessPopup");
  EXPECT_EQ(Record().hearts, 5);
  // 2500 - 1100: the price for two missing lives is the same as for five.
  EXPECT_EQ(Play().TextOf("CoinCounter/Number"), "1,400");
  Back();

  Record().boosterInventory.Clear();
  Hud().OpenBoosterGrantedPopup(BoosterType::UnlimitedHearts, 1);
  // The grant starts to run at once and isn't put into the inventory. The popup below proves that
  // it is running.
  EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::UnlimitedHearts), 0);
  Play().Wait(1);
  Back();
  Tap("HeartCounter/PlusButton");
  EXPECT_EQ(Popup(), "UnlimitedHeartsEventPopup");
  Picture("hub-unlimited");
  // When the hour is over, the popup closes by itself, with no tap.
  Pass(TimeSpan::FromHours(1));
  Play().Wait(1);
  EXPECT_EQ(Popup(), "");
}

TEST_F(HubTest, ConnectingFromAPopupGivesItBackWhenCancelledAndElseReloadsTheVillage) {
  StartInVillage(12, [this] { SetHearts(0); });
  // The reference becomes empty when its village is destroyed, which tells a reload from the same
  // village still standing.
  const engine::Ref<CollectionHudManager> before = &Hud();
  Tap("PlayButton");
  Tap("Connect");
  Picture("hub-connect");
  Back();
  // Cancelling returns to where the player came from, and without a reload.
  ASSERT_EQ(Popup(), "NoHeartsPopup");
  EXPECT_TRUE(before);

  Tap("Connect");
  Tap("Robin");
  Play().WaitUntil("the reward", [&] { return Play().IsShown("Take"); });
  Play().Wait(1);
  Tap("Take");
  // The reload starts only once the reward has been taken.
  Play().WaitUntil("the village is another", [&] { return !before; });
  Play().Wait(3);
  // The popup from which it all began must not follow into the new village.
  EXPECT_EQ(Popup(), "");
  AwaitVillage();
  EXPECT_EQ(Record().facebookId, "social-Robin");

  // The lives are taken away again to see the same popup for a connected player.
  SetHearts(0);
  Tap("PlayButton");
  Picture("hub-connected");
  Back();
  EXPECT_EQ(Popup(), "");
}

// --- the store ---

TEST_F(HubTest, TheStoreOpensUnlessInputIsLockedOrTheNetworkGone) {
  StartInVillage();
  for (const char* button : {"ShopButton", "CoinCounter/PlusButton", "BerryCounter/PlusButton"}) {
    SCOPED_TRACE(button);
    // Only starting a level is allowed now, so the store's buttons must be silent, without even a
    // message.
    InputLocker::SetAllowedInputs(InputLocker::PLAY_LEVEL);
    Tap(button);
    EXPECT_EQ(Popup(), "");
    InputLocker::Reset();
    // Offline comes first, so that the store opening afterwards also shows that the refusal left
    // nothing behind.
    for (bool isOnline : {false, true}) {
      Device().isOnline = isOnline;
      Tap(button);
      EXPECT_EQ(Popup(), isOnline ? kStore : "FbNoInternetPopup");
      Back();
    }
  }
}

TEST_F(HubTest, AfterAHarvestTheStoreOpensAgainAndSellsOnceToWhoHasOpenedItMeanwhile) {
  StartInVillage(12, [] { SetCoins(50000); });
  // Plays the end of a harvest, after which the store opens by itself a moment later, even if a
  // tab was opened in between.
  CollectWumpleBerriesShop::OnBerriesFXEnd();
  Tap("DecorationsTab");
  Play().Wait(3);
  EXPECT_EQ(Popup(), kStore);
  Back();
  // The first time closes the store, the second the pane below it.
  Back();

  CollectWumpleBerriesShop::OnBerriesFXEnd();
  // This time the player gets to the store before the delayed opening does, which must not put a
  // second one on top or listen twice.
  Tap("BerryCounter/PlusButton");
  Play().Wait(3);
  const std::string offer = "CoinStoreButton STORE_ITEM_COIN_CONVERSION1/Small/Card/Buy";
  Play().ScrollTo(offer);
  Tap(offer);
  Play().Wait(2);
  Back();
  // One conversion costs 500. Had the purchase been handled twice, 49000 would be left.
  EXPECT_EQ(Record().GetCoins(), 49500);
}

TEST_F(HubTest, SalesGetButtonsByPriorityAndTheShopCountsThemUntilItIsOpenedThatDay) {
  StartInVillage(12);
  // Added out of order on purpose, so that only sorting can produce the expected row.
  for (int priority : {5, 9, 1, 3, 7}) {
    auto sale = std::make_shared<SpecialSaleData>();
    sale->offerId = "sale" + std::to_string(priority);
    sale->isTimeOffer = true;
    sale->durationInMinutes = 5000;
    sale->homeElementPriority = priority;
    // The sale of priority 3 has no place at home and must be missing from the column. Those of 7
    // and 9 are the two that the shop counts.
    sale->isHomePlacement = priority != 3;
    sale->mustShowInCollectionShop = priority > 5;
    Record().AddSpecialSale(sale);
  }
  // The second round must replace the buttons of the first, not add to them.
  for (int times = 0; times < 2; ++times) {
    CollectionHudOffers::Instance()->InitializeSpecialSalesButton();
    Play().Frames();
  }
  std::vector<int> priorities;
  for (const auto* button : Play().Find("Sales").GetAllInChildren<SpecialSaleHomeButton>())
    priorities.push_back(button->saleData->homeElementPriority);
  EXPECT_THAT(priorities, testing::ElementsAre(1, 5, 7, 9));
  EXPECT_EQ(Play().TextOf("ShopButton/Badge"), "4") << "two sales, the campaign's and the berries";
  Picture("hub-sales");

  Tap("ShopButton");
  EXPECT_FALSE(Play().IsShown("ShopButton/Badge"));
  // The day of the last visit is kept in the preferences, so the badge stays away after a reload
  // too.
  Reload();
  EXPECT_FALSE(Play().IsShown("ShopButton/Badge"));
  Pass(TimeSpan::FromDays(1));
  // Marks the daily gift as taken, so that its popup doesn't stand in the way on the new day.
  Record().dailyGiftLastTimeAwarded = engine::DateTime::Now();
  Reload();
  EXPECT_TRUE(Play().IsShown("ShopButton/Badge"));
  // A last visit thirty days ahead is not today either. Compared by "later than" alone, it would
  // keep the badge away for a month.
  engine::Preferences::SetText(
      CollectionShopButton::PREF_LAST_OPENED_TIME,
      (Now() + engine::TimeSpan::FromDays(30)).Format(CollectionShopButton::FORMAT_LAST_OPENED_TIME));
  Reload();
  EXPECT_TRUE(Play().IsShown("ShopButton/Badge")) << "opened while the clock was ahead";
  // A text that is no date must neither stop the village from loading nor bring the badge back.
  engine::Preferences::SetText(CollectionShopButton::PREF_LAST_OPENED_TIME, "someday");
  Reload();
  EXPECT_FALSE(Play().IsShown("ShopButton/Badge"));
}

TEST_F(HubTest, ButtonsThatComeLateFitIntoTheirColumnFromTheFirstFrameOn) {
  StartInVillage(12);
  engine::GameObject& column = Play().Find("Events");
  engine::GameObject& buttons = *column.Find("Buttons");
  // Enough buttons to be higher than the column at full size, so that they must be scaled down.
  constexpr int kMoreThanFit = 6;
  bool haveCome = false;
  // Within a frame, as the village's flow does.
  const auto show = [&]() -> engine::Routine {
    // Puts the change into the middle of a running frame. Done from outside, it would leave a
    // whole frame for the layout to catch up.
    co_await engine::NextFrame();
    for (int i = 0; i < kMoreThanFit; ++i) buttons.Children()[i]->SetActive(true);
    haveCome = true;
  };
  engine::StartRoutine(show());
  while (!haveCome) Play().Frames();
  // Height times scale is what is seen. One unit is left for rounding.
  EXPECT_LE(engine::RectTransform::Of(buttons).Height() * buttons.transform.LocalScale().y,
            engine::RectTransform::Of(column).Height() + 1);
}

TEST_F(HubTest, CoinsThatStillFlyDoNotUndoWhatWasSpentMeanwhile) {
  StartInVillage(12, [] { SetCoins(100); });
  // The record has the 50 at once, while the counter waits for the coins to land.
  WumpleInventory::AddCoins(50, CoinEffector::PLACEDECORATION, {}, true);
  Play().Wait(0.3);
  EXPECT_EQ(Play().TextOf("CoinCounter/Number"), "100");
  // More than the 100 on the counter but less than the 150 in the record, so the payment goes
  // through during the flight.
  WumpleInventory::RemoveCoins(120, CoinEffector::BUYHEARTS);
  Play().Wait(3);
  // 100 + 50 - 120. A flight that ended on the sum it had set out with would show 150.
  EXPECT_EQ(Play().TextOf("CoinCounter/Number"), "30");
}

TEST_F(HubTest, TheCoinTutorialIsSavedBeforeItShowsAndEndsWithTheStore) {
  AwaitCoinTutorial();
  // The flag is in storage while the tutorial's first page is still open, so a game that is closed
  // now doesn't start it again.
  EXPECT_TRUE(SavedRecord()["cSFPS"].AsBool());
  Play().Wait(1);
  Picture("hub-coin-tutorial-1");
  Tap("Ok");
  Picture("hub-coin-tutorial-2");
  // The second page has its own copy of the counter above the dimmed village, and its plus button
  // leads to the real store.
  Tap("CounterSpot/CoinCounter(Clone)/PlusButton");
  EXPECT_EQ(Popup(), kStore);
  AwaitVillage();
  EXPECT_FALSE(Play().IsShown("CoinShopFtue"));
}

TEST_F(HubTest, TheBackKeyLeadsOutOfTheCoinTutorialNotOutOfTheGame) {
  AwaitCoinTutorial();
  Play().Wait(1);
  Tap("Ok");
  // On the second page the key ends the tutorial. The question whether to leave the game must not
  // come up as well.
  Back();
  EXPECT_FALSE(Play().IsShown("CoinShopFtue"));
  EXPECT_EQ(Popup(), "");
  AwaitVillage();
}

TEST_F(HubTest, ANewLocationsSaleWaitsForTheEndOfTheLast) {
  StartToPlay();
  const auto start = [](int hours, const char* location) {
    GameConstants::ints[GameConstantsKeys::LocationSaleIamHourLength] = hours;
    CollectionLocationHelper::StartLocationSaleIfNoneRunning(location, VuvavedSaveService::Instance());
    // Gives back the location on sale after the call, so a refused start shows as the earlier one.
    return Record().NewLocationIdForSale;
  };
  // A length of zero hours means that no sale starts.
  EXPECT_EQ(start(0, "gymLocation"), "");
  EXPECT_EQ(start(2, "winterLocation"), "winterLocation");
  EXPECT_EQ(start(2, "beachLocation"), "winterLocation");
  // Moves the end of the two-hour sale one second into the past. The next start then takes its
  // place.
  Record().NewLocationSaleEndTime -= 2 * TimeSpan::kHour + TimeSpan::kSecond;
  EXPECT_EQ(start(2, "beachLocation"), "beachLocation");
}

// --- tabs and panes ---

TEST_F(HubTest, TabsSwitchTheirPanesAndTheBackKeyClosesOneBeforeItAsks) {
  StartInVillage(39);
  const std::pair<std::string, Tabs> tabs[] = {{"Mission", Tabs::MISSION},
                                               {"Characters", Tabs::VUVAVED},
                                               {"Decorations", Tabs::DECORATION},
                                               {"Locations", Tabs::LOCATION},
                                               {"Wardrobe", Tabs::WARDROBE}};
  for (const auto& [name, tab] : tabs) {
    Tap(name + "Tab");
    EXPECT_EQ(Panes().LastOpenedTab(), tab);
    // One pane at a time: opening a tab has to close the one before it.
    for (const auto& other : tabs) EXPECT_EQ(Play().IsShown(other.first + "Pane"), other.second == tab);
    Picture("hub-pane-" + name);
  }
  Tap("WardrobeTab");
  // A tap on the tab that is already open closes its pane.
  EXPECT_EQ(Panes().LastOpenedTab(), Tabs::NONE);

  Play().Tap("LocationsTab");
  // Three frames leave the pane in the middle of its slide, where a tap on another tab is dropped
  // rather than kept for later.
  Play().Frames(3);
  Tap("MissionTab");
  EXPECT_EQ(Panes().LastOpenedTab(), Tabs::LOCATION) << "no switch while it slides";
  Tap("SettingsButton");
  // The key closes one thing at a time, from the top: the popup, then the pane. With nothing open
  // it asks about leaving, and once more it takes the question back.
  Back();
  EXPECT_TRUE(Panes().IsPaneOpen()) << "the key was the popup's";
  Back();
  EXPECT_FALSE(Panes().IsPaneOpen());
  EXPECT_EQ(Popup(), "");
  Back();
  EXPECT_EQ(Popup(), "ExitPopup");
  Back();
  EXPECT_EQ(Popup(), "");
}

TEST_F(HubTest, LockedTabsNameTheirLevelAndTutorialsHoldThePanes) {
  StartInVillage(38);
  for (const char* tab : {"WardrobeTab", "RankingTab", "TeamTab"})
    EXPECT_TRUE(Play().IsShown(tab + std::string("/Locked"))) << tab;
  Play().Tap("WardrobeTab");
  // Shorter than the usual second, to read the tooltip while it is up. At 38 levels the tab is one
  // short of the 39 it names.
  Play().Wait(0.4);
  EXPECT_THAT(Play().TextOf("DecorationTabLockedText(ToolTip)"), HasSubstr("39"));
  // The tail has to point at the tapped tab, as the tabs share one tooltip.
  EXPECT_NEAR(Play().Find("DecorationTabLockedText(ToolTip)/Tail").transform.Position().x,
              Play().Find("WardrobeTab").transform.Position().x, 10);
  Picture("hub-locked");
  Tap("SettingsButton");
  EXPECT_EQ(Play().Find("DecorationTabLockedText(ToolTip)").Get<engine::CanvasGroup>()->Alpha(), 0)
      << "the settings are over it";
  Back();

  // Despite its name the flag also keeps a closed pane from opening.
  Panes().ForceLockCloseTab = true;
  Tap("DecorationsTab");
  EXPECT_FALSE(Panes().IsPaneOpen());
  Panes().ForceLockCloseTab = false;
  // During the shop tutorial the pane does open, but another tab, the close button and the back
  // key all fail to get rid of it.
  Panes().IsInShopFTUE = Panes().OverrideShopFtueBool = true;
  Tap("DecorationsTab");
  Tap("CharactersTab");
  Tap("ClosePane");
  Back();
  EXPECT_TRUE(Play().IsShown("DecorationsPane"));
}

TEST_F(HubTest, BadgesCountWhatIsNew) {
  // The village where the player is counts as seen.
  StartInVillage(20, [] { Record().locationsSeenInventory = {"INVENTORY"}; });
  EXPECT_EQ(Play().TextOf("LocationsTab/Badge"), "1");
  // Unlocking may run more than once, yet the bench must be listed a single time.
  EXPECT_THAT(Record().unlockedNPCs, testing::Contains(kBench).Times(1));
  // Counted before the changes below, so the check holds however many decorations the level
  // unlocks.
  const int unseen = Panes().DecorationsBadgeCount;
  // A sync unlocks the house that stands from the start. It is not new, and no look at the pane would clear
  // it.
  FixUnlockedNpcData(Record());
  EXPECT_THAT(Record().unlockedNPCs, testing::Contains("WumpleHouse"));
  Record().decorationsSeenInventory.push_back(kBench);
  Record().wumpleDecorRequests["one"] = Record().wumpleDecorRequests["two"] = {};
  // The record was changed directly, which the badges don't notice until they are counted again.
  Panes().InitBadges();
  // One less for the bench now seen. The house, though newly unlocked, adds nothing.
  EXPECT_EQ(Play().TextOf("DecorationsTab/Badge"), std::to_string(unseen - 1));
  EXPECT_EQ(Play().TextOf("CharactersTab/Badge"), std::to_string(Record().wumpleDecorRequests.size()));

  // As long as the shop's tutorial hasn't been shown, the badge stays hidden whatever the count.
  Record().shopFTUEPopupShown = false;
  Panes().RefreshDecorationsBadge();
  EXPECT_FALSE(Play().IsShown("DecorationsTab/Badge"));
}

// --- placing ---

TEST_F(HubTest, APlacedDecorationPaysItsBonusOnce) {
  StartInVillage();
  Record().placematPositions.Edit().emplace_back("bench", kBench, kInventoryLocation, int2::zero, true);
  PlacematViewModel& mat = *Hud().m_placematViewModel;
  const int bonus = WumpleDatabase::Instance()->TryGetDecorationData(kBench)->coinBonus;
  ASSERT_GT(bonus, 0);
  const int coins = Record().GetCoins();
  int placed = 0;
  // Counts only this one kind of quest event, as placing may publish others.
  QuestEventBus::Published.Add(
      [&](QuestType type, int, const std::string&) { placed += type == QuestType::placeDecoration; });

  for (int time : {1, 2}) {
    // Puts the bench back into storage for both rounds, first its view, then its place in the
    // data. Otherwise the second round would have nothing to place.
    mat.DestroyNpcMvvm("bench");
    mat.SetNpcLocationInData("bench", kInventoryLocation, int2::zero);
    Panes().OnNpcPlaceEvent({}, kBench);
    Play().Wait(0.5);
    // Half a second in, the bench is still flying, and the village must not scroll away under its
    // target.
    EXPECT_FALSE(Hud().IsScrollEnabled());
    Picture("hub-flight");
    Play().Wait(3);
    EXPECT_TRUE(Hud().IsScrollEnabled());
    EXPECT_TRUE(mat.GetUniqueNpc("bench"));
    EXPECT_EQ(placed, time);
    // The same sum in both rounds: the second placing counts for the quest but pays nothing.
    EXPECT_EQ(Record().GetCoins(), coins + bonus);
  }
  Picture("hub-landed");
}

TEST_F(HubTest, WhatCannotBePlacedLeavesNoGhostAndNothingLocked) {
  StartInVillage();
  PlacematViewModel& mat = *Hud().m_placematViewModel;
  const std::size_t things = mat.NpcParent().Children().size();
  // The record holds no bench in storage, so placing has to end with the error and leave no
  // half-made view behind.
  Panes().OnNpcPlaceEvent({}, kBench);
  Play().Wait(2);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("Not able to find unique npc id")));
  EXPECT_EQ(mat.NpcParent().Children().size(), things);

  auto& placements = Record().placematPositions.Edit();
  // Fills the village up to 59, so that exactly one more fits. The places are three cells apart,
  // ten to a row: number 23 stands at (9, 6).
  for (int i = mat.GetNpcsCountOnGrid(); i < 59; ++i)
    placements.emplace_back("bed" + std::to_string(i), "FlowerBedDecor", kDefaultLocation,
                            int2(i % 10 * 3, i / 10 * 3), false);
  for (const char* id : {"sixtieth", "one more"})
    placements.emplace_back(id, kBench, kInventoryLocation, 0, false);
  // The entries went straight into the record, so their views have to be made before anything can
  // be placed.
  mat.AddMissingNpcViewModels();
  for (int i = 0; i < 2; ++i) {
    // Set by hand, as it would be when a decoration is picked. It has to be down again after a
    // refusal too, or the panes would wait for a flight that never starts.
    CollectionPanesController::Instance()->isPlacingDecoration = true;
    Panes().OnNpcPlaceEvent({}, kBench);
    // The first has time to land. After the second the look comes early, while the tooltip about
    // the limit is still up.
    Play().Wait(i == 0 ? 3 : 0.3);
  }
  EXPECT_TRUE(mat.GetUniqueNpc("sixtieth"));
  EXPECT_EQ(mat.Model()->Find("one more")->location, kInventoryLocation);
  EXPECT_TRUE(Play().IsShown("MaxWumpleText(ToolTip)"));
  EXPECT_FALSE(CollectionPanesController::Instance()->isPlacingDecoration);
}

// --- the scene ---

TEST_F(HubTest, TheButtonsGiveWayToAHeldOrDraggingFingerUnlessATutorialNeedsThem) {
  StartInVillage();
  const auto& group = *Play().Find("Hud/Safe").Get<engine::CanvasGroup>();
  const engine::Vec2 sky{270, 700};
  Play().Press(sky);
  // A short touch changes nothing, only a finger held for longer hides the buttons.
  Play().Wait(0.2);
  EXPECT_EQ(group.Alpha(), 1);
  Play().Wait(1);
  EXPECT_EQ(group.Alpha(), 0);
  Play().Release();
  // They come back with a delay of more than 0.9 seconds after the release, and are there by 1.9.
  Play().Wait(0.9);
  EXPECT_EQ(group.Alpha(), 0);
  Play().Wait(1);
  EXPECT_EQ(group.Alpha(), 1);

  // The order matters: the last pass leaves the flag off again.
  for (bool isForced : {true, false}) {
    *CollectionHudHider::IsForceActive = isForced;
    Play().Press(sky);
    Play().Move(sky + engine::Vec2{80, 0});
    // A drag hides them far sooner than holding does. With the flag set, as a tutorial would, they
    // stay fully visible.
    Play().Wait(0.15);
    EXPECT_EQ(group.Alpha() == 1, isForced);
    Play().Release();
    Play().Wait(2);
  }
  // After all the hiding the buttons must not only be seen but also take taps.
  Tap("SettingsButton");
  EXPECT_EQ(Popup(), "SettingsPopup");
}

TEST_F(HubTest, OnlyALongAbsenceReloads) {
  StartInVillage();
  // One minute on either side of the half hour that makes the difference.
  for (int minutes : {29, 31}) {
    // Taken anew in each pass. It is empty afterwards if the village was loaded again.
    const engine::Ref<CollectionHudManager> before = &Hud();
    Leave();
    Pass(TimeSpan::FromMinutes(minutes));
    Return();
    Play().Wait(2);
    EXPECT_EQ(!before, minutes == 31);
    EXPECT_EQ(engine::Preferences::GetText("LASTTIMEPAUSE"), "");
  }
}

TEST_F(HubTest, SupportOpensOneMailThatNamesThePlayerAndNoneOffline) {
  StartInVillage();
  std::vector<std::string> links;
  // Catches the links instead of opening them.
  engine::Device::Instance().openUrl = [&](const std::string& url) { links.push_back(url); };
  // The settings are opened twice on purpose: a listener left over from the first time would send
  // a second mail.
  Tap("SettingsButton");
  Back();
  Tap("SettingsButton");
  Tap("Support");
  // Subject and body are part of a link, so blanks appear as %20 and the colon before the player's
  // id as %3a.
  EXPECT_THAT(links,
              testing::ElementsAre(testing::AllOf(HasSubstr("?subject=Wumple%20Valley&body=Add%20any"),
                                                  HasSubstr("Player%20ID%3a%20" + Record().playerId))));
  Tap("About");
  Device().isOnline = false;
  Tap("Support");
  EXPECT_EQ(Popup(), "FbNoInternetPopup");
  // Still the one from before: offline, a message takes the place of the mail.
  EXPECT_EQ(links.size(), 1);
}

TEST_F(HubTest, TheGridCheatOutlinesWhatIsTakenOnceTheVillageIsReset) {
  // Has to be set before the village starts.
  Device().traits.cheats = true;
  StartInVillage();
  EXPECT_FALSE(engine::FindFirst<GridDebugDisplay>());
  // The grid is switched on first, then the village is reset, and only the new village draws it.
  for (const char* button : {"SettingsButton", "About", "Ways/Grid", "Ways/Village"}) Tap(button);
  AwaitVillage();
  EXPECT_TRUE(engine::FindFirst<GridDebugDisplay>());
  Picture("hub-grid");
}

// --- screens of which the village knows only what they tell it ---

struct PlainRules : ChooseOneEventRulePopup {};
struct PlainBoxes : ChooseOneEventPopup {};
// Registered under their class names, by which the templates that Provide writes refer to them.
// The classes add nothing, so the cases can raise the base class's events themselves.
ENGINE_COMPONENT(PlainRules);
ENGINE_COMPONENT(PlainBoxes);

// For popups that the village opens and then only listens to. The cases call the popup's event
// directly, as a tap inside it would, and watch what the hub does next.
class HubEntriesTest : public HubTest {
 protected:
  // Gives the game empty popups, by key and class.
  void Provide(const std::vector<std::pair<std::string, std::string>>& popups) {
    // The list is not open to callers, so it is reached by its field name. Renaming the field
    // breaks this at run time, not at compile time.
    auto& configs =
        *engine::FindField(dynamic_cast<NewPopupService&>(*NewPopupService::Instance()), "m_popupConfigs")
             .As<std::vector<PopupConfig>>();
    for (const auto& [key, type] : popups) {
      ASSERT_TRUE(engine::Files::Write(
          folder_.Path(key + ".template.json"),
          R"({"template": "Popups/BasePopup", ")" + type + R"(": {"replaces": "ClosePopup"}})"));
      // Put at the front, ahead of entries with the same key. The path is made relative to the
      // resource folder, although the file lies in the folder of this case.
      configs.insert(configs.begin(),
                     {key, std::filesystem::relative(folder_.Path(key), engine::ResourceFolder())});
    }
  }
  template <class T>
  T& Open() {
    // Casts to a reference, so another popup on top ends the case with an exception instead of a
    // null that is used later.
    Play().Wait(1);
    return dynamic_cast<T&>(*NewPopupService::Instance()->ActivePopup());
  }

  // Holds the written templates and has to live as long as the popups can still be loaded from it.
  engine::TestFolder folder_;
};

TEST_F(HubEntriesTest, AFriendsCardLeadsBackToTheListOrIntoTheirVillage) {
  WithholdAnEssentialFile();
  StartInVillage();
  LeaderboardUserInfoData card{"friend", "Ada", 1, 99};
  for (bool isOnline : {false, true}) {
    Device().isOnline = isOnline;
    Hud().friends->OpenLeaderboardUserInfoPopup(card);
    Open<VuvavedLeaderboardUserInfoPopup>().OpenCollectionFriendsEvent(card);
    Play().Wait(1);
    ASSERT_EQ(Popup(), "ConnectToInternetPopup");
    Tap("Ok");
    // Online, Ok starts waiting for the files, and the player must be able to give that up.
    // Offline, Ok has already closed everything.
    if (isOnline) Back();
    EXPECT_EQ(Popup(), "") << "nobody has to wait for the art of a village that they needn't visit";
  }
  EXPECT_EQ(Scene(), "Collection");

  card.Level = 98;
  Hud().friends->OpenLeaderboardPopup();
  // The way there and back: from the list to the card, closed to return to the list, then to the
  // card again and on to the visit. Open fails if one of these steps shows something else.
  Open<VuvavedLeaderboardPopup>().OpenSecondLeaderBoardPopupEvent(card);
  Open<ClosePopup>().CloseEvent();
  Open<VuvavedLeaderboardPopup>().OpenSecondLeaderBoardPopupEvent(card);
  // Made right before the visit, so that it counts nothing of the earlier steps.
  QuestTally quests;
  Open<VuvavedLeaderboardUserInfoPopup>().OpenCollectionFriendsEvent(card);
  EXPECT_EQ(quests[QuestType::visitFriend], 1);
  // The card is handed over through the preferences, since the friend's village is another scene.
  EXPECT_EQ(LeaderboardUserInfoData::LoadDataFromPref().FbUserName, "Ada");
  AllowErrors("");
  Play().WaitUntil("the visit", [] { return Scene() == "CollectionFriend"; });
}

TEST_F(HubEntriesTest, EachChoiceCountsATry) {
  StartInVillage();
  Provide({{"ChooseOneEventRulePopupSPRING", "PlainRules"}, {"ChooseOneEventPopupSPRING", "PlainBoxes"}});
  GameConstants::strings[GameConstantsKeys::Theme] = "_Default";
  // The second round shows that the count goes on from the first and isn't set to one.
  for (int time : {1, 2}) {
    Play().Wait(1);
    Hud().events->OpenChooseOneRulePopUp();
    // Agreeing to the rules leads to the boxes, and the try is counted by then, before a box has
    // been chosen.
    Open<PlainRules>().OnPlayEventClicked();
    Open<PlainBoxes>();
    EXPECT_EQ(Record().retryTimesChooseOneEvent, time);
  }
}

}  // namespace
}  // namespace game
