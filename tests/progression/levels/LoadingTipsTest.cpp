/*
 * Drives a loading popup built from inline JSON and reads the tip that each intro start leaves in
 * its text, to check that tips are withheld until the player's record reaches their level.
 */
#include <set>

#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/ScreenTest.h"
#include "ui/menus/LoadingPopup.h"

namespace game {
namespace {

using LoadingTipsTest = ScreenTest;

TEST_F(LoadingTipsTest, EachWaitHasATipThatThePlayerHasComeFarEnoughFor) {
  VuvavedSaveService::SetInstance(&engine::NewObject<VuvavedSaveService>("VuvavedSaveService"));
  int& levelReached = VuvavedSaveService::Record()->highestLevelCompletedIndex;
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
  // Index 10 admits a requiredLevel of 12 but not 13, and index 11 admits both, so the limit is
  // the index plus two. The entry with the empty key must not come up in any draw.
  levelReached = 10;
  for (int i = 0; i < 20; ++i) EXPECT_EQ(wait(), Localization::GetText("Tip_Match"));
  levelReached = 11;
  std::set<std::string> shown;
  for (int i = 0; i < 40; ++i) shown.insert(wait());
  EXPECT_EQ(shown.size(), 2u);
}

}  // namespace
}  // namespace game
