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
  static void ExpectMouse(Vec2 point, bool up, bool down) {
    const MouseInput mouse = MouseInput::GetMouse();
    EXPECT_NEAR(mouse.mouseInWorldSpace.x, point.x, 1e-4f);
    EXPECT_NEAR(mouse.mouseInWorldSpace.y, point.y, 1e-4f);
    EXPECT_EQ(mouse.mouseUp, up);
    EXPECT_EQ(mouse.mouseDown, down);
  }
};

TEST_F(MouseInputTest, FollowsTheFingerThatAims) {
  AddCamera();
  ExpectMouse({}, false, false);
  Press({0, 960}, 7);  // A thumb that rests at the edge.
  ExpectMouse({-5, 0}, false, true);
  Press({648, 960}, 8);
  ExpectMouse({1, 0}, false, true);
  Input::TouchMove(8, {540, 1068});
  Frames(1);
  ExpectMouse({0, 1}, false, true);
  Press({540, 0}, 9);  // A palm.
  ExpectMouse({0, 1}, false, true);
  Release({540, 1068}, 8);
  ExpectMouse({0, 1}, true, false);
  for (int resting : {9, 7}) {
    Release({540, 0}, resting);
    Frames(1);
    ExpectMouse({}, false, false);
  }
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
