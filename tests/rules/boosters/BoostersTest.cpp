/*
 * Plays the boosters through the real popups and buttons: chosen before a level, bought, won by a
 * video, given by a streak, or used in the level. The constructor prepares a player with coins and
 * no boosters; a test then adds what it needs, calls Open for the popup and Begin for the level.
 * The checks compare the queue, the board, the inventory and the quest counts. Some tests kill the
 * game at the end and read the record again, to see what was really saved.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/resources/Template.h"
#include "level/play/WumpleGameInitializer.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/BoosterButton.h"
#include "rules/boosters/NewBoosterUnlockedPopup.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "story/links/Deeplinks.h"
#include "support/GameTest.h"
#include "support/QuestTally.h"
#include "support/Streaks.h"
#include "tools/levels/LevelText.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using enum BoosterType;
using Initializer = WumpleGameInitializer;

// Has to equal the "shots" line of the level below, as the tests count from it.
constexpr int kShots = 10;
constexpr const char* kLevel = R"(shots: 10
super: Bomb, red, 6
board:
y y b b g g r r b b y
 y b g g r r b b g y
r r y y b b g g r r b
 r y y b b g g r r b
g g r r y y b b g g r
 g r r y y b b g g r
b b g g r r y y b b g
 b g g r r y y b b g
)";

class BoostersTest : public GameTest {
 protected:
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static VuvavedBubbleShooter* Shooter() { return engine::FindFirst<VuvavedBubbleShooter>(); }
  static IPopupService& Popups() { return *NewPopupService::Instance(); }
  static int Owned(BoosterType booster) { return Record().boosterInventory.GetQuantity(booster); }
  static int Shots() { return Shooter()->GetBubbleQueue()->BubbleCount(); }
  // Counts the bomb bubbles on the board, which is what the star shower leaves there.
  static int Stars() {
    return static_cast<int>(std::ranges::count(shooter::BoardSnapshot(*Shooter()->Board),
                                               shooter::BubbleType::BombBubble,
                                               &shooter::IBubble::GetBubbleType));
  }

  // The record can be changed once the game has started. Level 40 is done, so the 41 that Open
  // takes by default comes next. Empty stocks let the tests expect exact numbers, and 5000 coins
  // pay for the dearest purchase here, at 1999.
  BoostersTest() {
    StartToPlay();
    Record().lastLevelCompleted = Record().highestLevelCompletedIndex = 40;
    Record().timeOfInstall = Now() - engine::TimeSpan::FromDays(9);
    Record().boosterInventory.Clear();
    WumpleInventory::AddCoins(5000, CoinEffector::IGNORE);
  }
  void Open(int levelIndex = 41) {
    std::vector<std::string> problems;
    const auto read = ReadLevelText(kLevel, problems);
    // A failed assertion leaves this method but not the test, so the failure to look at is the
    // first one reported.
    ASSERT_THAT(problems, testing::IsEmpty());
    auto level = std::make_shared<ILevelData>(*read);
    level->targetWinRate = 60;
    Initializer::SetLevelConfiguration(Initializer::isGymLevel, true);
    Initializer::SetLevelConfiguration(Initializer::gymDataKey, level);
    Initializer::SetLevelConfiguration(Initializer::levelIndexKey, levelIndex);
    Initializer::PlayLevel("VuvavedGameplay", false);
    Await("LevelInfoPopup");
  }
  // Opened popups carry "(Clone)" in their names. Being shown is not enough: a transition or the
  // loading screen must be over as well before a tap follows.
  void Await(const std::string& popup) {
    Play().WaitUntil(
        popup,
        [&] {
          return Play().IsShown(popup + "(Clone)") && !Popups().IsTransitioning() &&
                 !shooter::LoadingScreen::IsLoading();
        },
        40);
    Play().Wait(0.6);
  }
  void Answer(const std::string& popup, const std::string& button) {
    Await(popup);
    Play().Tap(button);
  }
  void AwaitTurn() {
    // A shot or tap just made needs a moment to take the input away, or the wait below could end
    // on the turn before it.
    Play().Wait(0.5);
    Play().WaitUntil(
        "the player's turn",
        [] { return Shooter() && Shooter()->InputEnabled() && !shooter::LoadingScreen::IsLoading(); }, 40);
    Play().Wait(1);
  }
  void Begin() {
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
  }
  void Shoot() {
    Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
    AwaitTurn();
  }
  // Finds the button by the name of the enum value, so the objects under Boosters must be named
  // after BoosterType.
  BoosterButton& Button(BoosterType booster) {
    return *Play().Find("Boosters/" + std::string(engine::EnumName(booster))).Get<BoosterButton>();
  }
  void Tap(BoosterType booster) {
    Play().Tap("Boosters/" + std::string(engine::EnumName(booster)));
    Play().Wait(0.5);
  }
  // The next start finds what was on the disk.
  void KillAndReturn() {
    Kill();
    StartToPlay();
  }
};

TEST_F(BoostersTest, OneIsChosenOneBoughtOneWonAndAllPlayBeforeThoseOfTheStreak) {
  // The streak's gifts are two zaps and extra bubbles. MoreBubbles is thus given by the streak and
  // chosen in the popup too, and both have to count.
  JoinStreak(Play(), 3, {HorizontalZap, VerticalZap, MoreBubbles});
  Record().boosterInventory.Add(StarShower, 2);
  Record().boosterInventory.Add(RainbowBubble, 1);
  const int coins = Record().GetCoins();
  Open();
  Tap(StarShower);
  Tap(SuperFill);
  Answer("BuyBoosterPopup", "Buy");
  Answer("PurchaseSuccessPopup", "Take");
  Await("LevelInfoPopup");
  Tap(MoreBubbles);
  Answer("BuyBoosterPopup", "RewardedVideoAttachment");
  Answer("PurchaseSuccessPopup", "Take");
  Await("LevelInfoPopup");
  // What was bought is chosen at once, but what a video gave has to be tapped first.
  Tap(MoreBubbles);
  Picture("chosen");
  for (BoosterType booster : {StarShower, SuperFill, MoreBubbles})
    EXPECT_TRUE(Button(booster).IsBoosterActive()) << engine::EnumName(booster);
  EXPECT_FALSE(Play().IsShown("CloseButton"));
  EXPECT_FALSE(Play().IsShown("RewardedVideoAttachment"));

  // Must exist before the level begins, as the chosen boosters are used at its start.
  QuestTally quests;
  Begin();
  Picture("streak");
  for (QuestType used : {QuestType::useStarShower, QuestType::useSuperFill, QuestType::useExtraBubbles})
    EXPECT_EQ(quests[used], 1) << engine::EnumName(used);
  // The level's ten, three for the chosen extra bubbles, three for the streak's, and the two zaps
  // that wait in the queue make 18. The two shots below use up the zaps and leave 16.
  EXPECT_EQ(Shots(), kShots + 3 + 3 + 2);
  EXPECT_EQ(Stars(), 5);
  EXPECT_TRUE(Shooter()->super()->IsFull());
  EXPECT_THAT(Shooter()->usedBoosters,
              testing::ElementsAre(std::pair(SuperFill, 1), std::pair(StarShower, 1)))
      << "what a video or a streak gave is not to be refunded";
  for (BoosterType zap : {HorizontalZap, VerticalZap}) {
    Tap(zap);
    // The rainbow bubble is owned, but must not push out a zap from the streak. It is still in the
    // inventory at the end.
    Tap(RainbowBubble);
    EXPECT_TRUE(Shooter()->IsBoosterActive(zap)) << engine::EnumName(zap);
    Play().Wait(5);  // The tip goes.
    Shoot();
    Picture("after-" + std::string(engine::EnumName(zap)));
  }
  EXPECT_EQ(Shots(), kShots + 3 + 3);
  EXPECT_FALSE(Shooter()->IsAnyBoosterActive());

  KillAndReturn();
  // Just the SuperFill cost coins; the extra bubbles came from the video.
  EXPECT_EQ(Record().GetCoins(), coins - 399);
  for (BoosterType booster : {StarShower, RainbowBubble}) EXPECT_EQ(Owned(booster), 1);
  for (BoosterType booster : {SuperFill, MoreBubbles, HorizontalZap, VerticalZap})
    EXPECT_EQ(Owned(booster), 0);
}

TEST_F(BoostersTest, AStreakGivesNothingWhereABoosterIsTaught) {
  JoinStreak(Play(), 1, {MoreBubbles});
  // The level with index 25 teaches a booster, so the streak's three extra bubbles are held back
  // and the queue keeps its ten.
  Open(25);
  Begin();
  EXPECT_EQ(Shots(), kShots);
}

TEST_F(BoostersTest, ASuperStartStaysOwnedWhereTheStreakFillsTheMeter) {
  JoinStreak(Play(), 1, {SuperFill});
  Record().boosterInventory.Add(SuperFill, 1);
  Open();
  Tap(SuperFill);
  Begin();
  EXPECT_TRUE(Shooter()->super()->IsFull());
  // The streak has filled the meter already, so the chosen one would be wasted and is not taken
  // from the inventory.
  EXPECT_EQ(Owned(SuperFill), 1);
}

TEST_F(BoostersTest, WhatIsLitIsWhatTheLevelTakesWhateverCoveredThePopup) {
  Record().boosterInventory.Add(StarShower, 1);
  Open();
  Tap(SuperFill);
  Answer("BuyBoosterPopup", "Buy");
  Answer("PurchaseSuccessPopup", "Take");
  Await("LevelInfoPopup");
  // The purchase had chosen it, so this tap takes it off again.
  Tap(SuperFill);
  Tap(StarShower);
  // The gift opens its own popup over the level's. When that comes back, the lit buttons and the
  // list of start boosters must still agree.
  Deeplinks::Process("grantCoins-50");
  Answer("PurchaseSuccessPopup", "Take");
  Await("LevelInfoPopup");
  EXPECT_THAT(StartBoosters::All(), testing::ElementsAre(StarShower));
  EXPECT_TRUE(Button(StarShower).IsBoosterActive());
  EXPECT_FALSE(Button(SuperFill).IsBoosterActive());
}

TEST_F(BoostersTest, AReplayTakesOnlyWhatWasChosenAfterTheLoss) {
  Record().boosterInventory.Add(StarShower, 2);
  Record().boosterInventory.Add(MoreBubbles, 2);
  Open(6);
  Tap(StarShower);
  Begin();
  // Ends the level without playing it: the queue is emptied and the loss is called for directly.
  Shooter()->GetBubbleQueue()->SetBubbleCount(0);
  Shooter()->Lose();
  Answer("SecondChancePopup", "Hint");
  // Turns down the second chance, which leads on to the popup of the loss.
  Play().Back();
  Await("VuvavedLosePopup");
  Tap(MoreBubbles);
  Play().Tap("Play");
  // The old shooter must be gone first, or the wait for the turn could be met by the level that
  // was lost.
  Play().WaitUntil(
      "the old level's end", [] { return !Shooter(); }, 30);
  AwaitTurn();
  EXPECT_EQ(Stars(), 0);
  // Counted from the level that is now loaded, not from kShots, plus three for the extra bubbles.
  EXPECT_EQ(Shots(), Shooter()->LevelData()->bubbleCount + 3);
  // One of the two was spent on the first start, and the replay took none.
  EXPECT_EQ(Owned(StarShower), 1);
  EXPECT_EQ(Owned(MoreBubbles), 1);
}

TEST_F(BoostersTest, InTheLevelOnlyAShotSpendsABooster) {
  const auto four = {RainbowBubble, HorizontalZap, ColorClear, VerticalZap};
  for (BoosterType booster : four) Record().boosterInventory.Add(booster, 2);
  QuestTally quests;
  Open();
  Begin();
  for (BoosterType booster : four) {
    Tap(booster);
    // Eight are owned and one of them is in the queue. A tap on the next returns the one before
    // it, so the total stays at seven and the queue at eleven.
    EXPECT_EQ(Record().GetTotalBoosters(), 7) << "one takes the other's place";
    EXPECT_EQ(Shots(), kShots + 1);
  }
  // It is the one still active after the loop, and a second tap puts it back, so all four stocks
  // are at two again.
  Tap(VerticalZap);
  for (BoosterType booster : four) {
    SCOPED_TRACE(engine::EnumName(booster));
    EXPECT_EQ(Owned(booster), 2);
    Tap(booster);
    Picture("on-" + std::string(engine::EnumName(booster)));
    Shoot();
    EXPECT_FALSE(Shooter()->IsAnyBoosterActive());
    EXPECT_EQ(Button(booster).Quantity(), 1);
    EXPECT_EQ(Shots(), kShots);
  }
  // Put into the queue but not shot before the kill. It must neither count for the quest nor be
  // missing afterwards.
  Tap(RainbowBubble);
  for (QuestType used : {QuestType::useRainbowBubble, QuestType::useHorizontalZap, QuestType::usePaintBucket,
                         QuestType::useVerticalClear})
    EXPECT_EQ(quests[used], 1) << engine::EnumName(used);
  KillAndReturn();
  for (BoosterType booster : four) EXPECT_EQ(Owned(booster), 1) << engine::EnumName(booster);
}

TEST_F(BoostersTest, OneThatIsBoughtAndPutBackSurvivesAKill) {
  const int coins = Record().GetCoins();
  Open();
  Begin();
  Tap(ColorClear);
  Answer("BuyBoosterPopup", "Buy");
  AwaitTurn();
  // The purchase had put it straight into the queue; this tap returns it to the inventory before
  // the game is killed.
  Tap(ColorClear);
  KillAndReturn();
  EXPECT_EQ(Record().GetCoins(), coins - 1999);
  EXPECT_EQ(Owned(ColorClear), 1);
}

TEST_F(BoostersTest, TheVideoIsSeenInOnePopupAfterTheOtherAndAgainInTheLevel) {
  const auto expectIn = [this](const std::string& popup) {
    Await(popup);
    const std::string video = popup + "(Clone)/Frame/Body/VideoSpot/RewardedVideoAttachment";
    ASSERT_TRUE(Play().IsShown(video));
    // The attachment can be shown while its image is switched off, so the image is checked too.
    EXPECT_TRUE(Play().Find(video).Get<engine::ImageView>()->IsEnabled()) << popup;
  };
  Open();
  // Going back and forth twice shows that each popup gets the video again after the other has had
  // it.
  for (int i = 0; i < 2; ++i) {
    expectIn("LevelInfoPopup");
    Tap(StarShower);
    expectIn("BuyBoosterPopup");
    Play().Back();
  }
  expectIn("LevelInfoPopup");
  Begin();
  Tap(ColorClear);
  expectIn("BuyBoosterPopup");
}

TEST_F(BoostersTest, AButtonKeepsToItsLock) {
  // At this progress the SuperFill is still locked. Owning one does not help: the tap brings up
  // the tooltip and chooses nothing.
  Record().highestLevelCompletedIndex = 7;
  Record().boosterInventory.Add(SuperFill, 1);
  Open();
  Tap(SuperFill);
  Picture("locked");
  EXPECT_THAT(StartBoosters::All(), testing::IsEmpty());
  EXPECT_TRUE(Play().IsShown("BoosterLockedToolTip(ToolTip)"));
}

TEST_F(BoostersTest, TheUnlockPopupPausesTheMusicForItsFanfareOrUntilItIsClosed) {
  const auto playing = [] { return AudioManager::Instance().GetActiveBackgroundMusic(); };
  const auto music = playing();
  // There must be music to begin with, or the later comparisons would hold for a game that is
  // silent throughout.
  ASSERT_TRUE(music);
  auto* popup = Popups().GetPopup<NewBoosterUnlockedPopup>("NewBoosterPopup");
  popup->UpdateInfo(StarShower, "Star shower", "Five bubbles turn into bombs.",
                    engine::Load<IconDatabase>("IconDatabase")->GetIcon(StarShower));
  Popups().OpenAndCloseOthers(popup);
  Play().Wait(1);
  Picture("unlocked");
  EXPECT_FALSE(playing());
  // Closing the popup after one second brings the music back before the fanfare would have ended.
  Popups().ClosePopup(popup);
  Play().Wait(1);
  EXPECT_EQ(playing(), music);

  Popups().OpenAndCloseOthers(popup);
  // This time the popup stays open. The music is still paused after 3.5 seconds and has returned
  // by 4.5, so the end of the fanfare lies in between.
  Play().Wait(3.5);
  EXPECT_FALSE(playing());
  Play().Wait(1);
  EXPECT_EQ(playing(), music);
}

}  // namespace
}  // namespace game
