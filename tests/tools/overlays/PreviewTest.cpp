#include <gtest/gtest.h>

#include "engine/app/Preview.h"
#include "foundation/texts/Localization.h"

namespace game {
namespace {

// As "--preview" does: with no player, no popup service and nothing else of a game. These begin something
// once they have come.
TEST(PreviewTest, APopupIsDrawnWithoutAGame) {
  Localization::CreateInstance(nullptr);
  for (const char* popup : {"ChooseOneEventPopupSPRING", "ChooseOneEventRulePopupSPRING",
                            "EventsCalendarPopup", "WumpleberryHarvestSequencePopup"})
    EXPECT_EQ(engine::DrawPreview(std::string("Popups/") + popup, {90, 160}, 2).width, 90) << popup;
}

}  // namespace
}  // namespace game
