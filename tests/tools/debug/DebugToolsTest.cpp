/*
 * Plays the game through its interface and checks what the debug popups, the console, the backup
 * repair and a drawn gesture do to the player's data. The fixture's helpers tap, wait until the
 * popups rest and read the name of the popup on top, so that the next step meets a quiet screen.
 * Results are read from the log, the saved record and the cloud copy, which shows a change only
 * after a sync. The order within a test matters, since the log, the settings and the records carry
 * over from one step to the next.
 */
#include <cmath>
#include <numbers>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "account/friends/IFriendService.h"
#include "account/players/PfUserDataClass.h"
#include "engine/app/Driver.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "foundation/services/ServiceLocator.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/Crowd.h"
#include "support/FixedLevels.h"
#include "support/GameTest.h"
#include "tools/debug/console/BackupDataFix.h"
#include "tools/debug/popups/GymLevelsPopup.h"
#include "ui/popups/NewPopupService.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

using engine::Files;
using Lines = std::vector<std::string>;

class DebugToolsTest : public GameTest {
 protected:
  // Tests here change SERVER_ALLOWS_TESTERS through engine::Settings, which the fixture doesn't
  // own. Reloading in the destructor also happens after a failed assertion.
  ~DebugToolsTest() override { engine::Settings::Reload(); }

  static VuvavedSaveService& Service() { return *VuvavedSaveService::Instance(); }
  // The name of the active popup up to its first bracket, so "AboutPopup(Clone)" gives
  // "AboutPopup". A name without a bracket stays whole, and with no popup the result is empty.
  static std::string Top() {
    const IPopup* popup = NewPopupService::Instance()->ActivePopup();
    const std::string name = popup ? popup->GetGameObject().Name() : "";
    return name.substr(0, name.find('('));
  }

  // The first pause lets a transition begin; without it the wait could end at once, before the
  // popup service knows of one.
  void Settle() {
    Play().Wait(0.2);
    Play().WaitUntil("the popups' rest", [] { return !NewPopupService::Instance()->IsTransitioning(); });
    Play().Wait(0.2);
  }
  void Tap(const std::string& name) {
    Play().Tap(name);
    Settle();
  }
  // Goes through Play().Back() and not through a button, so it also works on popups whose close
  // button has another name.
  void Back() {
    Play().Back();
    Settle();
  }
  bool Logged(const std::string& text) const { return Log().find(text) != std::string::npos; }

  // The button depends on the cheats flag and needs a few frames to appear before it can be
  // tapped.
  void OpenConsole() {
    engine::Device::Instance().cheats = true;
    Play().Frames(2);
    Tap("OpenConsole");
  }

  // Both keys go down before either comes up, since the shortcut needs them held together. Unlike
  // OpenConsole, this leaves the cheats flag alone.
  void OpenConsoleByKeys() {
    using engine::Input, engine::Key;
    for (Key key : {Key::LeftControl, Key::Tab}) Input::KeyDown(key);
    for (Key key : {Key::LeftControl, Key::Tab}) Input::KeyUp(key);
    Settle();
  }

  // A sync already under way may carry data from before the test's change. It is waited out first,
  // or the second wait could end with that older sync.
  void Sync() {
    Play().WaitUntil("the last sync", [] { return !Service().isSyncingPlayerData; });
    Service().Save(true);
    Play().WaitUntil("the sync", [] { return !Service().isSyncingPlayerData; });
  }

  // Turns the callback into a plain return value. The lambda writes to a local variable, so the
  // function may not return before the callback has run.
  LoadFromAzureResult CloudCopy(const std::string& id) {
    std::optional<LoadFromAzureResult> loaded;
    VuvavedDynamoDB::Instance()->LoadPlayerById([&](const LoadFromAzureResult& result) { loaded = result; },
                                                id);
    Play().WaitUntil("the cloud copy", [&] { return loaded.has_value(); });
    return *loaded;
  }

