// The story as a new player lives it: from the title on, by taps alone, with no prepared record.

#include <map>
#include <set>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "engine/device/Settings.h"
#include "engine/objects/World.h"
#include "foundation/texts/Localization.h"
#include "level/play/VuvavedActualGame.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/Reports.h"
#include "support/StoryTest.h"
#include "ui/audio/AudioManager.h"

namespace game {
namespace {

// Follows a fresh player by taps and compares what was met with the levels at which it should
// come. The base class fills met with the levels after which a thing appeared, and stepsDue with
// the tutorial steps that had to come; the first test checks both against kStory and the list of
// steps. The other tests break the beginning in different ways: by killing the game, losing the
// level, tapping early or replacing the record. Levels are finished through FinishLevel, which
// loses on purpose while loses is set.
constexpr int kLastLevel = 27;

// Dialogues, popups and buttons, with the levels after which they come. They come after no other.
const std::map<std::string, std::vector<int>> kStory = {
    {"RescueZinnetFTUEDialog", {1}},
    {"RescueZinnetFTUEDialog2", {1}},
    {"PurchaseFTUEDialog_Zinnet", {2}},
    {"PurchaseFTUEDialog_TuvoWumple", {2}},
    // Before and after what is said about it.
    {"WumpleberryHarvestSequencePopup", {2, 2}},
    {"WumpleberryHarvestFTUE", {2}},
    {"WumpleDecorationRequestFTUE_1", {3}},
    {"WumpleDecorationRequestFTUE_4", {3}},
    {"CoreLoopPrefab", {3}},
    {"SocialFTUE_Dialog", {3}},
    {"RescueLevelFTUE_Dialog", {4}},
    {"RescueLevelFTUE_Dialog_2", {4}},
    {"BuyDecorationReminderFTUE_Dialog", {5}},
    {"FtueCoinShopPopup", {6}},
    {"NewBoosterPopup", {6, 9, 13, 14, 19, 21, 23}},
    {"BuyDecorationReminderFTUE_Dialog2", {7}},
    {"DailyGiftCalendar7Popup", {7}},
    {"MorvathLevelFTUE_Dialog", {9}},
    {"RescueBrunkoFTUE_Dialog", {10}},
    {"DefeatMorvelFTUE_Dialog", {10}},
    {"WumpleBarFTUE_Dialog", {10}},
    {"BuyDecorationReminderFTUE_Dialog3", {11}},
    {"gymLocation_Dialog", {15}},
    {"DecorationWumplePlacementStoreFTUE", {17}},
    {"FtueStoreWumplePopUp", {17}},
    {"FtuePlaceWumplePopUp", {17}},
    {"RescueQuilloFTUE_Dialog", {20}},
    {"QuestFtuePopup", {23}},
    {"TuvosQuestDialog", {23}},
    {"RescueTumboFTUE_Dialog", {25}},
    {"RewardedAdsFTUE_Dialog", {26}},
};

class NewPlayerTest : public StoryTest {
 protected:
  // Counts placements, so 0 means the villager or decoration isn't in the record's places, and 2
  // would mean it was given twice.
  static int Copies(const std::string& npcId) {
    return int(std::ranges::count(Record().placematPositions.All(), npcId, &NpcPlacematData::npcId));
  }

