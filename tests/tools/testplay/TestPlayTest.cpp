/*
 * Uses the level editor as a designer would: saves, loads, plays a level on trial, reads the
 * figures and comes back. EditorFilesTest covers files and what happens when they can't be read or
 * written; TestPlayTest builds on it for the play itself. Levels are written as short texts,
 * turned into level files in the cache folder and loaded into the editor. A trial then runs from
 * the P key through AwaitTurn and ShootAndAwaitFigures to a button of the result popup, and
 * AwaitEditor follows when that leads back. Errors that a test provokes are fetched with
 * TakeErrors.
 */
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <random>
#include <sstream>

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/files/Files.h"
#include "engine/render/Camera.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/blasts/ThreeWayBubbleArt.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "support/EditorTest.h"
#include "tools/editor/BoardTimeLord.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/files/FileChooser.h"
#include "tools/levels/LevelText.h"
#include "tools/testplay/DebugLevelEditorExtraBubbleCount.h"
#include "tools/testplay/LevelEditorStatsManager.h"
#include "tools/testplay/LoadAllLevelsTest.h"
#include "tools/testplay/VuvavedTestGame.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using engine::Files;
using shooter::BubbleColorMask;
using shooter::LoadingScreen;
using testing::HasSubstr;

constexpr const char* kEditor = "VuvavedLevelEditor";
// Two reds at the top and a red in the sling: the first shot makes three and wins, which leaves 4
// of the 5 shots.
constexpr const char* kEasy = "shots: 5\nqueue: r r\nboard:\n. . . . . r r";

class EditorFilesTest : public EditorTest {
 protected:
  static std::string Path(const std::string& name) {
    return Files::PathOf(Files::Folder::Cache, "levels/" + name);
  }
  // Throws the first problem if the text can't be read, so a slip in a test's own level ends the
  // test there instead of handing on a null pointer.
  static std::shared_ptr<ILevelData> Read(std::string_view text) {
    std::vector<std::string> problems;
    auto level = ReadLevelText(text, problems);
    if (!level) throw std::logic_error(problems.front());
    return level;
  }
  // Returns the path, so that a call can stand inside Load. It uses EXPECT because ASSERT can't be
  // used in a function that returns a value.
  static std::string Put(const std::string& name, const ILevelData& level) {
    EXPECT_TRUE(LevelLoader::Instance().Save(Path(name), level));
    return Path(name);
  }
  static std::string Put(const std::string& name, std::string_view text) { return Put(name, *Read(text)); }
  void OpenWith(const std::string& name, std::string_view text) {
    OpenEditor();
    ASSERT_TRUE(Editor().Load(Put(name, text)));
  }
  std::string Message() { return Play().TextOf("FileBar/Message"); }
  static std::string Scene() { return engine::World::Instance().ActiveSceneName(); }
};

