/*
 * Opens hidden windows and looks at their pixels past the painter, to see both that changes arrive
 * and that unchanged parts aren't drawn again. The shared tests run with an SDL renderer on OpenGL
 * and with the window's surface; those for lost contexts need the former. A typical test shows a
 * frame until it is settled, scribbles over the window, lets something happen and shows the frame
 * again. The picture can be narrower than the window and then stands between black bars, so places
 * are worked out from its corner.
 */
#include <SDL.h>
#include <gmock/gmock.h>

#include <cstdlib>
#include <random>

#include "engine/base/Log.h"
#include "engine/render/Painter.h"
#include "support/DriverMemory.h"

namespace engine {
namespace {

const Rgba kRed(255, 0, 0), kGreen(0, 255, 0), kBlue(0, 0, 255), kBlack(0, 0, 0);

// A window that nobody sees, drawn to by a renderer of this name: "opengl" has the processor pose as a card,
// and "software" leaves the drawing to the painter.
class WindowTest : public testing::TestWithParam<const char*> {
 protected:
  WindowTest() {
    // Both variables must be set before the window is opened, as SDL reads them when it chooses
    // its drivers.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_RENDER_DRIVER", GetParam(), 1);
    painter = Painter::OpenWindow("Test", 200, 100, {0.5f, 1});
    // The painter doesn't hand out its window, so ids are tried from 1 upwards. Without any window
    // this would not end.
    for (Uint32 id = 1; !window; ++id) window = SDL_GetWindowFromID(id);
  }
  ~WindowTest() override {
    painter.reset();
    unsetenv("SDL_RENDER_DRIVER");
  }

  // Without a card the window has no SDL renderer and is drawn to through its surface, which is
  // how the helpers below tell the two apart.
  bool HasCard() const { return SDL_GetRenderer(window) != nullptr; }

  // A green square at x on red.
  void Show(float x) {
    painter->BeginFrame({1, 0, 0, 1});
    painter->DrawQuad(nullptr, {x, 0, 10, 10}, {}, kGreen);
    painter->EndFrame();
  }

  // Blue all over, as if something had stood in front.
  void Scribble() {
    if (SDL_Renderer* renderer = SDL_GetRenderer(window)) {
      // Viewport and clip may still be those of the painter, and SDL gathers its commands, so the
      // clearing is flushed at once.
      SDL_RenderSetViewport(renderer, nullptr);
      SDL_RenderSetClipRect(renderer, nullptr);
      SDL_SetRenderDrawColor(renderer, 0, 0, 255, 255);
      SDL_RenderClear(renderer);
      SDL_RenderFlush(renderer);
    } else {
      SDL_Surface* surface = SDL_GetWindowSurface(window);
      SDL_FillRect(surface, nullptr, SDL_MapRGB(surface->format, 0, 0, 255));
    }
  }

  // As Android does when the player comes back and the context has gone.
  void LoseContext() {
    if (!HasCard()) return;
    // The new context becomes the current one but holds none of the old textures; the event is
    // SDL's way of telling that they have to be made again.
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    SDL_GL_CreateContext(window);
    SDL_Event reset{SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&reset);
  }

