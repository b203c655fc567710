/*
 * Plays the village tutorials through simulated taps and checks the player record, the input locks
 * and the screen after them. Arrive and ArriveForFirstPurchase put a prepared record in place
 * before the village is entered. From there ObeyUntil repeats Obey, which reads, follows hands and
 * closes what is open, while ReadUntil reads only and leaves the next action to the test. IsAtRest
 * is the usual end of a lesson. Marks in completedFtues and separate flags in the record tell what
 * has been taught, so a test clears one to get its lesson again.
 */
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "engine/graphs/StateGraph.h"
#include "foundation/texts/Localization.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "story/actions/CollectionFsmReferences.h"
#include "story/cinematics/CinematicDatabase.h"
#include "story/cinematics/CinematicPopup.h"
#include "story/cinematics/Dialogue.h"
#include "story/village-tutorials/FtueWumpleDecorationRequestFtueAnimatorPopup.h"
#include "story/village-tutorials/FtueWumpleberryHarvestAnimatorPopup.h"
#include "support/GameTest.h"
#include "support/LosePopups.h"
#include "support/TutorialHand.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudCounters.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using shooter::InputLocker;
using testing::Contains;

class VillageTutorialsTest : public GameTest {
 protected:
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static CollectionPanesController& Panes() { return *CollectionPanesController::Instance(); }
  // A mark that is stored twice also passes here. Tests that care about repeats count the list
  // themselves.
  static bool IsMarked(const std::string& mark) {
    return std::ranges::count(Record().completedFtues, mark) > 0;
  }
  // Covers the village only. A decoration that lies in the inventory has to be looked up under
  // "INVENTORY".
  static std::vector<std::string> Decorations() {
    return Record().GetNPCInLocation("villageLocation", NpcType::DECORATION, true);
  }

  // The order matters: forget comes after MakeVeteran so that its changes have the last word, and
  // before the save so that they are in what is saved when the game is entered.
  void Arrive(int levelsWon, const std::function<void()>& forget) {
    StartToPlay();
    MakeVeteran(levelsWon);
    forget();
    VuvavedSaveService::Instance()->Save(false);
    EnterGame();
  }
  // Two levels are won and both berry shop flags are down. The extra preparation runs last, so it
  // can still override either flag.
  void ArriveForFirstPurchase(const std::function<void()>& prepare = [] {}) {
    Arrive(2, [&] {
      Record().shopFTUEPopupShown = Record().wumpleberryDecorationsFTUEShown = false;
      prepare();
    });
  }

  // One move of a player who reads every line, taps where a hand points, and else closes what is open.
  void Obey(const std::string& picture) {
    Play().Wait(1.5);
    // Without a graph, or while popups are moving, the move is spent on waiting alone, as a tap
    // could land on something that is about to change.
    if (!engine::StateGraph::FindByName("FSM") || NewPopupService::Instance()->IsTransitioning()) return;
    const auto hand = HandOnButton();
    const bool isTalk = engine::FindFirst<CinematicPopup>();
    // This step is answered by the button's name, before any dialogue or hand is considered.
    if (Play().IsShown("StepTwo")) return Play().Tap("CounterSpot/CoinCounter(Clone)/PlusButton");
    // With nothing to read, follow or close, the move ends here, before a picture is taken. Back
    // would otherwise be pressed in a bare village.
    if (!isTalk && !hand && ArePopupsAtRest() && !Panes().IsPaneOpen()) return;
    // Numbers start at 100 so that the names keep three digits and sort in the order of the moves.
    if (std::getenv("VALLEY_PICTURES")) Picture(picture + "-" + std::to_string(100 + moves_++));
    // Words go before hands: a hand that shows during a dialogue is followed only once the
    // dialogue has gone.
    if (isTalk) return Play().TapAt(engine::Screen::Size() / 2);
    if (hand) return Play().TapAt(*hand);
    // Back, the last resort below, would close this popup instead of going on with its lesson.
    if (Play().IsShown("QuestFtuePopup(Clone)")) return Play().Tap("Show");
    Play().Back();
  }
  // The condition is asked before each move and once more at the end, so one that gathers state
  // must bear repeated calls. Forty moves wait 40 * 1.5 = 60 seconds at least. A failed assertion
  // leaves this function only, and the calling test goes on unless it checks for that itself.
  void ObeyUntil(const std::string& picture, const std::function<bool()>& isDone) {
    for (int move = 0; move < 40 && !isDone(); ++move) Obey(picture);
    ASSERT_TRUE(isDone()) << picture;
  }
  // Reads every line, and stops where something is to be done.
  void ReadUntil(const std::string& object) {
    // Up to 100 steps of 0.3 make about 30 seconds. Hands are not followed, so the object is still
    // untouched when this returns.
    for (int step = 0; step < 100 && !Play().IsShown(object); ++step) {
      if (engine::FindFirst<CinematicPopup>()) Play().TapAt(engine::Screen::Size() / 2);
      Play().Wait(0.3);
    }
    // The object must outlast this pause, so one that merely flashes by fails the assertion.
    Play().Wait(0.5);
    ASSERT_TRUE(Play().IsShown(object)) << object;
  }
  // To a finger that drags the village.
  bool DoButtonsGiveWay() {
    // The finger goes down at x 270 and is dragged to x 350. The alpha has to be read while it is
    // still down, and the release and the longer wait let the buttons return before the next step.
    const engine::Vec2 sky{270, 700};
    Play().Press(sky);
    Play().Move(sky + engine::Vec2{80, 0});
    Play().Wait(0.5);
    const float alpha = Play().Find("Hud/Safe").Get<engine::CanvasGroup>()->Alpha();
    Play().Release();
    Play().Wait(2);
    return alpha < 1;
  }
  // False while there is no graph, so it can be polled during a load. The state alone is not
  // enough: a popup, an open pane or a leftover input lock each keeps the village from counting as
  // at rest.
  static bool IsAtRest() {
    const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
    return graph && graph->CurrentState() == "Rest" && ArePopupsAtRest() && !Panes().IsPaneOpen() &&
           InputLocker::AllInputAllowed();
  }

