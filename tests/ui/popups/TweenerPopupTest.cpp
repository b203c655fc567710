/*
 * Runs a popup's intro and outro frame by frame and checks the card's height and scale and the
 * order of the events. Handlers append a phrase to one shared list and Take() empties it, so an
 * expectation covers just what happened since the one before.
 */
#include "support/WorldTest.h"
#include "ui/popups/TweenerPopup.h"

using testing::ElementsAre;

namespace {

class TweenerPopupTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    popup = &engine::NewObject<Popup>("Popup");
    popup->movementTarget = &engine::NewObject("Card", &popup->Object());
    popup->IntroStartEvent.Add([this](game::IPopup&) { happened.push_back("comes"); });
    popup->IntroEndEvent.Add([this](game::IPopup&) { happened.push_back("is open"); });
    popup->OutroEndEvent.Add([this](game::IPopup&) { happened.push_back("is gone"); });
  }
  std::vector<std::string> Take() { return std::exchange(happened, {}); }

  class Popup : public game::TweenerPopup {};
  Popup* popup = nullptr;
  std::vector<std::string> happened;
};

}  // namespace

TEST_F(TweenerPopupTest, GrowsWhileItHops) {
  const engine::Transform& card = popup->movementTarget->transform;
  popup->SetIsOn(true);
  // The repeated call must not start a second intro, so "comes" is expected once.
  popup->SetIsOn(true);
  Frames(30);
  EXPECT_NEAR(card.Position().y, 3, 0.05);
  EXPECT_LT(card.LocalScale().x, 1);
  Frames(32);
  EXPECT_NEAR(card.Position().y, 0, 1e-4);
  EXPECT_EQ(card.LocalScale().x, 1);
  EXPECT_THAT(Take(), ElementsAre("comes", "is open"));

  // One transition ends at once when the other begins.
  popup->SetIsOn(false);
  Frames(10);
  popup->SetIsOn(true);
  EXPECT_THAT(Take(), ElementsAre("is gone", "comes"));
  popup->SetIsOn(false);
  // No frame has passed since the popup was turned on again, yet the intro's end is reported at
  // once; "is gone" waits for the outro to run.
  EXPECT_THAT(Take(), ElementsAre("is open"));
  Frames(62);
  EXPECT_THAT(Take(), ElementsAre("is gone"));
}
