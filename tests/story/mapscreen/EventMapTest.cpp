/*
 * Plays the event map from its opening to the prize, by tapping and by reading the screen and the
 * player's record. Join writes a player's standing in the event straight into the record, OpenMap
 * loads the scene, and BeginLevel, WinLevel and Lose take the player into a level and back. The
 * event in fair is shared by the helpers and must be filled in before Join, or handed over again
 * with Schedule, because the event database gets a copy. Popups and scene changes take time, so
 * the helpers wait for them to settle.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelFileWriter.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/characters/CollectionNpcGraphicLoader.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonPlayer.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/files/Files.h"
#include "engine/render/Atlas.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "story/mapscreen/MinimapPrefab.h"
#include "story/mapscreen/MinimapViewModel.h"
#include "support/CutOffTexts.h"
#include "support/EventMaps.h"
#include "support/RewardTest.h"
#include "tools/levels/LevelText.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::TimeSpan;
using shooter::LoadingScreen;
using testing::ElementsAre;

constexpr const char* kMap = "VuvavedMiniMap";

class EventMapTest : public RewardTest {
 protected:
  EventMapTest() {
    eventsRun = true;
    fair.ID = "fair";
    fair.header_id = "Map_Generic";
    fair.startDateTime = "02/26/2027 12:00:00";
    // With the clock at noon UTC on March 1 this leaves 49 hours and 6 minutes, which the
    // countdown test relies on.
    fair.endDateTime = "03/03/2027 13:06:00";
    fair.rewardPool = {"GoldenCupDecor"};
    // The number in front is the level whose win pays. Level 1 gives from 10 up to, but not
    // including, 20 berries; level 3 gives Gold.
    fair.rewardCheckpoints = {{1, "wumpleberry", 10, 20}, {3, "Gold"}};
    SetLevels(5);
  }
  void SetLevels(int count) {
    fair.levelsFileList.clear();
    for (int n = 1; n <= count; ++n)
      fair.levelsFileList.push_back("EventMap_" + std::to_string(n) + ".bytes");
  }
  static MinimapEventManager& Events() { return *MinimapEventManager::Instance(); }
  // Replaces the table by one that holds just a copy of fair, for the player's cohort. Later
  // changes to fair have no effect until this is called again.
  void Schedule() {
    Play().WaitUntil("the events", [] { return Events().isInitialized(); });
    Play().Wait(0.5);  // The served table has come by then.
    Events().m_minimapEventDatabase.UpdateData(MinimapEventDatabase({{Events().cohort, {fair}}}));
  }
  // As somebody who has been here before.
  void Join(int levelsWon, const std::string& outcome = {}) {
    StartToPlay();
    MakeVeteran(15);
    Record().usedFreebeeSecondChance = true;
    Schedule();
    Record().activeMinimapEventId = fair.ID;
    // Marks the introduction as seen, so that the map opens ready for play. The test of a whole
    // run sets the animation flag back to watch it.
    Record().activeMinimapEventFTUEPopupShown = Record().activeMinimapEventIntroAnimShown = true;
    Record().activeMinimapEventProgress = levelsWon;
    // With an outcome, the next opening of the map acts as if the player had just come back from a
    // level: "WIN" with one level won pays the checkpoint of level 1.
    Record().activeMinimapEventLastLevelOutcome = outcome;
    VuvavedSaveService::Instance()->Save(false);
  }
  void OpenMap() {
    LoadingScreen::LoadLevel(kMap);
    Play().Frames(2);
    AwaitScene(kMap);
  }
  void AwaitScene(const std::string& scene) {
    // A scene can be there while the loading screen is still up, so its name alone doesn't tell
    // that it is ready.
    Play().WaitUntil(
        scene,
        [&] { return engine::World::Instance().ActiveSceneName() == scene && !LoadingScreen::IsLoading(); },
        30);
  }
  void Await(const std::string& popup, double settling = 0.6) {
    // Popups are instances of prefabs, hence the suffix of the name. The transition must be over
    // too, because the next tap or key is meant for a popup at rest.
    Play().WaitUntil(
        popup,
        [&] { return Play().IsShown(popup + "(Clone)") && !NewPopupService::Instance()->IsTransitioning(); },
        40);
    Play().Wait(settling);
    Picture("map-" + popup);
  }
  void TapThrough(const std::string& popup) {
    Await(popup);
    TapThroughAll();
  }
  void TapThroughAll() {
    // One tap may only advance the sequence by a step, so it is repeated a second apart, at most
    // twenty times.
    for (int taps = 0; taps < 20 && !ArePopupsAtRest(); ++taps) {
      Play().TapAt({270, 480});
      Play().Wait(1);
    }
    AwaitNoPopup();
  }

  VuvavedBubbleShooter& BeginLevel(const std::string& button) {
    Play().Tap(button);
    AwaitScene("VuvavedGameplay");
    Await("LevelInfoPopup");
    Play().Tap("Play");
    // Looked up again on each poll, because the shooter may not exist yet when the wait begins.
    const auto shooter = [] { return engine::FindFirst<VuvavedBubbleShooter>(); };
    Play().WaitUntil(
        "the player's turn", [&] { return shooter() && shooter()->InputEnabled(); }, 40);
    return *shooter();
  }
  void WinLevel(const std::string& button = "PlayButton") {
    AllowErrors("Game won with");  // Bubbles are left on the board.
    // The win is called directly, so it depends neither on aiming nor on the board.
    BeginLevel(button).Win();
    Await("MissionTallyPopup", 4);
    EXPECT_NE(Play().TextOf("Goal"), Localization::GetText("Popup_Win_Goal_FTUE"));
    Play().Tap("Collect");
    AwaitScene(kMap);
  }

  void Lose(VuvavedBubbleShooter& level) {
    // An empty queue goes with the loss. Closing the second chance brings the lose popup, whose
    // Retry button leads to the map and not straight into the level again.
    level.GetBubbleQueue()->SetBubbleCount(0);
    level.Lose();
    Await("SecondChancePopup");
    Play().Tap("CloseButton");
    Await("WumpleMinimapLosePopup");
    Play().Tap("Retry");
    AwaitScene(kMap);
  }

  static std::string Stone(int level) {
    // For level 2 this is "Place2/", the kind of that place and "/Stone". The kind is read from
    // the loaded map, so OpenMap must come first.
    return "Place" + std::to_string(level) + "/" + Kind(level) + "/Stone";
  }
  static std::string Kind(int level) {
    return engine::FindFirst<MinimapPrefab>()->PivotOf(level)->Children()[0]->Name();
  }
  std::vector<int> NodeStates() {
    // One state for each place, in their order: 5 is a level already won, 2 the one to play next,
    // 1 a level beyond it. Three wins out of five read 5, 5, 5, 2, 1.
    std::vector<int> states;
    for (const auto* place : Play().Find("Places").Children())
      states.push_back(place->GetInChildren<engine::Animator>()->GetInt("NodeState"));
    return states;
  }
  std::string Avatar() { return Play().Find("Avatar").Get<engine::Animator>()->StateName(); }
  // The levels above which a checkpoint's contents are shown.
  std::vector<std::string> Panels() {
    std::vector<std::string> places;
    for (const auto* place : Play().Find("Places").Children())
      if (place->GetInChildren<engine::Canvas>()) places.push_back(place->Name());
    return places;
  }

  MinimapEventData fair;
};

TEST_F(EventMapTest, ALevelThatArrivedDamagedIsFetchedAgainAndPlayed) {
  const std::string file = "fair_1.bytes";
  fair.levelsFileList[0] = file;
  std::vector<std::string> problems;
  const auto level = ReadLevelText("shots: 5\nqueue: r r\nboard:\n. . . . . r r", problems);
  level->targetWinRate = 60;
  const engine::Bytes bytes = LevelFileOf(*level);
  Serve("Production/" + file, {bytes.begin(), bytes.end()});
  Join(0);
  DownloadManager& downloads = *DownloadManager::Instance();
  const auto awaitFile = [&] {
    Play().WaitUntil(file, [&] { return downloads.IsDownloadedAndUpToDate(file); });
  };
  downloads.Download(file, DownloadPriority::High);
  awaitFile();
  // The file is spoilt only after its download is complete, so the damage comes to light when the
  // level is opened and not while it is fetched.
  ASSERT_TRUE(engine::Files::Write(downloads.GetDownloadPath(file), std::string("damaged on its way")));
  OpenMap();
  Play().Wait(2);
  Play().Tap("PlayButton");
  Play().Frames(3);
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr(file)));
  Picture("map-level-on-its-way");
  EXPECT_TRUE(Play().IsShown("Text(ToolTip)")) << "the player is told";
  // The failed opening has to bring a sound file again, or BeginLevel couldn't enter the level
  // below.
  awaitFile();
  Play().Wait(1);
  BeginLevel("PlayButton");
}

TEST_F(EventMapTest, ARunPaysItsCheckpointsFallsBackOnceAndEndsWithThePrizeInTheVillage) {
  fair.rewardPool = {"BalloonDecor", "GoldenCupDecor"};
  Join(0);
  // Decorations the player owns are passed over: with the balloon taken, the golden cup, second in
  // the pool, becomes the prize.
  Own("BalloonDecor");
  Record().activeMinimapEventIntroAnimShown = false;
  OpenMap();
  Picture("map-intro");
  EXPECT_EQ(Play().Find("Prize/Picture").Get<engine::ImageView>()->OverrideSprite(),
            CollectionNpcGraphicLoader::GetDecorationThumbnailSprite("GoldenCupDecor"));
  Play().Wait(2.2);
  EXPECT_TRUE(Record().activeMinimapEventIntroAnimShown);
  EXPECT_THAT(NodeStates(), ElementsAre(2, 1, 1, 1, 1));
  EXPECT_THAT(Panels(), ElementsAre("Place1"));
  Picture("map-start");

  WinLevel();
  // Read after the return to the map, when the checkpoint's berries are already credited. The
  // popup then moves the counter on the screen, not the total.
  const int berries = WumpleInventory::WumpleBerryCount();
  const std::string counted = Play().TextOf("BerryCounter");
  TapThrough("WumpleberryHarvestSequencePopup");
  Play().Wait(3);
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), berries) << "the popup only shows them";
  EXPECT_NE(Play().TextOf("BerryCounter"), counted);
  EXPECT_EQ(Play().TextOf("BerryCounter"), Localization::ConvertInt(berries)) << "with those of the level";
  EXPECT_EQ(Avatar(), "At2");
  EXPECT_THAT(Panels(), ElementsAre("Place3"));
  Picture("map-won");

  // In this event a loss takes back progress: after one win, losing level 2 drops the avatar to
  // level 1 and the saved progress to 0.
  Lose(BeginLevel(Stone(2)));
  EXPECT_EQ(Avatar(), "Fall2");
  Play().Wait(1.2);
  EXPECT_EQ(Avatar(), "At1");
  EXPECT_EQ(Saved().activeMinimapEventProgress, 0);
  EXPECT_THAT(NodeStates(), ElementsAre(2, 1, 1, 1, 1));
  EXPECT_THAT(Panels(), ElementsAre("Place1"));

  // Setting two wins makes the next one the third, which pays the Gold checkpoint. Setting four,
  // further down, makes it the last of the five levels.
  Record().activeMinimapEventProgress = 2;
  OpenMap();
  WinLevel();
  TapThrough("RewardSequencePopup");

  Record().activeMinimapEventProgress = 4;
  OpenMap();
  WinLevel();
  const engine::SkeletonPlayer& villain = *Play().Find("Villain").Get<engine::SkeletonRenderer>()->Player();
  Play().WaitUntil(
      "the villain's defeat", [&] { return villain.Playing(0) == "flee"; }, 2);
  Play().Wait(0.5);
  Picture("map-villain");
  Play().Tap("PlayButton");
  Await("VuvavedMinimapEventCollectPrizePopup");
  Play().Back();
  AwaitScene("Collection");
  Await("RewardSequencePopup");
  Play().WaitUntil(
      "the prize",
      [&] {
        // The reward sequence waits for taps, so each poll taps for as long as it is open, until
        // the completed popup follows.
        if (Play().IsShown("RewardSequencePopup(Clone)")) Play().TapAt({270, 480});
        return Play().IsShown("VuvavedMinimapEventCompletedPopup(Clone)");
      },
      40);
  EXPECT_THAT(Saved().minimapEventsPlayed, ElementsAre("fair"));
  EXPECT_THAT(Saved().GetOwnedNpcs(), testing::Contains("GoldenCupDecor"));
  EXPECT_EQ(Record().highestLevelCompletedIndex, 14);
}

TEST_F(EventMapTest, ACheckpointIsSavedWithTheClearedOutcomeAndAQuickTapKeepsItsPopupOutOfTheLevel) {
  Join(1, "WIN");
  const int before = WumpleInventory::WumpleBerryCount();
  OpenMap();
  // The checkpoint is paid as the map opens, before the player has tapped anything.
  const int paid = WumpleInventory::WumpleBerryCount() - before;
  EXPECT_THAT(paid, testing::AllOf(testing::Ge(10), testing::Lt(20)));
  Play().Tap("PlayButton");
  EXPECT_FALSE(LoadingScreen::IsLoading()) << "Play waits for the outcome";
  Play().Tap(Stone(2));
  AwaitScene("VuvavedGameplay");
  Await("LevelInfoPopup");
  Kill();

  // If the berries had been saved while the outcome still said "WIN", opening the map after this
  // restart would pay level 1 a second time.
  StartToPlay();
  Schedule();
  OpenMap();
  Play().Wait(1.5);
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), before + paid);
  EXPECT_TRUE(ArePopupsAtRest());
}

TEST_F(EventMapTest, OnlyTheNextLevelOpensAndOnlyWithALife) {
  // Without this a loss would cost progress. Here the three levels stay won in spite of "LOSE",
  // and the fourth is the next to play.
  fair.isRoguelike = false;
  Join(3, "LOSE");
  OpenMap();
  EXPECT_THAT(NodeStates(), ElementsAre(5, 5, 5, 2, 1));
  EXPECT_FALSE(Play().IsShown("Place1/" + Kind(1) + "/Gift")) << "it was given";
  Play().Tap(Stone(2));
  EXPECT_EQ(Play().TextOf("Text(ToolTip)"), "Level complete!");
  Play().Tap(Stone(5));
  EXPECT_EQ(Play().TextOf("Text(ToolTip)"), "Win the levels before this one first!");
  Play().Wait(0.4);
  Picture("map-locked");

  Record().hearts = 0;
  // The wait for a new life begins now, so none comes back before the tap.
  Record().heartReplenishStartTime = Now();
  Play().Tap(Stone(4));
  Await("NoHeartsPopup");
  Play().Back();
  AwaitNoPopup();
  EXPECT_EQ(engine::World::Instance().ActiveSceneName(), kMap) << "the key was the popup's";
  Record().hearts = 3;
  Play().Tap("HeartCounter/PlusButton");
  Await("BuyHeartRefillPopup");
  Play().Back();
  AwaitNoPopup();
  Play().Tap("BerryCounter/PlusButton");
  Await("CoinStoreV2Popup", 2);
  EXPECT_TRUE(Play().IsShown("CoinStoreButton STORE_ITEM_COIN_CONVERSION1")) << "it sells berries";
  Play().Back();
  AwaitNoPopup();
  Play().Back();
  AwaitScene("Collection");
  EXPECT_EQ(Record().activeMinimapEventProgress, 3);

  Record().extraHearts = 1;
  OpenMap();
  Play().Tap("PlayButton");
  AwaitScene("VuvavedGameplay");
}

TEST_F(EventMapTest, WhoTapsALevelWhileTheMapArrivesCanStillLeave) {
  Join(1);
  LoadingScreen::LoadLevel(kMap);
  MinimapViewModel* map = nullptr;
  // The assignment inside the condition is meant: it keeps the model that was found and ends the
  // wait as soon as there is one.
  Play().WaitUntil("the map", [&] { return map = engine::FindFirst<MinimapViewModel>(); });
  Play().Frames(2);
  ASSERT_TRUE(LoadingScreen::IsLoading());
  // Asks for a level while the map's own loading still runs. Whatever becomes of the request, the
  // map must finish loading and its home button must work.
  map->OpenLevel(2);
  AwaitScene(kMap);
  Play().Tap("HomeButton");
  AwaitScene("Collection");
}

TEST_F(EventMapTest, TheCountdownWarnsAndEndsTheEvent) {
  Join(2);
  OpenMap();
  const auto& timer = *Play().Find("TimeLeft").Get<engine::Text>();
  EXPECT_THAT(timer.GetText(), testing::StartsWith("49:"));
  const engine::Color calm = timer.GetColor();
  // Of the 49:06 this leaves 2:06, which is late enough for the warning colour. The three hours
  // added below put the clock 54 minutes past the end.
  Pass(TimeSpan::FromHours(47));
  Play().Frames(2);
  EXPECT_NE(timer.GetColor(), calm);
  Picture("map-alert");

  Pass(TimeSpan::FromHours(3));
  Await("VuvavedMinimapEventEndedPopup");
  EXPECT_EQ(timer.GetText(), "00:00:00");
  Play().Back();
  AwaitScene("Collection");
  EXPECT_THAT(Saved().minimapEventsPlayed, ElementsAre("fair"));

  LoadingScreen::LoadLevel(kMap);
  // AwaitScene would also ask for the loading to be over, and by then the map may have left by
  // itself, as no event runs any more.
  Play().WaitUntil("the map", [] { return engine::World::Instance().ActiveSceneName() == kMap; });
  AwaitScene("Collection");
}

TEST_F(EventMapTest, ALastWinAfterTheEndKeepsItsPrize) {
  // The event ended an hour before the game starts at noon. All five levels are won, though, so
  // the prize is offered instead of the news that the event is over.
  fair.endDateTime = "03/01/2027 11:00:00";
  Join(5, "WIN");
  OpenMap();
  Await("VuvavedMinimapEventCollectPrizePopup");
  EXPECT_TRUE(Events().ShouldRewardUserForTheCurrentEvent());
}

TEST_F(EventMapTest, AMapThatEndsDuringItsLevelSellsNothingMoreButForTheLastOne) {
  // The clock is set to 66 minutes before the end, and two hours pass inside the level. On the
  // phone the loss comes after the end, so no second chance is offered. On the tablet the offer is
  // already open and gives way to the map without a tap. On the watch four of five levels are won,
  // so the last one is being played and the offer still comes.
  const struct {
    const char* device;
    int levelsWon;
    bool isOfferOpen, goesOn;
  } cases[] = {{"phone", 1, false, false}, {"tablet", 1, true, false}, {"watch", 4, false, true}};
  for (const auto& [device, levelsWon, isOfferOpen, goesOn] : cases) {
    SCOPED_TRACE(device);
    UseDevice(device);
    SetDate("2027-03-03T12:00:00Z");
    Join(levelsWon);
    OpenMap();
    Play().Wait(2);
    VuvavedBubbleShooter& level = BeginLevel("PlayButton");
    level.GetBubbleQueue()->SetBubbleCount(0);
    if (isOfferOpen) {
      level.Lose();
      Await("SecondChancePopup");
    }
    Pass(TimeSpan::FromHours(2));
    if (!isOfferOpen) level.Lose();
    if (goesOn) {
      Await("SecondChancePopup");
      continue;
    }
    Play().WaitUntil("the map", [&] {
      EXPECT_TRUE(isOfferOpen || !Play().IsShown("SecondChancePopup(Clone)"));
      return engine::World::Instance().ActiveSceneName() == kMap;
    });
    Await("VuvavedMinimapEventEndedPopup");
    Play().Back();
    AwaitScene("Collection");
  }
}

TEST_F(EventMapTest, AThemeTakesThePlaceOfTheLooksOwnScenery) {
  Join(2);
  fair.filesToDownload = {{"UIAtlas", "MinimapWinter.png"},
                          {"UITxt", "MinimapWinter.txt"},
                          {"BGAtlas", "MinimapWinterBG.png"},
                          {"BGTxt", "MinimapWinterBG.txt"},
                          {"ContentAtlas", "MinimapWinterContent.png"},
                          {"ContentTxt", "MinimapWinterContent.txt"},
                          {"PostCard_Boosters.png", ""}};
  for (const auto& [role, file] : fair.filesToDownload) {
    if (file.empty()) continue;
    DownloadManager::Instance()->Download(file, DownloadPriority::Normal);
    Play().WaitUntil(file, [&] { return DownloadManager::Instance()->IsDownloaded(file); });
  }
  fair.type = MinimapEventType::Generic;
  // Join has already handed over a copy of the event without the theme's files, so the table has
  // to be filled again.
  Schedule();
  OpenMap();
  for (const auto& [name, role] :
       {std::pair("Scenery", "UIAtlas"), {"Ground", "BGAtlas"}, {"Pin", "ContentAtlas"}})
    Play().WaitUntil(name, [&] {
      // The atlas may not be loaded at the first poll, hence the check for null. Each picture must
      // end up with the first sprite of the atlas that its role names.
      const auto atlas = engine::SpriteLibrary::Instance().FindAtlas(*fair.filesToDownload.Find(role));
      return atlas &&
             Play().Find(name).Get<engine::ImageView>()->GetSprite() == atlas->Sprites().begin()->second;
    });
  Picture("map-theme");
}

TEST_F(EventMapTest, EveryLookHasItsSceneryAPlaceForEachLevelAndRoomForItsTexts) {
  Join(2);
  fair.filesToDownload = {{"UIAtlas", "MinimapHalloween.png"}, {"UITxt", "MinimapHalloween.txt"}};
  for (const auto& [role, file] : fair.filesToDownload) {
    DownloadManager::Instance()->Download(file, DownloadPriority::Normal);
    Play().WaitUntil(file, [&] { return DownloadManager::Instance()->IsDownloaded(file); });
  }
  const auto theme = fair.filesToDownload;
  std::set<std::shared_ptr<engine::Sprite>> sceneries;
  for (int look = 1; look <= static_cast<int>(MinimapEventType::LongAutumn); ++look) {
    fair.type = static_cast<MinimapEventType>(look);
    fair.filesToDownload = theme;
    // Only Halloween is tried with downloaded files; the other looks have to find their scenery
    // without them.
    if (fair.type != MinimapEventType::Halloween) fair.filesToDownload.clear();
    SetLevels(fair.type < MinimapEventType::Long ? 5 : 10);
    // Moves the checkpoint about from look to look but keeps it off the first and last level. With
    // five levels, looks 1, 2 and 3 give levels 3, 4 and 2.
    fair.rewardCheckpoints = {{2 + look % (fair.numberOfLevels() - 2), "Gold"}};
    Schedule();
    OpenMap();
    const auto& scenery = *Play().Find("Scenery").Get<engine::ImageView>();
    Play().WaitUntil("the scenery", [&] { return scenery.GetSprite() != nullptr; });
    sceneries.insert(scenery.GetSprite());
    EXPECT_EQ(std::ssize(NodeStates()), fair.numberOfLevels()) << look;
    for (int level = 1; level <= fair.numberOfLevels(); ++level) {
      // Two levels are won, so a tap on the third would open it and leave the map. The others keep
      // the player here.
      if (level != 3) Play().Tap(Stone(level));
      if (level == 1) Picture("map-look" + std::to_string(look));
    }
  }
  // The set holds pointers, so looks that share one sprite would count only once.
  EXPECT_EQ(sceneries.size(), 9u);

  std::set<std::string> cutOff;
  for (const std::string& language : Localization::GetActiveLanguages()) {
    // The map of the last look is still open, and its texts are checked in each language in turn.
    // Findings are collected, so one failure shows them all.
    Localization::SetLanguage(language);
    Play().Frames(3);
    FindCutOffTexts(language, cutOff);
  }
  EXPECT_THAT(cutOff, testing::IsEmpty());
}

}  // namespace
}  // namespace game
