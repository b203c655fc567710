/*
 * Plays whole attempts from the level's popup through the shots to the win or loss popups, and
 * checks what they leave in lives, coins, berries, boosters, streaks, reports and the saved
 * record. Tests write straight into Record() to reach a situation, then act as a player would, by
 * tapping buttons and answering popups in the order they open. Leave and Return stand for
 * switching apps, while Kill or Quit followed by StartToPlay shows what has outlasted the session.
 * LostLevelTest adds steps for losing and replaying, and ServedLevelTest supplies levels, tables
 * and bundles from a content server.
 */
#include "level/play/LevelFlowTest.h"

#include <gmock/gmock.h>

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/queue/BubbleCounterLabel.h"
#include "BubbleShooterFramework/sources/ABTesting.h"
#include "BubbleShooterFramework/sources/LevelDatabase.h"
#include "account/players/PfUserDataClass.h"
#include "content/constants/GameConstants.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Version.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "foundation/assets/AssetBundleUtility.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/protection/Encryption.h"
#include "foundation/services/CurrentBundleVersion.h"
#include "level/play/InfinityModeLevelDatabase.h"
#include "level/play/LevelReward.h"
#include "online/ads/EmbeddedAdNetwork.h"
#include "online/server/boards/Statistics.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "progression/missions/MissionService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/supers/SuperManager.h"
#include "services/analytics/ReportKinds.h"
#include "services/analytics/UserLevelStats.h"
#include "story/links/Deeplinks.h"
#include "support/Banner.h"
#include "support/QuestTally.h"
#include "support/Reports.h"
#include "support/Streaks.h"
#include "tools/levels/ChosenLevel.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/LinkPopup.h"

namespace game {
namespace {

using Initializer = WumpleGameInitializer;

// The red shot joins the two reds and clears the board, so a win leaves 4 of the 5 shots. Expected
// rewards of 10 + 4 * 5 rest on that.
constexpr const char* kEasy = "shots: 5\nqueue: r r\nboard:\n. . . . . r r";
// A single blue shot can at best pair with the one blue, so the level is lost after it and a
// second chance is offered.
constexpr const char* kHopeless = "shots: 1\nqueue: b\nboard:\n. . . . . r r b";

// Callers set this between the winning shot and the tally popup, and then use that popup's Next
// button.
void OfferNextAfterEveryLevel() {
  GameConstants::strings["LEVEL_END_ACTION"] = "C";
}

TEST_F(LevelFlowTest, TheFirstLevelStartsAtOnceAndItsWinSurvivesAKill) {
  StartToPlay();
  EnterGame();
  AwaitTurn();
  EXPECT_FALSE(Play().IsShown("Pause"));
  const int before = Record().GetWumpleBerries();
  Shooter()->isWinCheatActivated = true;
  Shoot();
  // Waiting for the record and not for a popup puts the kill as early as possible after the win is
  // booked, before anything has been collected by hand.
  Play().WaitUntil(
      "the win", [] { return Record().highestLevelCompletedIndex == 0; }, 30);
  const int won = Record().wumpleberryReward;
  EXPECT_GT(won, 0);
  Kill();
  StartToPlay();
  EXPECT_EQ(Record().highestLevelCompletedIndex, 0);
  // The restart must find the berries paid exactly once: neither lost with the celebration nor
  // added again on loading.
  EXPECT_EQ(Record().GetWumpleBerries(), before + won);
}

TEST_F(LevelFlowTest, AWinIsBookedOnceAndLeadsToTheNextLevelsPopup) {
  Begin(kEasy);
  const int berries = Record().GetWumpleBerries(), lives = Lives();
  Shoot();
  // Focus is lost straight after the shot. The shots that are left still run down to zero, but no
  // popup may open by then, and the life must not be touched.
  Focus(false);
  Play().WaitUntil(
      "the shots that are left",
      [] { return engine::FindFirst<shooter::BubbleCounterLabel>()->BubbleCount() == 0; }, 30);
  EXPECT_FALSE(NewPopupService::Instance()->IsAnyPopupOpen()) << "before the last of them has burst";
  EXPECT_EQ(Lives(), lives);
  Focus(true);
  OfferNextAfterEveryLevel();
  Await("MissionTallyPopup");
  // The size is kept so that the long phone can be undone before Next is tapped, as later steps
  // expect the usual screen.
  const engine::Vec2 screen = engine::Screen::Size();
  engine::Screen::Resize({1080, 2340}, {0, 100, 1080, 2160});
  Play().Frames(2);
  for (const char* part : {"Fork/Wood", "Basket/Back"})
    EXPECT_FALSE(engine::Camera::Main()->Sees(Play().Find(part).Get<engine::Renderer>()->WorldBounds()))
        << "the launcher leaves with the buttons, on a long phone too: " << part;
  engine::Screen::Resize(screen);
  Play().Tap("Next");
  Play().WaitUntil("the next popup",
                   [] { return !Shooter() && NewPopupService::Instance()->IsAnyPopupOpen(); });
  // Level 7 has index 6, so Next must have set index 7, which is level 8.
  EXPECT_EQ(Initializer::GetLevelConfiguration(Initializer::levelIndexKey, 0), 7);
  EXPECT_EQ(*UserLevelStats::totalScore, 0) << "or closing this popup reports the last level's score";
  // The win pays 10 berries and 5 for each of the 4 shots left, 30 in all.
  EXPECT_EQ(Record().GetWumpleBerries(), berries + 10 + 4 * 5);
  EXPECT_EQ(Lives(), lives);

  // The rates sit on both sides of the steps: 20 still earns the bonus of 60, 21 and 49 bound the
  // one of 30, and 50 already falls to 10. The 20 on top is the same for all four.
  for (auto [winRate, score, bonus] :
       {std::tuple{20, 1400, 60}, {21, 10500, 30}, {49, 10500, 30}, {50, 700, 10}}) {
    const LevelReward reward = LevelReward::For(winRate, 120, 2, 4);
    EXPECT_EQ(reward.totalScore, score) << winRate;
    EXPECT_EQ(reward.Berries(), bonus + 20) << winRate;
  }
}

TEST_F(LevelFlowTest, EachLevelAsksForTheBannerAnew) {
  Serve("RemoteConfig/production.json", kWithBanner);
  Begin(kEasy);
  Shoot();
  OfferNextAfterEveryLevel();
  Await("MissionTallyPopup");
  EXPECT_FALSE(Play().IsShown("AdBanner"));
  // The first level showed no banner. Changing the record between two levels proves that the
  // question is put again for the second one and the first answer isn't kept.
  Record().lastLevelCompleted = 40;
  Play().Tap("Next");
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  EXPECT_TRUE(Play().IsShown("AdBanner"));
}

TEST_F(LevelFlowTest, OutOfShotsAMissionShowsWhomItHolds) {
  StartToPlay();
  // With the reward before Brunko's marked as collected, his is the next one to be earned, so he
  // is the captive the popup must show.
  Record().levelIndexOfLastCollectedMissionReward = MissionService::BrunkoUnlockLevelIndex - 1;
  // The six N surround the one C, which marks the centre of the captive. The single blue shot
  // can't free it, so the level ends in the second chance popup.
  Load(
      "mode: RescueWumple\nshots: 1\nqueue: b\nN = NpcBubble\nC = NpcBubble npcCenter\n"
      "board:\n. . . . . r r b\n . . . . . N N\n. . . . . N C N\n . . . . . N N",
      MissionService::BrunkoUnlockLevelIndex + 1);
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  Record().seenFTUESecondChance = true;
  Shoot();
  Await("SecondChancePopup");
  Picture("captive-left");
  EXPECT_EQ(Play().Find("Stage/Chest").Get<engine::ImageView>()->GetSprite()->Name(), "BrunkoWumple");
}

TEST_F(LevelFlowTest, ACelebrationPaysOnceHoweverItIsInterrupted) {
  StartToPlay();
  // Each way of interrupting is tried in a level of its own, with the berries read anew before the
  // shot.
  const std::pair<const char*, std::function<void()>> interruptions[] = {
      {"tap", [&] { Shoot(); }}, {"back key", [&] { Play().Back(); }}, {"another app", [&] {
                                                                          Leave();
                                                                          Return();
                                                                        }}};
  for (const auto& [name, interrupt] : interruptions) {
    SCOPED_TRACE(name);
    Load(kEasy, 7);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
    const int berries = Record().GetWumpleBerries();
    Shoot();
    Play().WaitUntil("the words", [&] { return Play().IsShown("Letter"); });
    Play().Wait(1);
    // The interruption comes twice, a tenth of a second apart, so the second one meets a
    // celebration that is already being cut short. Berries must still rise by 10 + 4 * 5 = 30 and
    // no more.
    interrupt();
    Play().Wait(0.1);
    interrupt();
    Await("MissionTallyPopup");
    EXPECT_EQ(Record().GetWumpleBerries(), berries + 10 + 4 * 5);
  }
}

TEST_F(LevelFlowTest, SecondChancesRiseInPriceAndDecliningCostsALife) {
  Begin(kHopeless);
  Record().highestLevelCompletedIndex = 100;  // All boosters are unlocked.
  const int lives = Lives();
  Shoot();
  Await("SecondChancePopup");
  EXPECT_EQ(Play().TextOf("Hint/Note/Name"), "Tuvo");
  // The first Back closes just the hint. The offer stays open with its Buy button, so the attempt
  // isn't given up by accident.
  Play().Back();
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown("Hint"));
  EXPECT_TRUE(Play().IsShown("Buy"));
  Picture("free-second-chance");
  Play().Tap("Free");
  AwaitTurn();
  EXPECT_EQ(Shots(), 5);
  Shoot();  // It is free once.