 private:
  // Runs on through the whole test, also when the device changes, so that no picture replaces an
  // earlier one of the same name.
  int moves_ = 0;
};

TEST_F(VillageTutorialsTest, EachComesAtItsLevelAndLeavesAVillageThatTakesInput) {
  const struct {
    int levelsWon;
    std::string mark;
    // Null for lessons that are kept in completedFtues. Where it is set, the flag decides and the
    // mark is just a label for messages.
    bool VuvavedPlayerData::*flag = nullptr;
  } tutorials[] = {{3, "SOCIAL_CONFIGURE_FTUE"},
                   {4, "rLFTUE"},
                   {5, "remFTUE"},
                   {7, "rem2FTUE"},
                   {9, "lMFTUE"},
                   {10, "brunFTUE"},
                   {10, "dMFTUE"},
                   {11, "rem3FTUE"},
                   {15, "INITIAL_LOCATION_FTUE"},
                   {17, "storage", &VuvavedPlayerData::placementStorageFTUEShown},
                   {20, "quilFTUE"},
                   {23, "quests", &VuvavedPlayerData::hasSeenQuestFtue},
                   {25, "tumbFTUE"},
                   {39, "warFTUE"},
                   {99, "pages", &VuvavedPlayerData::carouselFTUEShown}};
  // Or the cloud would bring back what was taught.
  AllowErrors("");
  Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  StartInVillage(2);
  for (const auto& [levelsWon, mark, flag] : tutorials) {
    const auto isDone = [&] { return flag ? Record().*flag : IsMarked(mark); };
    // Each lesson is tried one level early and then at its own level. For the first row, 2 wins
    // must leave it untaught and 3 wins must teach it.
    for (const int won : {levelsWon - 1, levelsWon}) {
      MakeVeteran(won);
      // Has to follow MakeVeteran, so that this one lesson is open whatever that call has marked.
      std::erase(Record().completedFtues, mark);
      if (flag) Record().*flag = false;
      shooter::LoadingScreen::LoadLevel("Collection");
      // IsAtRest does not ask whether a level is loading, so the end of the load is awaited
      // separately.
      Play().WaitUntil("the village", [] { return !shooter::LoadingScreen::IsLoading(); });
      ObeyUntil(mark, IsAtRest);
      // Checks both directions: a lesson that comes too early fails as much as one that does not
      // come.
      ASSERT_EQ(isDone(), won == levelsWon) << mark << " after level " << won;
      if (isDone()) EXPECT_TRUE(DoButtonsGiveWay()) << mark;
    }
  }
}

TEST_F(VillageTutorialsTest, TheLevelsBerriesAreCountedBeforeAnybodySpeaksOfThem) {
  ArriveForFirstPurchase([] { Record().wumpleberryReward = 60; });
  Play().WaitUntil(
      "Zinnet speaks", [] { return engine::FindFirst<CinematicPopup>(); }, 20);
  Play().Wait(0.3);  // The number runs while the words slide in.
  // The expected number goes through the same formatting as a displayed one, and the reward of 60
  // must already be counted in it.
  EXPECT_EQ(Play().TextOf("BerryCounter/Number"),
            Localization::ConvertInt(WumpleInventory::WumpleBerryCount()));
}

TEST_F(VillageTutorialsTest, ATapWhereZinnetPointsAtPlayStartsTheLevel) {
  for (const auto& [levelsWon, mark] : {std::pair(1, std::string("zinnetFTUE")), {4, "rLFTUE"}}) {
    SCOPED_TRACE(mark);
    // The mark also names the device, so the second pass does not run on the device of the first.
    UseDevice(mark);
    Arrive(levelsWon, [&] { std::erase(Record().completedFtues, mark); });
    ReadUntil("NextLevel/Hand");
    Play().Tap("NextLevel");
    ObeyUntil(mark, [] { return engine::FindFirst<VuvavedActualGame>(); });
    // The index of the next level equals the number of levels won: after 1 win it is 1, after 4
    // wins it is 4.
    EXPECT_EQ(engine::FindFirst<VuvavedActualGame>()->LevelIndex(), levelsWon);
    EXPECT_TRUE(IsMarked(mark));
    EXPECT_TRUE(InputLocker::AllInputAllowed());
  }
}

