/*
 * Plays tutorial steps inside a running game and checks which step is shown, which input it lets
 * through and what closes it. A test starts a level from text with Open or Begin, or walks in from
 * the village with BeginFromVillage, and then acts through Play() by taps and waits. The
 * assertions read the state that steps, levels and popups leave in FtueManager, InputLocker, the
 * shooter and the player record. A test that needs steps other than the game's own calls StartWith
 * first, and changes to the record are made before the level they matter for is opened.
 */
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/files/Preferences.h"
#include "engine/render/Camera.h"
#include "foundation/texts/Localization.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/WumpleLevelInfoPopup.h"
#include "level/tutorials/FtueInitializer.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "support/GameTest.h"
#include "tools/generator/dressing/Dressing.h"
#include "tools/levels/LevelText.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

using shooter::InputLocker;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr const char* kRoomy = "shots: 20\nqueue: r b g\nboard:\ny y g g b r r b g y y\n y g g b r r b g y y";
// The red pair begins in the middle one of eleven columns, so a red bubble shot straight up makes
// three and wins with the only shot.
constexpr const char* kOneShot = "shots: 1\nqueue: r\nboard:\n. . . . . r r";
// One blue bubble shot at a board with a single other blue can't make three, so this level is lost
// with its only shot.
constexpr const char* kHopeless = "shots: 1\nqueue: b\nboard:\n. . . . . r r b";

class LevelTutorialsTest : public GameTest {
 protected:
  // Set in the constructor, so that it is in force before a test body starts the game.
  LevelTutorialsTest() { levelsTeach = true; }

  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static VuvavedBubbleShooter* Shooter() { return engine::FindFirst<VuvavedBubbleShooter>(); }
  static int Shots() { return Shooter()->GetBubbleQueue()->BubbleCount(); }
  static bool IsCalm() { return !NewPopupService::Instance()->IsTransitioning(); }
  // An empty name stands for "no step is shown", so comparing with "" checks that a step has
  // closed or has not opened.
  static std::string Step() {
    const Ftue* step = FtueManager::Instance()->ShownStep();
    return step ? step->name : "";
  }

  // The game is started first, because the steps go into the manager of the running game, where
  // they take the place of the ones it has.
  void StartWith(const std::string& steps) {
    StartToPlay();
    FtueManager::Instance()->LoadSteps(steps);
  }
  // Starts the game only if it isn't running yet. A test can so start it by itself, change the
  // record, and then open the level with those changes in place.
  void Open(int levelNumber, std::string_view text) {
    if (!IsRunning()) StartToPlay();
    // Level numbers count from 1 and indices from 0. To open level 8, index 7, the record says
    // that index 6 was the last one won. For levels 0 and 1 the result is held at -1, which means
    // none.
    Record().highestLevelCompletedIndex = std::max(levelNumber - 2, -1);
    std::vector<std::string> problems;
    const auto level = ReadLevelText(text, problems);
    ASSERT_THAT(problems, IsEmpty());
    level->targetWinRate = 60;
    shooter::BaseGameInitializer::Start({.levelIndex = levelNumber - 1, .gymLevel = level});
    // The condition waited for below is also true while loading has not begun, so a few frames go
    // by first.
    Play().Frames(2);
    Play().WaitUntil("the level", [] { return !shooter::LoadingScreen::IsLoading() && IsCalm(); });
    Play().Wait(0.6);
  }
  void Begin(int levelNumber, std::string_view text) {
    Open(levelNumber, text);
    // Level 0 goes straight to the player's turn. The others show their popup first and wait for
    // Play.
    if (levelNumber > 0) Play().Tap("Play");
    AwaitTurn();
  }
  // One of the game's own levels, after so many won.
  void BeginFromVillage(int levelsWon) {
    StartInVillage(levelsWon);
    EnterLevel();
    Play().WaitUntil("the level", [] { return !shooter::LoadingScreen::IsLoading() && IsCalm(); });
    Play().Wait(1);
    // There is no check for level 0 as in Begin, so the level entered here has to be one that
    // shows its popup.
    Play().Tap("Play");
    AwaitTurn();
  }
  // The shooter is looked up anew on each check and may be missing while the level is still being
  // built, so it is tested before it is asked. A step can open somewhat later than input is
  // enabled, hence the extra second before a test reads Step().
  void AwaitTurn() {
    Play().WaitUntil(
        "the player's turn", [] { return Shooter() && Shooter()->InputEnabled() && IsCalm(); }, 20);
    Play().Wait(1);
  }
  // A step can be shown without words, with only its hand or light, so this is asked apart from
  // Step().
  bool HasWords() { return Play().IsShown("FtueOnePanelPopup(Clone)/Frame/Words"); }
  // Taps a point straight above the shooter, converted from world to screen so that it holds at
  // every ratio. While a step is open the same tap may close the step, or do nothing at all,
  // instead of throwing a bubble; several tests rely on that.
  void Shoot() { Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5})); }
  // Where the step's hand is, or its light.
  void TapAtHand(const std::string& pointer = "LitHand") {
    engine::GameObject& hand = Play().Find(pointer + "(Clone)");
    // The picture is taken before the tap, since the tap may close the step and leave Step() empty
    // for the name.
    Picture(Step() + "-" + std::to_string(int(Device().screen.y)));
    Play().TapAt(hand.GetInParents<engine::Canvas>()->WorldToScreen(hand.transform.Position()));
    Play().Wait(1.5);
  }
};