  // The four prices add up to 7000, so the coins run 9499, 8499, 6999, 4999, 2499. The rest is one
  // coin short of the fifth price of 2500, and so the last round expects 0 to be paid.
  WumpleInventory::AddCoins(7000 + 2499 - Record().GetCoins(), CoinEffector::IGNORE);
  for (int price : {1000, 1500, 2000, 2500, 0}) {
    const int coins = Record().GetCoins();
    WasteShots();
    Answer("SecondChancePopup", "Buy");
    EXPECT_EQ(coins - Record().GetCoins(), price);
  }
  // These boosters have come with the second chances that were bought. Lives are unchanged, since
  // no offer has been declined yet.
  EXPECT_EQ(Owned(BoosterType::RainbowBubble), 3);
  EXPECT_EQ(Owned(BoosterType::VerticalZap), 1);
  EXPECT_EQ(Owned(BoosterType::HorizontalZap), 1);
  EXPECT_EQ(Lives(), lives);

  // The unaffordable fifth purchase has opened the coin store. Closing it must lead back to the
  // offer, and only declining that costs the life.
  Answer("CoinStoreV2Popup", "CloseButton");
  Await("SecondChancePopup");
  Play().Back();
  Await("VuvavedLosePopup");
  EXPECT_EQ(Lives(), lives - 1);

