/*
 * Checks when the way from the title into the game is closed until files from the content server
 * have arrived, and how the player gets past. Tests withhold a file or block its place on the
 * disk, start at a chosen level and tap Play. They then follow the popups, from the request to
 * connect through the loading bar to the game. Minimaps hold the player up even without a network
 * if there is no copy at all, while a backdrop does so only when it could be fetched.
 */
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "foundation/downloads/DownloadManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "services/gate/EssentialCDNFilesPopupFlowController.h"
#include "support/GameTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using online::Fault;
using Flow = EssentialCDNFilesPopupFlowController;

constexpr const char* kConnect = "ConnectToInternetPopup(Clone)";
constexpr const char* kMakeRoom = "SavingFailedPopup(Clone)";
constexpr const char* kBar = "LoadingBarPopup(Clone)";
constexpr const char* kMinimaps = "cdn-minimaps.Android";
constexpr const char* kIce = "cdn-collection-parallax-ice.Android";

class EssentialFilesGateTest : public GameTest {
 protected:
  // The record stores the index of the last completed level, which is the level to play minus 2:
  // level 27 needs 25. It has to be prepared before the start that loads it.
  void StartAtLevel(int level) {
    Prepare(R"({"highestLevelCompletedIndex": )" + std::to_string(level - 2) + "}");
    StartToPlay();
  }
  void Withhold(const char* file, Fault fault = Fault::Refuse) {
    Spoil(fault, {.service = "content", .call = std::string("Production/") + file});
  }
  // A popup counts as there only once no transition is running, so that a tap which follows meets
  // it at rest.
  void WaitFor(const char* popup, double seconds = 2) {
    Play().WaitUntil(
        popup, [&] { return Play().IsShown(popup) && !NewPopupService::Instance()->IsTransitioning(); },
        seconds);
  }
  void WaitForTheGame(double seconds) {
    Play().WaitUntil(
        "the title is left", [] { return engine::World::Instance().ActiveSceneName() != "Title"; }, seconds);
  }
  // A veteran's; the server has newer ones now. Answers where they lie.
  std::string KeepOldMinimaps() {
    StartToPlay();
    MakeVeteran(60);
    EssentialCDNFilesManager::RequestDownloadOutdatedFilesIfAny();
    Play().WaitUntil("the files are there", EssentialCDNFilesManager::AreAllFilesDownloaded, 30);
    const std::string minimaps = DownloadManager::Instance()->GetDownloadedFilePath(kMinimaps);
    // The timestamp is changed after the quit, so the closing game cannot write over it, and saved
    // for the next start to find. A value of 1 makes the copy on the disk older than the server's.
    Quit();
    engine::Preferences::SetText(std::string("fileTimestamp_") + kMinimaps, "1");
    EXPECT_TRUE(engine::Preferences::Save());
    return minimaps;
  }
  void OpenBar() {
    WaitFor(kConnect);
    Play().Tap("Ok");
    WaitFor(kBar);
  }
};

TEST_F(EssentialFilesGateTest, BeforeLevel27OnlyADecorationOfALaterPlaceClosesIt) {
  Withhold(kMinimaps);
  StartAtLevel(26);
  auto& placed = VuvavedSaveService::Record()->placematPositions.Edit();
  for (const char* id : {"WumpleHousePinkDecor", "Zinnet", "Unknown"}) placed.emplace_back(id);
  // The three items before it do not need the withheld file; this one alone closes the gate. Once
  // it is removed, Play leads on although the minimaps are still missing.
  placed.emplace_back("SnowWumpleDecor");
  EXPECT_TRUE(Flow::MustWait());
  placed.pop_back();
  Play().Tap("PlayButton");
  WaitForTheGame(2);
}

TEST_F(EssentialFilesGateTest, AtLevel27TheBarHoldsThePlayerUntilTheFilesAreThere) {
  Withhold(kMinimaps);
  StartAtLevel(27);
  Play().Tap("PlayButton");
  WaitFor(kConnect);
  Picture("gate-connect");
  OpenBar();
  // Neither Back nor a tap in the corner may close the bar, which has no button to close it
  // either.
  Play().Back();
  Play().TapAt({5, 5});
  Play().Wait(7);
  Picture("gate-bar");
  EXPECT_THAT(Play().TextOf("Message"), testing::MatchesRegex("Loading\\.{1,3}"));
  EXPECT_FALSE(Play().IsShown("CloseButton"));

  // Once the server answers again, the download gets through without another tap.
  Mend();
  WaitForTheGame(8);
  EXPECT_TRUE(DownloadManager::Instance()->IsDownloadedAndUpToDate(kMinimaps));
}