TEST_F(VillageTutorialsTest, WhoTapsPlayTwiceIsTaughtOnce) {
  for (const auto& [levelsWon, mark] : {std::pair(1, std::string("zinnetFTUE")), {4, "rLFTUE"}}) {
    SCOPED_TRACE(mark);
    UseDevice(mark);
    Arrive(levelsWon, [&] { std::erase(Record().completedFtues, mark); });
    // The place is measured once, before the taps. Later taps hit the same point even if a
    // dialogue or a highlight covers the button by then.
    const engine::Rect play = engine::RectTransform::Of(Play().Find("PlayButton")).OnScreen();
    // At most 200 taps, 0.15 apart, which is about 30 seconds. They stop as soon as a level begins
    // to load.
    for (int tap = 0; tap < 200 && !shooter::LoadingScreen::IsLoading(); ++tap) {
      Play().TapAt({play.x + play.width / 2, play.y + play.height / 2});
      Play().Wait(0.15);
    }
    Play().WaitUntil("the level", [] { return engine::FindFirst<VuvavedActualGame>(); });
    EXPECT_TRUE(IsMarked(mark));
  }
}

TEST_F(VillageTutorialsTest, WithoutALifeZinnetsPlayOffersSome) {
  Arrive(1, [this] {
    std::erase(Record().completedFtues, "zinnetFTUE");
    // Both kinds of hearts are emptied, and the refill starts now so that no time has passed that
    // could already have given one back.
    Record().hearts = Record().extraHearts = 0;
    Record().heartReplenishStartTime = Now();
  });
  ReadUntil("NoHeartsPopup(Clone)");
  ObeyUntil("lives", IsAtRest);
}

TEST_F(VillageTutorialsTest, ZinnetLeavesWhoHasOpenedSomethingInTheVillage) {
  for (const std::string button : {"SettingsButton", "CharactersTab"}) {
    SCOPED_TRACE(button);
    UseDevice(button);
    Arrive(1, [] { std::erase(Record().completedFtues, "zinnetFTUE"); });
    // The mark is set while the dialogue is still up, so its end is awaited separately below
    // before the button is tapped.
    for (int tap = 0; tap < 100 && !IsMarked("zinnetFTUE"); ++tap) {
      Play().TapAt(engine::Screen::Size() / 2);
      Play().Wait(0.3);
    }
    Play().WaitUntil("the dialogue has gone", ArePopupsAtRest);
    Play().Wait(0.3);
    Play().Tap(button);
    // Leaves time for a level to start on its own, which the next check rules out.
    Play().Wait(4);
    EXPECT_FALSE(engine::FindFirst<VuvavedActualGame>());
    // One of the buttons opens a popup and the other a pane, so either will do.
    EXPECT_TRUE(Play().IsShown("SettingsPopup(Clone)") || Panes().IsPaneOpen());
    ObeyUntil("left", IsAtRest);
  }
}

TEST_F(VillageTutorialsTest, WhoHasWonNothingIsLedToPlayOnce) {
  // Arrive is not used, since the player here has won nothing and needs no prepared record.
  StartToPlay();
  shooter::LoadingScreen::LoadLevel("Collection");
  Play().WaitUntil("the hint", [&] { return Play().IsShown("PressPlayFTUE(Clone)"); });
  EXPECT_EQ(InputLocker::AllowedInputs(), InputLocker::PLAY_LEVEL);
  // The mark must be in the save while the hint is still showing, not just after the level has
  // started. The list is searched as text, so its other entries do not matter.
  EXPECT_THAT(SavedRecord()["cF"].Write(), testing::HasSubstr("vuvaved_initial_ftue_play_button"));
  ObeyUntil("play", [] { return engine::FindFirst<VuvavedActualGame>(); });
  EXPECT_TRUE(InputLocker::AllInputAllowed());
}

TEST_F(VillageTutorialsTest, TheFirstLocationComesWithItsVillagers) {
  Arrive(15, [] {
    std::erase(Record().completedFtues, "INITIAL_LOCATION_FTUE");
    // The location is taken away again and a villager is placed in the old one, so that the lesson
    // has both to hand over.
    std::erase(Record().UnlockedCollectionLocations, "gymLocation");
    Record().AddNpcToInventory("BrunkoWumple", *WumpleDatabase::Instance(), false, "villageLocation", {9, 9});
  });
  ObeyUntil("gym", IsAtRest);
  EXPECT_EQ(Record().CurrentCollectionLocationId, "gymLocation");
  // Exactly these two, in any order: a villager who is missing or doubled fails.
  EXPECT_THAT(Record().GetNPCInLocation("gymLocation", NpcType::WUMPLE, true),
              testing::UnorderedElementsAre("BarloWumple", "BrunkoWumple"));
}