  Record().hearts = Record().extraHearts = 0;
  Play().Tap("Play");
  Answer("NoHeartsPopup", "Buy");
  // The old shooter must be gone first, or AwaitTurn could look at the level that is just ending.
  Play().WaitUntil("the old level's end", [] { return !Shooter(); });
  AwaitTurn();
  // A refill costs 1100, which leaves 1399 of the 2499 coins, and it fills the hearts to their
  // maximum.
  EXPECT_EQ(Record().GetCoins(), 2499 - 1100);
  EXPECT_EQ(Lives(), engine::FindFirst<HeartService>()->MaxHearts());
}

TEST_F(LevelFlowTest, AWinIsReportedWithTheShotsThatAreLeftAlsoOfASecondChance) {
  Begin(kHopeless);
  // With the free second chance marked as used, the offer has a price, and 1000 coins are exactly
  // enough for the first one.
  Record().usedFreebeeSecondChance = true;
  WumpleInventory::AddCoins(1000, CoinEffector::IGNORE);
  Shoot();
  Answer("SecondChancePopup", "Buy");
  AwaitTurn();
  Shooter()->isWinCheatActivated = true;
  Shoot();
  Await("MissionTallyPopup");
  EXPECT_THAT(TakeReportTexts(), testing::Contains(testing::HasSubstr(" mission_results=1_5_")));
}

TEST_F(LevelFlowTest, ALossBreaksNoHeartThatIsFree) {
  Begin(kHopeless);
  // While unlimited hearts run, a loss takes nothing, so the popup must show the whole heart and
  // not the broken one.
  Record().unlimitedHeartsEndTime = Now() + engine::TimeSpan::FromHours(1);
  Shoot();
  Await("SecondChancePopup");
  Play().Tap("Hint");
  Play().Tap("CloseButton");
  Await("VuvavedLosePopup");
  EXPECT_EQ(Play().TextOf("GoalTitle"), "Not this time!");
  EXPECT_FALSE(Play().IsShown("Heart"));
  EXPECT_TRUE(Play().IsShown("WholeHeart"));
}

TEST_F(LevelFlowTest, QuittingBeforeTheFirstShotIsFreeAndGivesBoostersBack) {
  Open(kEasy);
  Await("LevelInfoPopup");
  // The booster is put in the inventory and chosen while the popup is open. Starting the level
  // takes it out, which is why none is owned once the turn begins.
  Record().boosterInventory.Add(BoosterType::MoreBubbles, 1);
  StartBoosters::Set(BoosterType::MoreBubbles, true);
  Play().Tap("Play");
  AwaitTurn();
  const int lives = Lives();
  EXPECT_EQ(Owned(BoosterType::MoreBubbles), 0);
  Play().Tap("Pause");
  Answer("PausePopup", "Quit");
  // Switching away in the middle of quitting must neither give the booster back twice nor turn the
  // free exit into a loss.
  Leave();
  Return();
  AwaitScene("Collection");
  EXPECT_EQ(Owned(BoosterType::MoreBubbles), 1);
  EXPECT_EQ(Lives(), lives);
}

TEST_F(LevelFlowTest, QuittingLaterWarnsAndCostsALife) {
  // The blue shot makes a pair with the one blue and pops nothing, so the attempt goes on with one
  // shot spent.
  Begin("shots: 5\nqueue: b\nboard:\n. . . . . r r b");
  const int lives = Lives();
  Shoot();
  AwaitTurn();
  Play().Back();
  EXPECT_FALSE(Shooter()->InputEnabled());
  Answer("PausePopup", "Resume");
  AwaitTurn();
  Play().Back();
  Answer("PausePopup", "Quit");
  Answer("LoseHeartWarningPopup", "Stay");
  Answer("PausePopup", "Quit");
  // Opening and closing the popups must not fire anything: of 5 shots only the first is gone.
  EXPECT_EQ(Shots(), 4);
  Answer("LoseHeartWarningPopup", "Quit");
  Await("VuvavedLosePopup");
  EXPECT_EQ(Play().TextOf("GoalTitle"), "Taking a break?") << "it was the player's choice";
  EXPECT_EQ(Play().TextOf("Play"), "Play again");
  EXPECT_TRUE(Play().IsShown("Heart"));
  Play().Back();
  AwaitScene("Collection");
  EXPECT_EQ(Lives(), lives - 1);
  const std::vector<std::string> reports = TakeReportTexts();
  // Pausing, resuming and staying must not start or end the attempt in the reports; there is one
  // of each record.
  for (const char* record : {"level_start", "level_end"})
    EXPECT_THAT(reports, testing::Contains(testing::StartsWith(record)).Times(1));
}

TEST_F(LevelFlowTest, WhatEndsWhileAPopupIsOpenIsPromisedNoMore) {
  StartToPlay();
  JoinStreak(Play(), 2, {});
  Load("shots: 5\nqueue: b\nboard:\n. . . . . r r b", 8);
  // The clock moves between Leave and Return, as it does for a player who is away, and the extra
  // second lets the open popup notice what has run out.
  const auto awayFor = [&](engine::TimeSpan time) {
    Leave();
    Pass(time);
    Return();
    Play().Wait(1);
  };
  Await("LevelInfoPopup");
  EXPECT_TRUE(Play().IsShown("Play/Crown"));
  // Four days outlast the streak event, so its crown must vanish from a popup that was already
  // open.
  awayFor(engine::TimeSpan::FromDays(4));
  EXPECT_FALSE(Play().IsShown("Play/Crown"));

  Play().Tap("Play");
  AwaitTurn();
  // Half an hour of unlimited hearts is still running when the warning opens and is over after an
  // hour away. The open warning must then change to its normal form.
  Record().unlimitedHeartsEndTime = Now() + engine::TimeSpan::FromMinutes(30);
  Shoot();
  AwaitTurn();
  Play().Back();
  Answer("PausePopup", "Quit");
  Await("LoseHeartWarningPopup");
  EXPECT_FALSE(Play().IsShown("Normal"));
  awayFor(engine::TimeSpan::FromHours(1));
  EXPECT_TRUE(Play().IsShown("Normal")) << "quitting costs a life again";
}

TEST_F(LevelFlowTest, SwitchingAwayCostsOnlyWhoNeverComesBack) {
  Begin(kEasy);
  Shooter()->IncrementUsedBooster(BoosterType::StarShower);
  Record().currentStreakProgress = 2;
  const auto state = [] {
    return std::tuple(Record().hearts, Record().extraHearts, Record().currentStreakProgress,
                      Owned(BoosterType::StarShower));
  };
  // The cases are no extra lives with the unlimited time already over, two extra lives, and
  // unlimited hearts still running. No shot has been fired, so ten trips away and back must leave
  // all four values as they were.
  for (auto [extraLives, hours] : {std::pair{0, -1}, {2, -1}, {0, 1}}) {
    Record().extraHearts = extraLives;
    Record().unlimitedHeartsEndTime = Now() + engine::TimeSpan::FromHours(hours);
    const auto before = state();
    for (int time = 0; time < 10; ++time) {
      Leave();
      Return();
    }
    EXPECT_EQ(state(), before) << extraLives << " extra lives, unlimited for " << hours;
  }
  // The loop's last case leaves unlimited hearts running. They are cleared so that a life could be
  // lost in what follows.
  Record().unlimitedHeartsEndTime = {};
  const int lives = Lives();
  const std::pair<const char*, std::function<void()>> ends[] = {{"is killed while he is away",
                                                                 [&] {
                                                                   Leave();
                                                                   Kill();
                                                                 }},
                                                                {"is closed", [&] { Quit(); }}};
  for (const auto& [what, end] : ends) {
    SCOPED_TRACE(what);
    end();
    StartToPlay();
    // The tuple holds hearts, extra hearts, streak and StarShower. Before the first shot, being
    // killed or closing the game takes neither a life nor the streak of 2.
    EXPECT_EQ(state(), std::tuple(lives, 0, 2, 1)) << "without a shot it is as free as to quit";
    Load("shots: 5\nqueue: b\nboard:\n. . . . . r r b", 8);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
    Record().boosterInventory.Add(BoosterType::StarShower, 1);
  }
  JoinStreak(Play(), 2, {});
  // This shot makes the difference: the same Leave and Kill now cost one life and the whole
  // streak.
  Shoot();
  AwaitTurn();
  Leave();
  Kill();
  StartToPlay();
  EXPECT_EQ(state(), std::tuple(lives - 1, 0, 0, 1));
}

TEST_F(LevelFlowTest, WhatALinkGrantsIsGivenAndPlayGoesOn) {
  Begin(kEasy);
  // The links are handled in the middle of a level, each with its own popup, which must be closed
  // before the next link is processed.
  for (const char* link : {"grantBooster-superFill-3", "grantBooster-unlimitedHearts-2", "grantCoins-50"}) {
    Deeplinks::Process(link);
    Await("PurchaseSuccessPopup");
    Play().Back();
    Play().Wait(1);
  }
  EXPECT_EQ(Owned(BoosterType::SuperFill), 3);
  // Coins that a link grants must not turn up as a booster in the inventory.
  EXPECT_EQ(Owned(BoosterType::CoinsSingle), 0);
  EXPECT_TRUE(engine::FindFirst<HeartService>()->IsUnlimitedHeartsActive());
  Shoot();
  Await("MissionTallyPopup");
}

TEST_F(LevelFlowTest, ClosingTheWindowEndsTheAttemptAndCostsALife) {
  Begin("shots: 5\nqueue: b\nboard:\n. . . . . r r b");
  const int lives = Lives();
  Shoot();
  AwaitTurn();
  // Closing after a shot counts as a finished attempt: the next start finds one life less and an
  // attempt count of 1.
  Quit();
  StartToPlay();
  EXPECT_EQ(Lives(), lives - 1);
  EXPECT_EQ(engine::Preferences::GetInt(UserLevelStats::kAttemptsKey), 1);
}

TEST_F(LevelFlowTest, AThumbThatStillShootsAfterTheLastShotPaysNothing) {
  Begin(kHopeless);
  Record().usedFreebeeSecondChance = true;
  WumpleInventory::AddCoins(1000, CoinEffector::IGNORE);
  const int coins = Record().GetCoins();
  Shoot();
  // This waits for the popup's object to be shown instead of using Await, so that the taps begin
  // while it is still arriving.
  Play().WaitUntil(
      "the offer", [&] { return Play().IsShown("SecondChancePopup(Clone)"); }, 20);
  const engine::Rect buy = engine::RectTransform::Of(Play().Find("BuyRow/Buy")).OnScreen();
  // Twelve taps, 0.3 seconds apart, hit the middle of the Buy button for 3.6 seconds. None may
  // buy, however long the thumb goes on.
  for (int tap = 0; tap < 12; ++tap) {
    Play().TapAt({buy.x + buy.width / 2, buy.y + buy.height / 2});
    Play().Wait(0.3);
  }
  EXPECT_EQ(Record().GetCoins(), coins);
  // Once the tapping has stopped, the same button must work and take its 1000 coins once.
  Answer("SecondChancePopup", "Buy");
  AwaitTurn();
  EXPECT_EQ(Record().GetCoins(), coins - 1000);
}

TEST_F(LevelFlowTest, AVideoPlaysOnBelowAThousandCoins) {
  Begin(kHopeless);
  AllowVideos();
  Record().usedFreebeeSecondChance = true;
  // At 999 coins the price of 1000 is out of reach and the video is offered. One more coin must
  // take the offer away while the popup is open.
  WumpleInventory::AddCoins(999, CoinEffector::IGNORE);
  Shoot();
  Await("SecondChancePopup");
  EXPECT_TRUE(Play().IsShown("Watch"));
  WumpleInventory::AddCoins(1, CoinEffector::IGNORE);
  Play().Wait(0.2);
  EXPECT_FALSE(Play().IsShown("Watch"));
}

TEST_F(LevelFlowTest, VideosGiveASecondChanceALifeAndDoubleBerries) {
  Begin(kHopeless);
  AllowVideos();
  Record().usedFreebeeSecondChance = true;
  Record().hearts = 1;
  // A life grows back with time, so starting that clock now keeps one from arriving during the
  // test and being taken for the video's.
  Record().heartReplenishStartTime = Now();
  const int coins = Record().GetCoins();
  QuestTally quests;
  Shoot();
  Answer("SecondChancePopup", "Watch");
  AwaitTurn();
  EXPECT_EQ(Shots(), 5);

  WasteShots();
  Answer("SecondChancePopup", "CloseButton");
  Answer("VuvavedLosePopup", "Play");
  Answer("NoHeartsPopup", "RewardedVideoAttachment");
  Play().WaitUntil("the old level's end", [] { return !Shooter(); });
  AwaitTurn();
  // The loss took the last life and the video gave one back, so the replay begins with 1, and no
  // coins have been spent.
  EXPECT_EQ(Lives(), 1);
  EXPECT_EQ(Record().GetCoins(), coins);

  Shooter()->isWinCheatActivated = true;
  Shoot();
  Await("MissionTallyPopup");
  AllowVideos();
  Answer("MissionTallyPopup", "Double");
  AwaitScene("Collection");
  EXPECT_EQ(Record().adWumpleberryReward, Record().wumpleberryReward);
  // The three videos are the second chance, the life and the doubled berries. The quest must count
  // each of them once.
  EXPECT_EQ(quests[QuestType::watchAd], 3);
  EXPECT_EQ(quests[QuestType::beatBossLevel], 0);
  EXPECT_FALSE(Initializer::GetLevelConfiguration(Initializer::isReplayKey, true));
}

TEST_F(LevelFlowTest, AnEndlessBossIsCheeredBeforeTheTallyAndLeavesTheMainMapAlone) {
  StartToPlay();
  Record().highestLevelCompletedIndex = 5;
  InfinityModeLevelDatabase::GetInfinityLevel(0, Record().infinityLevelsPlayed, {});
  Initializer::SetLevelConfiguration(Initializer::isInfinityMode, true);
  // Index 6 is level 7, the same number that gets 33 bubbles from the table below. The endless
  // level must ignore that and keep its own 5 shots.
  Initializer::SetLevelConfiguration(Initializer::levelIndexKey, 6);
  Initializer::SetLevelConfiguration(Initializer::isGymLevel, true);
  Initializer::SetLevelConfiguration(Initializer::gymDataKey,
                                     Read("mode: BossMorvath\nshots: 5\nfreezeBalls: 1\nF = r + FreezeBall "
                                          "layer=1\nqueue: r r\nboard:\n. . . . r F r"));
  ABTesting::Instance().SetBubbles(7, 33);
  Initializer::PlayLevel("VuvavedGameplay", false);
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  EXPECT_EQ(Shots(), 5) << "the table is for the main map";
  EXPECT_THAT(StartRecord(),
              testing::ContainsRegex(
                  R"("brunkoLevelNumer":[12],"brunkoLevelDifficulty":"Easy","missionName":"[12]")"));
  Shooter()->isWinCheatActivated = true;
  QuestTally quests;
  Shoot();
  // The boss popup comes before the tally. Answering them in this order fails if they are swapped
  // or if the boss popup is left out.
  Await("BossBeatenPopup");
  Answer("MissionTallyPopup", "Collect");
  EXPECT_EQ(quests[QuestType::beatBossLevel], 1);
  Answer("BrunkosChallengeLeaderboardPopup", "Home");
  AwaitScene("Collection");
  EXPECT_EQ(Record().highestInfinityLevelCompleted, 1);
  // The win moves the endless count to 1, while the main map stays at 5 and gets no score.
  EXPECT_EQ(Record().highestLevelCompletedIndex, 5);
  EXPECT_TRUE(Record().levelScores.empty());
}

// Steps that tests of lost levels share. Those that stop at a popup leave the answer to the test,
// since what opens next depends on lives, events and streaks.
class LostLevelTest : public LevelFlowTest {
 protected:
  static MinimapEventData Fair(bool isRoguelike) {
    return {.ID = "fair",
            .levelsFileList = {5, "level_1"},
            .type = MinimapEventType::Generic,
            .isRoguelike = isRoguelike};
  }
  // The fourth of five, each the main map's first.
  void BeginEventLevel() {
    StartToPlay();
    Record().highestLevelCompletedIndex = 5;
    Record().usedFreebeeSecondChance = true;
    ChooseEvent(Fair(false));
    // Index 3 is the fourth level of the event.
    Initializer::SetLevelConfiguration(Initializer::levelIndexKey, 3);
    Initializer::PlayLevel("VuvavedGameplay", false);
    Await("LevelInfoPopup");
    // The inventory is emptied first, so the one MoreBubbles is spent at the start and the replay
    // has none to use.
    Record().boosterInventory.Clear();
    Record().boosterInventory.Add(BoosterType::MoreBubbles, 1);
    StartBoosters::Set(BoosterType::MoreBubbles, true);
    Play().Tap("Play");
    AwaitTurn();
  }
  void RunStreak(StreakLoseType loseType, int progress) {
    JoinStreak(Play(), progress, {BoosterType::MoreBubbles}, loseType);
  }
  void Decline() {
    // Works on a level that wasting shots doesn't win. It stops after the offer is declined, as
    // the popup that follows differs between the main map and events.
    WasteShots();
    Answer("SecondChancePopup", "CloseButton");
  }
  // In which a friend's life waits.
  void LoseLastLife() {
    Begin(kHopeless);
    Record().usedFreebeeSecondChance = true;
    // The loss itself takes the life, so setting 1 here leaves 0 by the time the lose popup opens.
    Record().hearts = 1;
    Record().heartReplenishStartTime = Now();
    Decline();
  }
  void AwaitReplay() {
    // The order matters: as long as the old shooter exists, a turn could be that of the level just
    // lost.
    Play().WaitUntil("the old level's end", [] { return !Shooter(); });
    AwaitTurn();
  }
  void QuitAfterAShot() {
    // Without this shot quitting would be free and no warning would open. The step ends with that
    // warning still unanswered.
    Shoot();
    AwaitTurn();
    Play().Back();
    Answer("PausePopup", "Quit");
  }
};

TEST_F(LostLevelTest, AnEventLevelCostsALifeButNoStreakAndIsReplayedWithoutItsBoosters) {
  BeginEventLevel();
  RunStreak(StreakLoseType::CompleteDrop, 2);
  // This count already holds the 3 extra shots of MoreBubbles, so the replay without the booster
  // must have 3 fewer.
  const int lives = Lives(), shots = Shots();
  Leave();
  EXPECT_EQ(Record().activeMinimapEventLastLevelOutcome, "") << "he hasn't shot yet";
  Return();

  QuitAfterAShot();
  Await("LoseHeartWarningPopup");
  EXPECT_THAT(Play().TextOf("Warning"), testing::Not(testing::HasSubstr("streak")));
  Play().Tap("Stay");
  Answer("PausePopup", "CloseButton");
  AwaitTurn();
  // Once a shot is fired, leaving writes a loss in advance in case the player never comes back.
  // Returning clears it again.
  Leave();
  EXPECT_EQ(Record().activeMinimapEventLastLevelOutcome, "LOSE");
  Return();
  EXPECT_EQ(Record().activeMinimapEventLastLevelOutcome, "");

  WasteShots();
  Await("SecondChancePopup");
  EXPECT_THAT(Play().TextOf("BottomText"), testing::HasSubstr("treasure")) << "nothing about the streak";
  Play().Tap("CloseButton");
  Await("WumpleMinimapLosePopup");
  // Reads the record that was saved, not the one in memory, so the loss is known to outlast the
  // session.
  EXPECT_EQ(SavedRecord()["aMELLO"].AsText(), "LOSE");
  Play().Tap("Replay");
  AwaitReplay();
  EXPECT_EQ(Shots(), shots - 3);
  EXPECT_EQ(Lives(), lives - 1);
  EXPECT_EQ(Record().currentStreakProgress, 2);

  // The same fair is exchanged for a roguelike one during the replay. Quitting now also loses
  // event progress, so another warning opens and Retry leads to the map instead of the level.
  ChooseEvent(Fair(true));
  QuitAfterAShot();
  Await("MinimapLoseProgressWarningPopup");
  EXPECT_THAT(Play().TextOf("Warning"), testing::HasSubstr("1"));
  EXPECT_THAT(Play().TextOf("Warning"), testing::HasSubstr("lose a life"));
  Play().Tap("Quit");
  Answer("WumpleMinimapLosePopup", "Retry");
  AwaitScene("VuvavedMiniMap");
  EXPECT_EQ(Lives(), lives - 2);
  EXPECT_EQ(Record().highestLevelCompletedIndex, 5);
  EXPECT_THAT(TakeReportTexts(), testing::Contains(testing::StartsWith("level_end")).Times(2));
}

TEST_F(LevelFlowTest, AWinIsThreeTapsFromTheNextLevelWhateverRuns) {
  eventsRun = levelsTeach = true;
  for (const int level : {8, 320}) {
    SCOPED_TRACE(level);
    UseDevice(std::to_string(level));
    StartInVillage(level - 1);
    JoinStreak(Play(), 0, {});
    Initializer::SetLevelConfiguration(Initializer::levelIndexKey, level - 1);
    Initializer::PlayLevel("VuvavedGameplay", false);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
    if (Play().IsShown("GotIt")) Play().Tap("GotIt");
    AwaitTurn();
    // An interstitial is made due so that the end of the test can tell that it has not come
    // between the win and the next level's popup.
    Record().interstitialPlaysSinceView = 9;  // One is due.
    Shooter()->isWinCheatActivated = true;
    Shoot();
    Play().WaitUntil("the win", [&] { return Record().highestLevelCompletedIndex == level - 1; });
    int frames = 0;
    // Counts the frames and keeps a picture of one in 60 / 5 = 12. Numbering from 100 gives names
    // of equal length, so they sort in order: frame 0 is 100 and frame 12 is 101.
    const auto film = [&] {
      constexpr int kPerSecond = 5;
      if (frames++ % (60 / kPerSecond) == 0)
        Picture("win-" + std::to_string(level) + "-" + std::to_string(100 + frames / (60 / kPerSecond)));
    };
    const auto watch = [&](const std::function<bool()>& isOver) {
      Play().WaitUntil(
          "the next step", [&] { return film(), isOver(); }, 20);
    };
    const auto canAnswer = [&](const std::string& popup) {
      // A popup that is shown may still be moving, so a tap waits until the popup service has
      // finished its transition.
      return Play().IsShown(popup + "(Clone)") && !NewPopupService::Instance()->IsTransitioning();
    };
    // About two seconds of celebration pass before the first of the three taps, which skips the
    // rest. Go and Next are the other two.
    watch([&] { return frames > 120; });
    Play().TapAt({270, 480});
    watch([&] { return canAnswer("StreakEventPopup"); });
    Play().Tap("Go");
    watch([&] { return canAnswer("MissionTallyPopup"); });
    EXPECT_THAT(TakeReportTexts(), testing::Contains("iam.game.levelEnd").Times(1));
    Play().Tap("Next");
    watch([&] { return canAnswer("LevelInfoPopup") || canAnswer("HardLevelInfoPopup"); });
    // At 60 frames a second this allows less than ten seconds from the win to the next level's
    // popup.
    EXPECT_LT(frames, 60 * 10);
    EXPECT_FALSE(Play().IsShown("AdInterstitial")) << "it comes at Play";
  }
}

TEST_F(LevelFlowTest, ThreeWinsFillTheStreakAndEachStepAddsItsBooster) {
  using enum BoosterType;
  StartToPlay();
  JoinStreak(Play(), 0, {MoreBubbles, MoreBubbles, MoreBubbles});
  for (int wins = 0; wins <= 3; ++wins) {
    Load(kEasy, 8);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
    // Each step of the streak adds one MoreBubbles worth 3 shots, so the rounds start with 5, 8,
    // 11 and 14.
    EXPECT_EQ(Shots(), 5 + 3 * wins);
    Shoot();
    Answer("StreakEventPopup", "Go");
    Await("MissionTallyPopup");
    // The saved progress goes 1, 2, 3 and stays at 3 with the fourth win.
    EXPECT_EQ(SavedRecord()["cSP"].AsInt(), std::min(wins + 1, 3));
  }
}

TEST_F(LevelFlowTest, WhoLeavesALevelForGoodLosesTheWholeStreak) {
  Open("shots: 5\nqueue: b\nboard:\n. . . . . r r b", 8);
  JoinStreak(Play(), 3, {}, StreakLoseType::OneDrop);
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  Shoot();
  AwaitTurn();
  Leave();
  Return();
  // Coming back restores the streak. The kill while away makes it final, and then all 3 steps are
  // lost, although this streak's rule is OneDrop.
  EXPECT_EQ(Record().currentStreakProgress, 3);
  Leave();
  Kill();
  EXPECT_EQ(SavedRecord()["cSP"].AsInt(), 0);
}

TEST_F(LostLevelTest, AStreakPaysAlsoWithoutFocusAndDropsByItsRule) {
  const auto streak = [] {
    return std::pair(Record().currentStreakProgress, Record().userViewedStreakProgress);
  };
  Open("shots: 5\nqueue: b\nboard:\n. . . . . r r b", 8);  // No streak pays where a booster is taught.
  RunStreak(StreakLoseType::OneDrop, 3);
  Record().usedFreebeeSecondChance = true;
  Answer("LevelInfoPopup", "Play");
  // The level starts without focus, and the streak's extra shots must be there all the same.
  Focus(false);
  AwaitTurn();
  Focus(true);
  EXPECT_EQ(Shots(), 5 + 3);

  QuitAfterAShot();
  Answer("LoseHeartWarningPopup", "Quit");
  Await("VuvavedLosePopup");
  // OneDrop takes a single step, from 3 to 2, and the progress the player has been shown follows
  // it.
  EXPECT_EQ(streak(), std::pair(2, 2));

  Record().boosterInventory.Add(BoosterType::StarShower, 1);
  Play().Tap("StarShower");
  Play().Tap("Play");
  AwaitReplay();
  // The booster chosen in the lose popup is spent by the replay and noted in that level's
  // statistics.
  EXPECT_EQ(Owned(BoosterType::StarShower), 0);
  EXPECT_TRUE(*UserLevelStats::boostersUsed_starShower);

  // The rule is now CompleteDrop, so the next loss takes both steps at once.
  RunStreak(StreakLoseType::CompleteDrop, 2);
  Decline();
  EXPECT_EQ(streak(), std::pair(0, 0));
}

TEST_F(LevelFlowTest, WhatALostLevelHasAddedToAQuestOutlastsAKill) {
  // The red shot pops the row of ten reds and leaves the blues above, so the level is lost but the
  // quest has moved by at least 10.
  Open("shots: 1\nqueue: r\nboard:\nb b b b b b b b b b b\n r r r r r r r r r r", 8);
  Record().currentQuestStatusList = {{"popAnyBubble250"}};
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  Shoot();
  Await("SecondChancePopup");
  Kill();
  EXPECT_GT(engine::FromJson<VuvavedPlayerData>(SavedRecord()).currentQuestStatusList.at(0).progress, 9);
}

TEST_F(LostLevelTest, AStreakRestsWhereASuperIsTaught) {
  // Level 46 teaches a super. The streak is left out of it, so even CompleteDrop must not touch
  // the 2 steps, neither on leaving nor on losing.
  Open("shots: 5\nqueue: b\nboard:\n. . . . . r r b", 46);
  RunStreak(StreakLoseType::CompleteDrop, 2);
  Record().usedFreebeeSecondChance = true;
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  Shoot();
  AwaitTurn();
  Leave();
  EXPECT_EQ(SavedRecord()["cSP"].AsInt(), 2);
  Return();
  Decline();
  Await("VuvavedLosePopup");
  EXPECT_EQ(Record().currentStreakProgress, 2);
}

TEST_F(LostLevelTest, AChosenBoosterStaysSoWhileThePlayerGetsLives) {
  LoseLastLife();
  Await("VuvavedLosePopup");
  Record().boosterInventory.Add(BoosterType::StarShower, 1);
  Play().Tap("StarShower");
  Play().Tap("Play");
  Answer("NoHeartsPopup", "CloseButton");
  // StarShower is not tapped again here: the choice must have lasted while the player closed the
  // offer of lives and came back. Its absence after the replay shows that it was used.
  Answer("VuvavedLosePopup", "Play");
  WumpleInventory::AddCoins(1100, CoinEffector::IGNORE);
  Answer("NoHeartsPopup", "Buy");
  AwaitReplay();
  EXPECT_EQ(Owned(BoosterType::StarShower), 0);
}

TEST_F(LostLevelTest, ThePlusBesideTheLivesGetsLivesAndTheLevelBeginsAnew) {
  Begin(kHopeless);
  Record().usedFreebeeSecondChance = true;
  // Two refills at 1100 each use up the 2200 coins, which the zero after the loop confirms.
  WumpleInventory::AddCoins(2200, CoinEffector::IGNORE);
  for (int left : {0, 2}) {
    SCOPED_TRACE(left);
    // The loss takes one heart, so the popup opens with exactly 0 or 2 left. Both are filled up to
    // 5.
    Record().hearts = left + 1;
    Record().heartReplenishStartTime = Now();
    Decline();
    Answer("VuvavedLosePopup", "PlusButton");
    Await("NoHeartsPopup");
    Picture("lives-" + std::to_string(left));
    Play().Tap("Buy");
    AwaitReplay();
    EXPECT_EQ(Lives(), 5);
  }
  EXPECT_EQ(Record().GetCoins(), 0);

  engine::FindFirst<HeartService>()->GrantUnlimitedHeartsBooster(engine::TimeSpan::FromHours(1),
                                                                 LifeEffector::START_UNLIMITED_BOOSTER, "");
  Decline();
  // With unlimited hearts there is nothing to buy: the plus opens an explanation, and its Ok leads
  // back to the lose popup.
  Answer("VuvavedLosePopup", "PlusButton");
  Answer("UnlimitedHeartsEventPopup", "Ok");
  Await("VuvavedLosePopup");
}

TEST_F(LostLevelTest, WhoConnectsForLivesBeginsTheLevelAnew) {
  LoseLastLife();
  Answer("VuvavedLosePopup", "Play");
  Answer("NoHeartsPopup", "Connect");
  Play().Wait(1);
  // The first attempt to connect is given up, which must bring the offer back so that Connect can
  // be used again.
  Play().Back();
  Answer("NoHeartsPopup", "Connect");
  Play().Wait(1);
  Play().Tap("Robin");
  Play().WaitUntil("the reward", [&] { return Play().IsShown("Take"); });
  Play().Wait(1);
  Play().Tap("Take");
  Play().WaitUntil("the old level's end", [] { return !Shooter(); });
  Await("LevelInfoPopup");
  EXPECT_EQ(Record().facebookId, "social-Robin");
}

TEST_F(LostLevelTest, AVideoThatFailsGivesNothingAndIsOfferedAgain) {
  online::AdFaults faults;
  faults.error = "no fill";
  Begin(kHopeless);
  AllowVideos();
  Record().usedFreebeeSecondChance = true;
  Record().hearts = 1;
  Record().heartReplenishStartTime = Now();

  // The link asks for a video that fails. The flag must still be cleared at the end, and no
  // booster is given.
  Deeplinks::Process(R"(adBoosterReward-{"rainbowBubble": "1"})");
  EXPECT_TRUE(*deeplinkPopupOpen);
  Play().WaitUntil("the link's end", [] { return !*deeplinkPopupOpen; });
  EXPECT_EQ(Owned(BoosterType::RainbowBubble), 0);

  Shoot();
  Answer("SecondChancePopup", "Watch");
  // The failed video adds no shots and leaves the offer open, so it can still be declined.
  Play().Wait(2);
  EXPECT_EQ(Shots(), 0);
  Answer("SecondChancePopup", "CloseButton");
  Answer("VuvavedLosePopup", "Play");
  Answer("NoHeartsPopup", "RewardedVideoAttachment");
  Play().Wait(2);
  EXPECT_EQ(Lives(), 0);
  // The same popup is still there, and now that videos play again its button gives the life.
  faults.error.clear();
  Answer("NoHeartsPopup", "RewardedVideoAttachment");
  AwaitReplay();
  EXPECT_EQ(Lives(), 1);
}

TEST_F(LostLevelTest, AnOpenPopupOffersAVideoOnlyWhileThereIsOne) {
  Open(kHopeless, 60);
  AllowVideos();
  Record().usedFreebeeSecondChance = true;
  Record().hearts = 1;
  Record().heartReplenishStartTime = Now();
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  const auto expectOffer = [&](const std::string& popup, const std::string& button) {
    Await(popup);
    // The connection goes and returns while the popup is open. The button must follow within 1.1
    // seconds both ways, and the last round leaves the device online for the next popup.
    for (bool isOnline : {true, false, true}) {
      Device().isOnline = isOnline;
      Play().Wait(1.1);
      EXPECT_EQ(Play().IsShown(button), isOnline) << popup;
      if (!isOnline) Picture(popup + "-offline");
    }
    Play().Wait(0.5);  // Its buttons have moved.
  };
  Shooter()->isWinCheatActivated = true;
  Shoot();
  expectOffer("MissionTallyPopup", "Double");

  Load(kHopeless, 60);
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  Shoot();
  expectOffer("SecondChancePopup", "Watch");
  Play().Tap("CloseButton");
  expectOffer("VuvavedLosePopup", "RewardedVideoAttachment");
  Play().Tap("Play");
  expectOffer("NoHeartsPopup", "RewardedVideoAttachment");
}

// Its place closes, and the price comes up under the finger.
TEST_F(LostLevelTest, ATapForAVideoThatHasJustGoneBuysNothing) {
  Open(kHopeless, 60);
  AllowVideos();
  Record().usedFreebeeSecondChance = true;
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  const auto tapAsItGoes = [&](const std::string& popup, const std::string& video) {
    Await(popup);
    Device().isOnline = false;
    Play().WaitUntil("the video's end", [&] { return !Play().IsShown(video); });
    // A few frames after the video's button has gone, Buy moves to where it was. The tap at that
    // moment must be ignored, so Buy is still shown a second later.
    Play().Frames(5);
    Play().Tap("Buy");
    Play().Wait(1);
    EXPECT_TRUE(Play().IsShown("Buy")) << popup;
    Device().isOnline = true;
  };
  Play().Tap("Boosters/ColorClear");
  tapAsItGoes("BuyBoosterPopup", "RewardedVideoAttachment");
  // The coins come after the ignored tap and match the booster's price of 1999, so the deliberate
  // purchase leaves 0.
  WumpleInventory::AddCoins(1999, CoinEffector::IGNORE);
  Play().Tap("Buy");
  AwaitTurn();
  EXPECT_EQ(Record().GetCoins(), 0);
  WasteShots();
  tapAsItGoes("SecondChancePopup", "Watch");
}

TEST_F(LostLevelTest, AVideoWhoseEndIsNeverToldPaysWhoeverIsTiredOfWaiting) {
  using enum BoosterType;
  online::AdFaults faults;
  // A silent video plays to its end without reporting it. After 8 seconds the player goes back,
  // and the reward must be paid and the popup closed just as if the end had been told.
  const auto watchAndClose = [&](const std::string& popup,
                                 const std::string& button = "RewardedVideoAttachment") {
    faults.isSilent = true;
    Answer(popup, button);
    Play().Wait(8);  // It ends by itself.
    Play().Back();
    Play().Wait(1);
    EXPECT_FALSE(Play().IsShown(popup + "(Clone)"));
    faults.isSilent = false;
    Play().Wait(2);
    // The success popup doesn't follow every kind of reward, so it is answered only where it is
    // shown.
    if (Play().IsShown("PurchaseSuccessPopup(Clone)")) Answer("PurchaseSuccessPopup", "Take");
  };
  Open(kHopeless, 60);
  AllowVideos();
  Record().usedFreebeeSecondChance = true;
  Answer("LevelInfoPopup", "SuperFill");
  watchAndClose("BuyBoosterPopup");
  EXPECT_EQ(Owned(SuperFill), 1);
  EXPECT_TRUE(StartBoosters::Has(SuperFill));
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  Play().Tap("Boosters/ColorClear");
  watchAndClose("BuyBoosterPopup");
  EXPECT_EQ(Owned(ColorClear), 1);
  WasteShots();
  watchAndClose("SecondChancePopup", "Watch");
  EXPECT_GT(Shots(), 0);
  Kill();
  StartToPlay();
  // The booster won by video must already be saved, as the kill gives the game no chance to do so
  // later.
  EXPECT_EQ(Owned(ColorClear), 1);

  Load(kEasy, 60);
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  // The link starts its video without a popup to answer, so the silence is set here and not by
  // watchAndClose.
  faults.isSilent = true;
  Deeplinks::Process(R"(adBoosterReward-{"rainbowBubble": "1"})");
  Play().Wait(8);
  Play().Back();
  Play().Wait(1);
  EXPECT_EQ(Owned(RainbowBubble), 1);
}

TEST_F(LostLevelTest, BerriesAreDoubledForAVideoThatWasSeenHoweverTheWinIsLeft) {
  online::AdFaults faults;
  const auto winAndDouble = [&] {
    AllowVideos();
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
    Shoot();
    Answer("MissionTallyPopup", "Double");
    Play().Wait(2);
  };
  Open(kEasy, 60);
  winAndDouble();
  // The first video is closed after two seconds and the second is cut off by the kill. Neither was
  // seen to its end, so nothing is added.
  Play().Tap("CloseAd");
  Answer("MissionTallyPopup", "Double");
  Play().Wait(2);
  Kill();
  StartToPlay();
  EXPECT_EQ(Record().adWumpleberryReward, 0) << "the video had only begun";

  Load(kEasy, 60);
  faults.isSilent = true;
  winAndDouble();
  Play().Wait(8);  // It ends by itself.
  Play().Back();
  AwaitScene("Collection");
  faults.isSilent = false;
  Play().Wait(1);
  // The doubled part equals the win's own reward, 10 + 4 * 5 = 30, though the video's end was
  // never reported.
  EXPECT_EQ(Record().adWumpleberryReward, 10 + 4 * 5);
}

TEST_F(LostLevelTest, ALossHasOneVideoHoweverOftenThePlayerAsksForALife) {
  Open(kHopeless, 60);
  AllowVideos();
  Record().hearts = 1;
  Record().extraHearts = 0;
  Record().heartReplenishStartTime = Now();
  Record().usedFreebeeSecondChance = true;
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  Decline();
  // Waits for the lose popup first, so a missing button can't be mistaken for a popup that hasn't
  // opened yet.
  const auto isOffered = [&] {
    Await("VuvavedLosePopup");
    return Play().IsShown("RewardedVideoAttachment");
  };
  const auto askForALife = [&] {
    Answer("VuvavedLosePopup", "Play");
    Answer("NoHeartsPopup", "CloseButton");
  };
  EXPECT_TRUE(isOffered());
  askForALife();
  EXPECT_TRUE(isOffered()) << "it hasn't been watched yet";
  Play().Tap("RewardedVideoAttachment");
  Answer("PurchaseSuccessPopup", "Take");
  // The offer lasts through a visit to the lives popup until the video is watched. From then on
  // this loss has none, and asking for a life again must not renew it.
  EXPECT_FALSE(isOffered());
  askForALife();
  EXPECT_FALSE(isOffered());
}

TEST_F(LostLevelTest, ABoosterWonBeforeALevelIsSavedAtOnceAndTheLevelIsPlayedWithIt) {
  Open(kEasy, 60);
  AllowVideos();
  Answer("LevelInfoPopup", "StarShower");
  Answer("BuyBoosterPopup", "RewardedVideoAttachment");
  Answer("PurchaseSuccessPopup", "Take");
  Await("LevelInfoPopup");
  EXPECT_FALSE(Play().IsShown("CloseButton"));
  // Once a booster has been won, the popup can't be left by its close button or by Back, only by
  // playing.
  Play().Back();
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("LevelInfoPopup(Clone)")) << "or each visit would give one more";
  Kill();
  StartToPlay();
  // The kill comes before the level starts, so the booster was saved when it was won.
  EXPECT_EQ(Owned(BoosterType::StarShower), 1);
}

