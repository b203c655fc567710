/*
 * Checks labels whose text depends on a version file, on how long a finger rests on them, or on
 * the player's progress. The fixture installs a new save service for each test, and the tests
 * change its player data directly through Player(). Labels are not told of such a change: they
 * pick it up in the next frame or when a popup's intro starts.
 */
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/ScreenTest.h"
#include "support/TestResources.h"
#include "ui/menus/LoadingPopup.h"
#include "ui/texts/LoadingScreenTips.h"
#include "ui/texts/VersionScript.h"

namespace game {
namespace {

// Texts that depend on who plays.
class PlayerLabelsTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    VuvavedSaveService::SetInstance(&engine::NewObject<VuvavedSaveService>("VuvavedSaveService"));
  }
  static VuvavedPlayerData& Player() { return VuvavedSaveService::Instance()->playerData; }
  static const std::string& TextOf(std::string_view name) { return The<engine::Text>(name).GetText(); }
};

TEST_F(PlayerLabelsTest, TheRevisionIsTrimmedOrMissed) {
  TestResources resources;
  EXPECT_EQ(VersionScript::GetVersionControlString(), "Null");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("VersionScript: Unable to find version control string"));
  // The blank in front and the line end go, the blank inside stays.
  resources.Write("versionControl.txt", " 4f2a main\r\n");
  EXPECT_EQ(VersionScript::GetVersionControlString(), "4f2a main");
}

TEST_F(PlayerLabelsTest, TheVersionTellsWhoThePlayerIsWhenItIsHeld) {
  Show(
      R"({"name": "Version", "Rect": {"size": [400, 100]}, "Text": {"catchesTouches": true}, "VersionScript": {}})");
  Frames(1);
  const std::string version = engine::Device::Instance().version;
  EXPECT_EQ(TextOf("Version"), version);
  // Eight frames of 0.125 s make one second of holding.
  auto hold = [](int seconds) {
    Press(PlaceOf("Version"));
    Frames(seconds * 8, 0.125f);
    Release(PlaceOf("Version"));
    return TextOf("Version");
  };
  EXPECT_EQ(hold(4), version);
  // Two holds of 4 s come to 8 s, more than the 6 s that suffice below, so separate presses must
  // not add up.
  EXPECT_EQ(hold(4), version) << "it counts from the last press on";
  EXPECT_EQ(hold(6), "Missing player id.");
  Player().playerId = "A7";
  // Without a new press, the shown text follows the player data.
  Frames(1);
  EXPECT_EQ(TextOf("Version"), "Player ID: A7\n Facebook ID: Missing facebook id");
  Player().facebookId = "F9";
  Frames(1);
  EXPECT_EQ(TextOf("Version"), "Player ID: A7\n Facebook ID: F9");
  EXPECT_EQ(hold(6), version);
}

TEST_F(PlayerLabelsTest, EachWaitHasATipThatThePlayerHasComeFarEnoughFor) {
  Show(
      R"({"name": "Popup", "LoadingPopup": {}, "children": [{"name": "Tips", "children": [{"name": "Words", "Text": {}}],
    "LoadingScreenTips": {"m_tipsText": "Words", "m_tips": [
      {"key": ""}, {"key": "Tip_Match", "requiredLevel": 12}, {"key": "Tip_Swap", "requiredLevel": 13}]}}]})");
  const engine::GameObject& tips = *The<LoadingPopup>("Popup").Object().Find("Tips");
  auto wait = [&] {
    The<LoadingPopup>("Popup").DispatchIntroStartEvent();
    return tips.IsActive() ? tips.Find("Words")->Get<engine::Text>()->GetText() : "";
  };
  EXPECT_EQ(wait(), "");
  // Index 10 is enough for the tip of level 12 but not for that of level 13, so the limit is index
  // + 2. The entry with the empty key must not turn up in any of the twenty rounds.
  Player().highestLevelCompletedIndex = 10;
  for (int i = 0; i < 20; ++i) EXPECT_EQ(wait(), Localization::GetText("Tip_Match"));
  Player().highestLevelCompletedIndex = 11;
  EXPECT_EQ(wait(), Localization::GetText("Tip_Swap")) << "each once before any comes again";
  // Two tips qualify now, so the two waits of a round must differ, whichever comes first.
  for (int round = 0; round < 5; ++round) EXPECT_NE(wait(), wait());
}

}  // namespace
}  // namespace game
