#include <gmock/gmock.h>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleCounterLabel.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/app/Driver.h"
#include "engine/machine/Files.h"
#include "engine/machine/Preferences.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/constants/GameConstants.h"
#include "level/data/FlatLevelData.h"
#include "level/data/LevelLoader.h"
#include "level/play/LevelReward.h"
#include "level/play/UserLevelStats.h"
#include "level/play/WumpleGameInitializer.h"
#include "level/sources/InfinityModeLevelDatabase.h"
#include "online/ads/EmbeddedAdNetwork.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/links/Deeplinks.h"
#include "support/GameTest.h"
#include "support/Reports.h"
#include "tools/levels/LevelText.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using Initializer = WumpleGameInitializer;

constexpr const char* kEasy = "shots: 5\nqueue: r r\nboard:\n. . . . . r r";
constexpr const char* kHopeless = "shots: 1\nqueue: b\nboard:\n. . . . . r r b";

class LevelFlowTest : public GameTest {
 protected:
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static VuvavedBubbleShooter* Shooter() { return engine::FindFirst<VuvavedBubbleShooter>(); }
  static int Lives() { return Record().hearts + Record().extraHearts; }
  static int Owned(BoosterType booster) { return Record().boosterInventory.GetQuantity(booster); }
  static int Shots() { return Shooter()->GetBubbleQueue()->BubbleCount(); }

  static std::shared_ptr<ILevelData> Read(std::string_view text) {
    std::vector<std::string> problems;
    auto level = std::make_shared<ILevelData>(*ReadLevelText(text, problems));
    level->targetWinRate = 60;
    return level;
  }
  void Open(std::string_view text, int levelNumber = 7) {
    StartToPlay();
    Record().highestLevelCompletedIndex = levelNumber - 2;
    Record().boosterInventory.Clear();
    Initializer::SetLevelConfiguration(Initializer::isGymLevel, true);
    Initializer::SetLevelConfiguration(Initializer::gymDataKey, Read(text));
    EnterGame();
  }
  void Begin(std::string_view text) {
    Open(text);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
  }
  void Await(const std::string& popup) {
    Play().WaitUntil(
        popup,
        [&] {
          const IPopupService& popups = *NewPopupService::Instance();
          return Play().IsShown(popup + "(Clone)") && !popups.IsTransitioning() &&
                 !shooter::LoadingScreen::IsLoading();
        },
        40);
    Play().Wait(popup == "MissionTallyPopup" ? 4 : 0.2);
    if (Play().IsShown("AdInterstitial")) {
      Play().Wait(5);
      Play().Back();
      Play().Wait(1);
    }
    Picture(popup);
  }
  void Answer(const std::string& popup, const std::string& button) {
    Await(popup);
    Play().Tap(button);
  }
  void AwaitTurn() {
    Play().WaitUntil(
        "the player's turn",
        [] { return Shooter() && Shooter()->InputEnabled() && !shooter::LoadingScreen::IsLoading(); }, 40);
    Play().Wait(1);
  }
  void AwaitTitle() {
    Play().WaitUntil("the title", [] { return engine::World::Instance().ActiveSceneName() == "Title"; });
  }
  void Shoot() { Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5})); }
  void AllowVideos() {
    Record().lastLevelCompleted = 20;
    Record().timeOfInstall = Now() - engine::TimeSpan::FromDays(9);
  }
  void WasteShots() {
    AwaitTurn();
    Shooter()->GetBubbleQueue()->SetBubbleCount(0);
    Shooter()->Lose();
  }
};

TEST_F(LevelFlowTest, TheFirstLevelStartsAtOnceAndItsWinSurvivesAKill) {
  StartToPlay();
  EnterGame();
  AwaitTurn();
  EXPECT_FALSE(Play().IsShown("Pause"));
  const int before = Record().GetWumpleBerries();
  Shooter()->isWinCheatActivated = true;
  Shoot();
  Play().WaitUntil("the win", [] { return Record().highestLevelCompletedIndex == 0; }, 30);
  const int won = Record().wumpleberryReward;
  EXPECT_GT(won, 0);
  Kill();
  StartToPlay();
  EXPECT_EQ(Record().highestLevelCompletedIndex, 0);
  EXPECT_EQ(Record().GetWumpleBerries(), before + won);
}

