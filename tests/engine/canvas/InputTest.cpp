/*
 * Feeds raw touch, mouse and key events to Input and checks the state that each frame then shows.
 * Events queue up between frames; Frames(1) lets Input take them in, and the tests read touches,
 * buttons and keys afterwards. A touch shows one phase per frame, so events that arrive together
 * are spread over several frames in the order they came. Input is static and outlives a test,
 * which is why SetUp resets it.
 */
#include "engine/device/Input.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::ElementsAre;

class InputTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    Input::Reset();
  }
  // "0:Began 1:Moved" for each of the frames.
  static std::vector<std::string> TouchesOf(int frames) {
    constexpr const char* kPhases[] = {"Began", "Moved", "Stationary", "Ended", "Cancelled"};
    std::vector<std::string> seen;
    for (int i = 0; i < frames; ++i) {
      Frames(1);
      std::string& line = seen.emplace_back();
      for (const Touch& touch : Input::Touches())
        line += (line.empty() ? "" : " ") + std::to_string(touch.id) + ":" + kPhases[int(touch.phase)];
    }
    return seen;
  }
};

// The second finger comes down before the first has been played out, so it has to wait: its Began
// shows in the fourth frame, after the first one's Ended, and it gets number 0 again.
TEST_F(InputTest, LosesNoTapThatIsFasterThanAFrame) {
  Input::TouchDown(77, {10, 20});
  Input::TouchMove(77, {12, 20});
  Input::TouchUp(77, {12, 20});
  Input::TouchDown(78, {50, 50});
  EXPECT_THAT(TouchesOf(1), ElementsAre("0:Began"));
  // The frame of Began reports where the press was, 10, although the move to 12 is already queued.
  EXPECT_EQ(Input::Touches()[0].position, Vec2(10, 20));
  EXPECT_TRUE(Input::WasPressed() && Input::IsHeld());
  // Where it went is seen before it leaves.
  EXPECT_THAT(TouchesOf(1), ElementsAre("0:Moved"));
  EXPECT_TRUE(Input::IsHeld());
  EXPECT_EQ(Input::MousePosition(), Vec2(12, 20));
  EXPECT_THAT(TouchesOf(1), ElementsAre("0:Ended"));
  EXPECT_TRUE(Input::WasReleased());
  EXPECT_THAT(TouchesOf(2), ElementsAre("0:Began", "0:Stationary"));
}

TEST_F(InputTest, FingersKeepTheirNumbers) {
  Input::TouchDown(5, {});
  Input::TouchDown(6, {});
  EXPECT_THAT(TouchesOf(1), ElementsAre("0:Began 1:Began"));
  Input::TouchUp(5, {});
  Input::TouchMove(6, {3, 0});
  EXPECT_THAT(TouchesOf(2), ElementsAre("0:Ended 1:Moved", "1:Stationary"));
  // Number 0 became free when finger 5 left, so finger 7 takes it while finger 6 is still 1.
  Input::TouchDown(7, {});
  Input::TouchCancel(6);
  EXPECT_THAT(TouchesOf(2), ElementsAre("0:Began 1:Cancelled", "0:Stationary"));

  // Finger 7 stays down as number 0; the new finger 8 isn't reported beside it.
  Input::SetMultiTouch(false);
  Input::TouchDown(8, {});
  EXPECT_THAT(TouchesOf(1), ElementsAre("0:Stationary"));
}

TEST_F(InputTest, AHeldMouseIsOneTouch) {
  Input::MouseMove({5, 5});
  Input::MouseDown();
  Input::MouseMove({9, 5});
  Input::MouseUp();
  // This move follows the release, so it waits too: the position stays at 9 until the frame of
  // Ended is over and is 70 one frame later.
  Input::MouseMove({70, 5});
  EXPECT_THAT(TouchesOf(3), ElementsAre("0:Began", "0:Moved", "0:Ended"));
  EXPECT_EQ(Input::MousePosition(), Vec2(9, 5)) << "it was let go there";
  EXPECT_THAT(TouchesOf(1), ElementsAre(""));
  EXPECT_EQ(Input::MousePosition(), Vec2(70, 5));
  // The right button makes no touch, and IsHeld without an argument doesn't count it.
  Input::MouseDown(MouseButton::Right);
  EXPECT_THAT(TouchesOf(1), ElementsAre(""));
  EXPECT_TRUE(Input::HasMouse() && Input::WasPressed(MouseButton::Right) && !Input::IsHeld());

  Input::MouseDown();
  Frames(1);
  // Dropping the press this way ends it without a release being reported.
  Input::LetGo();
  Frames(1);
  EXPECT_FALSE(Input::IsHeld() || Input::WasReleased());
}

TEST_F(InputTest, AKeyOrClickCountsWithTheModifiersThatWereHeldThen) {
  for (bool isClick : {false, true}) {
    SCOPED_TRACE(isClick);
    const auto strike = [&] { isClick ? Input::MouseDown() : Input::KeyDown(Key::Z); };
    const auto isStruck = [&] { return isClick ? Input::WasPressed() : Input::WasPressed(Key::Z); };
    const auto lift = [&] { isClick ? Input::MouseUp() : Input::KeyUp(Key::Z); };
    Input::KeyDown(Key::LeftControl);
    Frames(1);
    // The strike and both releases fall between two frames. The frame that shows the strike must
    // still show Control as held, or a quick Ctrl+Z would be read as a plain Z.
    strike();
    Input::KeyUp(Key::LeftControl);
    lift();
    Frames(1);
    EXPECT_TRUE(isStruck() && Input::IsHeld(Key::LeftControl));
    Frames(1);
    EXPECT_FALSE(Input::IsHeld(Key::LeftControl) || Input::IsHeld(Key::Z) || Input::IsHeld());

    // The other way round, a Control pressed after the strike must not count for it, so it shows
    // one frame later.
    strike();
    Input::KeyDown(Key::LeftControl);
    Frames(1);
    EXPECT_TRUE(isStruck() && !Input::IsHeld(Key::LeftControl));
    Frames(1);
    EXPECT_TRUE(Input::IsHeld(Key::LeftControl));
    Input::KeyUp(Key::LeftControl);
    lift();
    Frames(2);
  }
}

TEST_F(InputTest, KeysTypedIntoAFieldAreNobodyElses) {
  struct Field : Trackable {
  } field;
  Input::KeyDown(Key::S);
  Frames(1);
  EXPECT_TRUE(Input::WasPressed(Key::S) && Input::AnythingPressed());

  Input::TakeKeyboard(field);
  // S was pressed before the field took the keyboard, yet it no longer counts as held for others.
  EXPECT_FALSE(Input::IsHeld(Key::S));
  Input::KeyDown(Key::Escape);
  Input::Type("é");
  Frames(1);
  EXPECT_FALSE(Input::WasPressed(Key::Escape));
  // The Escape press and the typed text are two entries; the next line reads the second, so a
  // wrong size has to stop the test here.
  ASSERT_EQ(Input::TypedKeys().size(), 2u);
  EXPECT_EQ(Input::TypedKeys()[1].text, "é");

  // The back key that ended the typing doesn't close a popup too.
  Input::ReleaseKeyboard(field);
  Input::KeyUp(Key::Escape);
  Frames(1);
  EXPECT_FALSE(Input::WasReleased(Key::Escape));
  Input::KeyDown(Key::Escape);
  Frames(1);
  EXPECT_TRUE(Input::WasPressed(Key::Escape));
}

}  // namespace
}  // namespace engine
