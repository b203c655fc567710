#include "BubbleShooterFramework/aiming/MouseInput.h"
#include "support/ScreenTest.h"

namespace shooter {
namespace {

using engine::Input;
using engine::Vec2;

class MouseInputTest : public ScreenTest {
 protected:
  // The middle of the screen is the world's, and a unit 108 pixels.
  static void AddCamera() {
    engine::Instantiate(
        TemplateOf(R"({"name":"Camera","tag":"MainCamera","Camera":{"orthographicSize":8.8888889}})"));
  }
  static void ExpectMouse(Vec2 point, bool up, bool down, int touches) {
    const MouseInput mouse = MouseInput::GetMouse();
    EXPECT_NEAR(mouse.mouseInWorldSpace.x, point.x, 1e-4f);
    EXPECT_NEAR(mouse.mouseInWorldSpace.y, point.y, 1e-4f);
    EXPECT_EQ(mouse.mouseUp, up);
    EXPECT_EQ(mouse.mouseDown, down);
    EXPECT_EQ(mouse.touchCount, touches);
  }
};

TEST_F(MouseInputTest, FollowsTheFirstFinger) {
  AddCamera();
  ExpectMouse({}, false, false, 0);
  Press({648, 960}, 7);
  Press({0, 0}, 8);
  ExpectMouse({1, 0}, false, true, 2);
  Release({540, 1068}, 7);
  ExpectMouse({0, 1}, false, true, 2);
  Frames(1);
  ExpectMouse({0, 1}, true, false, 2);
  Input::TouchCancel(8);
  Frames(1);
  ExpectMouse({-5, -960 / 108.0f}, false, false, 1);
}

TEST_F(MouseInputTest, FollowsTheMouse) {
  AddCamera();
  Input::MouseMove({648, 960});
  Frames(1);
  ExpectMouse({1, 0}, false, false, 0);
  Input::MouseDown();
  Frames(1);
  ExpectMouse({1, 0}, false, true, 1);
  Input::MouseUp();
  Frames(1);
  ExpectMouse({1, 0}, true, false, 1);
}

TEST_F(MouseInputTest, PointsAtNothingWithoutCamera) {
  Press({648, 960});
  ExpectMouse({}, false, false, 1);
}

}  // namespace
}  // namespace shooter