TEST_F(VillageTutorialsTest, TheHandPointsAtTheFirstLocationUntilThePlayerHasSeenIt) {
  Arrive(15, [] { std::erase(Record().completedFtues, "INITIAL_LOCATION_FTUE"); });
  ReadUntil("TutorialLocation");
  Picture("first-location");
  // The game is killed while the hand is showing. The next start must bring the hand back, as the
  // location has not been visited yet.
  Kill();
  StartToPlay();
  EnterGame();
  ReadUntil("TutorialLocation");
  Leave();
  // The second interruption is a long absence with the game still running, where the first was a
  // kill.
  Pass(engine::TimeSpan::FromHours(12));
  Return();
  Play().Wait(2);
  ReadUntil("TutorialLocation");
  Play().Tap("TutorialLocation");
  ObeyUntil("first-location", IsAtRest);
  EXPECT_EQ(SavedRecord()["cCLId"].AsText(), "gymLocation");
  Kill();
  StartToPlay();
  EnterGame();
  AwaitVillage();
  EXPECT_FALSE(Panes().IsPaneOpen());
  // Counted instead of asked through IsMarked, because the repeated lesson must not leave its mark
  // twice.
  EXPECT_EQ(std::ranges::count(Record().completedFtues, "INITIAL_LOCATION_FTUE"), 1);
}

TEST_F(VillageTutorialsTest, WhoIsInTheFirstLocationAlreadyIsNotLedThere) {
  Arrive(15, [] {
    std::erase(Record().completedFtues, "INITIAL_LOCATION_FTUE");
    Record().CurrentCollectionLocationId = "gymLocation";
  });
  ObeyUntil("gym", IsAtRest);
}

TEST_F(VillageTutorialsTest, AFriendWhoWasNeverFreedIsAddedOncePerDevice) {
  // Nothing is forgotten here: the lesson for this level is not asked for, yet the friend must be
  // there.
  Arrive(20, [] {});
  AwaitVillage();
  EXPECT_THAT(Record().GetNPCInLocation("gymLocation", NpcType::WUMPLE, true), Contains("QuilloWumple"));
  // The same device goes on to level 25. The adding was used up at level 20, so the next friend
  // who was not freed stays missing.
  MakeVeteran(25);
  shooter::LoadingScreen::LoadLevel("Collection");
  AwaitVillage();
  EXPECT_FALSE(Record().OwnsWumple("TumboWumple"));
}

TEST_F(VillageTutorialsTest, TheHandLeadsToTheFirstHouseAtEveryRatio) {
  // A wide 3:4 screen and a narrow 3:7 one.
  for (const engine::Vec2 screen : {engine::Vec2{540, 720}, engine::Vec2{450, 1050}}) {
    UseDevice(std::to_string(screen.y)).screen = screen;
    ArriveForFirstPurchase();
    ObeyUntil("shop", IsAtRest);
    EXPECT_EQ(std::ranges::count(Decorations(), "WumpleHousePinkDecor"), 1);
    EXPECT_TRUE(SavedRecord()["sFPS"].AsBool());
  }
}

TEST_F(VillageTutorialsTest, InGroupBTheElderSendsTheBuyerIntoTheNextLevel) {
  ArriveForFirstPurchase();
  ObeyUntil("send-off", [] { return Record().shopFTUEPopupShown; });
  // Changed in the running game once the purchase is on record, so the test relies on the group
  // being read after that moment.
  GameConstants::strings["FTUE_ABTEST_GROUP"] = "B";
  ObeyUntil("send-off", [] { return engine::FindFirst<VuvavedActualGame>(); });
  EXPECT_EQ(engine::FindFirst<VuvavedActualGame>()->LevelIndex(), 2);
  EXPECT_TRUE(InputLocker::AllInputAllowed());
}

TEST_F(VillageTutorialsTest, KilledAroundThePurchaseThePlayerEndsWithOneHouse) {
  // The kill comes either at the confirm button, before anything is bought, or after the shop flag
  // is set.
  for (const bool hasBought : {false, true}) {
    UseDevice(hasBought ? "after" : "before");
    ArriveForFirstPurchase();
    ObeyUntil("kill",
              [&] { return hasBought ? Record().shopFTUEPopupShown : Play().IsShown("TutorialConfirm"); });
    Play().Wait(1);
    Kill();
    StartToPlay();
    EnterGame();
    ObeyUntil("kill", IsAtRest);
    // The house may end up standing in the village or lying in the inventory. A sum of 0 means it
    // was lost, and 2 that it was given again.
    EXPECT_EQ(std::ranges::count(Decorations(), "WumpleHousePinkDecor") +
                  std::ranges::count(Record().GetNPCInLocation("INVENTORY", NpcType::DECORATION, true),
                                     "WumpleHousePinkDecor"),
              1);
  }
}

