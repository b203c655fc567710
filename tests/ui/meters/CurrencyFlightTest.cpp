/*
 * Follows a gain of currency from the chest to the counter: coins burst out and fly, a label tells
 * the amount, and CoinFloatUpdate announces the value to show. The fixture collects those
 * announcements in order, and the tests compare them with the coins still in the air. What matters
 * most is that the counter ends on the right number at any frame rate, when the hud is switched
 * off and when a loss overtakes a gain. A counting text and particles with a target are checked as
 * well.
 */
#include "support/ScreenTest.h"
#include "support/TestResources.h"
#include "ui/meters/CoinFloatHud.h"
#include "ui/meters/CountUpText.h"
#include "ui/meters/CurrencyCountTooltip.h"
#include "ui/meters/ParticleTarget2.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class CurrencyFlightTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    resources_.Write("Coin.template.json", R"({"name": "Coin", "Image": {}, "CoinFloater": {}})");
    resources_.Write("Gain.template.json",
                     R"({"name": "Gain", "Text": {}, "CanvasGroup": {}, "CurrencyCountTooltip": {
        "m_numberText": ".", "m_canvasGroup": ".", "m_delay": 0.5, "m_moveSize": 100, "m_isMoving": true, "m_isFading": true}})");
    Show(
        R"({"name": "Chest", "Rect": {"offset": [-300, -500]}}, {"name": "Icon", "Rect": {"offset": [300, 700]}},
            {"name": "Hud", "CoinFloatHud": {
                "m_floaterPrefab": "Coin", "m_currencyTooltipPrefab": "Gain", "m_radius": 90, "m_currencyCountDisplacement": 40,
                "m_burstDuration": 0.25, "m_floatDelay": 0.125, "m_floatDuration": 0.375, "m_floatTimeGap": 0.0625}})");
    The<CoinFloatHud>("Hud").CoinFloatUpdate.Add([this](int value) { shown_.push_back(value); });
  }
  static void Win(int delta, int value) {
    The<CoinFloatHud>("Hud").StartFloat(delta, value, At("Chest"), {}, At("Icon"));
  }
  static std::vector<CoinFloater*> Coins() { return At("Hud").GetAllInChildren<CoinFloater>(); }
  static engine::Vec2 Place(const engine::Component& component) {
    return component.GetTransform().Position();
  }

  TestResources resources_;
  std::vector<int> shown_;
};

TEST_F(CurrencyFlightTest, CoinsSpringOutAndFlyToTheCounter) {
  Win(25, 125);
  ASSERT_EQ(Coins().size(), 3u);
  CoinFloater* first = Coins()[0];
  engine::Vec2 chest = At("Chest").transform.Position();
  EXPECT_EQ(Place(*first), chest);
  // The burst is over after these 16 frames, so the coins stand at the full radius of 90 around
  // the chest.
  Frames(16, 1.0f / 64);
  EXPECT_NEAR(Distance(Place(*first), chest + engine::Vec2(0, 90)), 0, 0.1f) << "straight above";
  EXPECT_NEAR(Distance(Place(*Coins()[1]), chest), 90, 0.1f);
  // The first coin lands after 16 + 8 + 24 = 48 frames. 16 + 31 = 47 is one too few, and the next
  // frame brings the number.
  Frames(31, 1.0f / 64);
  EXPECT_THAT(shown_, IsEmpty());
  Frames(1, 1.0f / 64);
  EXPECT_THAT(shown_, ElementsAre(125));
  EXPECT_EQ(Coins().size(), 2u);
  // The other two coins follow 4 and 8 frames after the first. They announce nothing more, since
  // the first has already delivered the value.
  Frames(8, 1.0f / 64);
  EXPECT_THAT(Coins(), IsEmpty());
  EXPECT_THAT(shown_, ElementsAre(125));

  Win(1000, 1125);
  // A gain forty times as large makes just ten coins, not forty times as many.
  EXPECT_EQ(Coins().size(), 10u);
}

TEST_F(CurrencyFlightTest, TheCounterEndsOnTheLastNumberAtAnyFrameRate) {
  // The last frame time, two seconds, is longer than a whole flight of 0.75 seconds, so several
  // stages must be completed within a single frame.
  for (float frame : {1.0f / 120, 1.0f / 13, 2.0f}) {
    shown_.clear();
    Win(10, 110);
    Frames(1, frame);
    Win(500, 610);
    Win(7, 617);
    // About two seconds and three frames over, enough for the last coin at every rate.
    Frames(static_cast<int>(2 / frame) + 3, frame);
    EXPECT_THAT(shown_, ElementsAre(110, 610, 617)) << frame;
    EXPECT_THAT(Coins(), IsEmpty());
  }
}

