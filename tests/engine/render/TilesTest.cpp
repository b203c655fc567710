/*
 * Compares frames drawn by tiles with the same drawing done to a texture, which goes round the
 * tiles; the pixels must be equal. One generator makes shapes of which few change between frames,
 * another also changes, reads and frees textures in the middle of a frame. Both draw from fixed
 * seeds, so a failure can be repeated from the frame and seed it names. The comparison holds only
 * if both ways clear to the same colour and see the same sequence of random numbers.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/render/Painter.h"

namespace engine {
namespace {

// Shapes of all kinds, of which a few change from frame to frame.
class Show {
 public:
  // The members are set before this body runs, which Any and Byte need, as they use random_ and
  // size_.
  Show(Vec2 size, int shapes) : size_(size) {
    Image image(240, 160);
    for (Rgba& pixel : image.pixels) pixel = Rgba(Byte(), Byte(), Byte(), Byte());
    texture_ = std::make_unique<Texture>(image);
    for (int i = 0; i < shapes; ++i) shapes_.push_back(Any());
  }

  // Picks may hit the same shape twice, and 0 leaves the picture as it was. There must be at least
  // one shape.
  void Change(int shapes) {
    while (shapes-- > 0) shapes_[random_() % shapes_.size()] = Any();
  }
  // Takes no random numbers and changes nothing, so one state can be drawn by tiles and then as a
  // whole.
  void Draw(Painter& painter) const {
    for (const Shape& shape : shapes_) {
      painter.PushClip(shape.clip);
      Texture* texture = shape.isPlain ? nullptr : texture_.get();
      const float side = shape.side;
      // The corners of a square, drawn as the two triangles 0 1 2 and 0 2 3.
      const std::vector<Vertex> fan = {{{0, 0}, shape.colors[0], {0, 0}},
                                       {{side, 0}, shape.colors[1], {1, 0}},
                                       {{side, side}, shape.colors[2], {1, 1}},
                                       {{0, side}, shape.colors[3], {0, 1}}};
      if (shape.isFan)
        painter.Draw(texture, fan, std::vector<std::uint16_t>{0, 1, 2, 0, 2, 3}, shape.map, shape.blend);
      else
        painter.DrawQuad(texture, {0, 0, side, side / 2}, {}, {shape.colors[0], shape.colors[1]}, shape.map,
                         shape.blend);
      painter.PopClip();
    }
  }

 private:
  struct Shape {
    bool isPlain, isFan;
    Blend blend;
    float side;
    Affine map;
    Rect clip;
    Rgba colors[4];
  };

  float Upto(float most) { return std::uniform_real_distribution<float>(0, most)(random_); }
  std::uint8_t Byte() { return static_cast<std::uint8_t>(random_()); }
  Rgba AnyColor() { return {Byte(), Byte(), Byte(), Byte()}; }
  Shape Any() {
    const bool isUpright = random_() % 2 == 0;
    // Needed twice: a quarter of the shapes are clipped to half the painter's size, starting at
    // half the corner, so that the corner stays within. In a width of 150, a corner at 100 is
    // clipped to 50 up to 125.
    const Vec2 corner{Upto(size_.x), Upto(size_.y)};
    return {random_() % 4 == 0,
            random_() % 4 == 0,
            random_() % 4 == 0 ? Blend::Additive : Blend::Alpha,
            10 + Upto(size_.x / 2),
            Affine::Of(corner, isUpright ? 0 : Upto(360), {1, 1}),
            random_() % 4 == 0 ? Rect{corner.x / 2, corner.y / 2, size_.x / 2, size_.y / 2}
                               : Rect{0, 0, size_.x, size_.y},
            {AnyColor(), AnyColor(), AnyColor(), AnyColor()}};
  }

  std::mt19937 random_{1};
  Vec2 size_;
  std::unique_ptr<Texture> texture_;
  std::vector<Shape> shapes_;
};

// What is drawn to a texture isn't drawn by tiles.
Image DrawAsAWhole(const Show& show, Painter& painter) {
  // As large as the painter, so that the pixels can be compared one by one.
  Texture target(static_cast<int>(painter.Size().x), static_cast<int>(painter.Size().y));
  painter.PushTarget(target);
  painter.Clear({0, 0, 0.5f, 1});
  show.Draw(painter);
  // Has to come before PopTarget, as Read takes the picture from the target that is pushed.
  Image image = painter.Read();
  painter.PopTarget();
  return image;
}

TEST(Tiles, ShowEachFrameAsIfItWereDrawnAsAWhole) {
  struct {
    int width, height, shapes, frames;
  } cases[] = {{150, 100, 40, 40}, {600, 450, 25, 10}};  // The larger one on several threads.
  for (auto [width, height, shapes, frames] : cases) {
    Show show({float(width), float(height)}, shapes);
    auto painter = Painter::OffScreen(width, height);
    for (int frame = 0; frame < frames; ++frame) {
      painter->BeginFrame({0, 0, 0.5f, 1});
      show.Draw(*painter);
      // Some frames are read before they are whole, too.
      if (frame % 5 == 0) painter->Read({0, 0, 1, 1});
      painter->EndFrame();
      // Compared outside the assertion, so that a failure names the frame instead of listing
      // thousands of pixels.
      const bool isSame = painter->Read().pixels == DrawAsAWhole(show, *painter).pixels;
      ASSERT_TRUE(isSame) << "frame " << frame << " at " << width << " x " << height;
      // Changes 0, 1 or 2 shapes in turn, so every third frame is followed by an equal one.
      show.Change(frame % 3);
    }
  }
}

// Frames in which textures are written to, drawn to, freed and made anew between the draws. Two of these with
// the same seed draw the same.
class Turmoil {
 public:
  Turmoil(int seed, Vec2 size) : random_(seed), size_(size) {
    for (std::unique_ptr<Texture>& texture : textures_) texture = AnyTexture();
  }

  // Most of a frame is as it was in the last one.
  void Plan() {
    // Gives 5 to 24 steps. Those added by growing have the seed 0, which the loop below takes as a
    // sign to choose one; chosen seeds are therefore never 0.
    if (steps_.empty() || random_() % 8 == 0) steps_.resize(5 + random_() % 20);
    for (Step& step : steps_)
      if (step.seed == 0 || random_() % 16 == 0) step.seed = 1 + random_() % 1000000;
  }
  void Draw(Painter& painter) {
    // Each step starts a generator of its own from its seed, so an unchanged step makes the same
    // choices in the next frame, whatever the steps before it did.
    for (const Step& step : steps_) Do(painter, std::mt19937(step.seed));
  }

 private:
  struct Step {
    unsigned seed = 0;
  };

  static Rgba AnyColor(std::mt19937& random) {
    // One number is split into four bytes, so the order in which arguments are evaluated can't
    // change the colour.
    const unsigned bits = random();
    return {static_cast<std::uint8_t>(bits), static_cast<std::uint8_t>(bits >> 8),
            static_cast<std::uint8_t>(bits >> 16), static_cast<std::uint8_t>(bits >> 24)};
  }
  // Draws from random_, not from a step's generator, and also while drawing. Two of these stay
  // alike only if Plan and Draw are called equally often on both.
  std::unique_ptr<Texture> AnyTexture() {
    if (random_() % 2) return std::make_unique<Texture>(20, 20);
    return std::make_unique<Texture>(Image(20, 20, AnyColor(random_)));
  }
  void DrawQuad(Painter& painter, Texture* texture, std::mt19937& random, Vec2 within) {
    const auto upto = [&](float most) { return most * static_cast<float>(random() % 1000) / 1000; };
    // The corner may lie up to 10 outside at the lower ends, so quads also cross the edges.
    const Vec2 corner{upto(within.x) - 10, upto(within.y) - 10};
    const float side = 5 + upto(within.x / 3), turn = random() % 2 ? 0 : upto(360);
    const Rgba upper = AnyColor(random), lower = AnyColor(random);
    painter.DrawQuad(texture, {0, 0, side, side}, {}, {upper, lower}, Affine::Of(corner, turn, {1, 1}));
  }
  void Do(Painter& painter, std::mt19937 random) {
    std::unique_ptr<Texture>& texture = textures_[random() % std::size(textures_)];
    // Half of the 16 values do something to textures or the painter, the other half just draw.
    switch (random() % 16) {
      case 0:
        texture = AnyTexture();
        break;
      case 1:
        texture->Unload();
        break;
      case 2:
        painter.Read({1, 1, 5, 5});
        break;
      case 3:
        painter.Trim(0);
        break;
      case 4:
      case 5: {
        // Lives only in this block, so both quads must be right although the texture is gone
        // before the frame ends. If it is written to in between, the first quad has to keep the
        // old pixels and the second to show the new ones.
        Texture other(Image(3, 3, AnyColor(random)));
        DrawQuad(painter, &other, random, size_);
        if (random() % 2) other.Write(1, 1, Image(2, 2, AnyColor(random)));
        DrawQuad(painter, &other, random, size_);
        break;
      }
      case 6:
      case 7: {
        // Drawn to, then used as a picture itself, and freed before the frame ends.
        Texture target(30, 30);
        painter.PushTarget(target);
        painter.Clear({0, 1, 0, 0.5f});
        DrawQuad(painter, texture.get(), random, {30, 30});
        painter.PopTarget();
        DrawQuad(painter, &target, random, size_);
        break;
      }
      default:
        DrawQuad(painter, random() % 4 ? texture.get() : nullptr, random, size_);
    }
  }

  std::mt19937 random_;
  Vec2 size_;
  std::unique_ptr<Texture> textures_[4];
  std::vector<Step> steps_;
};

TEST(Tiles, FollowTexturesThatChangeOrGoWithinAFrame) {
  constexpr int kSeeds = 20, kFrames = 30;
  constexpr Vec2 kSize{200, 130};
  for (int seed = 0; seed < kSeeds; ++seed) {
    auto tiles = Painter::OffScreen(200, 130), whole = Painter::OffScreen(200, 130);
    // Each painter gets a set of textures of its own, as drawing changes them; the equal seed
    // makes both sets go through the same.
    Turmoil ofTiles(seed, kSize), ofWhole(seed, kSize);
    for (int frame = 0; frame < kFrames; ++frame) {
      ofTiles.Plan();
      tiles->BeginFrame({0, 0, 0.5f, 1});
      ofTiles.Draw(*tiles);
      tiles->EndFrame();
      ofWhole.Plan();
      whole->BeginFrame();
      Texture target(200, 130);
      whole->PushTarget(target);
      whole->Clear({0, 0, 0.5f, 1});
      ofWhole.Draw(*whole);
      const Image picture = whole->Read();
      whole->PopTarget();
      whole->EndFrame();
      ASSERT_TRUE(tiles->Read().pixels == picture.pixels) << "frame " << frame << " of " << seed;
    }
  }
}

// As when an error ends the drawing to it.
TEST(Tiles, GoOnAfterATargetThatWasLeftHalfDrawn) {
  auto painter = Painter::OffScreen(20, 20);
  painter->BeginFrame({1, 0, 0, 1});
  {
    // Destroyed without PopTarget, after which the painter has to return to its own size and
    // frame.
    Texture target(300, 300);
    painter->PushTarget(target);
    painter->DrawQuad(nullptr, {0, 0, 300, 300});
  }
  EXPECT_EQ(painter->Size(), Vec2(20, 20));
  painter->DrawQuad(nullptr, {0, 0, 10, 20}, {}, Rgba(0, 255, 0));
  painter->EndFrame();
  const Image picture = painter->Read();
  ASSERT_EQ(picture.pixels.size(), 400u);
  // Pixels 5 and 15 of the first row lie in the green quad, 10 wide, and on the red beside it.
  EXPECT_EQ(picture.pixels[5], Rgba(0, 255, 0));
  EXPECT_EQ(picture.pixels[15], Rgba(255, 0, 0));
}

}  // namespace
}  // namespace engine