TEST_F(LostLevelTest, TheLosePopupNamesTheLevelThatWasLost) {
  const auto titleOfLoss = [&] {
    Record().usedFreebeeSecondChance = true;
    Decline();
    Await("VuvavedLosePopup");
    // The path starts at the popup itself, so that a title elsewhere in the scene isn't read
    // instead.
    return Play().TextOf("VuvavedLosePopup(Clone)/Frame/Ribbon/Title");
  };
  StartToPlay();
  EnterGame();
  AwaitTurn();
  Play().Back();
  Play().Wait(1);
  EXPECT_FALSE(NewPopupService::Instance()->IsAnyPopupOpen()) << "this level has no pause";
  EXPECT_EQ(titleOfLoss(), "Level 1");

  Initializer::SetLevelConfiguration(Initializer::isInfinityMode, true);
  Load(kHopeless, 60);
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  EXPECT_EQ(titleOfLoss(), "Brunko's Challenge");

  Quit();
  // The event level needs a fresh session, because the endless mode was set in the one that Quit
  // has ended.
  BeginEventLevel();
  Record().hearts = 1;
  Record().extraHearts = 0;
  Record().heartReplenishStartTime = Now();
  Decline();
  Answer("WumpleMinimapLosePopup", "Replay");
  // Refusing to refill leads from the event's own popup to the common lose popup, which must then
  // speak of the event and not of a main map level.
  Answer("NoHeartsPopup", "CloseButton");
  Await("VuvavedLosePopup");
  EXPECT_THAT(Play().TextOf("VuvavedLosePopup(Clone)/Frame/Ribbon/Title"), testing::EndsWith("levels to go"));
}

