/*
 * Opens a text tooltip at chosen places and follows its rise, its fading and its removal. The
 * service builds the tip on request and hands out the same one until it is cleaned away, so the
 * fixture's pointer stays good for the tests that don't clean. Tests read LastUse() after opening
 * to learn how long the tip will show, and turn that time into frames at 60 a second.
 */
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "support/ScreenTest.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"

using engine::Vec2;
using game::ToolTipService;
using game::ToolTipText;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class ToolTipTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    // "Empty" names no template, for a lookup that has to fail.
    auto made = TemplateOf(R"({"template":"ToolTipService","ToolTipService":{"toolTips":[
      {"name":"Tip","toolTip":"ToolTips/TextToolTip"},{"name":"Empty"}]}})");
    service = engine::Instantiate(made).Get<ToolTipService>();
    tip = service->GetToolTip<ToolTipText>("Tip");
  }
  Vec2 Place() const { return tip->GetTransform().Position(); }
  float Alpha() const { return tip->Object().Get<engine::CanvasGroup>()->Alpha(); }

  ToolTipService* service = nullptr;
  ToolTipText* tip = nullptr;
};

}  // namespace

TEST_F(ToolTipTest, RisesAndFades) {
  int opened = 0, tics = 0;
  tip->OnOpen.Add([&] { ++opened; });
  tip->OnTic.Add([&] { ++tics; });
  service->OpenAt(tip, {500, 20});
  // Opening puts LastUse() ahead, at the end of the showing, so the difference is the time left in
  // seconds; times 30 it gives the frames for half of it.
  const double lifetime = tip->LastUse() - engine::Time::Now();
  Frames(int(lifetime * 30));
  EXPECT_NEAR(Alpha(), 0.5, 0.03);
  EXPECT_EQ(Place().x, 500);
  const float risen = Place().y - 20;
  EXPECT_GT(risen, 30);

  // Again in the middle of it: from the start, at the new place.
  service->OpenAt(tip, {600, 0});
  // Had the tip gone on instead of starting over, it would be near its end now, with an alpha
  // close to 0.
  Frames(int(lifetime * 30));
  EXPECT_NEAR(Alpha(), 0.5, 0.03);
  EXPECT_NEAR(Place().y, risen, 1);
  Frames(int(lifetime * 30) + 2);
  EXPECT_EQ(Alpha(), 0);
  const Vec2 end = Place();
  const int seen = tics;
  Frames(30);
  EXPECT_EQ(Place(), end);
  EXPECT_EQ(tics, seen);
  EXPECT_EQ(opened, 2);

  tip->Clean();
  // After Clean() the opening no longer reaches the counter, and with no place given the tip keeps
  // its last x.
  service->Open(tip);
  EXPECT_EQ(Place().x, end.x);
  EXPECT_EQ(opened, 2);
}

TEST_F(ToolTipTest, StaysWithinTheScreen) {
  game::Localization::ParseCSV(
      "Id,English\nTest_Tip,Wait until level {0} before you look into this old tree\n");
  tip->toolTipText->fields = {"12"};
  tip->toolTipText->SetId("Test_Tip");
  EXPECT_EQ(tip->toolTipText->Object().Get<engine::Text>()->GetText(),
            "Wait until level 12 before you look into this old tree");
  auto corners = [](engine::Component& component) {
    return engine::RectTransform::Of(component.Object()).WorldCorners();
  };
  // Both places are 40 from an edge of the 1080 wide screen: the box has to shift inwards while
  // the tail stays near x.
  for (float x : {40.0f, 1040.0f}) {
    service->OpenAt(tip, {x, 0});
    EXPECT_GE(corners(*tip)[0].x, 0);
    EXPECT_LE(corners(*tip)[2].x, 1080);
    EXPECT_GT(corners(*tip)[2].y - corners(*tip)[0].y, 130) << "Two lines need room";
    EXPECT_NEAR(PlaceOf("Tail").x, x, 40) << "It points at what it is about";
  }
  // This is only 20 below the upper edge, though the tip in the first test rises by more than 30
  // in half its time.
  service->OpenAt(tip, {500, 1900});
  Frames(int((tip->LastUse() - engine::Time::Now()) * 60));
  EXPECT_LE(corners(*tip)[2].y, 1920) << "It rises, but not beyond the upper edge";
  EXPECT_FALSE(engine::FindObject("Tail"));
}

TEST_F(ToolTipTest, ShowsValuesThatCameAfterTheId) {
  game::Localization::ParseCSV("Id,English\nTest_Tip,Level {0}\n");
  for (const std::string level : {"12", "30"}) {
    // In the second round the id is the same as before and only the value differs, so an unchanged
    // id must not keep the old text.
    tip->toolTipText->SetId("Test_Tip");
    tip->toolTipText->fields = {level};
    service->OpenAt(tip, {500, 0});
    EXPECT_EQ(tip->toolTipText->Object().Get<engine::Text>()->GetText(), "Level " + level);
    Frames(2);
  }
}

TEST_F(ToolTipTest, KeepsOneOfEachName) {
  EXPECT_EQ(service->GetToolTip<ToolTipText>("Tip"), tip);
  EXPECT_EQ(tip->Object().Name(), "Tip(ToolTip)");
  EXPECT_EQ(service->GetToolTip<ToolTipText>("Unknown"), nullptr);
  EXPECT_EQ(service->GetToolTip<ToolTipText>("Empty"), nullptr);
  EXPECT_EQ(service->GetToolTip<ToolTipText>(""), nullptr);
  // Three lookups gave null, but just one error was logged.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Missing Tool Tip Key")));

  service->OpenAt(tip, {});
  // Leaves the tip two seconds past its last use: too fresh for the limit of 10, old enough for
  // the limit of 1.
  Frames(int((tip->LastUse() - engine::Time::Now() + 2) * 60));
  engine::Ref<ToolTipText> old = tip;
  service->CleanToolTips(10);
  Frames(1);
  EXPECT_TRUE(old);
  service->CleanToolTips(1);
  Frames(1);
  EXPECT_FALSE(old);
  EXPECT_NE(service->GetToolTip<ToolTipText>("Tip"), nullptr);
}
