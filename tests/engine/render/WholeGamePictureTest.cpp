#include <SDL.h>

#include <algorithm>
#include <cstdlib>

#include "engine/app/Application.h"
#include "engine/canvas/Screen.h"
#include "engine/objects/Time.h"
#include "engine/render/Painter.h"
#include "support/DriverMemory.h"
#include "support/GameTest.h"

namespace engine {
namespace {

void Show(Painter& painter) {
  painter.BeginFrame();
  Application::Draw(painter);
  painter.EndFrame();
}

// What is drawn to a texture isn't drawn by tiles.
Image DrawAsAWhole(Painter& painter) {
  Texture target(static_cast<int>(painter.Size().x), static_cast<int>(painter.Size().y));
  painter.PushTarget(target);
  painter.Clear({0, 0, 0, 1});
  Application::Draw(painter);
  Image picture = painter.Read();
  painter.PopTarget();
  return picture;
}

// From the processor posing as a card, whose context is taken away while pictures are late, and once more
// when they are there.
Image DrawWithCard(int width, int height) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_RENDER_DRIVER", "opengl", 1);
  auto card = Painter::OpenWindow("Test", width, height);
  EXPECT_FALSE(card->DrawsInMemory());
  card->LeaveOutLatePictures();
  Image pictures[2];
  for (Image& picture : pictures) {
    Show(*card);
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    SDL_GL_CreateContext(window);
    SDL_Event reset{SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&reset);
    card->BeginFrame();
    Application::Draw(*card);
    picture = card->Read();
    card->EndFrame();
  }
  unsetenv("SDL_RENDER_DRIVER");
  EXPECT_TRUE(pictures[0].pixels == pictures[1].pixels);
  return pictures[0];
}

double ShareThatDiffers(const Image& a, const Image& b) {
  constexpr int kTolerance = 8;
  const auto differs = [](Rgba p, Rgba q) {
    return std::max({std::abs(p.r - q.r), std::abs(p.g - q.g), std::abs(p.b - q.b)}) > kTolerance;
  };
  if (a.pixels.size() != b.pixels.size()) return 1;
  int count = 0;
  for (std::size_t i = 0; i < a.pixels.size(); ++i) count += differs(a.pixels[i], b.pixels[i]);
  return static_cast<double>(count) / static_cast<double>(a.pixels.size());
}

class WholeGamePictureTest : public game::GameTest {
 protected:
  // Plays on for a while, in which the tiles follow what moves.
  void CompareWaysToDraw(const std::string& moment) {
    constexpr int kFrames = 15;
    const auto width = static_cast<int>(Screen::Size().x), height = static_cast<int>(Screen::Size().y);
    auto tiles = Painter::OffScreen(width, height);
    for (int i = 0; i < kFrames; ++i) {
      Play().Frames();
      Show(*tiles);
    }
    // A text that has come to rest gets sharper.
    Show(*tiles);
    const Image picture = tiles->Read();
    EXPECT_TRUE(picture.pixels == DrawAsAWhole(*tiles).pixels) << moment;
    // Edges that run through the centres of pixels may fall either way.
    EXPECT_LT(ShareThatDiffers(picture, DrawWithCard(width, height)), 0.01) << moment;
  }

  const DriverMemory driverMemory;
};

TEST_F(WholeGamePictureTest, IsTheSameByTilesAsAWholeAndWithACard) {
  Device().screen = {360, 640};
  StartToPlay();
  CompareWaysToDraw("title");
  MakeVeteran(12);
  EnterGame();
  AwaitVillage();
  CompareWaysToDraw("village");
  for (const char* button : {"DecorationsTab", "ShopButton"}) {
    Play().Tap(button);
    Play().Wait(2);
    CompareWaysToDraw(button);
    Picture(std::string("drawn-") + button);
    Play().Back();
    Play().Wait(1);
  }
  EnterLevel();
  Play().Wait(3);
  CompareWaysToDraw("level");
  Play().Back();
  Play().Wait(1);
  CompareWaysToDraw("level behind a popup");
}

// On all ways between them too, through fades and changes of scene.
TEST_F(WholeGamePictureTest, FollowsThePlayByTiles) {
  Device().screen = {360, 640};
  StartToPlay();
  auto tiles = Painter::OffScreen(360, 640);
  int compared = 0, wrong = 0;
  Play().frame = [&, step = Play().frame] {
    step();
    Show(*tiles);
    if (Time::Frame() % 2 != 0) return;
    Show(*tiles);
    ++compared;
    wrong += tiles->Read().pixels != DrawAsAWhole(*tiles).pixels;
  };
  MakeVeteran(12);
  EnterGame();
  AwaitVillage();
  EnterLevel();
  Play().Wait(3);
  Play().Back();
  Play().Wait(1);
  EXPECT_GT(compared, 100);
  EXPECT_EQ(wrong, 0) << "of " << compared;
}

}  // namespace
}  // namespace engine