TEST_F(LostLevelTest, AsManyBubblesAreLeftInThePopupAsOnTheScreen) {
  // Two reds, the covered red, the blue and the shot that sticks make 5. The two stones don't
  // count, and both labels must agree on that.
  Begin("shots: 1\nqueue: b\nS = StoneBubble\nC = r + CoverBubble\nboard:\n. . . S S r r C b");
  Shoot();
  Await("SecondChancePopup");
  EXPECT_EQ(Play().TextOf("Objective/Left/Text"), "5 to pop");
  EXPECT_EQ(Play().TextOf("SecondChancePopup(Clone)/Frame/Body/Stage/Left"), "Bubbles left: 5");
}

TEST_F(LevelFlowTest, TheSuperMetersCardSaysWhichSuperItFills) {
  Begin(std::string("super: Bounce, red, 3\n") + kEasy);
  Play().Tap("SuperMeter");
  Await("BuyBoosterPopup");
  EXPECT_THAT(Play().TextOf("BuyBoosterPopup(Clone)/Frame/Body/Blurb"), testing::HasSubstr("Tumbo"));
}

TEST_F(LevelFlowTest, AFullMeterIsAlsoSoldWhileASuperWaitsAndOutlastsIt) {
  Begin(std::string("super: Bounce, red, 3\n") + kEasy);
  WumpleInventory::AddCoins(2000, CoinEffector::IGNORE);
  // The full meter is used up by the first tap, which starts the super. The second tap then finds
  // a waiting super and opens the offer.
  Shooter()->FillSuperMeter();
  Play().Tap("SuperMeter");
  Play().Wait(1);
  ASSERT_TRUE(Shooter()->IsSuperActive());
  Play().Tap("SuperMeter");
  Answer("BuyBoosterPopup", "Buy");
  Play().Wait(1);
  Shoot();
  Play().Wait(1);
  EXPECT_FALSE(Shooter()->IsSuperActive());
  // The shot ends the active super, but the meter bought meanwhile must still be full.
  EXPECT_TRUE(SuperManager::Current()->IsFull());
}

