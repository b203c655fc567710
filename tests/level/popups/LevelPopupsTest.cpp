/*
 * Opens the popups around a level on an otherwise empty gameplay scene and checks what they show,
 * sell and remember. Most tests go through Show, which clears the screen, lets the test fill one
 * popup, opens it and waits until the popup service is at rest. Popups get their content from
 * their own update methods and from shared state such as the player's record, StartBoosters,
 * UserLevelStats and LevelMetaDatabase, so that state is set before the popup is filled. The
 * results are read from the screen through Play() or from the record.
 */
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "content/constants/GameConstants.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/texts/Localization.h"
#include "level/popups/BoosterHelper.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/MissionTallyPopup.h"
#include "level/popups/QuitWarningPopups.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "level/popups/VuvavedLosePopup.h"
#include "level/popups/VuvavedSecondChancePopup.h"
#include "level/popups/WumpleLevelInfoPopup.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "rules/boosters/StartBoosters.h"
#include "services/analytics/UserLevelStats.h"
#include "services/consent/CoppaCompliance.h"
#include "services/consent/UPMManager.h"
#include "social/mailbox/HeartPopups.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/coins/BuyBoosterPopup.h"
#include "support/GameTest.h"
#include "support/Streaks.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PurchaseSuccessPopup.h"
#include "village/hud/LowItemPurchaseFlow.h"