  // To lose, a single bubble is left and fired. Otherwise the base class finishes the level.
  void FinishLevel(VuvavedBubbleShooter& level) override {
    if (!loses) return StoryTest::FinishLevel(level);
    level.GetBubbleQueue()->SetBubbleCount(1);
    Shoot();
  }
  // May be switched in the middle of a test, as it is read anew at each finish.
  bool loses = false;
};

// One long playthrough, since a thing that comes twice or at the wrong level shows only when the
// levels follow one another in the same record.
TEST_F(NewPlayerTest, MeetsEverythingOnceAndAtItsLevel) {
  Device().screen = {540, 720};
  StartToPlay();
  EnterGame();
  // She will thank the player for her rescue, so she is in the bubble and nowhere else.
  Play().Wait(2);
  EXPECT_TRUE(engine::FindObject("TrappedZinnetBubbleArt(Poolable)"));
  EXPECT_TRUE(engine::FindObject("Tuvo(Clone)"));
  while (LevelsWon() < kLastLevel) {
    // Old enough for a daily gift, a level before there is one.
    if (LevelsWon() == 5) Pass(engine::TimeSpan::FromHours(25));
    ASSERT_NO_FATAL_FAILURE(PlayThrough(LevelsWon() + 1));
    const int level = LevelsWon();
    SCOPED_TRACE("after level " + std::to_string(level));
    EXPECT_EQ(Copies("WumpleHousePinkDecor"), 1);
    // The comparison gives 0 or 1: no BrunkoWumple before level 10 is won, and exactly one from
    // then on, also after the later levels.
    EXPECT_EQ(Copies("BrunkoWumple"), level >= 10);
    EXPECT_EQ(Copies("QuilloWumple"), level >= 20);
    EXPECT_EQ(Copies("TumboWumple"), level >= 25);
    EXPECT_EQ(Record().CurrentCollectionLocationId, level >= 15 ? "gymLocation" : "villageLocation");
    // What follows happens once, after level 2, where the harvest is first within reach.
    if (level != 2) continue;
    const int berries = Record().GetWumpleBerries();
    Play().Tap("HarvestButton");
    Play().Wait(2);
    Play().ScrollTo("StoreHarvestButton");
    Play().Tap("StoreHarvestButton");
    // The level is already won, so this sees the player through what the harvest brings. The
    // balance is compared after that.
    ASSERT_NO_FATAL_FAILURE(PlayThrough(level));
    EXPECT_GT(Record().GetWumpleBerries(), berries);
  }

  // Taken by value, as the levels are trimmed to kLastLevel. With a limit of 10, {6, 9, 13, ...}
  // would shrink to {6, 9}, and a thing whose list becomes empty must not have been met.
  for (auto [what, levels] : kStory) {
    std::erase_if(levels, [](int level) { return level > kLastLevel; });
    EXPECT_EQ(met[what], levels) << what;
  }
  // A superset, because this popup may also come after other levels.
  EXPECT_THAT(met["WumpleInBubbleRewardSequencePopup"], testing::IsSupersetOf({1, 10, 20, 25}));
  EXPECT_THAT(stepsDue,
              testing::IsSupersetOf({"aim", "swap", "superBought", "starShower", "colorClearShoot"}));
  // What the boards bring about, and how many levels were won before.
  for (const auto& [step, levelsWon] :
       std::map<std::string, int>{{"superFull", 1}, {"cover", 7}, {"bird", 16}, {"foam", 22}})
    EXPECT_EQ(met[step], std::vector{levelsWon}) << step;
  for (const Ftue& step : FtueManager::Instance()->Steps()) {
    // Worked out before the next line, where met[...] makes an entry for a name that has none.
    // Asked later, contains would be true for any step.
    const bool isDue = stepsDue.contains(step.name) || met.contains(step.name);
    // A step that is due was met exactly once and any other not at all. The record must agree, so
    // a step marked twice fails as well.
    EXPECT_EQ(met[step.name].size(), isDue) << step.name;
    EXPECT_EQ(std::ranges::count(Record().completedFtues, step.name), isDue) << step.name;
  }
}

// Covers the story in four situations: broken off by a kill, watched to its end, after a kill in
// the first level, and after that level is won.
TEST_F(NewPlayerTest, HearsTheStoryBeforeTheFirstLevelToItsEndOnce) {
  Device().settings["NOTIFICATION_PERMISSION"] = "";
  const auto beginStory = [&] {
    StartToPlay();
    Play().Tap("PlayButton");
    Play().WaitUntil(
        "the story", [&] { return Play().IsShown("Caption/Words"); }, 5);
  };
  beginStory();
  // Long enough to be inside the story when the game is killed. The loop below then expects the
  // cards from the first one again.
  Play().Wait(9);
  Kill();
  beginStory();
  for (const std::string card : {"Cutscene_1", "Cutscene_2", "Cutscene_3", "Cutscene_4"}) {
    // The cards are awaited in order, five seconds for each, so a missing card or a swapped one
    // fails by name.
    Play().WaitUntil(
        card, [&] { return Play().TextOf("Caption/Words") == Localization::GetText(card); }, 5);
    EXPECT_FALSE(Play().IsShown("NotificationSheet")) << "it would cover " << card;
  }
  Play().Wait(2);
  // Fetched while the last card is up, to be compared with what plays once the level has begun.
  const auto music = AudioManager::Instance().GetActiveBackgroundMusic();
  Play().WaitUntil("the first level", [] { return engine::FindFirst<VuvavedActualGame>() != nullptr; });
  Play().Wait(1);
  EXPECT_EQ(AudioManager::Instance().GetActiveBackgroundMusic()->Name(), music->Name()) << "no third tune";
  // The first level has the index -1, which is why the tests take LevelsWon() >= 0 as the sign
  // that it is won.
  EXPECT_EQ(engine::FindFirst<VuvavedActualGame>()->LevelIndex(), -1);
  EXPECT_EQ(Record().currentMissionId, "FindZinnet");
  EXPECT_TRUE(Play().IsShown("SuperMeter"));
  Play().Wait(5);
  EXPECT_FALSE(Play().IsShown("NotificationSheet")) << "nor is anybody asked in a level";
  engine::Settings::Set("NOTIFICATION_PERMISSION", "Allowed");
  Kill();
  StartToPlay();
  Play().Tap("PlayButton");
  // The story was heard to its end, so this time the level must be there within five seconds.
  Play().WaitUntil(
      "the first level", [] { return engine::FindFirst<VuvavedActualGame>() != nullptr; }, 5);
  EXPECT_EQ(engine::FindFirst<VuvavedActualGame>()->LevelIndex(), -1);

  PlayUntil([] { return LevelsWon() >= 0; });
  Restart();
  ReachPlay();
  std::vector<std::string> scenes;
  // Added after ReachPlay, so the list holds just what Play loads: the empty scene and then the
  // village, with no level in between.
  engine::World::Instance().SceneLoaded.Add([&](const std::string& scene) { scenes.push_back(scene); });
  EnterGame();
  EXPECT_THAT(scenes, testing::ElementsAre("EmptyScene", "Collection"));
}

// Losing leads to the village, where the lesson on the play button is shown with the number 1.
// Zinnet must not stand there, because the level that frees her is still open.
TEST_F(NewPlayerTest, WhoLosesTheFirstLevelIsLedBackToIt) {
  loses = true;
  StartToPlay();
  EnterGame();
  PlayUntil([&] { return Play().IsShown("PressPlayFTUE(Clone)"); });
  Picture("press-play");
  EXPECT_EQ(Play().TextOf("TutorialPlayButton/Plain/Tag/Number"), "1") << "no villain";
  EXPECT_FALSE(engine::FindObject("PlacematNpc-Zinnet")) << "before her rescue";
  // From here the level can be won, and the test ends when it is.
  loses = false;
  PlayUntil([] { return LevelsWon() >= 0; });
}

// Two pairs of taps: the first while the loading screen is still up, the second when it has gone.
// If the early ones were remembered wrongly, the later ones would not bring the level within five
// seconds.
TEST_F(NewPlayerTest, TapsBeforeTheStoryIsInViewKeepNobodyFromSkippingIt) {
  StartToPlay();
  GameConstants::strings["FTUE_ABTEST_GROUP"] = "B";
  Play().Tap("PlayButton");
  Play().WaitUntil(
      "the story", [&] { return Play().IsShown("Caption/Words"); }, 5);
  const auto tapTwice = [&] {
    for (int tap = 0; tap < 2; ++tap) Play().TapAt({270, 480});
  };
  tapTwice();
  // Makes sure that the first pair really came too early. Otherwise the test would prove nothing.
  ASSERT_TRUE(shooter::LoadingScreen::IsLoading());
  Play().WaitUntil("it is in view", [] { return !shooter::LoadingScreen::IsLoading(); });
  tapTwice();
  Play().WaitUntil(
      "the first level", [] { return engine::FindFirst<VuvavedActualGame>() != nullptr; }, 5);
}

TEST_F(NewPlayerTest, AGameThatTheCloudBringsDuringTheStoryGoesOnInItsVillage) {
  StartToPlay();
  Play().Tap("PlayButton");
  Play().Wait(5);
  // The record is changed while the story runs, as if another game had arrived. The mission id is
  // a mark: the beginning of a new game would set "FindZinnet" in its place.
  MakeVeteran(30);
  Record().currentMissionId = "theirs";
  AwaitVillage();
  EXPECT_EQ(Record().currentMissionId, "theirs");
}

TEST_F(NewPlayerTest, TheFirstStepIsReportedAsTheBeginningAndTheLastAsTheEnd) {
  // Waits for the step and one second more, then keeps the reports that start with "tutorial_".
  // ElementsAre allows exactly one, so a second report of the same kind fails too.
  const auto reported = [&](const std::string& step) {
    PlayUntil([&] { return met.contains(step); });
    Play().Wait(1);
    std::vector<std::string> reports = TakeReportTexts();
    std::erase_if(reports, [](const std::string& text) { return !text.starts_with("tutorial_"); });
    return reports;
  };
  StartToPlay();
  EnterGame();
  EXPECT_THAT(reported("aim"), testing::ElementsAre("tutorial_begin"));
  // The second half needs a device of its own, as it starts from a record with 49 levels.
  UseDevice("later");
  StartInVillage(49);
  EnterLevel();
  EXPECT_THAT(reported("quibb"), testing::ElementsAre("tutorial_complete"));
}

TEST_F(NewPlayerTest, KilledAtEveryStepThePlayerStillGetsOn) {
  // They hold both purchases. It can be raised to kLastLevel, which takes half a minute.
  constexpr int kLevels = 3;
  Device().screen = {450, 1050};
  StartToPlay();
  EnterGame();
  std::set<std::string> killedAt;
  const auto killOnce = [&](const std::string& inView) {
    // The key joins name and level: the same popup after levels 2 and 3 is killed twice, but never
    // twice at the same level. Without that, the player would be killed at the first popup for
    // ever.
    if (inView.empty() || !killedAt.insert(inView + std::to_string(LevelsWon())).second) return;
    Kill();
    StartToPlay();
    EnterGame();
  };
  while (LevelsWon() < kLevels) ASSERT_NO_FATAL_FAILURE(PlayThrough(LevelsWon() + 1, killOnce));
  // Guards against a callback that is hardly called, with which the test would pass without
  // killing anything much.
  EXPECT_GT(killedAt.size(), 10u);
  // A purchase broken off by a kill must neither be lost nor be made a second time.
  EXPECT_EQ(Copies("WumpleHousePinkDecor"), 1);
  EXPECT_TRUE(Record().shopFTUEPopupShown && Record().wumpleRequestFTUEShown);
}

}  // namespace
}  // namespace game