TEST_F(EssentialFilesGateTest, ALostConnectionAndAStalledServerLeadBackAndTheNextTryGetsThrough) {
  AllowErrors("no connection");
  Withhold(kMinimaps, Fault::Stall);
  StartAtLevel(27);
  Play().Tap("PlayButton");
  OpenBar();
  Device().isOnline = false;
  WaitFor(kConnect);
  // Confirming while still offline must not bring the bar back.
  Play().Tap("Ok");
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown(kBar)) << "not without a network";

  Device().isOnline = true;
  OpenBar();
  // The bar bears with a stalled server for about a minute: it is still there after 58 seconds and
  // has to give way to the request to connect within the next 4.
  Play().Wait(58);
  EXPECT_TRUE(Play().IsShown(kBar));
  WaitFor(kConnect, 4);
  Mend();
  OpenBar();
  WaitForTheGame(40);
}

TEST_F(EssentialFilesGateTest, WithoutANetworkCopiesOfAnyAgeOpenIt) {
  AllowErrors("The server does not answer");
  const std::string minimaps = KeepOldMinimaps();
  Device().isOnline = false;
  StartToPlay();
  Play().Tap("PlayButton");
  WaitForTheGame(2);
  AwaitVillage();
  Picture("village-without-network");
  // The outdated copy was good enough to play with, but it is replaced in the running game as soon
  // as there is a network.
  Device().isOnline = true;
  Play().WaitUntil(
      "the old copy is replaced",
      [] { return DownloadManager::Instance()->IsDownloadedAndUpToDate(kMinimaps); }, 10);

  Quit();
  // Without any copy, being offline closes the gate again, which shows that the old file was what
  // opened it.
  ASSERT_TRUE(engine::Files::Delete(minimaps));
  Device().isOnline = false;
  StartToPlay();
  Play().Tap("PlayButton");
  WaitFor(kConnect);
}

TEST_F(EssentialFilesGateTest, OnAFullDiskAnOldCopyOpensItAndWhoHasNoneIsAskedForRoom) {
  AllowErrors("Disk is full");
  AllowErrors("Cannot delete");
  // A folder with something in it lies where the download would put its partial file, so writing
  // fails as it would on a full disk.
  const std::string minimaps = KeepOldMinimaps(), inTheWay = minimaps + ".part/in the way";
  ASSERT_TRUE(engine::Files::CreateFolder(inTheWay));
  StartToPlay();
  Play().Tap("PlayButton");
  WaitForTheGame(2);
  EXPECT_FALSE(DownloadManager::Instance()->IsUpToDate(kMinimaps));

  Quit();
  ASSERT_TRUE(engine::Files::Delete(minimaps));
  ASSERT_TRUE(engine::Files::CreateFolder(inTheWay));
  StartToPlay();
  Play().Tap("PlayButton");
  WaitFor(kMakeRoom);
  Picture("gate-make-room");
  // The popup is the one for a failed save, so the title is what tells the player that only new
  // content lacks room.
  EXPECT_EQ(Play().TextOf(std::string(kMakeRoom) + "/Frame/Ribbon/Title"), "More to explore")
      << "the game itself is saved";
  // Clearing the inner folder is enough for the next attempt, which Ok starts.
  engine::Files::Delete(inTheWay);
  Play().Tap("Ok");
  WaitForTheGame(8);
}

TEST_F(EssentialFilesGateTest, ABackdropIsWaitedForOnceItsPlaceOpensUnlessThereIsNoNetwork) {
  Withhold(kIce);
  StartAtLevel(49);
  // The withheld backdrop is not among the files wanted at level 49, so all count as downloaded
  // without it.
  Play().WaitUntil("the files of the start are there", EssentialCDNFilesManager::AreAllFilesDownloaded);
  EXPECT_FALSE(Flow::MustWait());
  // One more completed level opens the backdrop's place. Offline the player is let through without
  // it, online it has to be waited for.
  ++VuvavedSaveService::Record()->highestLevelCompletedIndex;
  Device().isOnline = false;
  EXPECT_FALSE(Flow::MustWait());
  Device().isOnline = true;
  EXPECT_TRUE(Flow::MustWait());
  EXPECT_EQ(EssentialCDNFilesManager::DownloadRatio(), 0);
  EXPECT_EQ(EssentialCDNFilesManager::DownloadRatioModified(), 1);

  Flow flow;
  int finished = 0;
  // Set before the flow starts, this gives the bar a close button. Closing it ends the flow and
  // calls back although the file is missing.
  flow.isDismissableBeforeFinishing = true;
  flow.StartFlow([&] { ++finished; });
  OpenBar();
  Play().Tap("CloseButton");
  EXPECT_EQ(finished, 1) << "where the caller allows it, the player may give up";

  Mend();
  Play().Wait(1);
  EnterGame();
  EXPECT_TRUE(DownloadManager::Instance()->IsDownloaded(kIce));
  // The flow was given up earlier, so the later arrival of the file must not call back a second
  // time.
  EXPECT_EQ(finished, 1);
}

}  // namespace
}  // namespace game