TEST_F(LevelFlowTest, AWinIsBookedOnceAndLeadsToTheNextLevelsPopup) {
  Begin(kEasy);
  const int berries = Record().GetWumpleBerries(), lives = Lives();
  Shoot();
  Focus(false);
  Play().WaitUntil(
      "the shots that are left",
      [] { return engine::FindFirst<shooter::BubbleCounterLabel>()->BubbleCount() == 0; }, 30);
  EXPECT_FALSE(NewPopupService::Instance()->IsAnyPopupOpen()) << "before the last of them has burst";
  EXPECT_EQ(Lives(), lives);
  Focus(true);
  Answer("MissionTallyPopup", "Next");
  Play().WaitUntil("the next popup",
                   [] { return !Shooter() && NewPopupService::Instance()->IsAnyPopupOpen(); });
  EXPECT_EQ(Initializer::GetLevelConfiguration(Initializer::levelIndexKey, 0), 7);
  EXPECT_EQ(*UserLevelStats::totalScore, 0) << "or closing this popup reports the last level's score";
  EXPECT_EQ(Record().GetWumpleBerries(), berries + 10 + 4 * 5);
  EXPECT_EQ(Lives(), lives);

  for (auto [winRate, score, bonus] :
       {std::tuple{20, 1400, 60}, {21, 10500, 30}, {49, 10500, 30}, {50, 700, 10}}) {
    const LevelReward reward = LevelReward::For(winRate, 120, 2, 4);
    EXPECT_EQ(reward.totalScore, score) << winRate;
    EXPECT_EQ(reward.Berries(), bonus + 20) << winRate;
  }
}

TEST_F(LevelFlowTest, SecondChancesRiseInPriceAndDecliningCostsALife) {
  Begin(kHopeless);
  Record().highestLevelCompletedIndex = 100;  // All boosters are unlocked.
  const int lives = Lives();
  Shoot();
  Await("SecondChancePopup");
  EXPECT_EQ(Play().TextOf("Hint/Note/Name"), "Tuvo");
  Play().Tap("Hint");
  Play().Tap("Free");
  AwaitTurn();
  EXPECT_EQ(Shots(), 5);

  WumpleInventory::AddCoins(7000 + 2499 - Record().GetCoins(), CoinEffector::IGNORE);
  for (int price : {1000, 1500, 2000, 2500, 0}) {
    const int coins = Record().GetCoins();
    WasteShots();
    Answer("SecondChancePopup", "Buy");
    EXPECT_EQ(coins - Record().GetCoins(), price);
  }
  EXPECT_EQ(Owned(BoosterType::RainbowBubble), 3);
  EXPECT_EQ(Owned(BoosterType::VerticalZap), 1);
  EXPECT_EQ(Owned(BoosterType::HorizontalZap), 1);
  EXPECT_EQ(Lives(), lives);

  Play().Back();
  Await("VuvavedLosePopup");
  EXPECT_EQ(Lives(), lives - 1);

  Record().hearts = Record().extraHearts = 0;
  Play().Tap("Play");
  Answer("NoHeartsPopup", "Buy");
  Play().WaitUntil("the old level's end", [] { return !Shooter(); });
  AwaitTurn();
  EXPECT_EQ(Record().GetCoins(), 2499 - 1100);
  EXPECT_EQ(Lives(), engine::FindFirst<HeartService>()->MaxHearts());
}

TEST_F(LevelFlowTest, QuittingBeforeTheFirstShotIsFreeAndGivesBoostersBack) {
  Open(kEasy);
  Await("LevelInfoPopup");
  Record().boosterInventory.Add(BoosterType::MoreBubbles, 1);
  StartBoosters::Set(BoosterType::MoreBubbles, true);
  Play().Tap("Play");
  AwaitTurn();
  const int lives = Lives();
  EXPECT_EQ(Owned(BoosterType::MoreBubbles), 0);
  Play().Tap("Pause");
  Answer("PausePopup", "Quit");
  Leave();
  Return();
  AwaitTitle();
  EXPECT_EQ(Owned(BoosterType::MoreBubbles), 1);
  EXPECT_EQ(Lives(), lives);
}