TEST_F(EditorFilesTest, ALevelSavedUnderANewNameIsThereAtTheNextStart) {
  OpenWith("level_12.bytes", "version: \"third\"\nstars: 1, 2, 3\nboard:\n.\n . r\nb");
  // The index counts from 0, so level_12 has 11. A name without a number, as after the save below,
  // gives -1.
  EXPECT_EQ(Editor().LevelIndex(), 11);
  // Put there only so that the name level_9 is taken when the designer tries it.
  Put("level_9.bytes", kEasy);

  Click("FileBar/SaveAs");
  Picture("FileChooser");
  // The letter P is no command here, and Return doesn't replace a file unasked.
  Hit(Key::P);
  Write("FileName", "level_9");
  EXPECT_EQ(Play().TextOf("Note"), "level_9.bytes is there already.");
  EXPECT_FALSE(LoadingScreen::IsLoading());
  Write("FileName", "nowhere/mine");
  EXPECT_THAT(Play().TextOf("Note"), HasSubstr("There is no folder"));
  Write("FileName", "my_own");
  EXPECT_FALSE(FileChooser::IsOpen());
  EXPECT_EQ(Message(), "Saved my_own.");
  EXPECT_EQ(Editor().LevelIndex(), -1);
  const auto saved = LevelLoader::Instance().TryLoadFromAbsolutePath(Path("my_own.bytes"));
  ASSERT_TRUE(saved);
  EXPECT_EQ(std::tuple(saved->version, saved->starScore3, saved->rowCount), std::tuple("third", 3, 2));

  // Opens the editor anew. It has to come back with the file saved last, not with level_12.
  OpenEditor();
  EXPECT_EQ(Play().TextOf("LevelName"), "my_own");
  EXPECT_TRUE(At(1, 1));

  Click("FileBar/Load");
  // Leaves the folder and enters it again, so that moving both ways in the chooser is tried before
  // a file is picked.
  Click("Files/Window/Content/..");
  Click("levels");
  Click("level_9.bytes");
  Click("Confirm");
  EXPECT_EQ(Play().TextOf("LevelName"), "level_9");
  EXPECT_TRUE(At(5, 0));
  // Loading another level starts the undo history again; one entry is left, and nothing leads back
  // into the level before.
  EXPECT_EQ(Editor().UndoTimeLord().Count(), 1);
  Picture("FileBar");

  Click("FileBar/Load");
  Hit(Key::Escape);
  EXPECT_FALSE(FileChooser::IsOpen());
}

TEST_F(EditorFilesTest, ALevelKeepsNothingOfTheOneBefore) {
  using shooter::RandomType;
  OpenWith("full.bytes", "queue: r g b\nrandom r1: once, teal 5\nboard:\n1");
  const auto sparse = Read("queue: y\nboard:\n2");
  // Leaves one bubble where the level before had three, so a second one that isn't colorless would
  // be left over from that level.
  sparse->startingBubbles.resize(1);
  sparse->colorRandomizers.clear();
  for (float red : {7.f, 8.f})
    sparse->colorRandomizers.push_back(std::make_shared<shooter::ColorRandomizer>(
        RandomType::r2, shooter::RandomMethod::once, shooter::ColorRandomizer::Weights{0, red}));
  ASSERT_TRUE(Editor().Load(sparse.get()));

  // Both randomizers are of type r2, with red at 7 and 8. The first is kept, as the 7 below shows,
  // and the second is reported.
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("Two randomizers of type r2")));
  EXPECT_EQ(Editor().GetLevelData().startingBubbles[0], BubbleColorMask::yellow);
  EXPECT_EQ(Editor().GetLevelData().startingBubbles[1], BubbleColorMask::colorless);
  // The level before gave teal a weight of 5 in r1. This one has no r1, so the weight has to be
  // back at 0.
  EXPECT_EQ(float(Editor().Randomizers()[RandomType::r1]->RandomWeight(BubbleColorMask::teal)), 0);
  EXPECT_EQ(float(Editor().Randomizers()[RandomType::r2]->RandomWeight(BubbleColorMask::red)), 7);
}

TEST_F(EditorFilesTest, RandomBytesLeaveTheBoardAsItWas) {
  OpenWith("good.bytes", kEasy);
  engine::Bytes noise(3000);
  // The fixed seed gives the same bytes in each run, so a failure can be repeated.
  std::ranges::generate(noise, std::mt19937(1));
  ASSERT_TRUE(Files::Write(Path("noise.bytes"), noise));

  EXPECT_FALSE(Editor().Load(Path("noise.bytes")));
  EXPECT_EQ(Message(), "noise.bytes is damaged or no level file.");
  EXPECT_EQ(TakeErrors().size(), 1u);
  // The two reds of the good level are still there, and its path is still the one that a later
  // save would use.
  EXPECT_EQ(Board().Cells().size(), 2u);
  EXPECT_EQ(Editor().LastLoadedLevelPath(), Path("good.bytes"));
}

