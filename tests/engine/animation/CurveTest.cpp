/*
 * Reads easings, curves and gradients from the JSON an author would write and compares single
 * values with results worked out by hand. Curves and gradients are also written back to JSON and
 * read again, which must not change what they evaluate to. Faulty texts have to yield exactly one
 * problem each.
 */
#include <gmock/gmock.h>

#include "engine/animation/Curve.h"
#include "engine/animation/Gradient.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Without a place for problems the text must be read cleanly, or the calling test fails. With one,
// the list is replaced, not extended, so a loop can pass the same vector each time.
template <class T>
T Authored(const char* text, std::vector<std::string>* problems = nullptr) {
  FieldReader reader(FieldReader::Source::Authored);
  T value{};
  FieldType<T>::Read(value, Json::Parse(text), reader);
  if (problems) {
    *problems = reader.Problems();
  } else {
    EXPECT_THAT(reader.Problems(), IsEmpty());
  }
  return value;
}

TEST(EasingTest, EveryEasingRunsFromStartToEndInItsOwnShape) {
  for (auto& [name, number] : EnumTableOf(Ease{}).Entries()) {
    auto ease = static_cast<Ease>(number);
    EXPECT_EQ(Eased(ease, 0), 0) << name;
    EXPECT_EQ(Eased(ease, 1), 1) << name;
    // The tolerance leaves room for easings that start steeply: a circular one has already reached
    // sqrt(1 - 0.9999²), about 0.014, at this point.
    EXPECT_NEAR(Eased(ease, 0.0001f), 0, 0.02) << name << " jumps at its start";
    EXPECT_NEAR(Eased(ease, 0.9999f), 1, 0.02) << name << " jumps at its end";
  }
  struct Case {
    Ease ease;
    float t, expected;
  };
  for (auto [ease, t, expected] : {Case{Ease::InQuad, 0.5f, 0.25f},
                                   {Ease::OutCubic, 0.5f, 0.875f},
                                   {Ease::InOutQuart, 0.25f, 0.03125f},
                                   {Ease::InOutSine, 0.5f, 0.5f},
                                   {Ease::InExpo, 0.5f, 0.03125f},
                                   {Ease::OutCirc, 0.4f, 0.8f},
                                   {Ease::InBack, 0.5f, -0.0876975f},
                                   {Ease::OutBounce, 1 / 2.75f, 1},
                                   {Ease::OutElastic, 0.15f, 1.3535534f}}) {
    EXPECT_NEAR(Eased(ease, t), expected, 1e-4) << EnumName(ease);
  }
  // The overshoot scales a squared term beside the cubic one, so at 0 just the cubic remains.
  EXPECT_EQ(Eased(Ease::OutBack, 0.5f, 0), Eased(Ease::OutCubic, 0.5f)) << "without overshoot";
  EXPECT_GT(Eased(Ease::OutBack, 0.6f, 4), Eased(Ease::OutBack, 0.6f, 1));
}

TEST(CurveTest, FollowsItsKeys) {
  Curve smooth = Authored<Curve>("[[0, 0], [1, 10], [3, 10], [4, 0]]");
  EXPECT_FLOAT_EQ(smooth.Evaluate(-1), 0);
  EXPECT_FLOAT_EQ(smooth.Evaluate(0.5f), 5);
  EXPECT_FLOAT_EQ(smooth.Evaluate(2), 10) << "never beyond the values of its keys";
  EXPECT_FLOAT_EQ(smooth.Evaluate(9), 0);

  // InQuad gives 4 * 0.5² = 1 halfway to the second key, and Hold keeps 4 until the moment of the
  // third. That one arrives with slope 0 and leaves with slope 2: halfway through its span of 2
  // the slope adds 0.125 * 2 * 2 = 0.5 to the 8.
  Curve mixed = Authored<Curve>(R"([[0, 0, "InQuad"], [1, 4, "Hold"], [2, 8, 0, 2], [4, 8, 0]])");
  EXPECT_FLOAT_EQ(mixed.Evaluate(0.5f), 1);
  EXPECT_FLOAT_EQ(mixed.Evaluate(1.99f), 4);
  EXPECT_FLOAT_EQ(mixed.Evaluate(2), 8);
  EXPECT_FLOAT_EQ(mixed.Evaluate(3), 8.5f) << "leaves with the slope it was given";

  Curve jump = Authored<Curve>("[[0, 0], [1, 1], [1, 5], [2, 5]]");
  EXPECT_FLOAT_EQ(jump.Evaluate(1), 5) << "two keys at one moment: the later counts from there";
  EXPECT_FLOAT_EQ(Authored<Curve>("\"InCubic\"").Evaluate(0.5f), 0.125f);

  for (const Curve& curve : {smooth, mixed, jump, Curve(Ease::OutBack)})
    EXPECT_FLOAT_EQ(FromJson<Curve>(ToJson(curve)).Evaluate(0.3f), curve.Evaluate(0.3f));
}

TEST(CurveTest, RefusesWhatIsNoCurve) {
  std::vector<std::string> problems;
  for (auto [text, expected] : {std::pair{"\"Fast\"", "is no easing"},
                                {"[]", "no list of keys"},
                                {"[[0]]", "is no key"},
                                {"[[0, 1, \"Fast\"]]", "is no key"},
                                {"[[0, 1, 2, 3, 4]]", "is no key"},
                                {"[[1, 0], [0, 0]]", "out of order"}}) {
    // A refused text leaves the default curve as it was, and that one gives 0.5 at 0.5.
    Curve curve = Authored<Curve>(text, &problems);
    EXPECT_THAT(problems, ElementsAre(HasSubstr(expected))) << text;
    EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 0.5f) << "keeps what it was";
  }
}

TEST(GradientTest, BlendsColourAndAlphaApart) {
  // Colours and alphas have keys at different times. At 0.25 the alpha is still held at 1 before
  // its first key; at 0.75 it is halfway from 1 to 0, while the colour is three quarters of the
  // way to blue.
  Gradient fade =
      Authored<Gradient>(R"({"colors": [[0, "#FF0000"], [1, "#0000FF"]], "alphas": [[0.5, 1], [1, 0]]})");
  EXPECT_EQ(fade.Evaluate(0.25f), (Color{0.75f, 0, 0.25f, 1}));
  EXPECT_EQ(fade.Evaluate(0.75f), (Color{0.25f, 0, 0.75f, 0.5f}));
  EXPECT_EQ(FromJson<Gradient>(ToJson(fade)).Evaluate(0.75f), fade.Evaluate(0.75f));

  // In the short form the alpha comes from the colour keys themselves, here from 00 to FF.
  EXPECT_EQ(Authored<Gradient>(R"([[0, "#FF000000"], [1, "#FF0000"]])").Evaluate(0.5f),
            (Color{1, 0, 0, 0.5f}));
  EXPECT_EQ(Authored<Gradient>("\"#00FF00\"").Evaluate(7), (Color{0, 1, 0, 1}));

  std::vector<std::string> problems;
  Authored<Gradient>(R"([["#FF0000"]])", &problems);
  EXPECT_THAT(problems, ElementsAre("0: is no key: [time, value]"));
}

}  // namespace
}  // namespace engine