TEST_F(LostLevelTest, TheOfferAtTheStartHoldsNothingUpAndOneGrantedBoosterJoinsTheLevel) {
  Open(kEasy);
  AllowVideos();
  GameConstants::ints[GameConstantsKeys::AdBoosterPopupInGame] = 1;
  Answer("LevelInfoPopup", "Play");
  // The link arrives while the level is starting. Of the 3 boosters one joins at once, giving 5 +
  // 3 shots, and 2 stay in the inventory.
  Deeplinks::Process("grantBooster-moreBubbles-3");
  Await("PurchaseSuccessPopup");
  Play().Back();
  AwaitTurn();
  EXPECT_EQ(Shots(), 5 + 3);
  EXPECT_EQ(Owned(BoosterType::MoreBubbles), 2);
  EXPECT_THAT(TakeReportTexts(), testing::Contains("ad.ingame.startlevel").Times(1));

  Deeplinks::Process(R"(adBoosterReward-{"rainbowBubble": "1"})");
  Await("PurchaseSuccessPopup");
  Play().Back();
  EXPECT_FALSE(*deeplinkPopupOpen);
  EXPECT_EQ(Owned(BoosterType::RainbowBubble), 1);
}

TEST_F(LevelFlowTest, AMissingLevelLeadsBack) {
  StartToPlay();
  // An event level is asked for though no event was chosen, so nothing can be loaded. The game
  // must report that and find its own way out.
  Initializer::SetLevelConfiguration(Initializer::isMiniMapLevel, true);
  Initializer::PlayLevel("VuvavedGameplay", false);
  Play().WaitUntil("the level's scene", [] { return engine::FindFirst<Initializer>(); });
  AwaitScene("Collection");  // By way of the map, which has no event.
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("There is no level to play")));
}