TEST_F(LevelTutorialsTest, EveryStepHasItsTextsPicturesAndPointers) {
  Start();
  // Without a lower bound, an empty table would pass the loop below unchecked.
  ASSERT_GE(FtueManager::Instance()->Steps().size(), 30u);
  std::set<std::string> names;
  for (const Ftue& step : FtueManager::Instance()->Steps()) {
    EXPECT_TRUE(names.insert(step.name).second) << step.name;
    for (const auto& text : step.textKeys) EXPECT_TRUE(Localization::HasTextId(text.data)) << text.data;
    // The set holds only the names read so far, so the step that is followed must stand before its
    // sequel in the table.
    if (step.openCondition == Ftue::OpenCondition::FOLLOWUP)
      EXPECT_THAT(names, Contains(step.openConditionParam));
    // Sets up the popup of each step without playing its level. The prefab has to exist and to
    // carry an FtueInitializer.
    auto* popup = NewPopupService::Instance()->GetPopup<AnimatorPopup>(step.prefabName);
    popup->GetGameObject().Get<FtueInitializer>()->Initialize(&step);
  }
  // The lesson of Star Shower has told of bombs.
  for (shooter::BubbleType kind : generator::SpecialKinds())
    if (kind != shooter::BubbleType::BombBubble)
      EXPECT_THAT(FtueManager::Instance()->Steps(),
                  Contains(testing::Field(&Ftue::obstacleId, static_cast<int>(kind))))
          << engine::EnumName(kind) << " has no card";
}

TEST_F(LevelTutorialsTest, TheFirstLevelLetsOnlyTheShotThrough) {
  Begin(0, kRoomy);
  EXPECT_EQ(Step(), "aim");
  Picture("aim");
  EXPECT_TRUE(InputLocker::IsLocked(InputLocker::SWAP));

  // Another popup takes its place, and gives it back with its words.
  auto* about = NewPopupService::Instance()->GetPopup<ClosePopup>("AboutPopup");
  engine::StartRoutine(ShowUntil(about, about->CloseEvent, Opening::CloseOthers));
  Play().Wait(1.5);
  Play().Back();
  Play().Wait(2);
  EXPECT_EQ(Play().TextOf("FtueOnePanelPopup(Clone)/Frame/Words"), Localization::GetText("Ftue_Aim"));

  // The words lie across the aim, and the hand on what is aimed at. Both let it be seen.
  const auto alpha = [](const std::string& part) {
    return engine::FindObject("FtueOnePanelPopup(Clone)/" + part)->Get<engine::CanvasGroup>()->Alpha();
  };
  // Opaque before the press, so the low values below can only come from aiming.
  EXPECT_GT(alpha("Frame"), 0.9f);
  // Press holds the finger down without shooting. The shot follows with Release, and with it "aim"
  // gives way to "drop".
  Play().Press({270, 600});
  Play().Wait(0.5);
  Picture("aiming");
  for (const char* part : {"Frame", "AtFirstMatch"}) EXPECT_LT(alpha(part), 0.4f) << part;
  Play().Release();
  Play().Wait(0.5);
  AwaitTurn();
  EXPECT_EQ(Step(), "drop");
  // Nobody touches the screen here: "drop" closes by itself once its time is up.
  Play().Wait(FtueManager::TIMEOUT_DURATION);
  EXPECT_EQ(Step(), "");
  EXPECT_TRUE(InputLocker::AllInputAllowed());
  Shoot();
  AwaitTurn();
  Picture(Step());
}

