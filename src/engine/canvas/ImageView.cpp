/*
 * Draws a sprite into its rectangle, or a plain quad if there is none. DrawOnCanvas tries its ways
 * in a fixed order, tiled, sliced, whole, radial and cut, and the first that applies wins. The
 * override goes before the usual sprite both in drawing and in sizing.
 */
#include "engine/canvas/ImageView.h"

#include <algorithm>

#include "engine/render/Painter.h"

namespace engine {
namespace {

Rect KeepRatio(const Rect& box, Vec2 size) {
  // Guards the divisions below.
  if (size.x <= 0 || size.y <= 0) return box;
  // The smaller ratio wins: 200x100 in a box of 100x100 is scaled by 0.5 to 100x50, then centred.
  Vec2 fitted = size * std::min(box.width / size.x, box.height / size.y);
  return {box.Center().x - fitted.x / 2, box.Center().y - fitted.y / 2, fitted.x, fitted.y};
}

bool HasBorder(const Sprite& sprite) {
  return sprite.border != Sprite::Edges{};
}

}  // namespace

ENGINE_COMPONENT(ImageView);

void ImageView::Fields(engine::Fields& f) {
  Graphic::Fields(f);
  f("sprite", sprite_);
  f("fill", fill_);
  f("fillAmount", fillAmount_);
  f("tiled", tiled_);
  f("keepAspect", keepAspect_);
  f("mirrored", mirrored_);
}

void ImageView::OnCreate() {
  Graphic::OnCreate();
  if (GetRect().Size() == Vec2{}) SetNativeSize();
}

void ImageView::SetNativeSize() {
  if (const Sprite* sprite = override_ ? override_.get() : sprite_.get()) GetRect().SetSize(sprite->size);
}

// The origin stays, so a fill grows from the left or from the bottom. Other methods keep the whole
// box.
Rect ImageView::FilledPart(const Rect& box) const {
  Rect part = box;
  if (fill_ == FillMethod::Horizontal) part.width *= fillAmount_;
  if (fill_ == FillMethod::Vertical) part.height *= fillAmount_;
  return part;
}

void ImageView::DrawOnCanvas(const CanvasPaint& paint) {
  Color color = Shown(paint);
  Rect box = GetRect().LocalRect();
  if (color.a <= 0 || (fill_ != FillMethod::None && fillAmount_ <= 0)) return;
  Affine map = paint.map;
  // Mirrors about the middle of the box: with a box from 0 to 100, x = 10 lands at 90. KeepRatio
  // keeps that middle, so the map still holds after it.
  if (mirrored_) map = map * Affine{-1, 0, 0, 1, 2 * box.Center().x, 0};

  const Sprite* sprite = override_ ? override_.get() : sprite_.get();
  if (!sprite) return paint.painter.DrawQuad(nullptr, FilledPart(box), {}, color, map);
  if (keepAspect_) box = KeepRatio(box, sprite->size);
  if (tiled_) return DrawTiled(paint.painter, *sprite, box, 1, color, map, GetBlend());
  if (HasBorder(*sprite) && !keepAspect_)
    return DrawSliced(paint.painter, *sprite, FilledPart(box), 1, color, map, GetBlend());
  if (fill_ == FillMethod::None) return DrawSprite(paint.painter, *sprite, box, color, map, GetBlend());
  SpriteQuad quad = sprite->Fit(box);
  if (fill_ == FillMethod::Radial) return DrawRadial(paint.painter, quad, box, color, map);
  // Cuts picture and place alike, so a part is hidden rather than the whole squeezed.
  quad = quad.Cut(FilledPart(box));
  if (!quad.IsEmpty())
    paint.painter.DrawQuad(sprite->texture.get(), quad.place, quad.uv, color, map, GetBlend());
}

void ImageView::DrawRadial(Painter& painter, const SpriteQuad& quad, const Rect& box, Color color,
                           const Affine& map) const {
  // Around the box from the top: where eighths of the turn meet its edge, up to where the fill ends.
  Vec2 middle = box.Center(), half = box.Size() / 2;
  // Dividing by the longer side pushes the point out to the edge: a turn of 0 is the middle of the
  // top, 1/8 gives (1, 1), the top right corner.
  auto edge = [&](float turn) {
    float angle = turn * 2 * kPi;
    Vec2 way{std::sin(angle), std::cos(angle)};
    return middle + way / std::max(std::abs(way.x), std::abs(way.y)) * half;
  };
  // The middle, eight eighths and the end, as a fill of 1 needs. A fill of 0.3 takes 5: the
  // middle, turns 0, 1/8 and 1/4, and the end.
  constexpr int kMost = 10;
  Vertex vertices[kMost];
  std::uint16_t indices[3 * kMost];
  int count = 0, corners = 0;
  auto add = [&](Vec2 place) {
    // Trimmed edges have nothing to show.
    Vec2 shown{std::clamp(place.x, quad.place.x, quad.place.Max().x),
               std::clamp(place.y, quad.place.y, quad.place.Max().y)};
    vertices[count++] = {shown, color, quad.UvAt(shown)};
  };
  add(middle);
  for (int eighth = 0; static_cast<float>(eighth) / 8 < fillAmount_; ++eighth)
    add(edge(static_cast<float>(eighth) / 8));
  add(edge(fillAmount_));
  // A fan around the middle: 5 vertices make 3 triangles.
  for (int i = 1; i + 1 < count; ++i)
    for (int corner : {0, i, i + 1}) indices[corners++] = static_cast<std::uint16_t>(corner);
  painter.Draw((override_ ? override_ : sprite_)->texture.get(), {vertices, vertices + count},
               {indices, indices + corners}, map, GetBlend());
}

}  // namespace engine
