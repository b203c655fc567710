/*
 * Plays the game on a device whose disk can be made full, and checks when the player hears that a
 * save failed. The fixture holds the shared steps: FailToSave brings the failure about, WaitUntold
 * makes sure the popup doesn't come too early, and AwaitTheNews waits for it and closes it. The
 * tests differ in where the player is at that moment: in the village, in a popup, on the way to a
 * level, winning, or at the very first start.
 */
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "online/GameServices.h"
#include "online/identity/client/Identity.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/GameTest.h"

namespace game {
namespace {

class SavingWatchTest : public GameTest {
 protected:
  // Null while no level is open, which the test of the opening story uses as its condition.
  static VuvavedBubbleShooter* Level() { return engine::FindFirst<VuvavedBubbleShooter>(); }
  bool IsTold() { return Play().IsShown("SavingFailedPopup(Clone)"); }
  // The 77 is a mark that a test can look for after a restart. The disk has to be full before the
  // save, or the mark would be stored here already.
  void FailToSave() {
    Device().SetDiskFull(true);
    VuvavedSaveService::Record()->highScore = 77;
    VuvavedSaveService::Instance()->Save(false);
  }
  void WaitUntilTold() {
    Play().WaitUntil(
        "the player is told", [this] { return IsTold(); }, 5);
    // Gives the popup a second on screen before it is pictured and tapped.
    Play().Wait(1);
  }
  // Waits for either event, so a popup that comes too early ends the wait at once and is reported
  // with `what`, instead of running into the time limit.
  void WaitUntold(const std::string& what, const std::function<bool()>& condition) {
    Play().WaitUntil(
        what, [&] { return IsTold() || condition(); }, 30);
    EXPECT_FALSE(IsTold()) << "before " << what;
  }
  // Leaves the popup closed, so a later IsTold can only mean that the player was told again.
  void AwaitTheNews() {
    WaitUntilTold();
    Picture("saving-failed");
    EXPECT_EQ(Play().TextOf("SavingFailedPopup(Clone)/Frame/Ribbon/Title"), "Not saved");
    Play().Tap("SavingFailedPopup(Clone)/Frame/Answers/Ok");
  }
};

TEST_F(SavingWatchTest, AFullDiskIsToldOnceAndTheGameSavedWhenThereIsRoom) {
  StartInVillage();
  AllowErrors("Cannot move");
  FailToSave();
  AwaitTheNews();
  // The disk is still full here, and even so the player must not hear of it a second time.
  Play().Wait(12);
  EXPECT_FALSE(IsTold());

  // No line below calls Save, so it is the game itself that has to store the 77 on returning or on
  // leaving. Kill and Start then make sure that it is read from the disk and not from memory.
  Leave();
  Device().SetDiskFull(false);  // The player has made room.
  Return();
  Leave();
  Kill();
  Start("");
  EXPECT_EQ(VuvavedSaveService::Record()->highScore, 77);
}

TEST_F(SavingWatchTest, NobodyIsAskedForRoomOnceTheNextSaveHasSucceeded) {
  StartInVillage();
  AllowErrors("Cannot move");
  // The failure happens while the settings are open, and they stay open until a save has
  // succeeded.
  Play().Tap("SettingsButton");
  Play().Wait(1);
  FailToSave();
  Play().Wait(6);
  Device().SetDiskFull(false);
  // Has to come before Back: if the settings closed first, the last save would still be a failed
  // one, and telling the player would be right.
  VuvavedSaveService::Instance()->Save(false);
  Play().Wait(0.1);
  Play().Back();
  Play().Wait(1);
  EXPECT_FALSE(IsTold());
}

// The tap on Play is what saves, and the level takes away what the village shows.
TEST_F(SavingWatchTest, WhoIsOnTheWayToALevelIsToldThere) {
  StartInVillage();
  AllowErrors("Cannot move");
  Device().SetDiskFull(true);
  EnterLevel();
  Play().Wait(1);
  Play().Tap("Play");
  AwaitTheNews();
  Play().Wait(12);
  EXPECT_FALSE(IsTold());
}

TEST_F(SavingWatchTest, TheNewsHidesNoWin) {
  StartInVillage();
  AllowErrors("Cannot move");
  EnterLevel();
  Play().Wait(1);
  Play().Tap("Play");
  Play().WaitUntil("the player's turn", [] { return Level()->InputEnabled(); });
  // Only now, at the player's turn, does the disk fill up, so no save on the way into the level
  // can bring the news too soon.
  Device().SetDiskFull(true);
  Level()->isWinCheatActivated = true;
  Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
  WaitUntold("the win's popup", [this] { return Play().IsShown("MissionTallyPopup(Clone)"); });
  Play().Wait(5);
  // The news may come once the win has been collected, not over the popup that shows it.
  Play().Tap("Collect");
  AwaitTheNews();
}

TEST_F(SavingWatchTest, TheNewsHidesNoneOfTheOpeningStory) {
  StartToPlay();
  AllowErrors("Cannot move");
  Device().SetDiskFull(true);
  Play().Tap("PlayButton");
  // From the tap on the title until a level exists nothing may cover the screen; right after that
  // the news is due.
  WaitUntold("the first level", [] { return Level() != nullptr; });
  AwaitTheNews();
}

TEST_F(SavingWatchTest, WhoFirstPlaysOnAFullDiskIsTheSamePlayerLater) {
  AllowErrors(Device().Path("persistent"));
  AllowErrors("Disk is full");
  Device().SetDiskFull(true);
  StartToPlay();
  AwaitTheNews();
  const auto player = [] {
    return std::pair(online::Identity::Instance()->CurrentUserId(),
                     online::GameServices::Instance().PlayerId());
  };
  // Both ids must be there already, or two empty pairs would count as the same player below.
  const auto first = player();
  EXPECT_THAT(first, testing::Pair(testing::Ne(""), testing::Ne("")));

  // Room is made before Leave, so that what the game stores on leaving can reach the disk before
  // Kill ends it.
  Device().SetDiskFull(false);
  Leave();
  Kill();
  StartToPlay();
  EXPECT_EQ(player(), first);
}

}  // namespace
}  // namespace game