TEST_F(LevelTutorialsTest, TheFirstHandIsOnWhatTheFirstShotMatchesAtEveryRatio) {
  // A wide 3:4 screen and a narrow 3:7 one, between which the layout differs most in this test.
  for (const engine::Vec2 screen : {engine::Vec2{480, 640}, engine::Vec2{360, 840}}) {
    UseDevice(std::to_string(screen.y)).screen = screen;
    StartToPlay();
    EnterGame();
    AwaitTurn();
    Picture("aim-" + std::to_string(int(screen.y)));
    const engine::GameObject& finger = Play().Find("Sweep(Clone)/Finger");
    // The finger lives on a canvas and the bubbles in the world, so its place goes through screen
    // pixels into world units before the two are compared.
    const engine::Vec2 pixel =
        finger.GetInParents<engine::Canvas>()->WorldToScreen(finger.transform.Position());
    const engine::Vec2 place = engine::Camera::Main()->ScreenToWorld(pixel);
    const auto color = Shooter()->GetBubbleQueue()->ActiveBubble()->GetBubbleColorMask();
    // It is enough that one bubble of the loaded colour lies less than one world unit from the
    // finger.
    EXPECT_TRUE(std::ranges::any_of(Shooter()->Board->Cells(), [&](shooter::IBubble* bubble) {
      const engine::Vec2 there = bubble->GetGameObject().transform.Position();
      return bubble->GetBubbleColorMask() == color && (there - place).Length() < 1;
    })) << screen.y;
  }
}

TEST_F(LevelTutorialsTest, TheWordsLeaveTheLowestBubblesInSightAtEveryRatio) {
  std::string board = "shots: 9\nboard:\n";
  // Seven pairs of rows with 11 and 10 bubbles make 14 rows and 147 bubbles, a board that hangs
  // down far towards the panel.
  for (int i = 0; i < 7; ++i) board += "r r g g b b b g g r r\n r r g g b b g g r r\n";
  for (const engine::Vec2 screen : {engine::Vec2{480, 640}, engine::Vec2{540, 960}, engine::Vec2{360, 840}}) {
    UseDevice(std::to_string(screen.y)).screen = screen;
    Begin(15, board);
    Picture("deep-" + std::to_string(int(screen.y)));
    const engine::GameObject& panel = Play().Find("FtueOnePanelPopup(Clone)/Frame");
    const engine::Vec2 pixel = panel.GetInParents<engine::Canvas>()->WorldToScreen(
        panel.Get<engine::RectTransform>()->WorldCorners()[2]);
    // Starts high, so that the first bubble's height replaces it.
    float lowest = 100;
    for (shooter::IBubble* bubble : Shooter()->Board->Cells())
      lowest = std::min(lowest, bubble->GetGameObject().transform.Position().y);
    // Compared in world units: the panel's corner must stay more than a quarter of a unit below
    // the position of the lowest bubble.
    EXPECT_LT(engine::Camera::Main()->ScreenToWorld(pixel).y, lowest - 0.25f) << screen.y;
  }
}

TEST_F(LevelTutorialsTest, WhatALessonGivesIsNoLongerOfferedForAVideo) {
  BeginFromVillage(19);
  Picture("gift-without-video");
  // The lesson has put the booster into the inventory, which is why its banner is gone. The banner
  // on the other booster shows that videos are offered on this level at all.
  EXPECT_GT(Record().boosterInventory.GetQuantity(BoosterType::VerticalZap), 0);
  EXPECT_FALSE(Play().IsShown("Boosters/VerticalZap/FreeBanner"));
  EXPECT_TRUE(Play().IsShown("Boosters/RainbowBubble/FreeBanner"));
}

