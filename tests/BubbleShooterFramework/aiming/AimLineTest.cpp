/*
 * Checks the dots that mark an aiming path. Show hands the line a path and runs a frame, and
 * ExpectDots then compares the dots' distances from the origin and their places on the path. The
 * dots keep their offset from one path to the next, so the order of the steps within a test
 * matters.
 */
#include "BubbleShooterFramework/aiming/AimLine.h"
#include "BubbleShooterFramework/aiming/NormalAimLine.h"
#include "support/WorldTest.h"

namespace shooter {
namespace {

using engine::Vec2;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

class NormalAimLineTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    line = engine::Instantiate(
               TemplateOf(R"({"name":"Line","NormalAimLine":{"circlePrefab":"Launcher/AimDot"}})"))
               .Get<NormalAimLine>();
    // At speed 0 the frame in Show doesn't move the dots.
    line->circleSpeed = 0;
  }
  void Show(std::vector<Vec2> points) {
    line->SetPoints(points);
    Frames(1);
  }
  void ExpectDots(std::vector<float> distances) const {
    std::vector<float> found;
    for (const auto& circle : line->AimLineCircles()) {
      found.push_back(circle->distanceFromOrigin);
      EXPECT_LT(Distance(circle->Object().transform.Position(), line->GetPoint(found.back())), 1e-5f);
      EXPECT_TRUE(circle->Object().IsActive());
    }
    EXPECT_THAT(found, Pointwise(testing::FloatNear(1e-4f), distances));
  }

  NormalAimLine* line = nullptr;
};

TEST_F(NormalAimLineTest, KeepsDotsAtEvenDistancesAlongTheWholePath) {
  Show({{0, 0}, {0, 0.9f}});
  ExpectDots({0, 0.5f});
  Show({{0, 0}, {0, 1}});
  ExpectDots({0, 0.5f, 1});

  line->circleSpeed = 3;
  // Speed 3 for 0.2 seconds shifts the dots by 0.6. Two of them are now past the end at 1, and
  // stay until the next path is set.
  Frames(1, 0.2f);
  line->circleSpeed = 0;
  ExpectDots({0.6f, 1.1f, 1.6f});
  Show({{0, 0}, {0, 1}, {2, 1}});
  ExpectDots({0.1f, 0.6f, 1.1f, 1.6f, 2.1f, 2.6f});
  Show({{0, 0}, {0, 1}});
  ExpectDots({0.1f, 0.6f});
  Show({{0, 0}});
  ExpectDots({});
}

TEST_F(NormalAimLineTest, FollowsEveryChangeOfItsPath) {
  Show({{0, 0}, {1, 1}, {0, 2}});
  // Same number of points and the same first two, so comparing only those would miss the change.
  Show({{0, 0}, {1, 1}, {1, 2}});
  EXPECT_EQ(line->GetPoint(line->Length()), Vec2(1, 2));
}

}  // namespace
}  // namespace shooter
