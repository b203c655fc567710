/*
 * Shakes a camera through static calls on ScreenShake and checks where it stands during the shake
 * and afterwards. The fixture's camera stands away from the origin, so a reset to zero would not
 * pass for a return to rest. State read right after a call shows what happens at once, state read
 * after Frames() what takes time. The last test turns to components that fit a camera's viewport
 * to the screen.
 */
#include "engine/render/Camera.h"
#include "support/ScreenTest.h"
#include "support/TestResources.h"
#include "ui/screen/ScreenShake.h"

namespace game {
namespace {

using engine::Vec3;

class ScreenShakeTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    engine::GameObject& camera = engine::Instantiate(TemplateOf(
        R"({"name": "Camera", "tag": "MainCamera", "position": [3, 4, -10], "rotation": 10, "Camera": {}, "ScreenShake": {}})"));
    camera_ = &camera;
    shake_ = camera.Get<ScreenShake>();
  }
  Vec3 Place() const { return camera_->transform.LocalPosition(); }
  // The template names no field of view, so 60 is the camera's default. The comparison is exact:
  // even a small leftover offset counts as movement.
  bool IsAtRest() const {
    return Place() == kRest && camera_->transform.LocalRotation() == 10 &&
           camera_->Get<engine::Camera>()->fieldOfView == 60;
  }

  const Vec3 kRest{3, 4, -10};
  engine::GameObject* camera_;
  ScreenShake* shake_;
};

TEST_F(ScreenShakeTest, NothingShakesWithoutItsConstants) {
  TestResources none;
  ScreenShake::Screenshake(1);
  Frames(3);
  EXPECT_TRUE(IsAtRest());
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("ScreenShake Constants")));
}

TEST_F(ScreenShakeTest, TheCameraComesToRestWhereItStoodHoweverAShakeEnds) {
  ScreenShake::Screenshake(0);
  Frames(2);
  EXPECT_FALSE(shake_->IsEnabled());

  ScreenShake::Screenshake(0.6f);
  Frames(3);
  EXPECT_FALSE(IsAtRest());
  // Starts while the camera is displaced. Taking that place for the new rest would leave it off
  // {3, 4, -10} in the end.
  ScreenShake::Screenshake(0.6f);  // Another one follows.
  Frames(120);
  EXPECT_TRUE(IsAtRest());
  EXPECT_FALSE(shake_->IsEnabled()) << "it costs nothing any more";

  ScreenShake::Screenshake(1);
  Frames(3);
  ScreenShake::Stop();
  EXPECT_TRUE(IsAtRest());
  ScreenShake::Screenshake(1);
  Frames(3);
  // Switching the camera off restores it without a frame, and switching it on again must not
  // resume the shake.
  camera_->SetActive(false);
  EXPECT_TRUE(IsAtRest());
  camera_->SetActive(true);
  Frames(3);
  EXPECT_TRUE(IsAtRest());
}

TEST_F(ScreenShakeTest, WaitsForItsDelayAndStandsStillWhileTheGameDoes) {
  ScreenShake::Screenshake(1, 0.2f);
  // At 60 frames a second the delay of 0.2 s is 12 frames: 9 fall short of it, 15 go past it.
  Frames(9);
  EXPECT_TRUE(IsAtRest());
  Frames(6);
  EXPECT_FALSE(IsAtRest());
  engine::Time::SetScale(0);
  Vec3 frozen = Place();
  Frames(10);
  EXPECT_EQ(Place(), frozen);
  engine::Time::SetScale(1);
  Frames(1);
  EXPECT_NE(Place(), frozen);
}

TEST_F(ScreenShakeTest, GoesAlongWithACameraThatMoves) {
  // After this call the shake must keep a move made meanwhile instead of bringing the camera back
  // to where it began.
  ScreenShake::dynamicCameraAdded();
  ScreenShake::Screenshake(1);
  Frames(3);
  camera_->transform.SetLocalPosition({7, 8, -10});
  Frames(120);
  EXPECT_EQ(Place(), Vec3(7, 8, -10));
}

// The visible part is centred: at 1080 x 1440 ForceAspectRatio takes 0.75 of the width, which is
// 810 pixels or 9:16 of the height, and leaves 0.125 on either side.
TEST_F(ScreenShakeTest, CamerasFitTheirPartToTheScreen) {
  struct {
    const char* component;
    engine::Vec2 screen;
    engine::Rect viewport;
  } cases[] = {
      {R"("CameraViewportSizer": {"m_camera": "."})", {1080, 1920}, {0, 0, 1, 1}},
      {R"("CameraViewportSizer": {"m_camera": "."})", {1536, 2048}, {0.1178f, 0, 0.7644f, 1}},
      {R"("ForceAspectRatio": {})", {1080, 1920}, {0, 0, 1, 1}},
      {R"("ForceAspectRatio": {})", {1080, 2160}, {0, 0.0556f, 1, 0.8889f}},
      {R"("ForceAspectRatio": {})", {1080, 1440}, {0.125f, 0, 0.75f, 1}},
  };
  for (const auto& each : cases) {
    engine::GameObject& object = engine::Instantiate(
        TemplateOf(R"({"name": "Fitted", "Camera": {}, )" + std::string(each.component) + "}"));
    // A square screen comes first, so that the component has to follow a change of size.
    engine::Screen::Resize({500, 500});
    Frames(1);
    engine::Screen::Resize(each.screen);
    Frames(2);
    const engine::Rect& viewport = object.Get<engine::Camera>()->viewport;
    EXPECT_NEAR(viewport.x, each.viewport.x, 1e-4f) << each.component << each.screen.y;
    EXPECT_NEAR(viewport.y, each.viewport.y, 1e-4f) << each.component << each.screen.y;
    EXPECT_NEAR(viewport.width, each.viewport.width, 1e-4f) << each.component << each.screen.y;
    EXPECT_NEAR(viewport.height, each.viewport.height, 1e-4f) << each.component << each.screen.y;
    engine::DestroyNow(&object);
  }
}

}  // namespace
}  // namespace game