TEST_F(VillageTutorialsTest, APaneThatNeverLoadsLetsGoWithoutTheMark) {
  ArriveForFirstPurchase();
  ObeyUntil("stuck", [&] { return Play().IsShown("DecorationsHighlight"); });
  // Drops the listeners of the event, so whoever waits for the pane is not told that it has
  // loaded.
  Panes().DecorationsPaneLoadedEvent.Clear();
  Play().Wait(1);
  Play().TapAt(engine::Screen::Size() / 2);
  Play().Wait(1);
  EXPECT_FALSE(Panes().IsPaneOpen()) << "A tap beside the lit tab opened it";
  Play().Tap("DecorationsHighlight/Copy");
  // The lesson has this long to give up waiting. It must then free the input and leave the shop
  // flags down, so that it can come again.
  Play().Wait(5.5);
  EXPECT_TRUE(InputLocker::AllInputAllowed());
  EXPECT_FALSE(Panes().IsInShopFTUE || Panes().OverrideShopFtueBool || Record().shopFTUEPopupShown);
}

TEST_F(VillageTutorialsTest, TheFirstWishIsForWhatIsMissing) {
  Arrive(3, [] { Record().wumpleRequestFTUEShown = false; });
  Play().Wait(0.3);
  Play().Tap("PlayButton");  // Too early: after the next level it would never be taught.
  ObeyUntil("wish", [&] { return Play().IsShown("CinematicShowProgressionPopup(Clone)"); });
  EXPECT_TRUE(Record().wumpleDecorRequests.empty()) << "The thanks come before the talk";
  EXPECT_FALSE(CollectionHudManager::Instance()->counters->IsAnythingFlying());
  ObeyUntil("wish", [&] { return Play().IsShown("CoreLoopPrefab(Clone)"); });
  EXPECT_THAT(Decorations(), Contains("WumpleHousePinkDecor"));
  EXPECT_TRUE(SavedRecord()["wRFS"].AsBool());
  ObeyUntil("wish", IsAtRest);
}

TEST_F(VillageTutorialsTest, OnlyItsButtonBuysTheFirstWishAndWhoLeavesGetsTheOthers) {
  for (const std::string way : {"ClosePane", "Back", "after level 4"}) {
    SCOPED_TRACE(way);
    UseDevice(way);
    // Lesson level 3 is already past in this case, so there is no confirm button to wait for, and
    // the flag must still end up set.
    const bool wasMissed = way == "after level 4";
    Arrive(wasMissed ? 4 : 3, [] { Record().wumpleRequestFTUEShown = false; });
    // Taken before the lesson, to show later that leaving it neither cost berries nor built
    // anything.
    const int berries = Record().GetWumpleBerries();
    const auto built = Decorations();
    if (!wasMissed) {
      ReadUntil("TutorialConfirm");
      // Other tabs must not lead out of the lesson, so the confirm button has to survive all three
      // taps.
      for (const char* tab : {"MissionTab", "DecorationsTab", "LocationsTab"}) Play().Tap(tab);
      Play().Wait(0.5);
      ASSERT_TRUE(Play().IsShown("TutorialConfirm"));
      way == "Back" ? Play().Back() : Play().Tap(way);
      Play().Wait(1);
      EXPECT_TRUE(InputLocker::AllInputAllowed());
      EXPECT_TRUE(SavedRecord()["wRFS"].AsBool());
    }
    ObeyUntil("leave", IsAtRest);
    EXPECT_EQ(Record().GetWumpleBerries(), berries);
    EXPECT_EQ(Decorations(), built);
    EXPECT_TRUE(Record().wumpleRequestFTUEShown);

    // With no open wishes and no time of a last one, a new wish is due at once, which shows that
    // ordinary wishes are no longer held back.
    Record().wumpleDecorRequests.clear();
    Record().wumpleLastRequestTime = {};
    Play().Wait(2);
    EXPECT_FALSE(Record().wumpleDecorRequests.empty());
  }
}