  static std::string WriteInCache(const std::string& name, const std::string& content) {
    const std::string path = Files::PathOf(Files::Folder::Cache, name);
    EXPECT_TRUE(Files::Write(path, content));
    return path;
  }

  // One stroke, of so many turns one after the other; backwards for a negative number.
  void Stroke(const std::vector<double>& turns) {
    // Sixteen steps make a turn, so neighbouring points lie 22.5 degrees apart on a circle of
    // radius 70 around (270, 480).
    constexpr int kSteps = 16;
    const auto at = [](int step) {
      const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(step) / kSteps;
      return engine::Vec2{270 + 70 * std::cos(angle), 480 + 70 * std::sin(angle)};
    };
    // The step runs on from one entry of turns to the next, so the stroke has no jump: {10.5,
    // -10.5} goes 168 steps forward and then 168 back to where it began.
    int step = 0;
    Play().Press(at(step));
    Play().Frames();
    for (double count : turns)
      for (int i = 0; i < std::abs(count) * kSteps; ++i) {
        // A frame after each move lets the game see the points one by one instead of only the
        // last.
        Play().Move(at(step += count > 0 ? 1 : -1));
        Play().Frames();
      }
    Play().Release();
    Play().Frames(2);
  }
};

TEST_F(DebugToolsTest, TheAboutPopupLeadsToFriendsCohortsAndTheGym) {
  levelsTeach = true;
  StartInVillage();
  engine::Device::Instance().cheats = true;
  Play().Frames(2);
  Picture("debug-village");
  engine::FindFirst<CollectionHudManager>()->OpenAboutPopup();
  Settle();

  Tap("Cheats/Ways/Friends");
  EXPECT_EQ(Play().TextOf("UserId"), "User ID: " + PfUserDataClass::PlayerId());
  // FriendId is still empty here: two of the buttons complain about that, while GetFriends needs
  // no id and reports an empty list.
  for (const char* button : {"BlockUser", "CheckFriendStatus", "GetFriends"}) Tap(button);
  EXPECT_EQ(TakeErrors(), (Lines{"Friend ID cannot be empty!", "Friend ID cannot be empty"}));
  EXPECT_TRUE(
      Logged("Friends List Retrieved Successfully. Found 0 Friend Requests! Feels kinda lonely here..."));
  const std::string other = online::Crowd(Servers()).AddPlayer({}).id;
  Play().Find("FriendId").Get<engine::InputField>()->SetText(other);
  // The first attempt comes before the setting is made and must fail; the same tap succeeds once
  // the server allows testers.
  Tap("ForceAddFriend");
  EXPECT_TRUE(TakeErrors().back().starts_with("Error adding friend: "));
  engine::Settings::Set("SERVER_ALLOWS_TESTERS", "true");
  for (const char* button : {"ForceAddFriend", "GetFriends", "CheckFriendStatus"}) Tap(button);
  for (const std::string& line : Lines{"Found 1 Friends!", "Friend request: " + other, "Is Friend?: Yes"})
    EXPECT_TRUE(Logged(line)) << line;
  Picture("debug-friends");
  Back();

  Tap("Cheats/Ways/Groups");
  Tap("LevelStructure/B");
  EXPECT_EQ(Play().TextOf("LevelStructure/Cohort"), "Group B");
  EXPECT_EQ(Play().TextOf("FTUE/Cohort"), "-");
  Picture("debug-cohorts");
  Play().ScrollTo("CoinBag");
  Tap("CoinBag");
  EXPECT_EQ(SecurePlayerPrefs::GetInt("WUMPLE_COINMINE_BAG"), 199);
  Back();

  Tap("Cheats/Ways/Levels");
  Back();
  // Opened a second time because a popup that added its entries again on every opening would now
  // have more than five.
  Tap("Cheats/Ways/Levels");
  EXPECT_EQ(Play().Find("Boss").Parent()->Children().size(), 5);
  Picture("debug-gym");
  // Taps without settling, so that the configuration is read as soon as the tap has stored it and
  // before the gameplay scene takes over.
  Play().Tap("Blasts");
  const auto level =
      shooter::BaseGameInitializer::GetLevelConfiguration("gymDataKey", std::shared_ptr<FlatLevelData>());
  EXPECT_TRUE(level && level->bubbleCount == 25);
  Play().WaitUntil("the level",
                   [] { return engine::World::Instance().ActiveSceneName() == "VuvavedGameplay"; });
  Play().Wait(3);
  // The default of 0 would show that no index had been stored at all.
  EXPECT_EQ(shooter::BaseGameInitializer::GetLevelConfiguration("levelIndex", 0), 65);
  Picture("debug-gym-level");
}

