/*
 * Opens the save-progress popup again and again and checks that each tap closes it once, first
 * with the Ok button, which signs in, then with Apple's, which sets up the Apple service.
 */
#include "account/login/AppleSignInService.h"
#include "account/login/FirebaseManager.h"
#include "engine/canvas/Button.h"
#include "engine/resources/Template.h"
#include "services/identity/SaveProgressPopup.h"
#include "support/GameTest.h"

namespace game {
namespace {

class SaveProgressPopupTest : public GameTest {};

TEST_F(SaveProgressPopupTest, ClosesOnceATapHoweverOftenItIsShown) {
  Start("Gallery");
  Play().ScrollTo("SaveProgressPopup/Frame/Ok");
  Picture("save-progress");
  engine::GameObject& popup = Play().Find("SaveProgressPopup");
  // The start's own sign-in would otherwise be counted among those that the taps bring about.
  Play().WaitUntil("the start's own sign-in is over", [] { return FirebaseManager::Instance()->isLoggedIn; });
  int closes = 0, signIns = 0;
  FirebaseManager::Instance()->OnLoggedIn.Add([&](const FbLoginResult&) { ++signIns; });
  popup.Get<SaveProgressPopup>()->OnClose.Add([&] {
    ++closes;
    popup.SetActive(false);
  });

  for (int shown = 1; shown <= 3; ++shown) {
    popup.SetActive(true);
    Play().Frames(2);
    Play().Tap("SaveProgressPopup/Frame/Ok");
    EXPECT_EQ(closes, shown);
  }
  Play().Frames(5);
  EXPECT_EQ(signIns, 3);

  // The game keeps Apple's button hidden for now.
  EXPECT_FALSE(AppleSignInService::Instance().IsInitialized);
  // Counts on from 3 because closes is a running total: the fourth showing must bring it to 4, not
  // more.
  for (int shown = 4; shown <= 6; ++shown) {
    popup.SetActive(true);
    popup.Find("Frame/Apple")->Get<engine::Button>()->Click();
    EXPECT_EQ(closes, shown);
  }
  EXPECT_TRUE(AppleSignInService::Instance().IsInitialized);
}

}  // namespace
}  // namespace game