TEST_F(EditorFilesTest, BubblesThatASaveWouldDropAreToldOf) {
  OpenEditor();
  const auto level = Read(kEasy);
  level->bubbles.push_back(level->bubbles.front());
  // The names refer to the entry in the list, so the assignment below changes the level itself.
  // The copy keeps the cell of the first bubble and differs in its type.
  auto& [type, data] = level->bubbles.back();
  type = static_cast<shooter::BubbleType>(250);
  EXPECT_TRUE(Editor().Load(Put("newer.bytes", *level)));
  EXPECT_THAT(Message(), HasSubstr("no place for 1 of its bubbles"));
  // The load succeeds in spite of the bubble it couldn't place; the errors logged for it are
  // expected and are taken away here.
  TakeErrors();
}

TEST_F(EditorFilesTest, WhatIsNotSavedSaysSoAndIsNotPlayed) {
  OpenWith("good.bytes", kEasy);
  // A file where its folder was stops even a user who may write everywhere.
  const std::string folder = fs::path(Path("good.bytes")).parent_path();
  fs::remove_all(folder);
  ASSERT_TRUE(Files::Write(folder, std::string("in the way")));
  // Play saves first, so a save that fails has to keep the trial from starting.
  Click("FileBar/Play");
  EXPECT_THAT(Message(), HasSubstr("Not saved"));
  EXPECT_FALSE(Editor().Save(Path("other.bytes")));
  // A failed save under another name must not make the editor take on that name.
  EXPECT_EQ(Editor().FileNameWithoutExt(), "good");
  EXPECT_FALSE(TakeErrors().empty());
  Picture("NotSaved");

  Click("FileBar/New");
  Hit(Key::P);
  EXPECT_THAT(Message(), HasSubstr("no file yet"));
  EXPECT_FALSE(LoadingScreen::IsLoading());
  // The statistics exist once a trial has begun, so their absence shows that neither attempt got
  // that far.
  EXPECT_FALSE(LevelEditorStatsManager::Instance());
}

TEST_F(EditorFilesTest, NewAndLoadAskBeforeTheyDropWhatIsNotSaved) {
  OpenEditor();
  // Tells whether the chooser opened at once. False means that the question about unsaved work
  // came first.
  const auto load = [&] {
    Click("FileBar/Load");
    Play().Wait(1);
    return FileChooser::IsOpen();
  };
  EXPECT_TRUE(load()) << "nothing is drawn yet";
  Hit(Key::Escape);
  ASSERT_TRUE(Editor().Load(Put("good.bytes", kEasy)));
  EXPECT_TRUE(load());
  Hit(Key::Escape);
  // The change that makes the level unsaved. Loading and leaving the chooser with Escape before it
  // didn't count as one.
  Write("ShotsField", "7");
  EXPECT_FALSE(load());
  Picture("LoadQuestion");
  Play().Tap("No");
  Play().Wait(1);
  // After "No" the change has to be there still, and the next attempt has to ask again.
  EXPECT_EQ(Editor().GetLevelData().bubbleCount, 7);
  EXPECT_FALSE(load());
  Play().Tap("Yes");
  Play().Wait(1);
  EXPECT_TRUE(FileChooser::IsOpen());
  Hit(Key::Escape);

  // "Yes" above merely opened the chooser, and Escape left it without a load. The change is still
  // unsaved, so New has to ask as well.
  Click("FileBar/New");
  Play().Wait(1);
  EXPECT_EQ(Editor().FileNameWithoutExt(), "good");
  Play().Tap("Yes");
  Play().Wait(1);
  EXPECT_EQ(Editor().FileNameWithoutExt(), "");
  Click("FileBar/New");
  EXPECT_FALSE(Play().IsShown("Yes")) << "nothing is drawn yet";
}