TEST_F(DebugToolsTest, EveryGymLevelCanBeRead) {
  const Lines paths = engine::ListResources(GymLevelsPopup::GYMLEVELSPATH);
  // Without this, an empty list would let the loop below pass without reading a level.
  ASSERT_FALSE(paths.empty());
  UseRealLevels();
  for (const std::string& path : paths) EXPECT_TRUE(GymLevelsPopup::ReadLevel(path)) << path;
}

TEST_F(DebugToolsTest, TheConsoleLeadsToItsScreens) {
  StartToPlay();
  // The cheats flag isn't set, so the button is hidden and only the keys can open the console.
  EXPECT_FALSE(Play().IsShown("OpenConsole"));
  OpenConsoleByKeys();
  ASSERT_EQ(Top(), "DebugConsolePopup");
  Picture("debug-console");

  for (const std::string screen : {"Constants", "EventMap", "BackendTests", "CopyPlayer", "LoginTester"}) {
    Tap("Screens/" + screen);
    EXPECT_NE(Top(), "DebugConsolePopup") << screen;
    if (screen == "LoginTester") {
      // Tap starts a login and the first Back cancels it, which the log on the screen must show.
      // The Back after the picture then closes the screen itself.
      Tap("Way/Login");
      Back();
      EXPECT_EQ(Play().TextOf("Paper/Log"),
                "Fb Init done.Login started.\nFb hide game event (True).Fb hide game event (False).Login "
                "cancelled.");
    }
    Picture("debug-" + screen);
    Back();
  }
  EXPECT_TRUE(Logged("Game Constants List: [\""));

  Tap("Screens/Tester");
  // The mark must be in the saved record, not just in memory. The button is then disabled, as
  // there is nothing more for it to do.
  EXPECT_TRUE(SavedRecord()["iT"].AsBool(false));
  EXPECT_FALSE(Play().Find("Screens/Tester").Get<engine::Button>()->IsInteractable());

  Tap("OpenAdMenu");
  Picture("debug-ads");
  // Has to come before the tap that causes the error.
  AllowErrors("Result of Ad Thistlecast");
  Tap("Thistlecast");
  EXPECT_TRUE(Logged("Ad Network to play: Thistlecast"));
  Tap("CloseAdMenu");
  EXPECT_FALSE(Play().IsShown("AdMenu"));
}

// Runs once with the level's popup still open before the start and once with the game paused. In
// both cases a popup lies over the level when the win is ordered.
TEST_F(DebugToolsTest, TheConsoleWinsTheLevelOnceNoPopupLiesOverIt) {
  for (const bool isPaused : {false, true}) {
    SCOPED_TRACE(isPaused ? "paused" : "not begun");
    UseDevice(isPaused ? "paused" : "not begun");
    StartInVillage();
    const int won = Service().playerData.highestLevelCompletedIndex;
    EnterLevel();
    Play().WaitUntil(
        "the level's popup", [] { return Top() == "LevelInfoPopup"; }, 40);
    Settle();
    if (isPaused) {
      Tap("Play");
      Play().WaitUntil(
          "the turn",
          [] {
            const auto* shooter = engine::FindFirst<shooter::BubbleShooter>();
            return shooter && shooter->InputEnabled();
          },
          40);
      Tap("Pause");
    }
    OpenConsoleByKeys();
    Tap("Win this level");
    Tap("Yes");
    // Gives a win that came too early time to show itself before the index is compared.
    Play().Wait(3);
    EXPECT_EQ(Service().playerData.highestLevelCompletedIndex, won) << "it may yet be left";
    // Takes away the popup that held the win back: Back closes the pause, Play begins the level.
    isPaused ? Back() : Tap("Play");
    Play().WaitUntil(
        "the win", [] { return Top() == "MissionTallyPopup"; }, 40);
  }
}