  // From the window's upper left corner.
  Rgba PixelAt(int x, int y) {
    Rgba pixel;
    if (SDL_Renderer* renderer = SDL_GetRenderer(window)) {
      const SDL_Rect place{x, y, 1, 1};
      // With the viewport reset, the place counts from the window's corner, not from the
      // picture's.
      SDL_RenderSetViewport(renderer, nullptr);
      SDL_RenderReadPixels(renderer, &place, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
    } else {
      const SDL_Surface* surface = SDL_GetWindowSurface(window);
      // Rows are a pitch apart, which can be more than the width times the bytes per pixel. The
      // read below takes 4 bytes, so the surface must have pixels of that size.
      const auto* at = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch +
                       x * surface->format->BytesPerPixel;
      SDL_GetRGBA(*reinterpret_cast<const Uint32*>(at), surface->format, &pixel.r, &pixel.g, &pixel.b,
                  &pixel.a);
    }
    return pixel;
  }

  // Declared before the painter, so it is there first and is destroyed last.
  const DriverMemory driverMemory;
  std::unique_ptr<Painter> painter;
  SDL_Window* window = nullptr;
};

INSTANTIATE_TEST_SUITE_P(Renderers, WindowTest, testing::Values("opengl", "software"),
                         [](const auto& info) { return std::string(info.param); });

TEST_P(WindowTest, GetsOnlyWhatHasChanged) {
  EXPECT_EQ(HasCard(), GetParam() == std::string("opengl"));
  for (int i = 0; i < 2; ++i) Show(0);
  Scribble();
  Show(0);
  EXPECT_TRUE(painter->IsAtRest());
  EXPECT_EQ(PixelAt(100, 50), kBlue) << "The same frame was drawn again";
  Show(1);
  // A picture as wide as high at most is 100 wide here and starts at 50. The square at x = 1 thus
  // covers columns 51 to 60.
  EXPECT_EQ(PixelAt(60, 99), kGreen);
  EXPECT_EQ(PixelAt(50, 99), kRed);
  if (!HasCard()) EXPECT_EQ(PixelAt(100, 50), kBlue) << "More was drawn than had changed";
}

TEST_P(WindowTest, IsDrawnAnewWhenItMayHaveLostItsPicture) {
  SDL_Event uncovered{SDL_WINDOWEVENT};
  uncovered.window.event = SDL_WINDOWEVENT_EXPOSED;
  // The cases build on each other: the last one sets no width and takes over the window of 80 from
  // the one before. At aspects of at most 0.5 its picture is 50 wide, with 15 black columns on
  // either side.
  struct {
    const char* what;
    std::function<void()> happen;
    int width;
  } cases[] = {{"uncovered", [&] { SDL_PushEvent(&uncovered); }, 200},
               {"narrower, around the same picture", [&] { SDL_SetWindowSize(window, 150, 100); }, 150},
               {"slimmer than the picture", [&] { SDL_SetWindowSize(window, 80, 100); }, 80},
               {"of another shape",
                [&] {
                  painter->SetAspects({0.2f, 0.5f});
                },
                80}};
  for (const auto& c : cases) {
    // Settles the frame first. The one shown after the event is equal to it, so it would be
    // skipped if the event were missed.
    for (int i = 0; i < 2; ++i) Show(0);
    Scribble();
    c.happen();
    Show(0);
    // The painter's y points up, so its full height marks the upper left corner of the picture in
    // the window.
    const Vec2 origin = painter->ToWindow({0, painter->Size().y});
    EXPECT_EQ(PixelAt(int(origin.x), 50), kRed) << c.what;
    EXPECT_EQ(PixelAt(int(origin.x) + 5, 95), kGreen) << c.what;
    if (origin.x > 0) EXPECT_EQ(PixelAt(int(origin.x) - 1, 50), kBlack) << c.what;
    EXPECT_EQ(PixelAt(c.width - 1, 50), origin.x > 0 ? kBlack : kRed) << c.what;
  }
}

TEST_P(WindowTest, ShowsTheLatestFrameWhateverHappens) {
  std::mt19937 random(1);
  const auto upto = [&](int most) { return static_cast<int>(random() % most); };
  // Gives 30 to 200 by 30 to 100.
  const auto resize = [&] { SDL_SetWindowSize(window, 30 + upto(171), 30 + upto(71)); };
  SDL_Event uncovered{SDL_WINDOWEVENT};
  uncovered.window.event = SDL_WINDOWEVENT_EXPOSED;
  int x = 0;
  for (int step = 0; step < 300; ++step) {
    // For 8 nothing happens, and only 7 moves the square, so most steps show an equal frame again,
    // the one that might be wrongly left out.
    const int what = upto(9);
    if (what == 0) resize();
    if (what == 1) painter->SetAspects({0.2f + float(upto(5)) / 10, 0.8f + float(upto(20)) / 10});
    if (what == 2) Scribble(), SDL_PushEvent(&uncovered);
    // A frame shown while minimized, mostly with another x, must not be left standing after the
    // window is restored.
    if (what == 3) SDL_MinimizeWindow(window), Show(upto(20)), SDL_RestoreWindow(window);
    // The window changes its size between the start and the end of a frame, here and in the next
    // case, there also between two reads.
    if (what == 4) painter->BeginFrame(), resize(), painter->EndFrame();
    if (what == 5) painter->BeginFrame(), painter->Read(), resize(), painter->Read(), painter->EndFrame();
    if (what == 6) LoseContext();
    if (what == 7) x = upto(20);
    Show(static_cast<float>(x));
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const Vec2 size = painter->Size(), origin = painter->ToWindow({0, size.y});
    const int left = int(origin.x), top = int(origin.y), right = left + int(size.x),
              bottom = top + int(size.y);
    // Looks at the pixels on both sides of each edge of window, picture and square; those outside
    // the window are skipped.
    for (int px : {0, left - 1, left, left + x - 1, left + x, left + x + 9, left + x + 10, right - 1, right,
                   width - 1})
      for (int py : {0, top - 1, top, bottom - 11, bottom - 10, bottom - 1, bottom, height - 1}) {
        if (px < 0 || py < 0 || px >= width || py >= height) continue;
        const bool isInside = px >= left && px < right && py >= top && py < bottom;
        const bool isSquare = px >= left + x && px < left + x + 10 && py >= bottom - 10;
        // Whether a place is inside is asked first, since the square may reach past the picture:
        // from x = 19 it goes to 29, but a picture 30 high with an aspect of 0.8 is only 24 wide.
        ASSERT_EQ(PixelAt(px, py), !isInside  ? kBlack
                                   : isSquare ? kGreen
                                              : kRed)
            << "step " << step << ", " << what << ": " << px << ", " << py << " of " << width << " x "
            << height;
      }
  }
}

class CardTest : public WindowTest {};
INSTANTIATE_TEST_SUITE_P(Renderers, CardTest, testing::Values("opengl"));

TEST_P(CardTest, ComesBackAfterItsContextWasTakenAway) {
  ASSERT_TRUE(HasCard());
  const auto fill = [](const PixelRows& rows) {
    for (int y = 0; y < rows.height; ++y) std::fill_n(rows.Row(y), rows.width, kGreen);
  };
  // One texture gets its pixels from a callback and may come late, the other from an image at
  // hand; both have to survive the loss.
  Texture read(2, 2, fill), made(Image(2, 2, kBlue));
  painter->LeaveOutLatePictures();
  const auto draw = [&](Rgba background) {
    painter->BeginFrame({background.r / 255.0f, background.g / 255.0f, background.b / 255.0f, 1});
    painter->DrawQuad(&read, {0, 0, 10, 10});
    painter->DrawQuad(&made, {20, 0, 10, 10});
    std::vector<Rgba> pixels;
    // Reads from the first quad, the gap between and the second quad.
    for (float x : {5, 15, 25}) pixels.push_back(painter->Read({x, 5, 1, 1}).pixels[0]);
    painter->EndFrame();
    return pixels;
  };
  while (draw(kRed)[0] != kGreen) SDL_Delay(1);
  // The first frame after each loss must be complete, although late pictures may be left out. The
  // background differs from that of the frame before, so an old picture can't pass for the new
  // one.
  for (Rgba background : {kBlack, kRed}) {
    LoseContext();
    EXPECT_THAT(draw(background), testing::ElementsAre(kGreen, background, kBlue));
    EXPECT_FALSE(painter->HasLeftOut());
  }
}

// The system may take its time to give the card back.
TEST_P(CardTest, DrawsNothingUntilThereIsACardAgain) {
  ASSERT_TRUE(HasCard());
  int errors = 0;
  // The sink refers to a local variable, so the earlier one has to be put back before the test
  // ends.
  const Log::Sink before =
      Log::SetSink([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
  Texture texture(Image(2, 2, kBlue));
  const auto show = [&] {
    painter->BeginFrame({1, 0, 0, 1});
    painter->DrawQuad(&texture, {0, 0, 10, 10});
    painter->DrawQuad(nullptr, {20, 0, 10, 10}, {}, kGreen);
    const Image picture = painter->Read({0, 0, 30, 1});
    painter->EndFrame();
    return std::vector{picture.pixels[5], picture.pixels[15], picture.pixels[25]};
  };
  show();
  LoseContext();
  // From here on no card can be had, as the name asks for another renderer. What the three frames
  // show is left open; they only must not log errors.
  setenv("SDL_RENDER_DRIVER", "software", 1);
  for (int i = 0; i < 3; ++i) show();
  Log::SetSink(before);
  EXPECT_EQ(errors, 0);
  setenv("SDL_RENDER_DRIVER", GetParam(), 1);
  // With the name put back, the very next frame has to be right, texture included.
  EXPECT_THAT(show(), testing::ElementsAre(kBlue, kRed, kGreen));
}

}  // namespace
}  // namespace engine
