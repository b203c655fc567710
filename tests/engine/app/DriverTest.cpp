/*
 * Plays the Gallery scene through the driver, which finds things by name, scrolls to them, taps
 * them and waits for conditions. The tests check that two runs give the same picture, that taps
 * set sound, animation and particles going, and that each refusal tells its reason. A scene must
 * be opened first, and what lies outside of the screen must be scrolled to before it can be
 * tapped.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/app/Driver.h"
#include "engine/canvas/RectTransform.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioSource.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::HasSubstr;

class DriverTest : public WorldTest {
 protected:
  // What the driver says when it can't go on.
  template <class Call>
  static std::string ErrorOf(Call call) {
    try {
      call();
    } catch (const DriverError& error) {
      return error.what();
    }
    // Reached when nothing was thrown, so that a missing error fails the check with a readable
    // text. Exceptions of other kinds pass through.
    return "nothing";
  }
};

TEST_F(DriverTest, PlaysTheGalleryTheSameWayEveryTime) {
  auto play = [] {
    Driver driver({270, 480});
    driver.Open("Gallery");
    EXPECT_FALSE(driver.IsShown("Panel"));
    driver.ScrollTo("OpenButton");
    driver.Tap("OpenButton");
    Animator& panel = *driver.Find("Overlay").Get<Animator>();
    driver.WaitUntil("the panel has slid in", [&] { return panel.IsInState("Shown"); }, 0.5);
    EXPECT_EQ(driver.TextOf("Panel/Content"), "It has slid in, and will go the same way.");
    // Taken only when the animation has arrived, as a picture from the middle of it would depend
    // on timing.
    Image picture = driver.Picture();
    driver.Tap("Panel/CloseButton");
    driver.WaitUntil("the panel has gone", [&] { return !driver.IsShown("Panel"); }, 0.5);
    return picture.pixels;
  };
  // Each call makes its own driver and opens the scene anew.
  EXPECT_EQ(play(), play());
}

TEST_F(DriverTest, AuthoredCallsMakeThingsMove) {
  Driver driver;
  driver.Open("Gallery");
  driver.ScrollTo("ListenButton");
  driver.Tap("ListenButton");
  // Nothing waits in between, so the effect must be there when Tap returns.
  EXPECT_TRUE(driver.Find("ListenButton").Get<AudioSource>()->IsPlaying());

  driver.ScrollTo("Zinnet");
  driver.Tap("Zinnet");
  EXPECT_TRUE(driver.Find("Zinnet").Get<Animator>()->IsInState("Wave"));

  driver.ScrollTo("PopButton");
  driver.Tap("PopButton");
  EXPECT_FALSE(driver.Find("PopButton/Leaves").Get<ParticleSystem>()->Particles().empty());
}

TEST_F(DriverTest, TellsWhyItCannotGoOn) {
  Driver driver;
  EXPECT_THAT(ErrorOf([&] { driver.Open("Nowhere"); }), HasSubstr("There is no scene \"Nowhere\""));
  // Errors that the failed Open has logged must not count against the test.
  TakeErrors();
  driver.Open("Gallery");
  EXPECT_THAT(ErrorOf([&] { driver.Tap("Panel"); }), HasSubstr("There is no Panel (scene Gallery)"));
  EXPECT_THAT(ErrorOf([&] { driver.Tap("PopButton"); }), HasSubstr("outside of the screen"));
  Instantiate(TemplateOf(R"({"name": "Hud", "Canvas": {}, "children": [
    {"name": "Away", "Rect": {"offset": [9000, 0], "size": [99, 99]}, "Image": {}}]})"));
  EXPECT_THAT(ErrorOf([&] { driver.Tap("Away"); }), HasSubstr("Away lies outside of the screen"));
  // Once active, Dim covers the button, and the driver names what is in the way.
  driver.Find("Overlay").Find("Dim")->SetActive(true);
  EXPECT_THAT(ErrorOf([&] { driver.Tap("PrimaryButton"); }), HasSubstr("lies under Dim of Gallery"));
  // The message of a vain wait must repeat what was logged before.
  Log::Info("a hint");
  EXPECT_THAT(ErrorOf([&] { driver.WaitUntil("pigs fly", [] { return false; }, 0.1); }),
              testing::AllOf(HasSubstr("in vain until pigs fly"), HasSubstr("a hint")));
}

}  // namespace
}  // namespace engine
