/*
 * Builds meters from small JSON scenes, sets amounts, steps the frames by hand and compares what
 * the images, the text and the stars show. The second argument of Frames is the time of one frame
 * in seconds, so how far a transition has come can be worked out beforehand. The steps inside a
 * test build on each other, as a new amount starts from where the last one left the meter.
 */
#include "support/ScreenTest.h"
#include "ui/meters/ImageFillMeter.h"
#include "ui/meters/ScoreMeter.h"
#include "ui/meters/UIMultipleImagerFillMeter.h"
#include "ui/meters/UITextInteger.h"

namespace game {
namespace {

using engine::ImageView;
using testing::ElementsAre;
using testing::IsEmpty;

class MetersTest : public ScreenTest {
 protected:
  // How much of each image is filled.
  static std::vector<float> Fills(std::initializer_list<const char*> names) {
    std::vector<float> fills;
    for (const char* name : names) fills.push_back(The<ImageView>(name).FillAmount());
    return fills;
  }
};

TEST_F(MetersTest, ABarTakesTheSameTimeForEveryWayAndTellsWhenItIsThere) {
  Show(R"({"name": "Bar", "Image": {}, "ImageFillMeter": {"image": "."}})");
  auto& meter = The<ImageFillMeter>("Bar");
  auto& image = The<ImageView>("Bar");
  std::vector<float> arrived;
  meter.TransitionDoneEvent.Add([&](float value) { arrived.push_back(value); });
  meter.SetInitialValue(0.2f);
  EXPECT_EQ(image.FillAmount(), 0.2f);

  meter.SetFillAmount(0.7f);
  // Two frames of 0.125 s are half of the 0.5 s that a change takes: 0.2 + (0.7 - 0.2) / 2 = 0.45.
  Frames(2, 0.125f);
  EXPECT_FLOAT_EQ(image.FillAmount(), 0.45f);
  // The same target again must not start the way anew, or the fill would stand at 0.575 two frames
  // later.
  meter.SetFillAmount(0.7f);
  Frames(2, 0.125f);
  EXPECT_EQ(image.FillAmount(), 0.7f);
  EXPECT_THAT(arrived, ElementsAre(0.7f));

  meter.SetFillAmount(1);
  Frames(2, 0.125f);
  // The turn comes at 0.85, before 1 is reached, so 1 is missing from the arrivals.
  meter.SetFillAmount(0.35f);
  Frames(2, 0.125f);
  EXPECT_FLOAT_EQ(image.FillAmount(), 0.6f) << "half of the way back from 0.85";
  Frames(3, 0.125f);
  EXPECT_THAT(arrived, ElementsAre(0.7f, 0.35f));

  for (float noNumber : {NAN, INFINITY}) {
    // Neither setter takes such a value: the fill stays at the last real number.
    meter.SetFillAmount(noNumber);
    Frames(2);
    meter.SetInitialValue(noNumber);
    EXPECT_EQ(image.FillAmount(), 0.35f);
  }

  meter.hasTransitionEffect = false;
  meter.SetFillAmount(0.9f);
  EXPECT_EQ(image.FillAmount(), 0.9f);
  meter.hasTransitionEffect = true;
  meter.transitionDuration = 0;
  meter.SetFillAmount(0.1f);
  // A frame without time moves nothing even when the duration is 0; the next one goes all the way.
  Frames(1, 0);
  EXPECT_EQ(image.FillAmount(), 0.9f);
  Frames(1);
  EXPECT_EQ(image.FillAmount(), 0.1f);
}

TEST_F(MetersTest, ACounterEndsOnTheExactNumberAtAnyFrameRate) {
  Show(R"({"name": "Coins", "Text": {}, "UITextInteger": {"text": "."}})");
  auto& counter = The<UITextInteger>("Coins");
  auto& text = The<engine::Text>("Coins");
  counter.SetAmount(100);
  counter.SetInitialValue(100);
  EXPECT_EQ(text.GetText(), "100");
  counter.SetInitialValue(150);
  EXPECT_EQ(text.GetText(), "100") << "never beyond the amount";

  counter.SetAmount(1100);
  // Half of the time is half of the way: 100 + 1000 / 2 = 600.
  Frames(1, 0.25f);
  EXPECT_EQ(text.GetText(), "600");
  int amount = 16'777'217;  // More than a float can tell apart.
  for (float frame : {1.0f / 144, 1.0f / 60, 1.0f / 7, 3.0f}) {
    // Runs from 16,777,218 to 16,777,221. Floats are 2 apart up here, so a counter that ended on a
    // float would miss the odd ones.
    counter.SetAmount(++amount);
    // Half a second in whole frames, rounded down, and two more: 5 frames of 1/7 s, 2 of 3 s.
    Frames(static_cast<int>(0.5f / frame) + 2, frame);
    EXPECT_EQ(text.GetText(), "16,777,2" + std::to_string(amount % 100)) << frame;
  }
}

TEST_F(MetersTest, ABarOfSeveralImagesFillsOneAfterTheOther) {
  Show(R"({"name": "A", "Image": {}}, {"name": "B", "Image": {}}, {"name": "C", "Image": {}},
          {"name": "Bar", "UIMultipleImagerFillMeter": {"images": ["A", "B", "C"]}})");
  auto& meter = The<UIMultipleImagerFillMeter>("Bar");
  meter.SetFillAmount(0.5f);
  Frames(3, 0.25f);
  // Half of three images is one and a half.
  EXPECT_THAT(Fills({"A", "B", "C"}), ElementsAre(1, 0.5f, 0));
}

TEST_F(MetersTest, StarsStandAtTheirThresholdsAndLightUpForGood) {
  Show(R"({"name": "Bar", "Image": {}, "ImageFillMeter": {"image": "."},
           "ScoreMeter": {"imageFillMeter": ".", "star1": "One", "star2": "Two", "star3": "Three",
                          "startPosition": "Begin", "endPosition": "End"},
           "children": [{"name": "Begin", "Rect": {"offset": [-100, 0]}}, {"name": "End", "Rect": {"offset": [100, 0]}},
                        {"name": "One", "Rect": {"size": [10, 10]}, "ScoreMeterStar": {}},
                        {"name": "Two", "Rect": {"size": [10, 10]}, "ScoreMeterStar": {}},
                        {"name": "Three", "Rect": {"size": [10, 10]}, "ScoreMeterStar": {}}]})");
  auto& meter = The<ScoreMeter>("Bar");
  meter.SetStar1Fill(0.3f);
  meter.SetStar2Fill(0.6f);
  meter.SetStar3Fill(0.9f);
  // 0.9 of the way from -100 to 100 is -100 + 0.9 * 200 = 80.
  EXPECT_NEAR(engine::RectTransform::Of(At("Three")).AnchoredPosition().x, 80, 0.01f);

  auto lit = [] {
    std::vector<std::string> names;
    for (const char* name : {"One", "Two", "Three"})
      if (The<ScoreMeterStar>(name).isActive()) names.push_back(name);
    return names;
  };
  EXPECT_THAT(lit(), IsEmpty());
  // The stars light up inside the call, with no frame in between: 0.65 is past 0.3 and 0.6 but not
  // 0.9.
  meter.SetFillAmount(0.65f);
  EXPECT_THAT(lit(), ElementsAre("One", "Two"));
  meter.SetFillAmount(0.1f);
  EXPECT_THAT(lit(), ElementsAre("One", "Two"));
  meter.SetFillAmount(1.4f);
  EXPECT_EQ(meter.fillAmount(), 1);
  EXPECT_THAT(lit(), ElementsAre("One", "Two", "Three"));
}

}  // namespace
}  // namespace game