// The console's question is open when another popup closes it from outside. The console must not
// believe itself still open, so the keys and the question have to work again.
TEST_F(DebugToolsTest, TheConsoleOpensOverThePopupThatTookItsPlace) {
  StartToPlay();
  OpenConsoleByKeys();
  Tap("Win this level");
  IPopupService& popups = *NewPopupService::Instance();
  popups.OpenAndCloseOthers(popups.GetPopup<IPopup>("AboutPopup"));  // As that of a lost level does.
  Settle();
  ASSERT_EQ(Top(), "AboutPopup");
  OpenConsoleByKeys();
  ASSERT_EQ(Top(), "DebugConsolePopup");
  Tap("Win this level");
  EXPECT_EQ(Top(), "DebugConfirmPopup");
}

TEST_F(DebugToolsTest, TheLocalDeletionAsksFirstAndEmptiesOnlyTheCache) {
  StartToPlay();
  // Makes sure that there is a saved record, or its survival at the end would prove nothing.
  Service().Save(false);
  const std::string file = WriteInCache("file", "x");
  const std::string below = WriteInCache("folder/file", "x");
  OpenConsole();
  Tap("Delete local data (cache only)");
  Picture("debug-question");
  Tap("No");
  EXPECT_TRUE(Files::Exists(file));
  Tap("Delete local data (cache only)");
  Tap("Yes");
  EXPECT_FALSE(Files::Exists(file));
  // The deletion takes the files directly in the cache folder and doesn't go down into subfolders.
  EXPECT_TRUE(Files::Exists(below));
  EXPECT_FALSE(SavedRecord().IsNull());
}

TEST_F(DebugToolsTest, ADeletedRecordDoesNotComeBack) {
  StartToPlay();
  Service().playerData.isTester = true;
  Sync();
  const std::string id = Service().playFabId;
  ASSERT_TRUE(CloudCopy(id).isSuccessful);
  OpenConsole();

  // Only the first deletion is refused, so the loop sees the failure first and then the success of
  // the same taps.
  Spoil(online::Fault::Refuse, {.call = "DeleteTableData", .times = 1});
  for (const bool isRefused : {true, false}) {
    Tap("Delete local and remote data");
    Tap("Yes");
    // A sync normally uploads the player's data. After a successful deletion it must not put the
    // record back, and after a refused one the cloud copy is still there.
    Sync();
    const Lines errors = TakeErrors();
    EXPECT_EQ(!errors.empty() && errors.back().ends_with(id + " could not be deleted"), isRefused);
    EXPECT_EQ(errors.empty(), !isRefused);
    EXPECT_EQ(CloudCopy(id).notFound, !isRefused);
  }

  // Leaving the game is another moment at which a record could be written again, so the save is
  // checked after it.
  Quit();
  EXPECT_TRUE(SavedRecord().IsNull());
  StartToPlay();
  Sync();
  // The new start makes a fresh record, without the tester's mark of the deleted one.
  EXPECT_FALSE(Service().playerData.isTester);
  EXPECT_FALSE(SavedRecord().IsNull());
}

