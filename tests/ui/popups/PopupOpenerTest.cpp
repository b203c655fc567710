/*
 * Puts a button that opens Hello into the popup Menu and goes there and back three times, to see
 * that the opener still works after a return.
 */
#include "engine/canvas/Button.h"
#include "support/PopupTest.h"

class PopupOpenerTest : public PopupTest {};

TEST_F(PopupOpenerTest, LiesOverThePopupOfItsButtonAndGivesWayToItEachTime) {
  MakeService(R"({"Key":"Menu","ResourcePath":"Popups/BasePopup"},
                 {"Key":"Hello","ResourcePath":"Popups/BasePopup"})");
  auto* menu = Service().GetPopup<game::IPopup>("Menu");
  const auto* hello = Service().GetPopup<game::IPopup>("Hello");
  auto& button =
      engine::Instantiate(TemplateOf(R"({"template":"UI/PrimaryButton","PopupOpener":{"popup":"Hello"}})"),
                          menu->GetGameObject().Find("Frame/Body"));
  Service().OpenAndCloseOthers(menu);
  Settle();

  // Two taps open Hello just once, as a single Back leads to Menu again.
  for (int taps : {1, 2, 1}) {
    for (int i = 0; i < taps; ++i) button.Get<engine::Button>()->Click();
    Settle();
    EXPECT_EQ(Service().ActivePopup(), hello);
    EXPECT_FALSE(menu->IsOn());
    Play().Back();
    Settle();
    EXPECT_EQ(Service().ActivePopup(), menu);
    EXPECT_TRUE(menu->IsOn());
  }
}
