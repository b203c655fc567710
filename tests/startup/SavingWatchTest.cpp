#include "online/GameServices.h"
#include "online/identity/client/Identity.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"

namespace game {
namespace {

class SavingWatchTest : public GameTest {
 protected:
  bool IsTold() { return Play().IsShown("SavingFailedPopup(Clone)"); }
  void AwaitTheNews() {
    Play().WaitUntil(
        "the player is told", [this] { return IsTold(); }, 5);
    Play().Wait(1);
    Picture("saving-failed");
    Play().Tap("SavingFailedPopup(Clone)/Frame/Answers/Ok");
  }
};

TEST_F(SavingWatchTest, AFullDiskIsToldOnceAndTheGameSavedWhenThereIsRoom) {
  StartInVillage();
  AllowErrors("Cannot move");
  Device().SetDiskFull(true);
  VuvavedSaveService::Record()->highScore = 77;
  VuvavedSaveService::Instance()->Save(false);
  AwaitTheNews();
  Play().Wait(12);
  EXPECT_FALSE(IsTold());

  Device().SetDiskFull(false);
  Play().Wait(6);
  Kill();
  Start("");
  EXPECT_EQ(VuvavedSaveService::Record()->highScore, 77);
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
  const auto first = player();
  EXPECT_THAT(first, testing::Pair(testing::Ne(""), testing::Ne("")));

  Device().SetDiskFull(false);
  Play().Wait(6);
  Kill();
  StartToPlay();
  EXPECT_EQ(player(), first);
}

}  // namespace
}  // namespace game