TEST_F(LevelTutorialsTest, TheHandPointsAtWhatGoesOnAtEveryRatio) {
  const std::string withSuper = std::string("super: North, red, 3\n") + kRoomy;
  for (const engine::Vec2 screen : {engine::Vec2{480, 640}, engine::Vec2{360, 840}}) {
    UseDevice(std::to_string(screen.y)).screen = screen;
    Begin(2, withSuper);
    // The step asks for something else than a shot, so this tap throws nothing and all 20 bubbles
    // are still there.
    Shoot();
    EXPECT_EQ(Shots(), 20);
    TapAtHand();
    EXPECT_EQ(Step(), "");

    Begin(3, withSuper);
    // Compared again after the super is active, to show that the lesson's super costs no coins.
    const int coins = WumpleInventory::CoinCount();
    TapAtHand();
    EXPECT_FALSE(Play().IsShown("PurseRow")) << "it would look like a price";
    Picture("gift-" + std::to_string(int(screen.y)));
    Play().Tap("Gift");
    Play().Wait(3);
    EXPECT_EQ(Step(), "superBought");
    EXPECT_FALSE(HasWords()) << "One text is enough before the first shot";
    TapAtHand();
    EXPECT_TRUE(Shooter()->IsSuperActive());
    EXPECT_EQ(WumpleInventory::CoinCount(), coins);

    // Emptied, so that the 2 counted below come from the lesson alone.
    Record().boosterInventory.Clear();
    Open(7, kRoomy);
    // The step holds this tap back: the hand is still there to be tapped, and Play has to be
    // tapped once more below to start the level.
    Play().Tap("Play");
    TapAtHand();
    EXPECT_TRUE(StartBoosters::Has(BoosterType::StarShower));
    EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::StarShower), 2);
    Play().Tap("Play");
    AwaitTurn();
    EXPECT_TRUE(InputLocker::AllInputAllowed());

    // Five in stock become four once the paint bucket is active, so this lesson takes from what
    // the player has.
    Record().boosterInventory.Add(BoosterType::ColorClear, 5);
    Begin(24, kRoomy);
    TapAtHand();
    EXPECT_EQ(Step(), "colorClearShoot");
    EXPECT_FALSE(HasWords());
    EXPECT_TRUE(Shooter()->IsPaintBucketBoosterActive());
    EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::ColorClear), 4);
  }
}

TEST_F(LevelTutorialsTest, TheFirstSuperIsTheBestShotOfItsLevel) {
  BeginFromVillage(1);
  // Who always shoots straight up.
  std::size_t most = 0;
  // Fires one shot straight up and compares the number of cells before and after. The wait lies
  // between the two counts so that falling bubbles are gone from the second.
  const auto clear = [this] {
    const std::size_t before = Shooter()->Board->Cells().size();
    Shoot();
    Play().Wait(5);
    return before - Shooter()->Board->Cells().size();
  };
  TapAtHand();
  // Plays on with plain shots until the meter is full, remembering the best of them. The limit on
  // turns ends the test if the step doesn't come, and the light of "superMeter" is tapped away
  // first because it would take the shot.
  while (Step() != "superFull") {
    ASSERT_LT(Shooter()->TurnCount, 9);
    if (Step() == "superMeter") TapAtHand("Spotlight");
    most = std::max(most, clear());
  }
  TapAtHand();
  Picture("first-super");
  EXPECT_GT(clear(), most);
}

TEST_F(LevelTutorialsTest, TheMeterIsLitForSlowReadersTooAndSellsNothingYet) {
  StartToPlay();
  // Marks the earlier lesson as done, so that it doesn't open in place of the one under test.
  Record().completedFtues = {"swap"};
  // With 30 in the super line one shot doesn't fill the meter, so the step about the meter comes
  // and not the one about a full meter.
  Begin(2, std::string("super: North, red, 30\n") + kRoomy);
  Shoot();
  Play().Wait(9);
  ASSERT_EQ(Step(), "superMeter");
  TapAtHand("Spotlight");
  EXPECT_EQ(Step(), "");
  EXPECT_FALSE(Play().IsShown("SuperMeter/Open/Plus"));
  Play().Tap("SuperMeter");
  EXPECT_FALSE(NewPopupService::Instance()->ActivePopup());
  EXPECT_TRUE(InputLocker::AllInputAllowed());
}

