#include <gmock/gmock.h>

#include <random>

#include "engine/render/Painter.h"

namespace engine {
namespace {

// Shapes of all kinds, of which a few change from frame to frame.
class Show {
 public:
  Show(Vec2 size, int shapes) : size_(size) {
    Image image(240, 160);
    for (Rgba& pixel : image.pixels) pixel = Rgba(Byte(), Byte(), Byte(), Byte());
    texture_ = std::make_unique<Texture>(image);
    for (int i = 0; i < shapes; ++i) shapes_.push_back(Any());
  }

  void Change(int shapes) {
    while (shapes-- > 0) shapes_[random_() % shapes_.size()] = Any();
  }
  void Draw(Painter& painter) const {
    for (const Shape& shape : shapes_) {
      painter.PushClip(shape.clip);
      Texture* texture = shape.isPlain ? nullptr : texture_.get();
      const float side = shape.side;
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
  Texture target(static_cast<int>(painter.Size().x), static_cast<int>(painter.Size().y));
  painter.PushTarget(target);
  painter.Clear({0, 0, 0.5f, 1});
  show.Draw(painter);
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
      const bool isSame = painter->Read().pixels == DrawAsAWhole(show, *painter).pixels;
      ASSERT_TRUE(isSame) << "frame " << frame << " at " << width << " x " << height;
      show.Change(frame % 3);
    }
  }
}

}  // namespace
}  // namespace engine