TEST_F(LevelFlowTest, QuittingLaterWarnsAndCostsALife) {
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
  EXPECT_EQ(Shots(), 4);
  Answer("LoseHeartWarningPopup", "Quit");
  Await("VuvavedLosePopup");
  Play().Back();
  AwaitTitle();
  EXPECT_EQ(Lives(), lives - 1);
  const std::vector<std::string> reports = TakeReportTexts();
  for (const char* record : {"level_start", "level_end"})
    EXPECT_THAT(reports, testing::Contains(testing::StartsWith(record)).Times(1));
}

TEST_F(LevelFlowTest, SwitchingAwayCostsOnlyWhoNeverComesBack) {
  Begin(kEasy);
  Shooter()->IncrementUsedBooster(BoosterType::StarShower);
  Record().currentStreakProgress = 2;
  const auto state = [] {
    return std::tuple(Record().hearts, Record().extraHearts, Record().currentStreakProgress,
                      Owned(BoosterType::StarShower));
  };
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
  Record().unlimitedHeartsEndTime = {};
  const int lives = Lives();
  Leave();
  Kill();
  StartToPlay();
  EXPECT_EQ(state(), std::tuple(lives - 1, 0, 0, 1));
}

TEST_F(LevelFlowTest, WhatALinkGrantsIsGivenAndPlayGoesOn) {
  Begin(kEasy);
  for (const char* link : {"grantBooster-superFill-3", "grantBooster-unlimitedHearts-2", "grantCoins-50"}) {
    Deeplinks::Process(link);
    Await("PurchaseSuccessPopup");
    Play().Back();
    Play().Wait(1);
  }
  EXPECT_EQ(Owned(BoosterType::SuperFill), 3);
  EXPECT_EQ(Owned(BoosterType::CoinsSingle), 0);
  EXPECT_TRUE(engine::FindFirst<HeartService>()->IsUnlimitedHeartsActive());
  Shoot();
  Await("MissionTallyPopup");
}

TEST_F(LevelFlowTest, ClosingTheWindowEndsTheAttemptAndCostsALife) {
  Begin(kEasy);
  const int lives = Lives();
  Quit();
  StartToPlay();
  EXPECT_EQ(Lives(), lives - 1);
  EXPECT_EQ(engine::Preferences::GetInt(UserLevelStats::kAttemptsKey), 1);
}

TEST_F(LevelFlowTest, VideosGiveASecondChanceALifeAndDoubleBerries) {
  Begin(kHopeless);
  AllowVideos();
  Record().usedFreebeeSecondChance = true;
  Record().hearts = 1;
  Record().heartReplenishStartTime = Now();
  const int coins = Record().GetCoins();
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
  EXPECT_EQ(Lives(), 1);
  EXPECT_EQ(Record().GetCoins(), coins);

  Shooter()->isWinCheatActivated = true;
  Shoot();
  Answer("MissionTallyPopup", "Double");
  AwaitTitle();
  EXPECT_EQ(Record().adWumpleberryReward, Record().wumpleberryReward);
  EXPECT_FALSE(Initializer::GetLevelConfiguration(Initializer::isReplayKey, true));
}

TEST_F(LevelFlowTest, AnEndlessBossIsCheeredBeforeTheTallyAndLeavesTheMainMapAlone) {
  StartToPlay();
  Record().highestLevelCompletedIndex = 5;
  InfinityModeLevelDatabase::GetInfinityLevel(0, Record().infinityLevelsPlayed, {});
  Initializer::SetLevelConfiguration(Initializer::isInfinityMode, true);
  Initializer::SetLevelConfiguration(Initializer::levelIndexKey, 6);
  Initializer::SetLevelConfiguration(Initializer::isGymLevel, true);
  Initializer::SetLevelConfiguration(Initializer::gymDataKey,
                                     Read("mode: BossMorvath\nshots: 5\nfreezeBalls: 1\nF = r + FreezeBall "
                                          "layer=1\nqueue: r r\nboard:\n. . . . r F r"));
  Initializer::PlayLevel("VuvavedGameplay", false);
  Answer("LevelInfoPopup", "Play");
  AwaitTurn();
  Shooter()->isWinCheatActivated = true;
  Shoot();
  Await("BossBeatenPopup");
  Answer("MissionTallyPopup", "Collect");
  AwaitTitle();
  EXPECT_EQ(Record().highestInfinityLevelCompleted, 1);
  EXPECT_EQ(Record().highestLevelCompletedIndex, 5);
  EXPECT_TRUE(Record().levelScores.empty());
}

