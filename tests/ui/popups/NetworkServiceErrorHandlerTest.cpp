/*
 * Reports a missing connection on behalf of several callers and checks who is called back when the
 * player presses Ok. The callbacks add names to a list, and Settle lets the popup finish moving
 * before the next step.
 */
#include "support/PopupTest.h"
#include "ui/popups/NetworkServiceErrorHandler.h"

namespace game {
namespace {

class NetworkServiceErrorHandlerTest : public PopupTest {
 protected:
  void SetUp() override {
    PopupTest::SetUp();
    NewPopupService::CreateInstance();
    OpenScene();
  }
  void Miss(const std::string& who) {
    NetworkServiceErrorHandler::CallGenericNoInternetEvent([this, who] { calledBack_.push_back(who); });
  }
  static bool IsShown() { return engine::FindObject("FbNoInternetPopup(Clone)"); }
  void PressOk() {
    Play().Tap("FbNoInternetPopup(Clone)/Frame/Answers/Ok");
    Settle();
  }

  std::vector<std::string> calledBack_;
};

TEST_F(NetworkServiceErrorHandlerTest, CallsBackTheLastWhoAskedOnceThePlayerHasSeenIt) {
  engine::NewObject<NetworkServiceErrorHandler>("A scene's own handler");
  Miss("store");
  Miss("team");
  Settle();
  // Takes the place of the callers before it, though the popup is open already; one press answers
  // just this one.
  Miss("mailbox");
  Settle();
  EXPECT_TRUE(IsShown());
  EXPECT_TRUE(calledBack_.empty());
  PressOk();
  EXPECT_FALSE(IsShown());
  EXPECT_THAT(calledBack_, testing::ElementsAre("mailbox"));
}

TEST_F(NetworkServiceErrorHandlerTest, ShowsItAgainToWhoTriesAgainAtOnceAndAfterAChangeOfScene) {
  // The callback asks again while it runs, so Ok brings the popup back. The change of scene then
  // drops that second request, and its name doesn't reach the list.
  NetworkServiceErrorHandler::CallGenericNoInternetEvent([this] { Miss("second try"); });
  Settle();
  PressOk();
  ASSERT_TRUE(IsShown());
  OpenScene();
  Settle();
  ASSERT_FALSE(IsShown());
  Miss("next scene");
  Settle();
  PressOk();
  EXPECT_FALSE(IsShown());
  EXPECT_THAT(calledBack_, testing::ElementsAre("next scene"));
}

}  // namespace
}  // namespace game