TEST_F(LevelTutorialsTest, AFullMeterIsTaughtWhereThereIsOne) {
  // This level text has no super line, so there is no meter to teach.
  Begin(3, kRoomy);
  EXPECT_EQ(Step(), "");
  EXPECT_TRUE(InputLocker::AllInputAllowed());

  Record().completedFtues = {"swap", "superMeter"};
  // With 3 in the super line the first shot is enough: it is red and meets the reds in the middle
  // of the lower row.
  Begin(2, std::string("super: North, red, 3\n") + kRoomy);
  Shoot();
  Play().Wait(3);
  EXPECT_EQ(Step(), "superFull");
  TapAtHand();
  EXPECT_EQ(Step(), "superShoot");

  // Aims to the side of the middle. The step lets the super be shot there as well, after which it
  // is no longer active.
  Play().TapAt(engine::Camera::Main()->WorldToScreen({3, 5}));
  EXPECT_FALSE(Shooter()->IsSuperActive());

  // Who is quicker than the step isn't held up by it.
  Record().completedFtues = {"swap", "superMeter"};
  Begin(2, std::string("super: North, red, 3\n") + kRoomy);
  // Fills and activates the super directly, before "superFull" could open. The lesson then goes on
  // with "superShoot" instead of asking for what is already done.
  Shooter()->super()->Fill();
  Shooter()->ActivateSuper();
  Play().Wait(2);
  EXPECT_EQ(Step(), "superShoot");
}

TEST_F(LevelTutorialsTest, NothingKeepsThePlayerFromFollowingAStepBeforeTheLevel) {
  // Who taps the booster before the step opens can still do what it asks for. Who taps Play doesn't miss it.
  StartToPlay();
  Record().boosterInventory.Add(BoosterType::StarShower, 1);
  auto* before = NewPopupService::Instance()->GetPopup<WumpleLevelInfoPopup>("LevelInfoPopup");
  // Runs as soon as the popup has come in, ahead of the step: it chooses the booster and clicks
  // Play. The handler has to be added before Open shows the popup.
  before->IntroEndEvent.Add([&](IPopup&) {
    before->Boosters()->ToggleRequested(BoosterType::StarShower);
    Play().Find("Answers/Play").Get<engine::Button>()->Clicked();
  });
  Open(7, kRoomy);
  EXPECT_EQ(Step(), "starShower");
  // The booster was already chosen by the handler. The tap that the step asks for must leave it
  // chosen.
  TapAtHand();
  EXPECT_EQ(Step(), "");
  EXPECT_TRUE(StartBoosters::Has(BoosterType::StarShower));
  Play().Tap("Boosters/StarShower");
  EXPECT_TRUE(StartBoosters::Has(BoosterType::StarShower)) << "what is taught is played";

  // Another popup comes and goes.
  Open(30, kRoomy);
  EXPECT_EQ(Step(), "prowlix");
  auto* about = NewPopupService::Instance()->GetPopup<ClosePopup>("AboutPopup");
  engine::StartRoutine(ShowUntilClosed(about));
  Play().Wait(1.5);
  Play().Back();
  Play().Wait(1.5);
  Play().Tap("GotIt");
  EXPECT_TRUE(InputLocker::AllInputAllowed());
}

TEST_F(LevelTutorialsTest, MoreBubblesAreTaughtFromTheirLevelOnWhereTheyAreSold) {
  // Level 34 comes too early, 35 has both the level and the sale, and on 36 the sale is switched
  // off. An empty name means that no step may open.
  for (const auto& [level, isSold, step] :
       {std::tuple{34, true, ""}, {35, true, "moreBubblesInGame"}, {36, false, ""}}) {
    UseDevice(std::to_string(level));
    StartToPlay();
    GameConstants::ints[GameConstantsKeys::MoreBubblesInGameIsEnabled] = isSold;
    // One of eleven shots is taken, so the step is looked for with ten left.
    Begin(level, "shots: 11\nqueue: b b\nboard:\n. . . . . r r b");
    Shoot();
    AwaitTurn();
    EXPECT_EQ(Step(), step) << level;
    if (!*step) continue;
    // Well past the time after which "drop" closes by itself. This step has to be still there, and
    // the tap that ends it must not shoot.
    Play().Wait(2 * FtueManager::TIMEOUT_DURATION);
    const int shots = Shots();
    TapAtHand("Spotlight");
    EXPECT_EQ(Step(), "");
    EXPECT_FALSE(NewPopupService::Instance()->ActivePopup());
    EXPECT_EQ(Shots(), shots) << "a slow reader's tap throws nothing";
  }
}