namespace game {
namespace {

class LevelPopupsTest : public GameTest {
 protected:
  void SetUp() override {
    Start("");
    CoppaCompliance::SetAge(30);
    // With 40 levels behind him, level 41, which most tests show, is the next one to play.
    Record().lastLevelCompleted = Record().highestLevelCompletedIndex = 40;
    // Prices and switches come from the constants, so nothing that may read them is started before
    // they are loaded.
    Play().WaitUntil("the constants", GameConstants::ConstantsLoaded);
    UPMManager::Init();
    JoinStreak(Play(), 2, {});
    engine::World::Instance().OpenScene(*engine::Load<engine::Template>("UI/Panel"), "VuvavedGameplay");
    // The video button is an object of the scene, not part of a popup. A level popup takes it in
    // while it is open, which TheVideoButtonGoesBackFromThePopupAndEndsWithItsScene relies on.
    engine::Instantiate(engine::Load<engine::Template>("Gameplay/RewardedVideoAttachment"));
    Play().Wait(2);
  }
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static IPopupService& Popups() { return *NewPopupService::Instance(); }
  // The first frames let a change that was just requested begin; otherwise the service could still
  // report that nothing is moving and the wait would end too early. The last ones let the screen
  // catch up.
  void Settle() {
    Play().Frames(2);
    Play().WaitUntil("the popups are at rest", [] { return !Popups().IsTransitioning(); });
    Play().Frames(2);
  }
  // Fills the popup before it opens, so its first frame already has the right content. The old
  // popups are closed and settled first, so that fill does not change one that is still on the
  // screen.
  template <class T>
  T& Show(const std::string& key, const std::function<void(T&)>& fill) {
    Popups().CloseAllPopups();
    Settle();
    T& popup = *Popups().GetPopup<T>(key);
    fill(popup);
    Popups().OpenAndCloseOthers(&popup);
    Settle();
    return popup;
  }
  bool IsLit(const std::string& booster) { return Play().IsShown("Boosters/" + booster + "/Highlight"); }
  // Shows a plain level with a streak of 2 that is neither endless nor of an event. The key
  // chooses between the usual and the hard popup, which share one class.
  WumpleLevelInfoPopup& ShowLevel(int index, const std::string& mode,
                                  const std::string& key = "LevelInfoPopup") {
    return Show<WumpleLevelInfoPopup>(key, [&](auto& popup) {
      FlatLevelData level;
      level.gameMode = mode;
      level.vuvavedData.superType = "Bomb";
      popup.SetLevelIndex(index);
      popup.UpdateLevelInfoPopupData(level, 2, false, false);
    });
  }
};

TEST_F(LevelPopupsTest, ABoosterIsBoughtAndThenChosen) {
  auto* popup = Popups().GetPopup<BoosterChoicePopup>("LevelInfoPopup");
  Record().boosterInventory.Clear();
  WumpleInventory::AddCoins(5000, CoinEffector::IGNORE);
  // Counted after the coins are added, because the record may have had some before; the price is
  // then checked as a difference.
  const int coins = WumpleInventory::CoinCount();
  BoosterHelper helper;
  helper.BindTo(*popup, Popups(), engine::Load<IconDatabase>("IconDatabase"));
  Popups().OpenAndCloseOthers(popup);
  Settle();
  // None is owned after the Clear above, so this request does not light the booster but leads to
  // the popup that sells it.
  popup->Boosters()->ToggleRequested(BoosterType::StarShower);
  Settle();
  Popups().GetPopup<BuyBoosterPopup>("BuyBoosterPopup")->ConfirmEvent();
  Settle();
  Popups().GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup")->CloseEvent();
  Settle();
  EXPECT_EQ(WumpleInventory::CoinCount(), coins - 299);
  // Closing the success popup also chooses the booster for which the purchase was started; the
  // player need not tap it again.
  EXPECT_TRUE(StartBoosters::Has(BoosterType::StarShower));
  EXPECT_TRUE(IsLit("StarShower"));
  popup->Boosters()->ToggleRequested(BoosterType::StarShower);
  EXPECT_FALSE(StartBoosters::Has(BoosterType::StarShower));
  EXPECT_FALSE(IsLit("StarShower"));
  // Taking back the choice does not use the booster up, so the one that was bought is still
  // counted.
  EXPECT_EQ(Play().TextOf("Boosters/StarShower/Count/Quantity"), "1");
}

TEST_F(LevelPopupsTest, TheCrownOfAStreakAdornsPlayUnlessALevelSuspendsIt) {
  constexpr int kUsual = 41, kOfTutorial = 45;
  // The crown lies on the Play button. On level 41 a tap on it plays; on level 45 it plays nothing
  // and shows the tooltip instead. The tutorial level comes last, so its tooltip is still up for
  // the checks below.
  for (const int level : {kUsual, kOfTutorial}) {
    int played = 0;
    ShowLevel(level, "PopBubbles").PlayEvent.Add([&](int) { ++played; });
    Play().Tap("Play/Crown");
    Play().Wait(0.5);
    EXPECT_EQ(played, level == kUsual ? 1 : 0);
    EXPECT_EQ(Play().IsShown("MaxWumpleText(ToolTip)"), level == kOfTutorial);
  }
  const auto& toolTip = *Play().Find("MaxWumpleText(ToolTip)").Get<engine::CanvasGroup>();
  EXPECT_GT(toolTip.Alpha(), 0);
  Popups().CloseAllPopups();
  Play().Wait(0.2);
  EXPECT_EQ(toolTip.Alpha(), 0) << "it was about the popup";
}

// Else a tap out of habit buys something.
TEST_F(LevelPopupsTest, PlayStandsInOnePlaceWhateverElseIsOffered) {
  using Stats = UserLevelStats;
  // A form names just what differs from a plain level 41, and its shown element proves that the
  // form really took effect. The forms run in this order and share their state: "retry" sets the
  // losses to 3, so "offer" has to put them back to 0 to show its own element. Designated
  // initializers must follow the order of the fields.
  const struct {
    const char* name;
    int index = 41, streak = 0;
    bool isEndless = false, isOfEvent = false;
    const char* mode = "PopBubbles";
    const char* shown = "Boosters";
    const char* popup = "LevelInfoPopup";
    std::function<void()> prepare;
  } forms[] = {
      {.name = "first", .index = 1, .shown = "ClearAll"},
      {.name = "video", .shown = "VideoSpot"},
      {.name = "streak", .streak = 2, .shown = "Play/Crown"},
      {.name = "boss", .mode = "BossMorvath", .shown = "Morvath"},
      {.name = "rescue", .mode = "RescueWumple", .shown = "Rescue"},
      {.name = "mission",
       .index = 24,
       .mode = "RescueWumple",
       .shown = "Objective/Chest",
       .prepare =
           [] { LevelMetaDatabase::InitializeFrom(R"([{"levelIndex": 24, "isMissionLevel": true}])"); }},
      {.name = "hard", .shown = "Badge", .popup = "HardLevelInfoPopup"},
      {.name = "endless", .isEndless = true},
      {.name = "event", .isOfEvent = true, .shown = "Prize"},
      {.name = "retry",
       .shown = "RetryBundle",
       .prepare = [] { *Stats::sessionLose = *Stats::sessionSameLevelLose = 3; }},
      {.name = "offer",
       .shown = "Offer",
       .prepare =
           [] {
             *Stats::sessionLose = *Stats::sessionSameLevelLose = 0;
             for (const auto& campaign : VEZCampaignManager::Instance()->downloadedCampaigns)
               Record().AddSpecialSale(campaign->clickAction);
           }},
  };
  // The first form sets the place, and later ones are compared with it rather than with their
  // neighbour, so small shifts cannot add up unseen.
  std::optional<engine::Rect> place;
  const auto compare = [&](const std::string& name) {
    Picture("play-" + name);
    const engine::Rect here = Play().Find("Answers/Play").Get<engine::RectTransform>()->OnScreen();
    if (!place) place = here;
    EXPECT_NEAR(here.Center().x, place->Center().x, 0.5) << name;
    EXPECT_NEAR(here.Center().y, place->Center().y, 0.5) << name;
    EXPECT_NEAR(here.width, place->width, 0.5) << name;
  };
  for (const auto& form : forms) {
    if (form.prepare) form.prepare();
    Show<WumpleLevelInfoPopup>(form.popup, [&](auto& popup) {
      FlatLevelData level;
      level.gameMode = form.mode;
      popup.SetLevelIndex(form.index);
      // Makes the shown level the next one to play, for example 23 completed for the mission on
      // level 24.
      Record().highestLevelCompletedIndex = form.index - 1;
      popup.UpdateLevelInfoPopupData(level, form.streak, form.isEndless, form.isOfEvent);
    });
    // The hard popup opens with a hint on top, which would cover the button. Back closes the hint
    // and leaves the popup.
    if (Play().IsShown("HardHint")) Play().Back();
    Settle();
    EXPECT_TRUE(Play().IsShown(form.shown)) << form.name;
    compare(form.name);
  }
  // Play on the lose popup is held to the same place, still the one of the "first" form.
  for (const bool hasStreak : {false, true}) {
    Show<VuvavedLosePopup>("VuvavedLosePopup", [&](auto& popup) {
      popup.SetLevelIndex(41);
      popup.UpdateLevelInfoPopupData(hasStreak ? 2 : 0, hasStreak, &HeartService::Any());
    });
    compare(hasStreak ? "again-streak" : "again");
  }
}

TEST_F(LevelPopupsTest, EachGoalHasItsOwnWordsAndArt) {
  const std::array<std::string, 3> goals[] = {{"PopBubbles", "Pop them all!", "ClearAll"},
                                              {"BossMorvath", "Stop Morvath!", "Morvath"},
                                              {"BossProwlix", "Chase off Prowlix!", "Prowlix"},
                                              {"BossQuibb", "Shoo Quibb away!", "Quibb"},
                                              {"RescueWumple", "Rescue the Pombles!", "Rescue"}};
  for (const auto& [mode, title, art] : goals) {
    ShowLevel(41, mode);
    Picture("before-" + mode);
    EXPECT_EQ(Play().TextOf("GoalTitle"), title);
    // Looks at the art of the other goals too, so a picture left over from the goal shown before
    // fails here.
    for (const auto& other : goals)
      EXPECT_EQ(Play().IsShown("Objective/" + other[2]), other[2] == art) << mode;
    EXPECT_TRUE(Play().IsShown("Brunko"));
    EXPECT_FALSE(Play().IsShown("Zinnet"));
  }
}

TEST_F(LevelPopupsTest, WhoComesInAChestIsAnnouncedAsOne) {
  LevelMetaDatabase::InitializeFrom(R"([{"levelIndex": 324, "isMissionLevel": true}])");
  Record().highestLevelCompletedIndex = 323;
  const std::pair<std::string, const char*> captives[] = {{"WenlaWumple", "Set a new friend free!"},
                                                          {"Skimlet", "Win the level and open the chest!"}};
  for (const auto& [captive, words] : captives) {
    // The popup is not told who is in the chest. The player gets all possible rewards except the
    // captive, which leaves that one as the one that can still come. The list is cleared first
    // because the previous round filled it.
    auto& owned = Record().placematPositions.Edit();
    owned.clear();
    for (const std::string& id : MissionService::GetPossibleWumpleRewards())
      if (id != captive)
        owned.emplace_back(NpcPlacematData::NewUniqueId(id), id, kDefaultLocation, int2(), false);
    ShowLevel(324, "RescueWumple");
    Picture("mission-" + captive);
    EXPECT_EQ(Play().TextOf("GoalText"), words);
  }
}

TEST_F(LevelPopupsTest, TheVideoGivesOneBoosterAndIsNotOfferedWhereNoneCanBeUsed) {
  // These early levels have no spot for the video, while level 41 below does.
  for (int index : {3, 6}) {
    ShowLevel(index, "PopBubbles");
    EXPECT_FALSE(Play().IsShown("VideoSpot")) << index;
  }
  WumpleLevelInfoPopup& popup = ShowLevel(41, "PopBubbles");
  Play().Tap("RewardedVideoAttachment(Clone)");
  // Long enough for the video to run to its end and give its reward.
  Play().Wait(6);
  EXPECT_TRUE(popup.hasGrantedAdBooster);
  // The spot goes away with the reward, so one opening of the popup cannot give a second booster.
  EXPECT_FALSE(Play().IsShown("VideoSpot"));
}

TEST_F(LevelPopupsTest, TheVideoButtonGoesBackFromThePopupAndEndsWithItsScene) {
  // Hidden buttons are counted too. A size of 1 therefore means that the same button moved into
  // the popup and back, and that no copy was made.
  const auto buttons = [] { return engine::FindAll<RewardedVideoAttachment>(engine::Inactive::Include); };
  WumpleLevelInfoPopup& popup = ShowLevel(41, "PopBubbles");
  ASSERT_EQ(buttons().size(), 1u);
  EXPECT_TRUE(buttons()[0]->Object().IsBelow(popup.Object()));
  Popups().CloseAllPopups();
  Settle();
  ASSERT_EQ(buttons().size(), 1u);
  EXPECT_FALSE(buttons()[0]->Object().IsBelow(popup.Object()));

  // The popup is opened again so that the button is inside it when the scene changes. It must
  // still end with its scene and not live on in the popup.
  ShowLevel(41, "PopBubbles");
  engine::World::Instance().OpenScene(*engine::Load<engine::Template>("UI/Panel"), "Collection");
  Play().Frames(2);
  EXPECT_TRUE(buttons().empty());
}

TEST_F(LevelPopupsTest, ChosenBoostersComeBackFromUnderAnotherPopup) {
  Record().boosterInventory.Add(BoosterType::SuperFill, 2);
  // Chosen before the popup opens, so the popup has to take the choice from StartBoosters and not
  // from a tap.
  StartBoosters::Set(BoosterType::SuperFill, true);
  ShowLevel(41, "PopBubbles");
  IPopup* other = Popups().GetPopup<IPopup>("PurchaseSuccessPopup");
  // Unlike OpenAndCloseOthers, this leaves the level popup waiting underneath, and closing the
  // other one brings it back.
  Popups().OpenAndGoToFrontOfQueue(other);
  Settle();
  Popups().ClosePopup(other);
  Settle();
  Picture("chosen");
  EXPECT_TRUE(IsLit("SuperFill"));
  EXPECT_FALSE(IsLit("StarShower"));
}

TEST_F(LevelPopupsTest, HardLevelsAreExplainedOnce) {
  ShowLevel(41, "PopBubbles", "HardLevelInfoPopup");
  Picture("hard");
  // The first Back closes the hint alone. The popup below stays open, so the player is not thrown
  // out of the level he chose.
  Play().Back();
  Settle();
  EXPECT_FALSE(Play().IsShown("HardHint"));
  EXPECT_TRUE(Play().IsShown("HardLevelInfoPopup(Clone)"));
  // The hint was seen above, and opening the popup anew must not bring it back.
  ShowLevel(41, "PopBubbles", "HardLevelInfoPopup");
  EXPECT_FALSE(Play().IsShown("HardHint"));
}

TEST_F(LevelPopupsTest, TheSecondChanceShowsItsSaleAndTheLastBlockForAllLaterOnes) {
  Show<VuvavedSecondChancePopup>("SecondChancePopup", [](auto& popup) {
    // On sale the price is 800 and the usual 2500 becomes the old one, written with a comma. Seven
    // chances bought is past the last block, so Block4 is shown and the choice does not start
    // again at Block1.
    popup.Init({.coinsCost = 2500, .saleCoinCost = 800, .secondChancesBought = 7, .hasVideo = true});
  });
  Picture("second-chance");
  EXPECT_EQ(Play().TextOf("Price"), "800");
  EXPECT_EQ(Play().TextOf("OldPrice"), "2,500");
  EXPECT_TRUE(Play().IsShown("Block4"));
  EXPECT_FALSE(Play().IsShown("Block1"));
}

TEST_F(LevelPopupsTest, WarningsSayWhatQuittingCosts) {
  // The first argument says that lives are unlimited, which drops the life from the words. The
  // second sets what happens to the streak: 1 takes one crown, 2 the whole streak and 0 nothing.
  Show<LoseHeartWarningPopup>("LoseHeartWarningPopup", [](auto& popup) { popup.UpdateData(false, 1); });
  EXPECT_EQ(Play().TextOf("Warning"), "You will lose a life and one crown of your streak.");
  Show<LoseHeartWarningPopup>("LoseHeartWarningPopup", [](auto& popup) { popup.UpdateData(true, 2); });
  EXPECT_EQ(Play().TextOf("Warning"), "You will lose your winning streak.");
  EXPECT_FALSE(Play().IsShown("Normal")) << "no heart breaks while lives are unlimited";
  Show<LoseHeartWarningPopup>("LoseHeartWarningPopup", [](auto& popup) { popup.UpdateData(true, 0); });
  Picture("quit-free");
  EXPECT_FALSE(Play().IsShown("Warning")) << "what costs nothing needs no words, nor their room";
  for (const bool isUnlimited : {false, true}) {
    Show<MinimapLoseProgressWarningPopup>("MinimapLoseProgressWarningPopup",
                                          [&](auto& popup) { popup.UpdateData(isUnlimited, 3); });
    Picture(isUnlimited ? "quit-trail-unlimited" : "quit-trail");
    EXPECT_THAT(Play().TextOf("Warning"), testing::HasSubstr(": 3."));
    // The life is mentioned exactly when lives are limited, while the count of 3 is given in both
    // cases.
    EXPECT_EQ(Play().TextOf("Warning").find("life") == std::string::npos, isUnlimited);
  }
}

TEST_F(LevelPopupsTest, TheTallyCanBeUsedAgainAndSkipped) {
  // Returns a function that can fill the popup at any time; isMission is copied into it, as the
  // call that made it is over by then.
  const auto fill = [](bool isMission) {
    return [=](MissionTallyPopup& popup) {
      popup.Init({.levelNumber = 42,
                  .isMissionLevel = isMission,
                  .mode = GameMode::PopBubbles,
                  .berries = 27,
                  .totalScore = 10500,
                  .isHighScore = true});
    };
  };
  auto& tally = Show<MissionTallyPopup>("MissionTallyPopup", fill(false));
  Picture("tally");
  EXPECT_EQ(Play().TextOf("Total"), "27");
  EXPECT_TRUE(Play().IsShown("Next"));

  Popups().CloseAllPopups();
  Settle();
  // The same popup object is filled a second time, now for a mission, so anything left from the
  // first tally, such as the Next button, would show up in the checks below.
  fill(true)(tally);
  Popups().OpenAndCloseOthers(&tally);
  // Settle would wait for the end of the very animation that the tap is meant to skip. The ASSERT
  // makes sure that the best score has not come up by itself before the tap.
  Play().Wait(0.3);
  ASSERT_FALSE(Play().IsShown("HighScore"));
  // A tap near the corner, away from the buttons, takes the tally straight to its end: the
  // transition is over and the best score stands there.
  Play().TapAt({20, 20});
  Play().Frames(2);
  EXPECT_FALSE(tally.IsTransitioningIn());
  EXPECT_TRUE(Play().IsShown("HighScore"));
  EXPECT_EQ(Play().TextOf("HighScore"), "Best score: 10,500");
  EXPECT_TRUE(Play().IsShown("Collect"));
  EXPECT_FALSE(Play().IsShown("Next"));
}

TEST_F(LevelPopupsTest, AMinorIsNotAskedToConnectForLives) {
  // Both popups are shown at both ages, so the incentive is seen to depend on the age: shown at 30
  // and hidden at 9.
  for (int age : {30, 9}) {
    CoppaCompliance::SetAge(age);
    Show<NoHeartsPopup>("NoHeartsPopup", [](auto&) {});
    EXPECT_EQ(Play().IsShown("Incentive"), age == 30);
    Show<BuyHeartRefillPopup>("BuyHeartRefillPopup", [](auto& popup) { popup.UpdatePopupData(1100, false); });
    EXPECT_EQ(Play().IsShown("Incentive"), age == 30);
  }
}

TEST_F(LevelPopupsTest, ThePopupForLivesSpeaksOfNoneOnlyWhenNoneIsLeft) {
  auto& hearts = engine::NewObject<HeartService>("Hearts");
  // With no life left the title says so; with 3 it is the general one and the third heart is full.
  // Full4 is hidden in both cases.
  for (int lives : {0, 3}) {
    Record().hearts = lives;
    Record().heartReplenishStartTime = engine::DateTime::Now();
    Show<NoHeartsPopup>("NoHeartsPopup", [&](auto& popup) { popup.CountDownFor(&hearts); });
    EXPECT_EQ(Play().TextOf("NoHeartsPopup(Clone)/Frame/Ribbon/Title"),
              Localization::GetText(lives == 0 ? "NoHearts_Title" : "Hearts_Title"));
    EXPECT_EQ(Play().IsShown("Full3"), lives == 3);
    EXPECT_FALSE(Play().IsShown("Full4"));
  }
}

TEST_F(LevelPopupsTest, BoostersAreSoldOnlyForCoinsThatThePlayerHas) {
  AllowErrors("_SALE");
  const struct {
    // One coin too few buys nothing, and the exact price leaves 0. A cost of -5 must not hand out
    // coins: 299 of the 300 are taken, the same price as in ABoosterIsBoughtAndThenChosen.
    int coins, cost, coinsLeft, boosters;
  } sales[] = {{899, 900, 899, 0}, {900, 900, 0, 3}, {300, -5, 1, 3}};
  for (const auto& sale : sales) {
    Record().boosterInventory.Clear();
    // Brings the coins to 0 first, so that the amounts below are exact and not differences.
    WumpleInventory::RemoveCoins(WumpleInventory::CoinCount(), CoinEffector::IGNORE);
    WumpleInventory::AddCoins(sale.coins, CoinEffector::IGNORE);
    LowItemPurchaseFlow flow(engine::Load<IconDatabase>("IconDatabase"), *VuvavedSaveService::Instance(),
                             Popups(), nullptr);
    flow.StartBoosterFlow(BoosterType::StarShower, 3, sale.cost);
    Settle();
    // By a thumb that was there first.
    for (int tap = 0; tap < 6; ++tap) {
      Play().Tap("Buy");
      Play().Wait(0.3);
    }
    Play().Wait(0.3);
    EXPECT_EQ(WumpleInventory::CoinCount(), sale.coins);
    Picture("buy");
    Play().Tap("Buy");
    Settle();
    EXPECT_EQ(WumpleInventory::CoinCount(), sale.coinsLeft);
    EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::StarShower), sale.boosters);
    // A sale that was refused has no success popup, so there is nothing to take.
    if (sale.boosters == 0) continue;
    EXPECT_EQ(Play().TextOf("Amount"), "x3");
    // The block lasts as long as the success popup is waiting for its answer, and must be lifted
    // once the player has taken the boosters.
    EXPECT_TRUE(*LowItemPurchaseFlow::BlockEvent);
    Play().Tap("Take");
    Settle();
    EXPECT_FALSE(*LowItemPurchaseFlow::BlockEvent);
  }
}

}  // namespace
}  // namespace game
