/*
 * Plays the title and a small parallax scene through a Driver and judges them by what comes out:
 * an animator's state, mixed sound and pixels. A wrapper around the driver's frame step collects
 * the sound while the test waits and taps. Lean is read from one row of a picture, by its first
 * bright pixel.
 */
#include <algorithm>
#include <array>

#include "engine/animation/Animator.h"
#include "engine/app/Driver.h"
#include "engine/files/Preferences.h"
#include "engine/sound/AudioMixer.h"
#include "support/ScreenTest.h"

namespace game {
namespace {

using engine::Driver;
using engine::Input;

using TitleTest = ScreenTest;

TEST_F(TitleTest, TheVillagerWavesBackAndGoesOnBreathing) {
  Driver driver({1080, 2520});
  driver.Open("Title");
  driver.Tap("Wenla");
  auto& villager = *driver.Find("Wenla").Get<engine::Animator>();
  EXPECT_TRUE(villager.IsInState("Wave"));
  driver.WaitUntil("she stands again", [&] { return villager.IsInState("Idle"); }, 3);
}

// What is heard until the plate hangs still and the villager has been greeted.
float LoudestInTitle(float effects) {
  engine::Preferences::SetFloat("bgmVolume", 0);
  engine::Preferences::SetFloat("sfxVolume", effects);
  Driver driver({1080, 1920});
  float loudest = 0;
  // The old step is copied into the capture before the assignment, so the wrapper calls that and
  // not itself.
  driver.frame = [&, step = driver.frame] {
    step();
    std::array<float, 1600> stereo;
    engine::AudioMixer::Instance().Mix(stereo);
    loudest = std::max(loudest, std::ranges::max(stereo));
  };
  driver.Open("Title");
  driver.Wait(1);
  // Setting the peak back to 0 keeps the plate's sound out of the measure for the tap.
  const float ofPlate = std::exchange(loudest, 0);
  driver.Tap("Wenla");
  driver.Wait(0.5);
  EXPECT_EQ(ofPlate > 0, loudest > 0);
  return loudest;
}

TEST_F(TitleTest, KeepsQuietForWhoHasSwitchedSoundsOff) {
  EXPECT_GT(LoudestInTitle(1), 0);
  EXPECT_EQ(LoudestInTitle(0), 0);
}

// How far the left edge of a white block has come from the middle of the screen.
int EdgeOf(const engine::Image& picture, int row) {
  // A row without a bright pixel gives 540 at a width of 1080, one that is bright from the start
  // -540.
  int x = 0;
  while (x < picture.width && picture.At(x, row).r < 128) ++x;
  return x - picture.width / 2;
}

TEST_F(TitleTest, NearLayersLeanFartherAwayFromThePointerAndWithTheDevice) {
  Driver driver({1080, 1920});
  Show(R"({ "name": "Valley", "Parallax": { "layers": [
      { "layer": "Far", "reach": 20 }, { "layer": "Near", "reach": 200 } ] }, "children": [
    { "name": "Far", "Rect": { "pivot": [0, 0.5], "offset": [0, 450], "size": [100, 500] }, "Image": {} },
    { "name": "Near", "Rect": { "pivot": [0, 0.5], "offset": [0, -450], "size": [100, 500] }, "Image": {} } ] })");
  auto lean = [&] {
    driver.Wait(1);
    engine::Image picture = driver.Picture();
    // The blocks are centred 450 from the middle row 960: row 510 cuts Far, kept in x, and row
    // 1410 Near, kept in y.
    return engine::Vec2(float(EdgeOf(picture, 510)), float(EdgeOf(picture, 1410)));
  };
  float drifted = lean().y;
  Input::SetTilt({0.5f, 0});
  EXPECT_LT(lean().y, drifted - 50);
  Input::SetTilt({});
  Input::MouseMove({0, 960});
  engine::Vec2 before = lean();
  Input::MouseMove({1080, 960});
  engine::Vec2 moved = lean() - before;
  EXPECT_LT(moved.y, -100);
  // Reaches of 20 and 200 let Far move a tenth as far as Near.
  EXPECT_NEAR(moved.x, moved.y / 10, 2);
}

}  // namespace
}  // namespace game