TEST_F(LevelFlowTest, ALevelThatIsTriedOutGoesOnAndIsPlayedAgainForNothing) {
  StartToPlay();
  const std::string file = engine::Files::PathOf(engine::Files::Folder::Cache, "tried.bytes");
  ASSERT_TRUE(LevelLoader::Instance().Save(file, *Read(kHopeless)));
  Initializer::SetLevelConfiguration(Initializer::isTestingKey, true);
  Initializer::SetLevelConfiguration(Initializer::levelAbsoluteFilepathKey, file);
  Initializer::PlayLevel("VuvavedGameplay", false);
  const auto pointsOfTheWeek = [] {
    return PfUserDataClass::GetStatistic(PfUserDataClass::GetWeeklyLeaderboardKey(false));
  };
  const int points = pointsOfTheWeek();
  // The whole record is kept as text, so the comparison at the end catches a change in whichever
  // field it happens.
  const std::string record = engine::ToJson(Record()).Write();
  QuestTally quests;
  AwaitTurn();
  Shoot();
  Answer("SecondChancePopup", "Free");
  AwaitTurn();
  EXPECT_EQ(Shots(), 5);
  Shooter()->isWinCheatActivated = true;
  Shoot();
  Answer("WinPopup", "No");
  Play().WaitUntil("the old level's end", [] { return !Shooter(); });
  AwaitTurn();
  // The replay has the level's own single shot again, not the 5 that the free second chance gave.
  EXPECT_EQ(Shots(), 1);
  EXPECT_NEAR(engine::Camera::Main()->Aspect(), 0.625, 0.001);
  Picture("TriedOut");
  EXPECT_EQ(engine::ToJson(Record()).Write(), record);
  EXPECT_EQ(quests[QuestType::beatLevel] + quests[QuestType::popAnyBubble], 0);
  EXPECT_EQ(pointsOfTheWeek(), points);
}

TEST_F(LevelFlowTest, WhoHasTriedALevelOutPlaysHisOwnAgain) {
  StartToPlay();
  const ChosenLevel tried("7");
  Initializer::PlayLevel("VuvavedGameplay", false);
  AwaitTurn();
  // In a level that is tried out the pause button leads to the title at once, with no popup to
  // answer.
  Play().Tap("Pause");
  AwaitScene("Title");
  ReachPlay();
  EnterGame();
  AwaitTurn();
  // The tried level was chosen for this session, yet entering from the title must start the
  // player's own game.
  EXPECT_TRUE(engine::FindFirst<VuvavedActualGame>());
}