TEST_F(LevelTutorialsTest, ABossThatIsHurtIsSaidToStrikeBack) {
  StartToPlay();
  // The lesson on freeze balls would otherwise come first, since the board below has some.
  Record().completedFtues = {"freezeBall"};
  Begin(31,
        "mode: BossMorvath\nshots: 9\nfreezeBalls: 2\nattack: health 90, blue 1, attacks 1\n"
        "F = g + FreezeBall layer=1\nqueue: r r\nboard:\nb . . . . r r r\n F . . . . . . F");
  EXPECT_EQ(Step(), "");
  Shoot();
  // Waits for the step itself and not for the player's turn, as the step comes in answer to the
  // shot.
  Play().WaitUntil("the step", [] { return Step() == "bossStrikes"; });
  Play().Wait(0.5);
  Picture("boss");
  Play().Wait(2 * FtueManager::TIMEOUT_DURATION);
  const int shots = Shots();
  Shoot();
  Play().Wait(1);
  EXPECT_EQ(Step(), "");
  EXPECT_EQ(Shots(), shots) << "a slow reader's tap throws nothing";
  EXPECT_TRUE(InputLocker::AllInputAllowed());
}

TEST_F(LevelTutorialsTest, NewKindsOfBubblesAreExplainedOneAfterTheOtherAndALossBringsNoneBack) {
  constexpr const char* kNews =
      "shots: 2\nqueue: y y\nV = BirdBubble\nF = FoamBubble\nboard:\nr r V F b b g g r r g";
  // Checks one card: a tap on the board neither closes it nor throws a bubble, and only GotIt
  // leads on.
  const auto read = [this](const char* obstacle) {
    EXPECT_EQ(Step(), obstacle);
    Picture(obstacle);
    const int shots = Shots();
    Shoot();
    EXPECT_EQ(Step(), obstacle);
    Play().Tap("GotIt");
    Play().Wait(1.5);
    EXPECT_EQ(Shots(), shots);
  };
  Begin(16, kNews);
  read("bird");
  read("foam");
  EXPECT_EQ(Step(), "");
  // The board has no yellow, so neither of the two yellow shots can match and the level is lost.
  // The cards stay read all the same.
  Shoot();
  AwaitTurn();
  Shoot();
  Play().WaitUntil("the loss", [] { return Shooter()->GameIsOver; });
  Begin(16, kNews);
  EXPECT_EQ(Step(), "");
}

TEST_F(LevelTutorialsTest, AStepWaitsUntilThePlayersShotHasBeenSeenToItsEnd) {
  // The step is due at the second turn of level 8.
  StartWith(R"([{"name": "second", "levelNumber": 8, "openConditionParam": "2"}])");
  Begin(8,
        "shots: 9\nqueue: r b\nboard:\nb . . r r r r r . . b\n . . g g . . g g . .\n. . g g . . . g g . .");
  Shoot();
  // The turn has begun and input is enabled while the praise for the first shot is still on
  // screen. This is the gap in which the step must hold back.
  Play().WaitUntil("the next turn", [] { return Shooter()->TurnCount == 2 && Shooter()->InputEnabled(); });
  EXPECT_TRUE(Play().IsShown("Praise(Clone)"));
  Play().WaitUntil("the step", [] { return Step() == "second"; });
  EXPECT_FALSE(Play().IsShown("Praise(Clone)"));
  EXPECT_FALSE(Shooter()->BubblesAreDropping());
}

TEST_F(LevelTutorialsTest, WhoQuitsBeforeAStepCouldOpenCanPlayAgain) {
  StartWith(R"([{"name": "second", "levelNumber": 8, "openConditionParam": "2"}])");
  Begin(8,
        "shots: 9\nqueue: r b\nboard:\nb . . r r r r r . . b\n . . g g . . g g . .\n. . g g . . . g g . .");
  Shoot();
  Play().WaitUntil("the next turn", [] { return Shooter()->TurnCount == 2 && Shooter()->InputEnabled(); });
  // Goes back in that same gap, when the step is due but not open yet.
  Play().Back();
  const auto answer = [&](const std::string& popup, const std::string& button) {
    Play().WaitUntil(popup, [&] { return IsCalm() && Play().IsShown(popup + "(Clone)"); });
    Play().Wait(0.6);
    Play().Tap(button);
  };
  answer("PausePopup", "Quit");
  answer("LoseHeartWarningPopup", "Quit");
  answer("VuvavedLosePopup", "Play");
  Play().WaitUntil("another attempt", [] { return Shooter() && Shooter()->TurnCount == 1; });
}

