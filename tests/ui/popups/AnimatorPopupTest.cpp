/*
 * Opens and closes a popup that no service manages and checks what can be seen, touched and
 * clicked meanwhile. SetIsOn states the wish, Frames lets the animator follow, and the queries
 * tell how far it has come. Some checks come before a frame has run on purpose, since showing and
 * hiding must not wait for the animator. The last test also draws its frames, because there the
 * intro depends on a picture whose reading the test holds back.
 */
#include <future>
#include <thread>

#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Toggle.h"
#include "engine/render/Painter.h"
#include "engine/render/Sprite.h"
#include "support/ScreenTest.h"
#include "ui/popups/AnimatorPopup.h"

using game::AnimatorPopup;
using testing::HasSubstr;

namespace {

// Stands on a canvas by itself, as panels do that no popup service opens.
class AnimatorPopupTest : public ScreenTest {
 protected:
  // The settings land inside the ClosePopup object and the children in the list beside it, so both
  // must be valid pieces of JSON.
  AnimatorPopup& Make(const std::string& children, const std::string& settings = "") {
    Show(R"({"template":"Popups/BasePopup","name":"Popup","ClosePopup":{)" + settings + R"(},"children":[)" +
         children + "]}");
    return The<AnimatorPopup>("Popup");
  }
};

}  // namespace

TEST_F(AnimatorPopupTest, ShowsJustWhatItHid) {
  AnimatorPopup& popup = Make(R"({"name":"Seen","Image":{}},{"name":"Unseen","Image":{"enabled":false}},
                                 {"template":"UI/Toggle","name":"Yes","Toggle":{"on":true}},
                                 {"template":"UI/Toggle","name":"No"})");
  auto isSeen = [](const char* name) { return The<engine::ImageView>(name).IsEnabled(); };
  EXPECT_TRUE(isSeen("Seen"));
  Frames(2);
  EXPECT_FALSE(isSeen("Seen")) << "Nothing shows before it is switched on";
  popup.ResetPopup();

  popup.SetIsOn(true);
  EXPECT_TRUE(isSeen("Seen"));
  // It was disabled before the popup hid its images, so showing them again leaves it alone.
  EXPECT_FALSE(isSeen("Unseen"));
  EXPECT_EQ(The<engine::ImageView>("Yes/On").Tint().a, 1);
  EXPECT_EQ(The<engine::ImageView>("No/On").Tint().a, 0);
  Frames(30);
  EXPECT_FALSE(popup.IsTransitioningIn());
  EXPECT_TRUE(engine::CanvasGroup::LetsInteract(popup.Object()));

  // Off and on again in the middle of the outro.
  popup.SetIsOn(false);
  Frames(3);
  EXPECT_TRUE(popup.IsTransitioningOut());
  popup.SetIsOn(true);
  Frames(60);
  EXPECT_TRUE(popup.IsOn() && isSeen("Seen") && !popup.IsTransitioningIn());
  popup.SetIsOn(false);
  Frames(30);
  EXPECT_FALSE(isSeen("Seen"));

  // So fast that the animator never notices.
  popup.SetIsOn(true);
  popup.SetIsOn(false);
  EXPECT_FALSE(isSeen("Seen"));
  popup.SetIsOn(true);
  Frames(30);
  EXPECT_TRUE(isSeen("Seen") && engine::CanvasGroup::LetsInteract(popup.Object()));
}

TEST_F(AnimatorPopupTest, RunsOkActionsOnce) {
  AnimatorPopup& popup = Make(R"({"template":"UI/PrimaryButton","name":"Ok"})", R"("m_confirmButton":"Ok")");
  ASSERT_TRUE(popup.HasOkButton());
  int first = 0, second = 0;
  popup.RegisterOkPressed([&] {
    ++first;
    // Registered while the first action runs, this one has to wait for the next click. Of the
    // three clicks the first runs one action, the second the other, and the third none.
    popup.RegisterOkPressed([&] { ++second; });
  });
  The<engine::Button>("Ok").Click();
  EXPECT_EQ(first + second, 1);
  The<engine::Button>("Ok").Click();
  The<engine::Button>("Ok").Click();
  EXPECT_EQ(first, 1);
  EXPECT_EQ(second, 1);
}

// As in a window, which doesn't wait for a picture that is still being read.
TEST_F(AnimatorPopupTest, ComesWithItsPicturesButDoesNotWaitForEver) {
  constexpr int kPatience = 15, kIntro = 18;
  struct Case {
    int framesOfReading, framesUntilOpen;
  };
  // With 99 the picture doesn't come in time, and the popup opens without it: 18 + 15 - 1 = 32
  // frames. With 6 it takes 18 + 7 = 25.
  for (const Case& each : {Case{0, kIntro}, Case{6, kIntro + 7}, Case{99, kIntro + kPatience - 1}}) {
    SCOPED_TRACE(each.framesOfReading);
    engine::GameObject& screen = Show(
        R"({"name": "Popup", "Rect": {"size": [9, 9]}, "CanvasGroup": {}, "Animator": {"controller": "Popups/Popup"},
             "AnimatorPopup": {"animator": ".", "isOnParameter": "isOn", "canvasGroup": "."},
             "children": [{"name": "Frame", "Rect": {"size": [9, 9]}, "Image": {}}]})");
    std::promise<void> disk;
    const auto texture = std::make_shared<engine::Texture>(
        1, 1, [read = disk.get_future().share()](const engine::PixelRows& rows) {
          // Holds the reader until the test sets the promise.
          read.wait();
          *rows.pixels = {};
        });
    The<engine::ImageView>("Frame").SetSprite(engine::Sprite::Of(texture));
    const auto painter = engine::Painter::OffScreen(1080, 1920);
    painter->LeaveOutLatePictures();
    auto& popup = The<AnimatorPopup>("Popup");
    Frames(2);
    popup.SetIsOn(true);
    int frame = 0;
    // The first pass doesn't ask the popup, and the limit of 60 ends the loop should the intro
    // hang.
    while (frame < 60 && (frame == 0 || popup.IsTransitioningIn())) {
      if (frame == each.framesOfReading) {
        disk.set_value();
        // Waits here until the reading is over, so that the frame count doesn't depend on how
        // threads are scheduled.
        texture->Prepare();
        while (texture->IsBeingRead()) std::this_thread::yield();
      }
      Frames(1);
      ++frame;
      painter->BeginFrame();
      engine::Canvas::DrawAll(*painter);
      painter->EndFrame();
      const float alpha = The<engine::CanvasGroup>("Popup").Alpha();
      // Covers frames 1 to 5 when reading takes 6 frames, 1 to 14 when it takes 99, and none when
      // it takes 0.
      if (frame < std::min(each.framesOfReading, kPatience))
        EXPECT_LT(alpha, 0.01f) << "a blank popup is seen";
    }
    EXPECT_NEAR(frame, each.framesUntilOpen, 1);
    // With 99 the loop ends before the picture is released. The condition keeps the promise from
    // being set twice, which would throw.
    if (each.framesOfReading >= frame) disk.set_value();
    // The next round looks up its objects by the same names.
    engine::DestroyNow(&screen);
  }
}
