#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"

namespace game {
namespace {

TEST_F(GameTest, AFullDiskIsToldOnceAndTheGameSavedWhenThereIsRoom) {
  StartInVillage();
  AllowErrors("Cannot move");
  Device().SetDiskFull(true);
  VuvavedSaveService::Record()->highScore = 77;
  VuvavedSaveService::Instance()->Save(false);
  const auto isTold = [this] { return Play().IsShown("SavingFailedPopup(Clone)"); };
  Play().WaitUntil("the player is told", isTold, 5);
  Play().Wait(1);
  Picture("saving-failed");
  Play().Tap("SavingFailedPopup(Clone)/Frame/Answers/Ok");
  Play().Wait(12);
  EXPECT_FALSE(isTold());

  Device().SetDiskFull(false);
  Play().Wait(6);
  Kill();
  Start("");
  EXPECT_EQ(VuvavedSaveService::Record()->highScore, 77);
}

}  // namespace
}  // namespace game