TEST_F(EditorFilesTest, AKillWhileSavingLeavesTheOldFile) {
  OpenWith("good.bytes", kEasy);
  const auto before = Files::ReadBytes(Path("good.bytes"));
  // Makes the level differ from its file, so that a save which got through would show in the
  // bytes.
  Editor().ClearBoard();
  // The save runs in a child process, because the kill would otherwise end the test program
  // itself.
  const pid_t child = fork();
  if (child == 0) {
    // The system ends a process whose file grows beyond this.
    const rlimit someBytes{64, 64}, none{0, 0};
    // Being ended by this signal would normally write a core file, which nobody needs here.
    setrlimit(RLIMIT_CORE, &none);
    setrlimit(RLIMIT_FSIZE, &someBytes);
    // With the signal ignored, the write would just fail and the process would live on. The
    // default action ends it in the middle of the save.
    std::signal(SIGXFSZ, SIG_DFL);
    // Reached only if the save comes back. It leaves at once, without running the rest of the test
    // or the exit handlers in the child.
    _exit(Editor().Save());
  }
  int status = 0;
  ASSERT_EQ(waitpid(child, &status, 0), child);
  // Makes sure that the child really died of the file limit; otherwise the unchanged file below
  // would prove nothing.
  EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGXFSZ);
  EXPECT_EQ(Files::ReadBytes(Path("good.bytes")), before);
}

class TestPlayTest : public EditorFilesTest {
 protected:
  static shooter::BubbleShooter* Shooter() { return engine::FindFirst<shooter::BubbleShooter>(); }
  // Waits until the level takes input and the loading screen is gone, then a little longer. A shot
  // fired earlier could be lost.
  void AwaitTurn() {
    Play().WaitUntil(
        "the turn", [] { return Shooter() && Shooter()->InputEnabled() && !LoadingScreen::IsLoading(); }, 40);
    Play().Wait(1);
  }
  // Fires one shot straight up the middle, which has to end the game. It waits until the popup is
  // at rest, so that a tap on its buttons counts.
  void ShootAndAwaitFigures() {
    Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
    Play().WaitUntil(
        "the figures",
        [&] { return Play().IsShown("ThisPlay") && !NewPopupService::Instance()->IsTransitioning(); }, 40);
  }
  void AwaitEditor() {
    Play().WaitUntil(kEditor, [] { return Scene() == kEditor && !LoadingScreen::IsLoading(); });
  }
  // Control is held while the other two keys are hit, and then let go so that it doesn't alter
  // later keys.
  void PressChord() {
    Hold(Key::LeftControl);
    Hit(Key::RightShift, Key::KeypadMultiply);
    LetGo(Key::LeftControl);
  }
};