TEST_F(VillageTutorialsTest, APaneThatThePlayerOpensFirstIsStillOpenForTheLesson) {
  using Tabs = CollectionPanesController::Tabs;
  const struct {
    int levelsWon;
    std::string state, tab;
    Tabs pane;
    std::function<void()> forget;
  } lessons[] = {
      {3, "FirstRequest", "DecorationsTab", Tabs::DECORATION,
       [] { Record().wumpleRequestFTUEShown = false; }},
      {10, "MorvathBeaten", "CharactersTab", Tabs::VUVAVED,
       [] { std::erase(Record().completedFtues, "dMFTUE"); }},
      {99, "LocationPages", "LocationsTab", Tabs::LOCATION, [] { Record().carouselFTUEShown = false; }}};
  for (const auto& [levelsWon, state, tab, pane, forget] : lessons) {
    SCOPED_TRACE(state);
    UseDevice(state);
    Arrive(levelsWon, forget);
    // Both conditions are needed: the tap must fall after the lesson has taken over and locked the
    // input, but before it opens its own pane.
    Play().WaitUntil(
        state,
        [&] {
          const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
          return graph && graph->CurrentState() == state && !InputLocker::AllInputAllowed();
        },
        30);
    Play().Tap(tab);
    // Each lesson is played just far enough to have used the pane. Going on to rest would close it
    // before the checks.
    if (levelsWon == 3) ReadUntil("TutorialConfirm");
    if (levelsWon == 10) ObeyUntil(state, [] { return IsMarked("dMFTUE"); });
    if (levelsWon == 99) ObeyUntil(state, [] { return Record().carouselFTUEShown; });
    EXPECT_TRUE(Panes().IsPaneOpen());
    EXPECT_EQ(Panes().LastOpenedTab(), pane);
    ObeyUntil(state, IsAtRest);
  }
}

TEST_F(VillageTutorialsTest, WhoCannotPayIsNeitherPraisedForBuildingNorSentToFulfilAWish) {
  for (const auto& [levelsWon, flag] : {std::pair(2, &VuvavedPlayerData::shopFTUEPopupShown),
                                        {3, &VuvavedPlayerData::wumpleRequestFTUEShown}}) {
    UseDevice(std::to_string(levelsWon));
    Arrive(levelsWon, [flag = flag] {
      Record().*flag = Record().wumpleberryDecorationsFTUEShown = false;
      // Adding the negative of the balance brings it to exactly 0.
      Record().AddWumpleBerries(-Record().GetWumpleBerries());
    });
    // Both are gathered between moves, since a popup or a pane may have gone again by the time the
    // village rests.
    bool isPraised = false, isSent = false;
    ObeyUntil("poor", [&] {
      isPraised |= Play().IsShown("CinematicShowProgressionPopup(Clone)");
      // Only the wish counts here. At level 2 an open pane is not held against the lesson.
      isSent |= levelsWon == 3 && CollectionPanesController::Instance()->IsPaneOpen();
      return IsAtRest();
    });
    EXPECT_TRUE(Record().*flag);
    EXPECT_FALSE(isPraised || isSent);
  }
}

TEST_F(VillageTutorialsTest, TheTickOfAFulfilledWishPaysOnce) {
  StartInVillage();
  VuvavedRequestService::Instance()->AddWumpleDecorRequest("TuvoWumple", "FlowerBedDecor", "villageLocation");
  auto* popup = NewPopupService::Instance()->GetPopup<FtueWumpleDecorationRequestFtueAnimatorPopup>(
      "FtueWumpleDecorationRequestPopup");
  popup->SetNpcInfo("TuvoWumple", "FlowerBedDecor", "WumpleDecorationRequestFTUE_4", true,
                    popup->GetTransform().Position());
  const int coins = WumpleInventory::CoinCount();
  // The handle is false once the routine has ended, which is how the test sees that the popup
  // finished by itself.
  const auto showing = engine::StartRoutine(ShowUntil(popup, popup->DoneAction));
  Play().Wait(2);
  Picture("tick");
  Play().Tap("FtueWumpleDecorationRequestPopup(Clone)/Tick");
  Play().Wait(2);
  EXPECT_FALSE(showing);
  EXPECT_GT(WumpleInventory::CoinCount(), coins);
  // With the request gone, there is nothing left that could be paid a second time.
  EXPECT_FALSE(VuvavedRequestService::Instance()->HasWumpleDecorRequest("TuvoWumple"));
}

TEST_F(VillageTutorialsTest, TheHarvestsHandComesWithTheSecondLine) {
  StartInVillage();
  auto* popup = NewPopupService::Instance()->GetPopup<FtueWumpleberryHarvestAnimatorPopup>(
      "FtueWumpleberryHarvestPopup");
  const auto showing = engine::StartRoutine(ShowUntil(popup, popup->DoneAction));
  // The first pass sees the first line without a hand, and its tap brings the second line with
  // one. The second tap ends the popup.
  for (const bool isPointing : {false, true}) {
    Play().Wait(2);
    EXPECT_EQ(Play().IsShown("FtueWumpleberryHarvestPopup(Clone)/Frame/Hand"), isPointing);
    Play().TapAt({270, 480});
  }
  Play().Wait(1.5);
  EXPECT_FALSE(showing);
  EXPECT_TRUE(ArePopupsAtRest());
}

TEST_F(VillageTutorialsTest, ADialogueCanBeReadToItsEndAfterThePopupBelowItWasClosed) {
  StartInVillage();
  IPopupService& popups = *NewPopupService::Instance();
  popups.GetPopup<FtueWumpleDecorationRequestFtueAnimatorPopup>("FtueWumpleDecorationRequestPopup")
      ->SetNpcInfo("TuvoWumple", "FlowerBedDecor", "WumpleDecorationRequestFTUE_1", false, {});
  for (const char* key : {"FtueWumpleDecorationRequestPopup", "FtueWumpleberryHarvestPopup"}) {
    popups.OpenAndGoToFrontOfQueue(popups.GetPopup<IPopup>(key));
    Play().Wait(2);
    ASSERT_TRUE(engine::FindFirst<CinematicPopup>()) << key;
    // Closes the popup that started the dialogue while its words are still up. They must remain
    // readable to the end.
    popups.CloseAllPopups();
    ObeyUntil("read", ArePopupsAtRest);
  }
}

