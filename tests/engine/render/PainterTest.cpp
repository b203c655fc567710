#include <gmock/gmock.h>

#include <cstdlib>
#include <future>
#include <thread>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Painter.h"
#include "support/DriverMemory.h"
#include "support/Webp.h"

namespace engine {
namespace {

const Rgba kRed(255, 0, 0), kGreen(0, 255, 0), kBlue(0, 0, 255), kBlack(0, 0, 0), kWhite;

bool IsNear(Rgba a, Rgba b, int tolerance = 2) {
  return std::abs(a.r - b.r) <= tolerance && std::abs(a.g - b.g) <= tolerance &&
         std::abs(a.b - b.b) <= tolerance && std::abs(a.a - b.a) <= tolerance;
}

// 2 x 2: red and green above, blue and white below.
Image FourColors() {
  Image image(2, 2);
  image.pixels = {kRed, kGreen, kBlue, kWhite};
  return image;
}

void DrawEverything(Painter& painter, Texture& texture) {
  painter.Clear({0, 0, 0.2f, 1});
  painter.DrawQuad(nullptr, {10, 10, 30, 20}, {}, Rgba(255, 0, 0, 128));
  painter.DrawQuad(&texture, {50, 10, 32, 32});
  painter.DrawQuad(&texture, {0, 0, 24, 24}, {}, Rgba(255, 128, 255), Affine::Of({60, 70}, 30, {1, 1}));
  painter.DrawQuad(nullptr, {20, 15, 30, 40}, {}, Rgba(100, 100, 0), {}, Blend::Additive);
  painter.PushClip({0, 80, 20, 10});
  painter.DrawQuad(nullptr, {0, 0, 100, 100}, {}, kGreen);
  painter.PopClip();
}

TEST(Painter, DrawsTexturesUprightAtTheirPlace) {
  auto painter = Painter::OffScreen(8, 8);
  Texture texture(FourColors());
  painter->BeginFrame();
  painter->DrawQuad(&texture, {2, 4, 2, 2});
  painter->DrawQuad(&texture, {0, 0, 2, 2}, {1, 0, 0, 1}, Rgba(128, 128, 128), Affine::Of({4, 0}, 0, {1, 1}));
  painter->EndFrame();
  Image image = painter->Read();
  EXPECT_EQ(image.At(2, 2), kRed);
  EXPECT_EQ(image.At(3, 2), kGreen);
  EXPECT_EQ(image.At(2, 3), kBlue);
  EXPECT_EQ(image.At(4, 2), kBlack);
  EXPECT_EQ(image.At(4, 6), Rgba(0, 128, 0));
  EXPECT_EQ(image.At(5, 6), Rgba(128, 0, 0));
  EXPECT_EQ(painter->BatchCount(), 1);
}

TEST(Painter, TurnedTrianglesMeetWithoutGapOrOverlap) {
  auto painter = Painter::OffScreen(60, 60);
  painter->BeginFrame();
  // A fan around a centre off the pixel grid, half transparent: each pixel must be covered exactly once.
  std::vector<Vertex> vertices{{{30.3f, 29.6f}, {255, 255, 255, 128}, {}}};
  std::vector<std::uint16_t> indices;
  for (std::uint16_t i = 0; i < 7; ++i) {
    float angle = static_cast<float>(i) * 2 * kPi / 7;
    vertices.push_back(
        {vertices[0].position + Vec2{std::cos(angle), std::sin(angle)} * 90, vertices[0].color, {}});
    indices.insert(indices.end(),
                   {0, static_cast<std::uint16_t>(i + 1), static_cast<std::uint16_t>((i + 1) % 7 + 1)});
  }
  painter->Draw(nullptr, vertices, indices);
  EXPECT_THAT(painter->Read().pixels, testing::Each(Rgba(128, 128, 128)));
}

TEST(Painter, ScalesSmoothlyWithinTheTexture) {
  auto painter = Painter::OffScreen(8, 1);
  Image image(2, 1);
  image.pixels = {kBlack, kWhite};
  Texture texture(image);
  for (float angle : {0.0f, 180.0f}) {  // Along the rows of the texture and across them.
    painter->BeginFrame();
    painter->DrawQuad(&texture, {-4, -0.5f, 8, 1}, {}, {}, Affine::Of({4, 0.5f}, angle, {1, 1}));
    std::vector<int> reds;
    for (Rgba pixel : painter->Read().pixels) reds.push_back(pixel.r);
    if (angle > 0) std::ranges::reverse(reds);
    EXPECT_THAT(reds, testing::Pointwise(testing::FloatNear(2), {0, 0, 32, 96, 159, 223, 255, 255}));
  }
}

TEST(Painter, DrawsToTheWholeOfATargetThatHasGrown) {
  auto painter = Painter::OffScreen(1, 1);
  Texture target(1, 1);
  for (int side : {1, 3}) {
    target.Resize(side, side);
    painter->PushTarget(target);
    painter->Clear({0, 0, 0, 0});
    painter->DrawQuad(nullptr, {0, 0, 3, 3}, {}, kGreen);
    EXPECT_EQ(std::ranges::count(painter->Read().pixels, kGreen), side * side);
    painter->PopTarget();
  }
  EXPECT_THROW(Texture(Image(1, 1, kRed)).Resize(2, 2), DataError);
}

TEST(Painter, ClipsNestAndEndWithTheirTarget) {
  auto painter = Painter::OffScreen(4, 4);
  Texture target(4, 4);
  painter->BeginFrame();
  painter->PushClip({1, 1, 3, 3});
  painter->PushClip({0, 0, 2, 4});
  painter->PushTarget(target);
  painter->Clear({0, 0, 0, 0});
  painter->DrawQuad(nullptr, {0, 0, 1, 1}, {}, kGreen);
  EXPECT_EQ(painter->Read({0, 0, 1, 1}).pixels, std::vector{kGreen});
  painter->PopTarget();
  painter->DrawQuad(nullptr, {0, 0, 4, 4}, {}, kRed);
  painter->PopClip();
  painter->PopClip();
  painter->PopClip();
  painter->DrawQuad(&target, {0, 0, 4, 4});
  Image image = painter->Read();
  EXPECT_EQ(std::ranges::count(image.pixels, kRed), 3);
  EXPECT_EQ(image.At(1, 2), kRed);
  EXPECT_EQ(image.At(2, 2), kBlack);
  EXPECT_EQ(image.At(0, 3), kGreen);
}

TEST(Painter, TexturesMayChangeAndGoWhileTheirDrawsWait) {
  auto painter = Painter::OffScreen(3, 1);
  auto texture = std::make_shared<Texture>(Image(1, 1, kRed));
  painter->BeginFrame();
  painter->DrawQuad(texture.get(), {0, 0, 1, 1});
  texture->Write(0, 0, Image(1, 1, kGreen));
  painter->DrawQuad(texture.get(), {1, 0, 1, 1});
  auto other = Painter::OffScreen(1, 1);
  other->BeginFrame();
  other->DrawQuad(texture.get(), {0, 0, 1, 1});
  painter->DrawQuad(texture.get(), {2, 0, 1, 1});
  texture.reset();
  EXPECT_THAT(painter->Read().pixels, testing::ElementsAre(kRed, kGreen, kGreen));
  EXPECT_THAT(other->Read().pixels, testing::ElementsAre(kGreen));
}

TEST(Painter, WithoutADisplayNoWindowOpensUnseen) {
  for (const char* name : {"SDL_VIDEODRIVER", "DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(name);
  EXPECT_THROW(Painter::OpenWindow("Test", 100, 100, {0, 1000}), PainterError);
}

// With the graphics card, or what stands in for it, and without.
TEST(Painter, AWindowShowsTheSamePicture) {
  const DriverMemory driverMemory;
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  auto memory = Painter::OffScreen(100, 100);
  Texture texture(FourColors());
  // What is drawn to a texture isn't drawn by tiles.
  Texture target(100, 100);
  memory->PushTarget(target);
  DrawEverything(*memory, texture);
  const Image expected = memory->Read();
  memory->PopTarget();
  DrawEverything(*memory, texture);
  EXPECT_EQ(memory->Read().pixels, expected.pixels);
  struct Case {
    const char* driver;
    Vec2 size, aspects, origin;
  } cases[] = {{"opengl", {100, 100}, {0, 1000}, {0, 0}},  {"software", {100, 100}, {0, 1000}, {0, 0}},
               {"opengl", {200, 100}, {0.5f, 1}, {50, 0}}, {"software", {200, 100}, {0.5f, 1}, {50, 0}},
               {"opengl", {100, 140}, {1, 2}, {0, 20}},    {"software", {100, 140}, {1, 2}, {0, 20}}};
  for (const Case& c : cases) {
    setenv("SDL_RENDER_DRIVER", c.driver, 1);
    auto window = Painter::OpenWindow("Test", int(c.size.x), int(c.size.y), c.aspects);
    window->BeginFrame();
    DrawEverything(*window, texture);
    Image shown = window->Read();
    window->EndFrame();
    ASSERT_EQ(shown.width, 100);
    int different = 0;
    for (std::size_t i = 0; i < shown.pixels.size(); ++i)
      different += !IsNear(shown.pixels[i], expected.pixels[i], 6);
    // Edges that run through the centres of pixels may fall either way.
    EXPECT_LT(different, 40);
    EXPECT_EQ(window->FromWindow(c.origin + Vec2(10, 30)), Vec2(10, 70));
    EXPECT_EQ(window->ToWindow({10, 70}), c.origin + Vec2(10, 30));
  }
  unsetenv("SDL_RENDER_DRIVER");
}

TEST(Texture, ReadsFilesWhenNeededAndReportsBadOnes) {
  std::vector<std::string> problems;
  auto sink = Log::SetSink([&](LogLevel, std::string_view text) { problems.emplace_back(text); });
  std::string file = testing::TempDir() + "/texture.png";
  ASSERT_TRUE(Files::Write(file, FourColors().EncodePng()));
  auto texture = Texture::FromFile(file);
  EXPECT_EQ(texture->Width(), 2);
  auto painter = Painter::OffScreen(2, 2);
  auto draw = [&] {
    painter->BeginFrame();
    painter->DrawQuad(texture.get(), {0, 0, 2, 2});
    return painter->Read().pixels;
  };
  texture->Prepare();
  EXPECT_EQ(draw(), FourColors().pixels);
  ASSERT_TRUE(Files::Write(file, Image(1, 1, kRed).EncodePng()));
  EXPECT_EQ(draw(), FourColors().pixels);
  EXPECT_THAT(problems, testing::IsEmpty());
  texture->Unload();
  EXPECT_THAT(draw(), testing::Each(kBlack));
  EXPECT_THAT(draw(), testing::Each(kBlack));
  EXPECT_EQ(problems.size(), 1u);
  Log::SetSink(std::move(sink));
  EXPECT_THROW(Texture::FromFile(testing::TempDir() + "/missing.png"), DataError);
}

TEST(Painter, TrimsPicturesUnseenForLongestAndThoseNeverSeen) {
  std::string read;
  const auto made = [&](char name) {
    return [&read, name](const PixelRows& rows) {
      read += name;
      *rows.pixels = kRed;
    };
  };
  Texture old(1, 1, made('o')), recent(1, 1, made('r')), written(Image(1, 1, kGreen));
  auto painter = Painter::OffScreen(1, 1);
  const auto draw = [&](Texture& texture) {
    painter->BeginFrame();
    painter->DrawQuad(&texture, {0, 0, 1, 1});
    return painter->Read().pixels[0];
  };
  for (Texture* texture : {&written, &recent, &old, &recent}) draw(*texture);
  painter->Trim(3 * old.ByteCount());
  draw(old);
  draw(recent);
  EXPECT_EQ(read, "ro");
  draw(recent);
  painter->Trim(2 * old.ByteCount());
  EXPECT_EQ(draw(written), kGreen);
  draw(recent);
  EXPECT_EQ(draw(old), kRed);
  EXPECT_EQ(read, "roo");

  Texture ahead(1, 1, made('a'));
  for (int i = 0; i < 2; ++i) {
    ahead.Prepare();
    while (ahead.IsBeingRead()) std::this_thread::yield();
    painter->Trim();
  }
  EXPECT_EQ(read, "rooaa");
  EXPECT_EQ(draw(ahead), kRed);
}

TEST(LatePictures, AreLeftOutOfFramesButNotOfTargets) {
  std::promise<void> disk;
  Texture late(1, 1, [read = disk.get_future().share()](const PixelRows& rows) {
    read.wait();
    *rows.pixels = kRed;
  });
  Texture unread(1, 1, [](const PixelRows&rows) { *rows.pixels = kGreen; }), target(1, 1);
  auto painter = Painter::OffScreen(1, 1);
  painter->LeaveOutLatePictures();
  auto draw = [&](Texture& texture) {
    painter->DrawQuad(&texture, {0, 0, 1, 1});
    return painter->Read().pixels[0];
  };
  painter->BeginFrame();
  EXPECT_EQ(draw(late), kBlack);
  painter->EndFrame();
  EXPECT_TRUE(painter->HasLeftOut());
  disk.set_value();
  while (late.IsBeingRead()) std::this_thread::yield();
  painter->BeginFrame();
  EXPECT_EQ(draw(late), kRed);
  painter->EndFrame();
  EXPECT_FALSE(painter->HasLeftOut());
  painter->PushTarget(target);
  EXPECT_EQ(draw(unread), kGreen);
  painter->PopTarget();
}

TEST(LatePictures, ReachTheDeviceOverSomeFramesWhenLarge) {
  constexpr int kSide = 2048;
  Image image(kSide, kSide, kRed);
  std::fill_n(&image.At(0, kSide - 1), kSide, kGreen);
  Texture page(std::move(image));
  auto painter = Painter::OffScreen(1, 2);
  painter->LeaveOutLatePictures();
  const auto draw = [&] {
    painter->BeginFrame();
    painter->DrawQuad(&page, {0, 0, 1, kSide});
    return painter->Read().pixels;
  };
  constexpr int kMostFrames = 1000;
  std::vector<Rgba> pixels = draw();
  for (int frame = 1; frame < kMostFrames && pixels[0] == kBlack; ++frame) pixels = draw();
  EXPECT_THAT(pixels, testing::ElementsAre(kRed, kGreen));
}

TEST(Image, KeepsItsPixelsThroughPngAndWebpAndItsLookThroughJpeg) {
  Image image(16, 9, {200, 100, 50, 77});
  image.At(3, 7) = kGreen;
  EXPECT_EQ(Image::Decode(image.EncodePng()).pixels, image.pixels);
  Bytes webp = WebpOf(image);
  EXPECT_EQ(Image::Decode(webp).pixels, image.pixels);
  webp.resize(webp.size() - 8);
  EXPECT_THROW(Image::Decode(webp), DataError);
  Image decoded = Image::Decode(Image(16, 16, {200, 100, 50}).EncodeJpeg());
  EXPECT_TRUE(IsNear(decoded.At(8, 8), {200, 100, 50}, 4));
  // The head of a large JPEG and the body of a small SVG.
  EXPECT_THROW(Image::Decode("\xFF\xD8\xFF\xC0\x11\x11\x08\x04\x04\x04\x04<svg width='9' height='9'></svg>"),
               DataError);
  EXPECT_THROW(Image().EncodePng(), DataError);
}

}  // namespace
}  // namespace engine