class LostLevelTest : public LevelFlowTest {
 protected:
  // The second of five, each the main map's first.
  MinimapEventManager& BeginEventLevel() {
    StartToPlay();
    Record().highestLevelCompletedIndex = 5;
    Record().usedFreebeeSecondChance = true;
    engine::GameObject& object = engine::NewObject("Events");
    engine::KeepAcrossScenes(object);
    auto& events = object.Add<MinimapEventManager>();
    MinimapEventManager::SetInstance(&events);
    events.shownEvent = std::make_shared<MinimapEventData>(
        MinimapEventData{.numberOfLevels = 5, .ID = "fair", .levelsFileList = {5, "level_1"}});
    Initializer::SetLevelConfiguration(Initializer::isMiniMapLevel, true);
    Initializer::SetLevelConfiguration(Initializer::levelIndexKey, 1);
    Initializer::PlayLevel("VuvavedGameplay", false);
    Await("LevelInfoPopup");
    Record().boosterInventory.Clear();
    Record().boosterInventory.Add(BoosterType::MoreBubbles, 1);
    StartBoosters::Set(BoosterType::MoreBubbles, true);
    Play().Tap("Play");
    AwaitTurn();
    return events;
  }
  static void RunStreak(StreakLoseType loseType, int progress) {
    StreakEventData& streak = StreakEventsManager::activeEvent->emplace();
    streak.m_streakLoseType = loseType;
    streak.timeRemaining = engine::TimeSpan::FromHours(1);
    streak.m_firstStreakReward.booster = BoosterType::MoreBubbles;
    Record().currentStreakProgress = Record().userViewedStreakProgress = progress;
  }
  void Decline() {
    WasteShots();
    Answer("SecondChancePopup", "CloseButton");
  }
  void AwaitReplay() {
    Play().WaitUntil("the old level's end", [] { return !Shooter(); });
    AwaitTurn();
  }
  void QuitAfterAShot() {
    Shoot();
    AwaitTurn();
    Play().Back();
    Answer("PausePopup", "Quit");
  }
};

TEST_F(LostLevelTest, AnEventLevelCostsALifeButNoStreakAndIsReplayedWithoutItsBoosters) {
  MinimapEventManager& events = BeginEventLevel();
  RunStreak(StreakLoseType::CompleteDrop, 2);
  const int lives = Lives(), shots = Shots();
  Leave();
  EXPECT_EQ(events.wasLastLevelWon, false);
  Return();
  EXPECT_EQ(events.wasLastLevelWon, std::nullopt);

  Decline();
  Answer("WumpleMinimapLosePopup", "Replay");
  EXPECT_EQ(events.wasLastLevelWon, false);
  AwaitReplay();
  EXPECT_EQ(Shots(), shots - 3);
  EXPECT_EQ(Lives(), lives - 1);
  EXPECT_EQ(Record().currentStreakProgress, 2);

  events.isRoguelike = true;
  QuitAfterAShot();
  Await("MinimapLoseProgressWarningPopup");
  EXPECT_THAT(Play().TextOf("Warning"), testing::HasSubstr("3"));
  Play().Tap("Quit");
  Answer("WumpleMinimapLosePopup", "Retry");
  AwaitTitle();
  EXPECT_EQ(Lives(), lives - 2);
  EXPECT_EQ(Record().highestLevelCompletedIndex, 5);
  EXPECT_THAT(TakeReportTexts(), testing::Contains(testing::StartsWith("level_end")).Times(2));
}

