/*
 * Opens popups that the player can leave by a button, the back key or a tap, and collects what
 * their events say. The listeners just add a word to a string and leave the popup open, so one
 * opening serves for several ways out. Take reads and empties that string, so a check sees what
 * came since the one before. Open waits until the intro is over; tests of input during the intro
 * switch the popup on themselves.
 */
#include "engine/canvas/Button.h"
#include "support/ScreenTest.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/ConfirmCancelPopup.h"
#include "ui/popups/TapToClosePopup.h"

using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// kInside lies midway between the two corners. A panel of 600 by 600 around it spans 240 to 840
// across and 660 to 1260 down, well away from both.
constexpr Vec2 kOutside{20, 20}, kAcross{1060, 1900}, kInside{540, 960};

// A popup with a panel in its middle and a button at each of its edges.
class DismissiblePopupTest : public ScreenTest {
 protected:
  // One that can be left in every way, with these buttons.
  template <class T>
  T& Open(const std::string& component, const std::string& buttons) {
    // Make puts this behind other settings, hence the comma in front; the one at the end joins the
    // buttons.
    std::string settings =
        R"(,"dismissOnBackButton":true,"dismissOnTapOutsideUICollider":true,"uiColliders":["Frame"],)";
    Make(component, settings += buttons);
    T& popup = The<T>("Popup");
    popup.SetIsOn(true);
    Frames(40);
    return popup;
  }
  static void Make(const std::string& component, const std::string& settings) {
    engine::Instantiate(
        TemplateOf(R"({"name":"Screen","Canvas":{},"children":[
      {"name":"Popup","Rect":{"anchor":"stretch"},"CanvasGroup":{},"Animator":{"controller":"Popups/Popup"},")" +
                   component + R"(":{"animator":".","isOnParameter":"isOn","canvasGroup":".")" + settings +
                   R"(},"children":[{"name":"Frame","Rect":{"size":[600,600]},"children":[
        {"name":"Yes","Rect":{"anchor":"left","size":[100,100]},"HitArea":{},"Button":{}},
        {"name":"No","Rect":{"anchor":"right","size":[100,100]},"HitArea":{},"Button":{}}]}]}]})"));
  }

  static void Back() {
    // Key down and key up get a frame each, so that neither change is lost in the other.
    engine::Input::KeyDown(engine::Key::Escape);
    Frames(1);
    engine::Input::KeyUp(engine::Key::Escape);
    Frames(1);
  }
  // What the popup has said since the last call.
  std::string Take() { return std::exchange(said, ""); }

  std::string said;
};

}  // namespace

TEST_F(DismissiblePopupTest, ClosesEveryWay) {
  auto& popup = Open<game::ClosePopup>("ClosePopup", R"("closeButton":"No")");
  popup.CloseEvent.Add([this] { said += "close "; });
  Tap("No");
  EXPECT_EQ(Take(), "close ");
  Back();
  EXPECT_EQ(Take(), "close ");
  Tap(kOutside);
  EXPECT_EQ(Take(), "close ");
  popup.DispatchCloseEvent();
  EXPECT_EQ(Take(), "close ");

  Tap(kInside);
  Swipe(kInside, kOutside);
  Release(kOutside);
  Swipe(kOutside, kAcross, 5);  // Over the panel.
  Release(kAcross);
  EXPECT_EQ(Take(), "") << "A press that ever was inside is none outside";
  // While the panel is inactive, its place counts as outside.
  At("Frame").SetActive(false);
  Tap(kInside);
  EXPECT_EQ(Take(), "close ");
  At("Popup").Find("Frame")->SetActive(true);

  // Switched off and on, the button has one listener still.
  popup.SetGameObjectActive(false);
  popup.SetGameObjectActive(true);
  popup.SetIsOn(true);
  Frames(4);
  ASSERT_TRUE(popup.IsTransitioningIn());
  Back();
  Tap(kOutside);
  Tap("No");
  EXPECT_EQ(Take(), "") << "Nothing counts before the popup stands still";
  Frames(40);
  Tap("No");
  EXPECT_EQ(Take(), "close ");
  popup.SetInteractable(false);
  Tap("No");
  Back();
  Tap(kOutside);
  EXPECT_EQ(Take(), "");
}

TEST_F(DismissiblePopupTest, TellsYesFromNo) {
  auto& tells = Open<game::ConfirmPopup>("ConfirmPopup", R"("confirmButton":"Yes")");
  tells.ConfirmEvent.Add([this] { said += "yes "; });
  Tap("Yes");
  // With a single answer, the back key and a tap outside mean the same as the button.
  Back();
  Tap(kOutside);
  EXPECT_EQ(Take(), "yes yes yes ");
  tells.HideConfirmButton();
  EXPECT_EQ(engine::FindObject("Yes"), nullptr);
  tells.ShowConfimButton();
  EXPECT_NE(engine::FindObject("Yes"), nullptr);

  // Both popups bear the same name, so the first must go before Open looks up the second.
  engine::DestroyNow(&At("Screen(Clone)"));
  auto& asks =
      Open<game::ConfirmCancelPopup>("ConfirmCancelPopup", R"("confirmButton":"Yes","closeButton":"No")");
  asks.ConfirmEvent.Add([this] { said += "yes "; });
  asks.CancelEvent.Add([this] { said += "no "; });
  Tap("Yes");
  Tap("No");
  // Where there is a way to cancel, the back key and a tap outside take it.
  Back();
  Tap(kOutside);
  EXPECT_EQ(Take(), "yes no no no ");
}

TEST_F(DismissiblePopupTest, GoesWithATapOnceItHasCome) {
  Make("TapToClosePopup", R"(,"dismissOnBackButton":true)");
  auto& popup = The<game::TapToClosePopup>("Popup");
  popup.CloseEvent.Add([this] { said += "close "; });
  popup.SetIsOn(true);
  Frames(3);
  // Three frames in, the intro still runs, and the tap is dropped. The same holds for the outro at
  // the end.
  Tap(kInside);
  EXPECT_EQ(Take(), "");
  Frames(40);
  Tap(kInside);
  Back();
  EXPECT_EQ(Take(), "close close ");
  popup.SetIsOn(false);
  Frames(2);
  Tap(kInside);
  EXPECT_EQ(Take(), "");
}