TEST_F(LevelFlowTest, NextAfterTheLastLevelLeadsOut) {
  StartToPlay();
  // Counts up until the next number has no level, so the test holds however many levels there are.
  int last = 1;
  while (LevelDatabase::GetLevelData(last + 1)) ++last;
  Initializer::SetLevelConfiguration(Initializer::levelIndexKey, last - 1);
  Initializer::SetLevelConfiguration(Initializer::isGymLevel, true);
  const auto hard = Read(kEasy);
  // A win rate of 20 makes the level count as hard, which is why another popup opens than in the
  // other tests.
  hard->targetWinRate = 20;
  // The easy board replaces the last level's own so that one shot wins it, while the index still
  // marks it as the last.
  Initializer::SetLevelConfiguration(Initializer::gymDataKey, hard);
  Initializer::PlayLevel("VuvavedGameplay", false);
  Await("HardLevelInfoPopup");
  Play().TapAt({270, 480});  // The hint.
  Play().Tap("Play");
  AwaitTurn();
  Shoot();
  OfferNextAfterEveryLevel();
  Answer("MissionTallyPopup", "Next");
  AwaitScene("Collection");
  EXPECT_EQ(Record().lastLevelCompleted, last);
}

// Levels that come from the content server.
class ServedLevelTest : public LevelFlowTest {
 protected:
  static std::string BytesOf(const ILevelData& level) {
    engine::Bytes bytes;
    EXPECT_TRUE(LevelLoader::Instance().TryToBytes(level, bytes));
    return {bytes.begin(), bytes.end()};
  }
  static std::string BundleFile(const std::string& name) {
    return name + "." + AssetBundleUtility::GetActivePlatform() + ".sd";
  }
  static std::string FileForGroupB(int levelNumber) {
    // The name carries the first two parts of the game's version: level 2 in version 3.4 would be
    // level_2B_3.4.bytes.
    const auto version = engine::Version::Parse(CurrentBundleVersion::Version());
    return "level_" + std::to_string(levelNumber) + "B_" + std::to_string(version->first) + "." +
           std::to_string(version->second) + ".bytes";
  }
  void AwaitDownload(const std::string& file) {
    Play().WaitUntil(file, [&] { return DownloadManager::Instance()->IsDownloadedAndUpToDate(file); });
  }
  void PlayIndex(int levelIndex) {
    Initializer::SetLevelConfiguration(Initializer::levelIndexKey, levelIndex);
    Initializer::PlayLevel("VuvavedGameplay", false);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
  }
  // The second level of an event.
  void BeginEvent(const std::string& file, const ILevelData& served) {
    Serve("Production/" + file, BytesOf(served));
    StartToPlay();
    Record().highestLevelCompletedIndex = 5;
    Record().usedFreebeeSecondChance = true;
    // Both files are awaited before the event is chosen, so the level can't start with one of them
    // half there.
    for (const std::string& wanted : {file, BundleFile("bgtextures-v2")}) {
      DownloadManager::Instance()->Download(wanted, DownloadPriority::High);
      AwaitDownload(wanted);
    }
    ChooseEvent({.ID = "fair",
                 .eventPreLevelBlurb_id = "Clear_All_Bubbles_Subtext",
                 .levelsFileList = {"", file, "", "", ""},
                 .filesToDownload = {{"UIAtlas", "MinimapHalloween.png"}, {"UITxt", "MinimapHalloween.txt"}},
                 .type = MinimapEventType::Halloween});
    PlayIndex(1);
  }
};

TEST_F(ServedLevelTest, ASoundDownloadReplacesTheLevelAndTheTableItsShots) {
  const std::string sound = BytesOf(*Read(kEasy));
  // This puts the player in group B, whose level files carry that letter in their names.
  Serve("RemoteConfig/production.json",
        R"({"LEVEL_STRUCTURE_GROUP_1": {"resourceInUse": true, "LEVEL_STRUCTURE_GROUP": "B"}})");
  // The table gives level 2 17 shots, which must win over the 5 in the downloaded level.
  Serve("Production/LevelTesting.csv", Encryption::Encrypt("Level,CONTROL\n2,17\n"));
  Serve("Production/" + FileForGroupB(2), sound);
  // Level 3 arrives cut in half and level 4 without content. Both must fall back to the built-in
  // level, but only the cut one is reported as an error.
  Serve("Production/" + FileForGroupB(3), sound.substr(0, sound.size() / 2));
  Serve("Production/" + FileForGroupB(4), BytesOf(ILevelData()));
  StartToPlay();
  for (int number : {2, 3, 4}) AwaitDownload(FileForGroupB(number));
  for (int damaged : {3, 4})
    EXPECT_EQ(BytesOf(*LevelDatabase::GetLevelData(damaged)),
              BytesOf(*LevelDatabase::TryGetFromResources(damaged)));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr(FileForGroupB(3))));
  EXPECT_EQ(LevelDatabase::GetLevelData(2)->bubbles.size(), 2u);
  PlayIndex(1);
  EXPECT_EQ(
      StartRecord(),
      R"({"elementName":"levelStarted","isBrunkoLevel":false,"isMinimapLevel":false,"missionName":"2",)"
      R"("startingBubble":17,"isTutorial":false,"levelDataGroup":"CONTROL","levelStructureGroup":"B"})");
}

TEST_F(ServedLevelTest, WithAGarbledTableAndNoBundlesTheBuiltInLevelPlays) {
  Serve("Production/LevelTesting.csv", "q83v\x01\xff==\n\n\"Zm9v");
  AllowErrors(ABTesting::CSV_FILENAME);
  for (const char* bundle : {"bgtextures-v2", "musicbundle"})
    Spoil(online::Fault::Cut, {.service = "content", .call = "Production/" + BundleFile(bundle)});
  StartToPlay();
  AwaitDownload(ABTesting::CSV_FILENAME);
  const auto level = LevelDatabase::TryGetFromResources(19);
  // A replay skips the level's popup, so the turn can be awaited without an answer.
  Initializer::SetLevelConfiguration(Initializer::isReplayKey, true);
  Initializer::SetLevelConfiguration(Initializer::levelIndexKey, 18);
  Initializer::PlayLevel("VuvavedGameplay", false);
  AwaitTurn();
  // The shots come from the built-in level since the table can't be read, and without the two
  // bundles there must still be a place and music.
  EXPECT_EQ(Shots(), level->bubbleCount);
  EXPECT_EQ(Place(), "villageLocation");
  EXPECT_TRUE(AudioManager::Instance().GetActiveBackgroundMusic());
}

TEST_F(ServedLevelTest, AnEventsWinLeavesTheMainMapAlone) {
  BeginEvent("fair_2.bytes", *Read(kEasy));
  Picture("EventLevel");
  EXPECT_EQ(Place(), "Halloween");
  EXPECT_THAT(StartRecord(),
              testing::HasSubstr(R"("isMinimapLevel":true,"miniMapLevelNumber":2,)"
                                 R"("missionName":"2","minimapId":"fair","startingBubble":5)"));
  const auto progress = [] {
    return std::pair(Record().highestLevelCompletedIndex, Record().lastLevelCompleted);
  };
  const auto before = progress();
  Shoot();
  Answer("MissionTallyPopup", "Collect");
  AwaitScene(MinimapEventManager::kSceneName);
  // The event moves on to 2, while both main map counters keep their values and no score is
  // written.
  EXPECT_EQ(Record().activeMinimapEventProgress, 2);
  EXPECT_EQ(progress(), before);
  EXPECT_TRUE(Record().levelScores.empty());

  MakeVeteran(6);
  Play().Wait(4);
  Play().Tap("HomeButton");
  AwaitVillage();
  EnterLevel();
  // After the way home the main map's level must not inherit the event's setting.
  EXPECT_FALSE(engine::FindFirst<VuvavedActualGame>()->isMinimapLevel);
}

TEST_F(ServedLevelTest, AnEventsEmptyDownloadDoesNotHideTheBuiltInFile) {
  // The event's file has the name of a built-in level. The served one holds no level to play, so
  // the shots must be those of the built-in level 2.
  BeginEvent("level_2.bytes", ILevelData());
  EXPECT_EQ(Shots(), LevelDatabase::TryGetFromResources(2)->bubbleCount);
}

}  // namespace
}  // namespace game
