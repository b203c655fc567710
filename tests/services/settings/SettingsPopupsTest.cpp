/*
 * Tests the settings and about popups alone, without the title or the popup service. Open shows a
 * popup's template and waits until it is up; the tests then click its buttons or press places on
 * the screen and count the events it raises. Device and clock are shared by the whole program, so
 * the tests replace parts of them and TearDown puts them back.
 */
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/settings/AboutPopup.h"
#include "services/settings/VuvavedSettingsPopup.h"
#include "support/ScreenTest.h"

using engine::Device;
using testing::HasSubstr;

namespace {

class SettingsPopupsTest : public ScreenTest {
 protected:
  void TearDown() override {
    // Also drops the share function, which refers to a local variable of a test that has ended.
    Device::Instance() = {};
    engine::SetUtcClock({});
    ScreenTest::TearDown();
  }
  template <class T>
  static T& Open(const std::string& name, const std::string& folder = "Popups") {
    // The pieces join to {"template":"Popups/SettingsPopup"} for the default folder.
    Show(R"({"template":")" + folder + "/" + name + R"("})");
    auto& popup = *engine::FindObject(name)->Get<T>();
    popup.SetIsOn(true);
    Frames(40);
    return popup;
  }
};

}  // namespace

TEST_F(SettingsPopupsTest, SharesOnceForEachTimeInFront) {
  std::string shared;
  Device::Instance().share = [&](const std::string&, const std::string&, const std::string& text) {
    shared += text;
  };
  Open<game::VuvavedSettingsPopup>("SettingsPopup");
  auto tapShare = [&] {
    The<engine::Button>("Share").Click();
    Frames(1);
    // Returns the shared text and clears it, so each tap is judged by itself.
    return std::exchange(shared, "");
  };
  EXPECT_THAT(tapShare(), HasSubstr("game!\nhttps://"));
  engine::World::Instance().Focus(false);
  // Time alone must not free the button; only the return of the focus does.
  Frames(60);
  EXPECT_EQ(tapShare(), "") << "The sheet is open still";
  engine::World::Instance().Focus(true);
  Frames(1);
  EXPECT_NE(tapShare(), "");
}

TEST_F(SettingsPopupsTest, SwitchesOffWhatNobodyAnswers) {
  auto& popup = Open<game::VuvavedSettingsPopup>("SettingsPopup");
  int asked = 0;
  // Nobody listens yet, so the click disables the button instead of doing nothing.
  The<engine::Button>("Support").Click();
  EXPECT_FALSE(The<engine::Button>("Support").IsInteractable());
  popup.SupportClickEvent.Add([&] { ++asked; });
  // The button looks for listeners when the popup is activated. Three rounds also show that its
  // own handler is not added anew each time: one click must ask once.
  for (int i = 0; i < 3; ++i) {
    popup.SetGameObjectActive(false);
    popup.SetGameObjectActive(true);
  }
  EXPECT_TRUE(The<engine::Button>("Support").IsInteractable());
  The<engine::Button>("Support").Click();
  EXPECT_EQ(asked, 1);
}

TEST_F(SettingsPopupsTest, TheTutorialsScrimLeavesOnlyTheProfileButtonToTap) {
  auto& popup = Open<game::VuvavedSettingsPopup>("SettingsPopup");
  int edits = 0, others = 0;
  The<engine::Button>("Profile").SetInteractable(false);  // The editor would cover the rest.
  popup.editProfileButtonFTUE->Clicked.Add([&] { ++edits; });
  popup.AboutButtonClicked.Add([&] { ++others; });
  popup.CloseEvent.Add([&] { ++others; });
  auto tapAround = [] {
    for (engine::Vec2 place : {PlaceOf("Profile"), PlaceOf("About"), engine::Vec2{5, 5}}) {
      Press(place);
      Release(place);
    }
  };
  popup.editProfileScrim->SetActive(true);
  Frames(1);
  // Of the three taps only the one on the profile place gets through, to the tutorial's own
  // button. About and the corner are held off by the scrim.
  tapAround();
  EXPECT_EQ(edits, 1);
  EXPECT_EQ(others, 0);

  popup.editProfileScrim->SetActive(false);
  tapAround();
  // Without the scrim the ordinary profile button is hit, which is disabled, so edits stays at 1.
  // About and the corner, which closes the popup, add one each.
  EXPECT_EQ(edits, 1);
  EXPECT_EQ(others, 2);
}

TEST_F(SettingsPopupsTest, TellsDevelopersWhenAdsComeBack) {
  const engine::DateTime now = *engine::DateTime::Of(2026, 12, 18, 9, 0, 0, engine::Zone::Utc);
  // The clock stands still, so the time left is exact to the second.
  engine::SetUtcClock([now] { return now; });
  Device::Instance().cheats = false;
  auto& popup = Open<game::AboutPopup>("AboutPopup", "Debug");
  EXPECT_EQ(engine::FindObject("Cheats"), nullptr);

  Device::Instance().cheats = true;
  game::VuvavedSaveService::CreateInstance();
  auto shown = [&](engine::TimeSpan left) {
    game::VuvavedSaveService::Record()->interstitialGracePeriodEndDate = now + left;
    // The text is worked out on activation, so the popup is switched off and on after the date has
    // changed.
    popup.SetGameObjectActive(false);
    popup.SetGameObjectActive(true);
    return The<engine::Text>("Ads").GetText();
  };
  // 86400 + 7200 + 180 + 4 seconds are one day, two hours, three minutes and four seconds; the
  // smaller parts are padded to two digits.
  EXPECT_EQ(shown(engine::TimeSpan::FromSeconds(86400 + 2 * 3600 + 3 * 60 + 4)), "1d02h03m04s");
  // With nothing left the period counts as over, not as "0d".
  EXPECT_EQ(shown(engine::TimeSpan()), "Ads Should Be Shown");
  int reloads = 0;
  popup.ResetCollectionScreenClickedEvent.Add([&] { ++reloads; });
  The<engine::Button>("Village").Click();
  EXPECT_EQ(reloads, 1);
}