TEST_F(TestPlayTest, AWinAndALossShowTheirFiguresAndCostNothing) {
  levelsTeach = true;
  OpenWith("level_1.bytes", kEasy);
  // Remembered here and compared at the end, after a win and a loss.
  const int hearts = VuvavedSaveService::Record()->hearts;
  Hit(Key::P);
  AwaitTurn();
  Picture("TestPlay");
  ShootAndAwaitFigures();
  EXPECT_EQ(Play().TextOf("ThisPlay"), "Win\nInitial Moves: 5\nRemaining Moves: 4\nRemaning Objectives: 0");
  EXPECT_EQ(Play().TextOf("AllPlays"), "level_1\nTimes Played: 1\nWins: 1\nWin Rate: 100%");
  Picture("WinProgressPopup");

  // A retry reads the file again. The stone isn't counted.
  Put("level_1.bytes", "shots: 1\nqueue: b\nI = IceBubble\nS = StoneBubble\nboard:\nI I I . S r r b");
  Play().Tap("Retry");
  // Until the old level is gone, its own shooter could satisfy AwaitTurn, and the next shot would
  // go to the wrong game.
  Play().WaitUntil("the old level's end", [] { return !Shooter(); });
  AwaitTurn();
  ShootAndAwaitFigures();
  // The three ice bubbles, two reds and one blue make 6, and the blue shot that finds no match
  // stays on the board as the seventh.
  const std::string loss = "Lose\nInitial Moves: 1\nRemaining Moves: 0\nRemaning Objectives: 7";
  EXPECT_EQ(Play().TextOf("ThisPlay"), loss);
  EXPECT_EQ(Play().TextOf("AllPlays"), "level_1\nTimes Played: 2\nWins: 1\nWin Rate: 50%");

  Play().Tap("Export");
  Play().Frames(2);
  EXPECT_EQ(Play().TextOf("Exported"), "Saved " + Path("level_1.csv"));
  Picture("Exported");
  // Stands for date and time, which differ from run to run; the rest of the table has to match to
  // the letter.
  const std::string when = "[0-9]{2}/[0-9]{2}/[0-9]{4} [0-9:]{8}";
  EXPECT_THAT(
      Files::ReadText(Path("level_1.csv")).value_or(""),
      testing::MatchesRegex("Date,Level,Test,Initial moves,Moves left,Objectives left,Result\n" + when +
                            ",\"level_1\",1,5,4,0,Win\n" + when + ",\"level_1\",2,1,0,7,Lose\n"));
  Play().Tap("Reset");
  // Reset empties the totals but leaves the figures of the game just played.
  EXPECT_EQ(Play().TextOf("ThisPlay"), loss);
  EXPECT_EQ(Play().TextOf("AllPlays"), "level_1\nTimes Played: 0\nWins: 0\nWin Rate: 0%");

  Play().Tap("Next");
  AwaitEditor();
  // The editor shows the file as it was last written, stone included, and not the two reds it held
  // when the trial began.
  EXPECT_EQ(Board().Cells().size(), 7u);
  EXPECT_EQ(VuvavedSaveService::Record()->hearts, hearts);
  Picture("BackInTheEditor");
  Hit(Key::P);
  EXPECT_EQ(engine::FindAll<LevelEditorStatsManager>().size(), 1u);
  // Reset took the count to 0, so the trial that begins here is number 1. The line above makes
  // sure that the second trial didn't add another manager.
  EXPECT_EQ(LevelEditorStatsManager::Instance()->GetStats().timesPlayed, 1);
}