TEST_F(LostLevelTest, AStreakPaysAlsoWithoutFocusAndDropsByItsRule) {
  const auto streak = [] {
    return std::pair(Record().currentStreakProgress, Record().userViewedStreakProgress);
  };
  Open("shots: 5\nqueue: b\nboard:\n. . . . . r r b", 8);  // No streak pays where a booster is taught.
  RunStreak(StreakLoseType::OneDrop, 3);
  Record().usedFreebeeSecondChance = true;
  Answer("LevelInfoPopup", "Play");
  Focus(false);
  AwaitTurn();
  Focus(true);
  EXPECT_EQ(Shots(), 5 + 3);

  QuitAfterAShot();
  Answer("LoseHeartWarningPopup", "Quit");
  Await("VuvavedLosePopup");
  EXPECT_EQ(streak(), std::pair(2, 2));

  Record().boosterInventory.Add(BoosterType::StarShower, 1);
  Play().Tap("StarShower");
  Play().Tap("Play");
  AwaitReplay();
  EXPECT_EQ(Owned(BoosterType::StarShower), 0);
  EXPECT_TRUE(*UserLevelStats::boostersUsed_starShower);

  RunStreak(StreakLoseType::CompleteDrop, 2);
  Decline();
  EXPECT_EQ(streak(), std::pair(0, 0));
}

TEST_F(LostLevelTest, AVideoThatFailsGivesNothingAndIsOfferedAgain) {
  online::AdFaults faults;
  faults.error = "no fill";
  Begin(kHopeless);
  AllowVideos();
  Record().usedFreebeeSecondChance = true;
  Record().hearts = 1;
  Record().heartReplenishStartTime = Now();

  Deeplinks::Process(R"(adBoosterReward-{"rainbowBubble": "1"})");
  EXPECT_TRUE(*Deeplinks::deeplinkPopupOpen);
  Play().WaitUntil("the link's end", [] { return !*Deeplinks::deeplinkPopupOpen; });
  EXPECT_EQ(Owned(BoosterType::RainbowBubble), 0);

  Shoot();
  Answer("SecondChancePopup", "Watch");
  Play().Wait(2);
  EXPECT_EQ(Shots(), 0);
  Answer("SecondChancePopup", "CloseButton");
  Answer("VuvavedLosePopup", "Play");
  Answer("NoHeartsPopup", "RewardedVideoAttachment");
  Play().Wait(2);
  EXPECT_EQ(Lives(), 0);
  faults.error.clear();
  Answer("NoHeartsPopup", "RewardedVideoAttachment");
  AwaitReplay();
  EXPECT_EQ(Lives(), 1);
}

TEST_F(LostLevelTest, TheOfferAtTheStartHoldsNothingUpAndOneGrantedBoosterJoinsTheLevel) {
  Open(kEasy);
  AllowVideos();
  GameConstants::ints[GameConstantsKeys::AdBoosterPopupInGame] = 1;
  Answer("LevelInfoPopup", "Play");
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
  EXPECT_FALSE(*Deeplinks::deeplinkPopupOpen);
  EXPECT_EQ(Owned(BoosterType::RainbowBubble), 1);
}

TEST_F(LevelFlowTest, AMissingLevelLeadsBack) {
  StartToPlay();
  Initializer::SetLevelConfiguration(Initializer::isMiniMapLevel, true);
  Initializer::PlayLevel("VuvavedGameplay", false);
  Play().WaitUntil("the level's scene", [] { return engine::FindFirst<Initializer>(); });
  AwaitTitle();
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("There is no level to play")));
}

TEST_F(LevelFlowTest, ALevelThatIsTriedOutGoesOnAndIsPlayedAgainForNothing) {
  StartToPlay();
  const std::string file = engine::Files::PathOf(engine::Files::Folder::Cache, "tried.bytes");
  ASSERT_TRUE(LevelLoader::Instance().Save(file, *Read(kHopeless)));
  Initializer::SetLevelConfiguration(Initializer::isTestingKey, true);
  Initializer::SetLevelConfiguration(Initializer::levelAbsoluteFilepathKey, file);
  Initializer::PlayLevel("VuvavedGameplay", false);
  const int berries = Record().GetWumpleBerries();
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
  EXPECT_EQ(Shots(), 1);
  EXPECT_EQ(Record().GetWumpleBerries(), berries);
  EXPECT_FALSE(Record().usedFreebeeSecondChance);
}

}  // namespace
}  // namespace game
