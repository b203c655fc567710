#include <array>
#include <random>

#include "engine/physics/Collider.h"
#include "engine/physics/FallingBody.h"
#include "engine/physics/Physics.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::FloatNear;

class PhysicsTest : public WorldTest {
 protected:
  GameObject& Ball(Vec2 at, float radius = 0.5f, int layer = 8) {
    CircleCollider& ball = NewObject<CircleCollider>("ball");
    ball.SetRadius(radius);
    ball.Object().SetLayer(layer);
    ball.GetTransform().SetLocalPosition(at);
    return ball.Object();
  }
  GameObject& Wall(Vec2 at, Vec2 size, float degrees = 0) {
    BoxCollider& wall = NewObject<BoxCollider>("wall");
    wall.SetSize(size);
    wall.Object().SetLayer(11);
    wall.GetTransform().SetLocalPosition(at);
    wall.GetTransform().SetLocalRotation(degrees);
    return wall.Object();
  }
  std::array<CastHit, 4> hits;
};

TEST_F(PhysicsTest, CastsMeetTheNearestFirst) {
  GameObject& far = Ball({0, 10});
  GameObject& near = Ball({0.6f, 4});
  GameObject& wall = Wall({0, 20}, {10, 2});
  Ball({0, 2}, 0.5f, 0);
  ASSERT_EQ(Physics::CircleCast({0, 0}, 0.5f, {0, 3}, kEndless, Layers(8, 11), hits), 3);
  EXPECT_EQ(hits[0].object, &near);
  EXPECT_NEAR(hits[0].distance, 3.2f, 1e-5);
  EXPECT_EQ(hits[1].object, &far);
  EXPECT_NEAR(hits[1].center.y, 9, 1e-5);
  EXPECT_EQ(hits[2].object, &wall);
  EXPECT_NEAR(hits[2].distance, 18.5f, 1e-5);

  EXPECT_EQ(Physics::CircleCast({0, 0}, 0.5f, {0, 1}, kEndless, Layers(8, 11), std::span(hits).first(1)), 1);
  EXPECT_EQ(hits[0].object, &near) << "a small buffer keeps the nearest";
  EXPECT_EQ(Physics::CircleCast({0, 0}, 0.5f, {0, 1}, 3, Layers(8, 11), hits), 0);
  EXPECT_EQ(Physics::CircleCast({0, 4}, 0.2f, {0, -1}, kEndless, Layers(8), hits), 1);
  EXPECT_EQ(hits[0].distance, 0) << "what a cast starts in is met at once";

  near.Get<CircleCollider>()->SetRadius(1.5f);
  EXPECT_EQ(Physics::CircleCast({0, 0}, 0.5f, {0, 1}, 3, Layers(8, 11), hits), 1) << "it has grown";

  near.Get<Collider>()->SetEnabled(false);
  far.transform.SetLocalPosition({5, 5});
  EXPECT_EQ(Physics::CircleCast({0, 0}, 0.5f, {0, 1}, kEndless, Layers(8), hits), 0);
}

// Marching in small steps finds the same contact as the formula, for any box.
TEST_F(PhysicsTest, MeetsBoxesWhereSmallStepsDo) {
  std::mt19937 random(7);
  std::uniform_real_distribution<float> any(-1, 1);
  for (int i = 0; i < 200; ++i) {
    GameObject& wall =
        Wall({any(random) * 3, any(random) * 3}, {1 + any(random) / 2, 2 + any(random)}, any(random) * 180);
    Vec2 from{any(random) * 8, -8}, direction = Vec2{any(random), 1}.Normalized();
    float expected = kEndless;
    GameObject* found[1];
    for (float at = 0; at < 20 && expected == kEndless; at += 0.005f)
      if (Physics::OverlapCircle(from + direction * at, 0.5f, kAllLayers, found) > 0) expected = at;
    int count = Physics::CircleCast(from, 0.5f, direction, 20, kAllLayers, hits);
    if (expected == kEndless) {
      EXPECT_EQ(count, 0);
    } else {
      EXPECT_NEAR(hits[0].distance, expected, 0.006f);
    }
    DestroyNow(&wall);
  }
}

TEST_F(PhysicsTest, BodiesFallAlikeAtAnyFrameRate) {
  for (float frame : {1.0f / 30, 1.0f / 120}) {
    FallingBody& body = NewObject<FallingBody>("body");
    body.AddForce({100, 50});
    Frames(static_cast<int>(std::lround(1 / frame)), frame);
    EXPECT_NEAR(body.GetTransform().Position().x, 2, 1e-3);
    EXPECT_NEAR(body.GetTransform().Position().y, 1 + Physics::kGravity.y / 2, 2e-3);
  }
}

}  // namespace
}  // namespace engine