TEST_F(VillageTutorialsTest, ADialogueThatIsClosedBeforeItComesIsReadLaterAndHoldsUpNoOther) {
  StartInVillage();
  const auto talk = [] {
    return engine::StartRoutine(PlayDialogue(
        engine::FindFirst<CollectionFsmReferences>()->m_cinematicDatabase, {.id = "WardrobeFTUE_Dialog"}));
  };
  for (const bool isLeft : {false, true}) {
    SCOPED_TRACE(isLeft);
    Play().Tap("SettingsButton");
    Play().Wait(1);
    // Drops what is asked for until the last popup has gone.
    NewPopupService::Instance()->CloseAllPopups();
    // Has to follow the closing directly, so that the dialogue is asked for while requests are
    // still being dropped.
    engine::RoutineHandle talking = talk();
    // As when the village closes with whoever has begun to talk.
    if (isLeft) talking.Stop();
    Play().Wait(1);
    if (isLeft) talking = talk();
    // A dialogue that was skipped would also let its routine end, so being seen is recorded
    // separately.
    bool wasSeen = false;
    for (int move = 0; move < 20 && talking.IsRunning(); ++move) {
      wasSeen |= Play().IsShown("CinematicPopup(Clone)");
      Obey("late");
    }
    EXPECT_TRUE(wasSeen && !talking.IsRunning());
    AwaitVillage();
  }
}

TEST_F(VillageTutorialsTest, ATapThatIsTooLateForADialogueOpensNothingUnderIt) {
  StartInVillage();
  const engine::GameObject& tab = Play().Find("DecorationsTab");
  // The tab's position is turned into screen coordinates through its canvas, so that every tap on
  // the words also lies over the tab.
  const engine::Vec2 place = tab.GetInParents<engine::Canvas>()->WorldToScreen(tab.transform.Position());
  for (const char* popup : {Dialogue::kPopup, Dialogue::kBottomPopup}) {
    const auto talk =
        engine::StartRoutine(PlayDialogue(engine::Load<CinematicDatabase>("CinematicDatabase"),
                                          {.id = "RescueZinnetFTUEDialog2", .popupKey = popup}));
    Play().Wait(1.5);
    while (engine::FindFirst<CinematicPopup>()->HasCinematic()) Play().TapAt(place);
    // The last line is gone but the popup may still be leaving. Three quick taps fall into that
    // gap.
    for (int late = 0; late < 3; ++late) {
      Play().TapAt(place);
      Play().Wait(0.08);
    }
    Play().Wait(0.5);
    EXPECT_FALSE(Panes().IsPaneOpen()) << popup;
    EXPECT_FALSE(talk);
  }
  // The counterpart: with no dialogue above it, the same point does open the pane, so the taps
  // before were really aimed at the tab.
  Play().TapAt(place);
  Play().Wait(0.5);
  EXPECT_TRUE(Panes().IsPaneOpen());
}

TEST_F(VillageTutorialsTest, WhileAFriendDrawsBreathNoTabOpensAPaneUnderTheWords) {
  Arrive(10, [] { std::erase(Record().completedFtues, "brunFTUE"); });
  for (const char* tab : {"DecorationsTab", "LocationsTab"}) {
    Play().WaitUntil("nothing else is allowed", [] { return !InputLocker::AllInputAllowed(); });
    Play().Tap(tab);
    Play().Wait(0.5);
    EXPECT_FALSE(Panes().IsPaneOpen()) << tab;
  }
  // No words have come yet, so both tabs were tried in the pause before the dialogue.
  EXPECT_FALSE(engine::FindFirst<CinematicPopup>());
  ObeyUntil("thanks", IsAtRest);
  Play().Tap("LocationsTab");
  Play().Wait(0.5);
  EXPECT_TRUE(Panes().IsPaneOpen());
}