TEST_F(TestPlayTest, ExportsAddUpInOneTableAndAnEmptyOneTakesNothingAway) {
  // The comma and the quotes in the name would break a row of the table if they were written as
  // they are.
  const std::string file = Path("easy, \"old\".csv");
  // Counts rows with their header. A file that isn't there counts as 0.
  const auto lines = [&] { return std::ranges::count(Files::ReadText(file).value_or(""), '\n'); };
  const auto exportIt = [&] {
    Play().Tap("Export");
    Play().Frames(2);
    return Play().TextOf("Exported");
  };
  OpenWith("easy, \"old\".bytes", kEasy);
  for (int visit = 1; visit <= 2; ++visit) {
    Hit(Key::P);
    AwaitTurn();
    ShootAndAwaitFigures();
    if (visit == 2) {
      // A folder in the way stops even a user who may write everywhere.
      fs::rename(file, file + ".kept");
      // With something inside, the folder can't just be removed to make room for the table.
      fs::create_directories(file + "/full");
      EXPECT_EQ(exportIt(), "Not saved: " + file);
      EXPECT_FALSE(TakeErrors().empty());
      fs::remove_all(file);
      // Brings the earlier table back. The export after the failed one must still find this
      // visit's try and add it.
      fs::rename(file + ".kept", file);
    }
    // The second export of the same try must not add a second row: the header and one row for each
    // visit make 1 + visit.
    for (int time = 0; time < 2; ++time) {
      EXPECT_EQ(exportIt(), "Saved " + file);
      EXPECT_EQ(lines(), 1 + visit);
    }
    Play().Tap("Reset");
    // An export without tries writes nothing and leaves the rows of earlier visits in place.
    EXPECT_EQ(exportIt(), "There are no tries to save.");
    EXPECT_EQ(lines(), 1 + visit);
    Play().Tap("Next");
    AwaitEditor();
  }
  // The name is put in quotes and its own quotes are doubled, as CSV asks for. The reset before
  // makes this test number 1 again.
  EXPECT_THAT(*Files::ReadText(file), HasSubstr(R"(,"easy, ""old""",1,5,4,0,Win)"));
}

TEST_F(TestPlayTest, BoostersAreFreeAndTheDesignersOwnStayHis) {
  OpenWith("level_1.bytes",
           "super: North, blue, 3\nshots: 9\nqueue: b b b b b\nboard:\nr g r g r g r g r g r");
  // A reference to the designer's own record, so the checks at the end see whatever the trial
  // changed in it.
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.highestLevelCompletedIndex = 60;
  record.boosterInventory.Clear();
  record.boosterInventory.Add(BoosterType::RainbowBubble, 1);
  // Brings the balance to exactly 2000, whatever it was before.
  record.AddCoins(2000 - record.GetCoins());
  Hit(Key::P);
  AwaitTurn();
  const auto& shooter = dynamic_cast<VuvavedBubbleShooter&>(*Shooter());
  // Each at bubbles of its own, else it would stay in the sling.
  const std::pair<std::string, float> kShots[] = {
      {"RainbowBubble", -3.f}, {"VerticalZap", 0.f}, {"VerticalZap", 3.f}, {"RainbowBubble", 4.5f}};
  // The record holds one rainbow and no zap, yet two of each are fired. That works only if the
  // trial takes none from the inventory.
  for (const auto& [booster, x] : kShots) {
    SCOPED_TRACE(booster);
    Play().Tap("Boosters/" + booster);
    Play().Wait(1);
    EXPECT_TRUE(shooter.IsAnyBoosterActive());
    Play().TapAt(engine::Camera::Main()->WorldToScreen({x, 5}));
    AwaitTurn();
    EXPECT_FALSE(shooter.IsAnyBoosterActive());
  }
  Play().Tap("SuperMeter");
  // One tap fills the meter, though no three blues have been cleared for it.
  Play().Wait(1);
  EXPECT_TRUE(shooter.super()->IsFull());
  Play().Tap("Pause");
  AwaitEditor();
  EXPECT_EQ(record.GetCoins(), 2000);
  EXPECT_EQ(record.GetTotalBoosters(), 1);
}

TEST_F(TestPlayTest, PauseAndARetryOfAFileThatIsGoneLeadBackToTheEditor) {
  OpenWith("level_1.bytes", kEasy);
  Hit(Key::P);
  AwaitTurn();
  // The first round ends in the middle of a game, without any figures, and has to lead back just
  // the same.
  Play().Tap("Pause");
  AwaitEditor();

  Hit(Key::P);
  AwaitTurn();
  ShootAndAwaitFigures();
  // Deleted while the figures are shown, so Retry, which reads the file again, finds nothing and
  // goes to the editor with a message.
  Files::Delete(Path("level_1.bytes"));
  Play().Tap("Retry");
  AwaitEditor();
  EXPECT_EQ(Message(), "level_1.bytes is not there.");
}

// The build wouldn't make it anew, and its text would know of nothing.
TEST_F(TestPlayTest, ALevelOfTheGameIsPlayedAndNeverSavedOver) {
  OpenEditor();
  const std::string file = Editor().LevelFolder() + "/level_7.bytes";
  const auto before = Files::ReadBytes(file);
  ASSERT_TRUE(Editor().Load(file));
  Write("ShotsField", "7");
  // The changed shots would have to be saved before the play, and a level of the game refuses
  // that, so the play doesn't start.
  Hit(Key::P);
  EXPECT_THAT(Message(), HasSubstr("Save As"));
  EXPECT_FALSE(Editor().Save(file));
  EXPECT_EQ(Files::ReadBytes(file), before);

  // Loading it again drops the change. With nothing to save, the same level can be played.
  ASSERT_TRUE(Editor().Load(file));
  Hit(Key::P);
  AwaitTurn();
}

TEST_F(TestPlayTest, OnlyTheDesignerSeesWhichWayABlastWillTurn) {
  const auto showsArrow = [] {
    const auto* blast = engine::FindFirst<ThreeWayBlastEditorScript>();
    // Throws when there is no blast, because returning false would pass for a hidden arrow.
    if (!blast) throw std::logic_error("There is no blast");
    return blast->Object().Find("Arrow")->IsActive();
  };
  OpenWith("level_1.bytes", kEasy);
  Click("CollectablesTab");
  Click("BlastUpCwTool");
  Click(Cell(9, 0));
  EXPECT_TRUE(showsArrow());
  Hit(Key::P);
  AwaitTurn();
  Picture("BlastInALevel");
  EXPECT_FALSE(showsArrow());
}

TEST_F(TestPlayTest, ABossLevelCountsItsFreezeBallsAndTheCounterItsExtraShots) {
  OpenWith("boss.bytes", *Files::ReadText("Data/Levels/Gym/boss_quibb.txt"));
  // Read before the play starts, while the editor still has the level.
  const int freezeBalls = Editor().GetLevelData().vuvavedData.freezeBallsRequired;
  Click("FileBar/Play");
  AwaitTurn();
  EXPECT_EQ(engine::FindFirst<VuvavedTestGame>()->getRemainingObjectives(), freezeBalls);

  shooter::BubbleQueue& queue = *Shooter()->GetBubbleQueue();
  engine::FindFirst<DebugLevelEditorExtraBubbleCount>()->StartCounting(queue, *Shooter()->FireworkLauncher());
  // The counter shows what was added since StartCounting, so 3 more shots read as 3 and not as the
  // whole queue.
  queue.SetBubbleCount(queue.BubbleCount() + 3);
  Play().Frames();
  EXPECT_EQ(Play().TextOf("ExtraBubbles"), "3");
  Picture("BossTestPlay");
}

TEST_F(TestPlayTest, TheBulkTestPlaysAFolderAndChangesNoFile) {
  // A save would trim the empty rows away.
  OpenWith("a.bytes", "board:\n.\n .\nr r");
  // Can't be read as a level. It has to be reported once, and the files after it still have to be
  // played.
  ASSERT_TRUE(Files::Write(Path("b.bytes"), std::string("no level")));
  // Only c.bytes is to be played of these: d.txt has the wrong ending, and maxLevel.bytes is
  // passed over though it holds the same level.
  for (const char* name : {"c.bytes", "d.txt", "maxLevel.bytes"}) Put(name, kEasy);
  const auto before = Files::ReadBytes(Path("a.bytes"));
  const LoadAllLevelsTest& bulk = *LoadAllLevelsTest::Instance();

  Hit(Key::LeftControl, Key::Tab);
  Play().Wait(1);
  PressChord();
  EXPECT_FALSE(bulk.IsRunning()) << "the debug console lies over the editor";
  Play().Back();
  Play().Wait(1);
  PressChord();
  std::set<std::string> played;
  Play().WaitUntil(
      "its end",
      [&] {
        // Looks at each poll which level is being played. The set drops repeats and sorts, so the
        // order of play isn't tested.
        if (Shooter()) played.insert(LevelEditorStatsManager::Instance()->GetStats().levelIndex);
        return !bulk.IsRunning();
      },
      60);
  EXPECT_THAT(played, testing::ElementsAre("a", "c"));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("b.bytes")));
  // The level has empty rows that a save would remove, so equal bytes show that the run didn't
  // save it.
  EXPECT_EQ(Files::ReadBytes(Path("a.bytes")), before);
  EXPECT_EQ(Scene(), kEditor);

  Hit(Key::P);
  AwaitTurn();
  // During a trial the editor isn't there, so the same keys have to give an error and start
  // nothing.
  PressChord();
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("no level editor")));
  EXPECT_FALSE(bulk.IsRunning());
}

}  // namespace
}  // namespace game