TEST_F(LevelTutorialsTest, AStepReturnsAfterALossAndNeverAfterTheWin) {
  // With no close conditions, "stays" remains until the level ends. Its sequel may open neither
  // after the loss nor after the win.
  StartWith(R"([{"name": "stays", "levelNumber": -1, "openConditionParam": "1", "closeConditions": [],
                 "allowedInputs": ["SHOOT"]},
                {"name": "sequel", "levelNumber": -1, "openCondition": "FOLLOWUP", "openConditionParam": "stays"}])");
  Begin(8, kHopeless);
  EXPECT_EQ(Step(), "stays");
  Shoot();
  Play().Wait(6);
  EXPECT_EQ(Step(), "");
  EXPECT_TRUE(InputLocker::AllInputAllowed());
  // A lost level leaves the step uncompleted, so it opens again in the next attempt.
  EXPECT_THAT(Record().completedFtues, IsEmpty());

  Begin(8, kOneShot);
  EXPECT_EQ(Step(), "stays");
  Shoot();
  // Winning level 8 books index 7. The steps shown in it are saved along with the win.
  Play().WaitUntil("the win is booked", [] { return Record().highestLevelCompletedIndex == 7; });
  Play().Wait(0.2);
  EXPECT_EQ(SavedRecord()["cF"].Write(), R"(["stays"])");
  Play().Wait(8);
  EXPECT_EQ(Step(), "");
  Begin(9, kRoomy);
  EXPECT_EQ(Step(), "");
}

TEST_F(LevelTutorialsTest, OnlyStepsThatAreDueOpen) {
  // Besides the three steps that open, the table has one completed before, two for another cohort,
  // one for another level, and "second", which is due at the same turn as "first" and is passed
  // over. "low" asks for 18 bubbles: 20 at the start, 19 when "row" shows, 18 after the second
  // shot.
  StartWith(R"([{"name": "old", "levelNumber": 8, "openConditionParam": "1"},
                {"name": "others", "levelNumber": 8, "openConditionParam": "1", "ftueCohort": ["B"]},
                {"name": "elsewhere", "levelNumber": 9, "openConditionParam": "1"},
                {"name": "first", "levelNumber": 8, "openConditionParam": "1", "ftueCohort": ["ALL"],
                 "addBooster": "Nonsense", "saveCompleteImmediately": true},
                {"name": "second", "levelNumber": 8, "openConditionParam": "1"},
                {"name": "rowOfOthers", "openCondition": 9, "openConditionParam": "0", "ftueCohort": ["B"]},
                {"name": "row", "openCondition": 9, "openConditionParam": "1"},
                {"name": "low", "levelNumber": 8, "openCondition": "LOW_BUBBLES", "openConditionParam": "18"}])");
  engine::Preferences::SetInt("WUMPLE_FTUE_COMPLETIONS-old", 1);  // By an older version.
  Begin(8, kRoomy);
  // An unknown booster name is reported, yet the step opens nonetheless.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Nonsense")));
  for (const char* step : {"first", "row", "low"}) {
    EXPECT_EQ(Step(), step);
    // The first tap only closes the step. The one after the wait throws the bubble that leads to
    // the next turn.
    Shoot();
    EXPECT_EQ(Step(), "") << "a tap closes it";
    Play().Wait(1);
    Shoot();
    AwaitTurn();
  }
  // The level isn't won yet, so "row" and "low" are missing here. "first" is there because it is
  // saved at once, and "old" has been taken over from the preferences.
  EXPECT_THAT(Record().completedFtues, ElementsAre("old", "first"));
}

TEST_F(LevelTutorialsTest, ATableThatCannotBeReadLeavesNoSteps) {
  Start();
  // In the second table only the last entry is wrong, and still the good one before it isn't kept.
  for (const char* broken : {"[{", R"([{"name": "fine"}, {"openCondition": "NEVER"}])"}) {
    FtueManager::Instance()->LoadSteps(broken);
    EXPECT_THAT(FtueManager::Instance()->Steps(), IsEmpty());
    EXPECT_THAT(TakeErrors(), Not(IsEmpty()));
  }
}

}  // namespace
}  // namespace game