TEST_F(VillageTutorialsTest, NoneWaitsForAPopupThatIsMissing) {
  StartInVillage(2);
  LosePopups();
  AllowErrors("NewPopupService");
  AllowErrors("VuvavedSettingsPopup that is referred to here is missing");
  for (const int won : {2, 3, 4, 5, 6, 7, 9, 10, 11, 15, 17, 20, 23, 25, 26, 39, 99}) {
    SCOPED_TRACE(won);
    MakeVeteran(won);
    VuvavedPlayerData& record = Record();
    // Unlike the other tests, this opens all these lessons at once on each visit, so one that
    // hangs on a lost popup shows at its level.
    record.completedFtues.clear();
    record.CurrentCollectionLocationId = kDefaultLocation;
    for (const auto flag :
         {&VuvavedPlayerData::shopFTUEPopupShown, &VuvavedPlayerData::wumpleberryDecorationsFTUEShown,
          &VuvavedPlayerData::wumpleRequestFTUEShown, &VuvavedPlayerData::coinShopFTUEPopupShown,
          &VuvavedPlayerData::placementStorageFTUEShown, &VuvavedPlayerData::hasSeenQuestFtue,
          &VuvavedPlayerData::rewardedAdsFTUEShown, &VuvavedPlayerData::carouselFTUEShown})
      record.*flag = false;
    shooter::LoadingScreen::LoadLevel("Collection");
    Play().WaitUntil("the village", [] { return !shooter::LoadingScreen::IsLoading(); });
    ObeyUntil("without", IsAtRest);
    // The assertion inside ObeyUntil ends only that call. This one stops the test and names the
    // state in which the village hung.
    ASSERT_FALSE(HasFatalFailure()) << engine::StateGraph::FindByName("FSM")->CurrentState();
  }
}

TEST_F(VillageTutorialsTest, TheVideoIsTaughtUntilItsFlowEndsOrItIsGone) {
  for (const bool staysReady : {true, false}) {
    UseDevice(staysReady ? "ready" : "gone");
    Arrive(26, [&] {
      Record().rewardedAdsFTUEShown = false;
      Record().timeOfInstall = Now() - engine::TimeSpan::FromDays(9);
      Play().Wait(5);
    });
    ObeyUntil("video", [] { return engine::FindFirst<CinematicPopup>(); });
    // Going offline after the dialogue has begun takes the video away in the middle of the lesson,
    // and the flag must then stay down.
    if (!staysReady) Device().isOnline = false;
    ObeyUntil("video", IsAtRest);
    EXPECT_EQ(Record().rewardedAdsFTUEShown, staysReady);
  }
}

TEST_F(VillageTutorialsTest, TheCoinStoreIsTaughtAfterLevelSix) {
  Arrive(6, [] { Record().coinShopFTUEPopupShown = false; });
  ObeyUntil("coins", [&] { return Play().IsShown("StepTwo"); });
  EXPECT_EQ(engine::StateGraph::FindByName("FSM")->CurrentState(), "CoinStore");
  Play().Wait(1);
  Play().Tap("CounterSpot/CoinCounter(Clone)/PlusButton");
  ObeyUntil("coins", IsAtRest);
}

TEST_F(VillageTutorialsTest, TheQuestsLessonComesAgainIfItIsBrokenOff) {
  Arrive(23, [] { Record().hasSeenQuestFtue = false; });
  const auto isShown = [&] { return Play().IsShown("QuestFtuePopup(Clone)"); };
  ObeyUntil("quests-broken-off", isShown);
  Leave();
  Kill();
  StartToPlay();
  EnterGame();
  // Seeing the popup again shows that the lesson was not counted when it first appeared.
  ObeyUntil("quests-broken-off", isShown);
  ObeyUntil("quests-broken-off", IsAtRest);
  EXPECT_TRUE(SavedRecord()["hSQF"].AsBool());
}

TEST_F(VillageTutorialsTest, WhoBacksOutBeforeTheProfileIsLedThereAtTheNextVisit) {
  Arrive(12, [] { std::erase(Record().completedFtues, "SOCIAL_CONFIGURE_FTUE"); });
  ReadUntil("SettingsHighlight");
  // A single move, which follows the hand to the settings and no further.
  Obey("profile");
  ReadUntil("SettingsPopup(Clone)");
  Play().Back();
  ObeyUntil("profile", IsAtRest);
  shooter::LoadingScreen::LoadLevel("Collection");
  Play().Wait(3);
  ReadUntil("SettingsHighlight");
  ObeyUntil("profile", [] { return IsMarked("SOCIAL_CONFIGURE_FTUE"); });
}

TEST_F(VillageTutorialsTest, BerriesPickedInTheCoinStoresLessonEndIt) {
  Arrive(6, [] { Record().coinShopFTUEPopupShown = false; });
  ObeyUntil("pick", [&] { return Play().IsShown("StepTwo"); });
  Play().Wait(1);
  Play().Tap("CounterSpot/CoinCounter(Clone)/PlusButton");
  Play().Wait(2);
  // Taken before the harvest, as the loop below taps until the number changes, 20 times at most.
  const int berries = Record().GetWumpleBerries();
  Play().ScrollTo("StoreHarvestButton");
  Play().Tap("StoreHarvestButton");
  for (int tap = 0; tap < 20 && Record().GetWumpleBerries() == berries; ++tap) {
    Play().Wait(1);
    Play().TapAt(engine::Screen::Size() / 2);
  }
  EXPECT_GT(Record().GetWumpleBerries(), berries);
  ObeyUntil("pick", IsAtRest);
}

}  // namespace
}  // namespace game
