/*
 * Checks how VersionScript reads the revision text from a resource, and how a label with that
 * script changes between the version and the player's ids after a long press. The fixture puts a
 * save service of its own in place after the screen is set up, so the tests can write ids straight
 * into its player data and read the label one frame later.
 */
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/settings/VersionScript.h"
#include "support/ScreenTest.h"
#include "support/TestResources.h"

namespace game {
namespace {

class VersionTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    VuvavedSaveService::SetInstance(&engine::NewObject<VuvavedSaveService>("VuvavedSaveService"));
  }
  static VuvavedPlayerData& Player() { return VuvavedSaveService::Instance()->playerData; }
  static const std::string& TextOf(std::string_view name) { return The<engine::Text>(name).GetText(); }
};

TEST_F(VersionTest, TheRevisionIsTrimmedOrMissed) {
  TestResources resources;
  EXPECT_EQ(VersionScript::GetVersionControlString(), "Null");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("VersionScript: Unable to find version control string"));
  resources.Write("versionControl.txt", " 4f2a main\r\n");
  EXPECT_EQ(VersionScript::GetVersionControlString(), "4f2a main");
}

TEST_F(VersionTest, TheVersionTellsWhoThePlayerIsWhenItIsHeld) {
  Show(
      R"({"name": "Version", "Rect": {"size": [400, 100]}, "Text": {"catchesTouches": true}, "VersionScript": {}})");
  Frames(1);
  const std::string version = engine::Device::Instance().version;
  EXPECT_EQ(TextOf("Version"), version);
  // At 8 frames a second, hold(4) runs 32 frames and hold(6) runs 48. The limit lies between them:
  // 4 + 4 seconds over two presses must not add up to it.
  auto hold = [](int seconds) {
    Press(PlaceOf("Version"));
    Frames(seconds * 8, 0.125f);
    Release(PlaceOf("Version"));
    return TextOf("Version");
  };
  EXPECT_EQ(hold(4), version);
  EXPECT_EQ(hold(4), version) << "it counts from the last press on";
  EXPECT_EQ(hold(6), "Missing player id.");
  Player().playerId = "A7";
  Frames(1);
  EXPECT_EQ(TextOf("Version"), "Player ID: A7\n Facebook ID: Missing facebook id");
  Player().facebookId = "F9";
  Frames(1);
  EXPECT_EQ(TextOf("Version"), "Player ID: A7\n Facebook ID: F9");
  EXPECT_EQ(hold(6), version);
}

}  // namespace
}  // namespace game
