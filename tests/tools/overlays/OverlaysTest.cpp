/*
 * Plays small scenes of overlays and tool screens and checks what they show: guarded objects,
 * frame rate, log, bubble cell, popup playground, boss viewer and pinch zoom. The tests start a
 * scene, send it keys, taps or touches through the shared Input, let game time pass, and then read
 * texts or scales back. Device settings live in a singleton too, so a test sets them before it
 * makes the object or overlay that depends on them.
 */
#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "engine/animation/Animator.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/objects/World.h"
#include "engine/render/TextMesh.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "rules/bosses/BossAnimationController.h"
#include "support/GameTest.h"
#include "tools/overlays/Overlays.h"
#include "ui/popups/IPopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::BuildKind;
using engine::Input;

class OverlaysTest : public GameTest {
 protected:
  static engine::GameObject& Make(const std::string& content, engine::GameObject* parent = nullptr) {
    return engine::Instantiate(engine::BuildTemplate(engine::Json::Parse(content), "test"), parent);
  }
  // Lets time pass before it reads, so that callers compare the scale at rest and not one halfway
  // through a zoom.
  float Zoom() {
    Play().Wait(4);
    return Play().Find("Picture").transform.LocalScale().x;
  }
};

TEST_F(OverlaysTest, AGuardKeepsItsObjectOnlyInItsKindOfBuild) {
  const struct {
    BuildKind build;
    bool cheats;
    const char* system;
    // The guards whose object survives, in the order of the inner loop, each followed by a space.
    // LevelEditor is in none of these strings, so its object has to go in all five builds.
    std::string alive;
  } builds[] = {
      {BuildKind::Release, false, "Linux", ""},
      {BuildKind::Release, true, "Linux", ""},
      {BuildKind::Development, false, "Android 14", "DevBuild "},
      {BuildKind::Development, false, "Linux", "DevBuild Editor "},
      {BuildKind::Development, true, "iOS 18", "CheatBuild DevBuild "},
  };
  Start("EmptyScene");
  for (const auto& [build, cheats, system, expected] : builds) {
    engine::Device& device = engine::Device::Instance();
    std::tie(device.build, device.cheats, device.system) = std::tuple(build, cheats, system);
    std::string alive;
    for (const std::string guard : {"CheatBuild", "DevBuild", "Editor", "LevelEditor"}) {
      // The object may be destroyed in the next frame, so a Ref is kept and asked afterwards. The
      // pieces join to a component name: with "DevBuild" the template reads {"name": "Guarded",
      // "DestroyIfNotDevBuild": {}}.
      const engine::Ref<engine::GameObject> object =
          &Make(R"({"name": "Guarded", "DestroyIfNot)" + guard + R"(": {}})");
      Play().Frames(1);
      if (object) alive += guard + " ";
    }
    EXPECT_EQ(alive, expected) << system;
  }
}

TEST_F(OverlaysTest, TellTheFrameRateTheLogAndABubblesCell) {
  Start("PopupPlayground");
  EXPECT_FALSE(Play().IsShown("FrameRateOverlay")) << "there are no cheats";
  engine::Device::Instance().cheats = true;
  ShowFrameRateWithCheats();
  Play().Wait(0.6);
  EXPECT_EQ(Play().TextOf("FrameRate"), "60 fps");

  Play().Open("EmptyScene");
  for (int line = 0; line < 30; ++line) LogIt::LogEvent(std::string(300, static_cast<char>('A' + line)));
  const std::string shown = Play().TextOf("LogLines");
  // A shown line takes 250 characters and two line breaks, so all 30 would need 7560. The text is
  // cut at 5000, which holds 19 whole lines and part of a twentieth, newest first.
  EXPECT_EQ(shown.size(), 5000);
  EXPECT_THAT(shown, testing::StartsWith(std::string(250, 'A' + 29) + "\n\n"));
  // The limit of 250 counts characters, not bytes: "ä" is the 250th and stays whole, though it
  // takes two bytes in UTF-8, and "ö" is dropped.
  LogIt::LogEvent(std::string(249, 'a') + "äö");
  EXPECT_THAT(Play().TextOf("LogLines"), testing::StartsWith(std::string(249, 'a') + "ä\n\n"));

  engine::GameObject& bubble = Make(R"({"template": "Bubbles/NormalColored"})");
  bubble.Get<shooter::BaseBubble>()->SetPosition(shooter::VectorHex::FromColumnRowCoordinates(3, 7));
  const engine::TextMesh& cell =
      *Make(R"({"template": "Overlays/BubblePosition"})", &bubble).Get<engine::TextMesh>();
  Play().Frames(2);
  EXPECT_EQ(cell.text, "(3, 7)");
}

// Many complain that nobody has told them what to show.
TEST_F(OverlaysTest, ThePlaygroundGoesRoundAllPopups) {
  AllowErrors("");
  Start("PopupPlayground");
  Play().Wait(1);
  const std::vector<std::string> keys = NewPopupService::Instance()->GetKeys();
  // Waits for a running transition to end before the key goes down, and holds the key for one
  // frame so that the scene can see it.
  const auto press = [&](engine::Key key) {
    Play().WaitUntil("the popups rest", [] { return !NewPopupService::Instance()->IsTransitioning(); });
    Input::KeyDown(key);
    Play().Frames(1);
    Input::KeyUp(key);
    Play().Wait(0.8);
  };
  // Left steps backwards: the first press has to show the last key, and the round ends at the
  // first.
  for (auto key = keys.rbegin(); key != keys.rend(); ++key) {
    SCOPED_TRACE(*key);
    press(engine::Key::Left);
    ASSERT_EQ(Play().TextOf("Playground/Key"), *key);
  }
  Picture("playground");
  ASSERT_TRUE(NewPopupService::Instance()->ActivePopup());
  Play().Tap("Playground/Key");
  Play().Wait(1);
  EXPECT_FALSE(NewPopupService::Instance()->ActivePopup());

  // Control stays down for both presses. With Tab it opens the debug console, and the Right after
  // it must not reach the playground, which would move on to another popup.
  Input::KeyDown(engine::Key::LeftControl);
  press(engine::Key::Tab);
  press(engine::Key::Right);
  EXPECT_TRUE(Play().IsShown("DebugConsolePopup(Clone)")) << "its keys are its own";
}

TEST_F(OverlaysTest, TheBossViewerAndThePinchTestRun) {
  Start("BossAnimationTest");
  Play().Wait(1.9);
  Picture("boss-viewer");
  ASSERT_TRUE(engine::FindFirst<BossAnimationController>());
  Play().Wait(20);

  Play().Open("PinchTest");
  // Two taps zoom in to 2, and the next two zoom back out to 1.
  for (float expected : {2, 1}) {
    Play().Tap("Surface");
    Play().Tap("Surface");
    EXPECT_NEAR(Zoom(), expected, 0.01);
  }
  Input::TouchDown(1, {200, 400});
  Input::TouchDown(2, {300, 400});
  Play().Frames(1);
  // The fingers go from 100 to 110 apart. In proportion that would be a scale of 1.1, but the
  // expected 2 shows that a pinch chooses between two zooms.
  Input::TouchMove(2, {310, 400});
  EXPECT_NEAR(Zoom(), 2, 0.01);
  Picture("pinch");
  Input::TouchMove(2, {290, 400});
  EXPECT_NEAR(Zoom(), 1, 0.01);
}

}  // namespace
}  // namespace game
