/*
 * Checks how touches and mouse events become one pointer with a world position and flags for up
 * and down. Tests feed input in pixels and read the result through ExpectMouse. Without a camera
 * there is no world position, so AddCamera has to come first wherever one is expected.
 */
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
    // The size is half the height: 8.8888889 units of 108 pixels are 960. Pixel 648 is 108 right
    // of the middle at 540, hence x = 1.
    engine::Instantiate(
        TemplateOf(R"({"name":"Camera","tag":"MainCamera","Camera":{"orthographicSize":8.8888889}})"));
  }
  static void ExpectMouse(Vec2 point, bool up, bool down) {
    const MouseInput mouse = MouseInput::GetMouse();
    EXPECT_NEAR(mouse.mouseInWorldSpace.x, point.x, 1e-4f);
    EXPECT_NEAR(mouse.mouseInWorldSpace.y, point.y, 1e-4f);
    EXPECT_EQ(mouse.mouseUp, up);
    EXPECT_EQ(mouse.mouseDown, down);
  }
};

TEST_F(MouseInputTest, FollowsTheFirstFinger) {
  AddCamera();
  ExpectMouse({}, false, false);
  Press({648, 960}, 7);
  // A second finger at the left edge, which must not pull the pointer away.
  Press({0, 960}, 8);
  ExpectMouse({1, 0}, false, true);
  Release({648, 960}, 7);
  ExpectMouse({1, 0}, true, false);
  // The release is reported for one frame, and then the pointer is back at its default.
  Frames(1);
  ExpectMouse({}, false, false);
}

TEST_F(MouseInputTest, FollowsTheMouse) {
  AddCamera();
  Input::MouseMove({648, 960});
  Frames(1);
  ExpectMouse({1, 0}, false, false);
  Input::MouseDown();
  Frames(1);
  ExpectMouse({1, 0}, false, true);
  Input::MouseUp();
  Frames(1);
  ExpectMouse({1, 0}, true, false);
}

TEST_F(MouseInputTest, PointsAtNothingWithoutCamera) {
  Press({648, 960});
  ExpectMouse({}, false, false);
}

}  // namespace
}  // namespace shooter