TEST_F(CurrencyFlightTest, NoGainIsForgottenWhenNothingCanFly) {
  Win(10, 110);
  Win(10, 120);
  // Coins in the air cannot land on a hud that is off, so their values are announced at once,
  // oldest first.
  At("Hud").SetActive(false);
  EXPECT_THAT(shown_, ElementsAre(110, 120));
  auto* hud = engine::FindObject("Hud", engine::Inactive::Include);
  // A gain given to the inactive hud is announced without coins, and none may turn up once it is
  // active again.
  hud->Get<CoinFloatHud>()->StartFloat(10, 130, At("Chest"), {}, At("Icon"));
  hud->SetActive(true);
  Frames(1);
  EXPECT_THAT(Coins(), IsEmpty());
  Win(0, 130);
  // The first 130 comes from the inactive hud, the second from the gain of 0, which has nothing to
  // fly.
  EXPECT_THAT(shown_, ElementsAre(110, 120, 130, 130));

  shown_.clear();
  Win(10, 140);
  // The loss is shown while the coins for 140 are still on their way. Their value is out of date
  // by then and must not replace 40 when they land.
  Win(-100, 40);
  Frames(120);
  EXPECT_THAT(shown_, ElementsAre(40)) << "the older gain arrives later";
}

TEST_F(CurrencyFlightTest, ALabelSaysHowMuchAndRisesWhileItFades) {
  Win(1250, 1250);
  auto* label = At("Hud").GetInChildren<CurrencyCountTooltip>();
  EXPECT_EQ(label->Object().Get<engine::Text>()->GetText(), "+1,250");
  float start = Place(*label).y;
  EXPECT_NEAR(start, At("Chest").transform.Position().y - 40, 0.01f);
  // A quarter of a second is half of the label's 0.5. It has risen 25 of its 100 by then but lost
  // only an eighth of its alpha, the cube of one half, so it stays readable at first.
  Frames(16, 1.0f / 64);
  EXPECT_NEAR(Place(*label).y, start + 25, 0.01f);
  EXPECT_NEAR(label->Object().Get<engine::CanvasGroup>()->Alpha(), 1 - 0.125f, 0.03f);
  // 33 frames in all, one more than the 32 that make up half a second.
  Frames(17, 1.0f / 64);
  EXPECT_FALSE(label->Object().IsActive());
}

TEST_F(CurrencyFlightTest, ATextCountsUpFromTheMomentItIsSwitchedOn) {
  Show(R"({"name": "Score", "Text": {}, "CountUpText": {"m_targetValue": 200, "m_counting": true}})");
  auto& text = The<engine::Text>("Score");
  EXPECT_EQ(text.GetText(), "0");
  // Half a second brings half of 200, so the whole count takes one second.
  Frames(2, 0.25f);
  EXPECT_EQ(text.GetText(), "100");
  Frames(2, 0.25f);
  EXPECT_EQ(text.GetText(), "200");
  // A target set from code shows in the next frame, without counting towards it.
  The<CountUpText>("Score").SetTargetValue(40);
  Frames(1);
  EXPECT_EQ(text.GetText(), "40");
}

TEST_F(CurrencyFlightTest, ParticlesTellOnceThatTheyReachedTheirTarget) {
  const std::string target = R"({"name": "Effect", "ParticleSystem": {"bursts": [[0, 5]], "lifetime": 0.5},
                                 "ParticleTarget2": {"heroName": "Meter"}})";
  Show(R"({"name": "Meter", "Rect": {"offset": [0, 500]}}, )" + target);
  int reached = 0;
  auto& attractor = The<ParticleTarget2>("Effect");
  attractor.ParticleReachedTarget.Add([&] { ++reached; });
  Frames(60);
  // Five particles fly, but the arrival is told once for the whole burst.
  EXPECT_EQ(reached, 1);

  // Above the screen there is nothing to fly to.
  engine::RectTransform::Of(At("Meter")).SetAnchoredPosition({0, 2000});
  // The effect runs a second time, so the count staying at 1 means that this run announced no
  // arrival.
  attractor.Init();
  The<engine::ParticleSystem>("Effect").Play();
  Frames(60);
  EXPECT_EQ(reached, 1);
}

}  // namespace
}  // namespace game