TEST_F(DebugToolsTest, TheRepairReadsItsListToTheEnd) {
  Start("");
  auto& fix = engine::NewObject<BackupDataFix>("Fix");
  // The quoted pair gives B without quotes or line ending, and a line with one column gives C
  // itself. The later lines for A add nothing, D doesn't add B twice, and E ends with F, not x.
  // The 1500 blank lines and the missing last line break must not end the reading early.
  fix.inputFile =
      WriteInCache("export.csv", "\"A\",\"B\"\r\nC\nA,\nA\nD,B\n" + std::string(1500, '\n') + "E,x\nE,F");
  fix.loadPlayerIds();
  EXPECT_EQ(fix.playerIds, (Lines{"B", "C", "F"}));

  fix.inputFile += ".missing";
  fix.loadPlayerIds();
  // A file that can't be read costs one error and leaves the three ids of the earlier load in
  // place.
  EXPECT_EQ(TakeErrors().size(), 1);
  EXPECT_EQ(fix.playerIds.size(), 3);
}

TEST_F(DebugToolsTest, TheRepairWritesAnothersRecordOnlyOnATestersServer) {
  StartToPlay();
  Service().playerData.isTester = true;
  Sync();
  // Both ids are taken before UseDevice, after which the service and PlayerId answer for the
  // operator.
  const std::string other = Service().playFabId;
  const std::string othersPlayerId = PfUserDataClass::PlayerId();
  UseDevice("operator");
  StartToPlay();
  Sync();

  auto& fix = engine::NewObject<BackupDataFix>("Fix");
  fix.inputFile = WriteInCache("export.csv", "nobody\n" + other);
  // The refused pass comes first: "Player fixed" stays in the log, so after a successful pass its
  // absence could no longer be shown.
  for (const bool isAllowed : {false, true}) {
    engine::Settings::Set("SERVER_ALLOWS_TESTERS", isAllowed ? "true" : "");
    fix.FixPlayersData();
    Play().WaitUntil("the repair's end", [&] { return !fix.IsFixing(); });
    TakeErrors();
    EXPECT_EQ(Logged("Player fixed"), isAllowed);
    // The bool stands for the number of marks: none while refused, exactly one after the repair.
    EXPECT_EQ(std::ranges::count(CloudCopy(other).playerData->swrveIds, "editor:backupdatafixedforced"),
              isAllowed);
  }
  EXPECT_TRUE(Logged("Player nobody is not fixed"));
  EXPECT_TRUE(Logged("Player " + other + " is not fixed"));
  // The operator's own record must not take on the tester's mark of the player being repaired.
  EXPECT_FALSE(CloudCopy(Service().playFabId).playerData->isTester);

  // A friend's record is read by the player's id too, but isn't kept under it.
  bool areFriends = false;
  ServiceLocator::Instance().GetService<IFriendService>().ForceAddFriend(
      othersPlayerId, [&](const FriendActionResult& result) { areFriends = result.IsSuccess; });
  Play().WaitUntil("the friendship", [&] { return areFriends; });
  auto& ofFriend = engine::NewObject<BackupDataFix>("OfFriend");
  ofFriend.inputFile = WriteInCache("export.csv", othersPlayerId);
  ofFriend.FixPlayersData();
  Play().WaitUntil("the repair's end", [&] { return !ofFriend.IsFixing(); });
  TakeErrors();
  EXPECT_TRUE(Logged("Player " + othersPlayerId + " is not fixed"));
}

// Strokes that must not count come first, because the mark would stay once set. Two separate
// strokes of 14 turns don't add up, nor do 10.5 forward and 10.5 back make 21.
TEST_F(DebugToolsTest, FifteenCirclesInOneStrokeMarkATester) {
  Start("EmptyScene");
  for (const std::vector<double>& tooFew : {std::vector{14.0}, {14.0}, {10.5, -10.5}}) {
    Stroke(tooFew);
    EXPECT_FALSE(Service().playerData.isTester);
  }
  // Two turns more than needed, so that the result doesn't hang on how exactly the last part of a
  // circle is measured.
  Stroke({17});
  EXPECT_TRUE(SavedRecord()["iT"].AsBool(false));
}

}  // namespace
}  // namespace game
