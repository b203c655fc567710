/*
 * Draws a line through points as one mesh with soft edges, coloured by a gradient. Draw walks the
 * points and has Brush add a corner of four vertices at each, and at each gradient stop between
 * them; Finish then joins neighbouring corners with triangles and hands the mesh to the painter.
 * The vertices gather in the renderer's own lists, so Draw must clear them before the first
 * corner.
 */
#include "engine/render/LineRenderer.h"

#include <algorithm>

#include "engine/objects/GameObject.h"
#include "engine/render/Painter.h"

namespace engine {

ENGINE_COMPONENT(LineRenderer);

// Lays the line down corner by corner, four vertices across: its edges fade over one pixel.
struct LineRenderer::Brush {
  LineRenderer& line;
  const CanvasPaint& paint;
  float halfPixel;

  void AddCorner(Vec2 place, Vec2 before, Vec2 after, float t) {
    // Along the middle of the corner, further out the sharper it is, within limits.
    Vec2 across = (before + after).Normalized();
    // The line turns straight back here, so the two directions cancel out; it is cut square
    // instead.
    if (across == Vec2{}) across = before;
    // Keeps the width even through a bend: at a right angle the dot is 0.71 and the reach 1.41. It
    // never goes beyond 2, or sharp corners would grow long spikes.
    float reach = 1 / std::max(0.5f, Dot(across, before));
    across = Vec2{-across.y, across.x} * reach;
    float half = Lerp(line.startWidth, line.endWidth, t) / 2;
    Color color = line.Tint(line.gradient.Evaluate(t), paint);
    // The same colour at both, only without alpha at the rim, so the fade brings in no other tint.
    Rgba inner = color, outer = color.WithAlpha(0);
    // With half 0.05 and halfPixel 0.01 the core ends at 0.04 and the rim at 0.06. A line thinner
    // than a pixel has no core left, only the fade.
    float core = std::max(half - halfPixel, 0.0f), rim = half + halfPixel;
    line.vertices_.push_back({place + across * rim, outer, Uv(t, 0)});
    // The core's share of the rim, measured from the middle: 0.04 / 0.06 / 2 is 0.33, so this lies
    // at 0.17 and its opposite at 0.83.
    line.vertices_.push_back({place + across * core, inner, Uv(t, 0.5f - core / rim / 2)});
    line.vertices_.push_back({place - across * core, inner, Uv(t, 0.5f + core / rim / 2)});
    line.vertices_.push_back({place - across * rim, outer, Uv(t, 1)});
  }

  void Finish(const Affine& map) {
    std::size_t corners = line.vertices_.size() / 4;
    line.indices_.clear();
    for (std::size_t corner = 0; corner + 1 < corners; ++corner) {
      for (std::size_t strip = 0; strip < 3; ++strip) {
        std::size_t first = corner * 4 + strip;
        // Two triangles between this corner and the next, whose vertices lie 4 further on. Three
        // strips make 18 indices for each pair of corners.
        for (std::size_t vertex : {first, first + 1, first + 5, first, first + 5, first + 4})
          line.indices_.push_back(static_cast<std::uint16_t>(vertex));
      }
    }
    const Sprite* picture = Picture();
    paint.painter.Draw(picture ? picture->texture.get() : nullptr, line.vertices_, line.indices_, map,
                       line.GetBlend());
  }

 private:
  const Sprite* Picture() const {
    return line.SharedMaterial() ? line.SharedMaterial()->mainTexture.get() : nullptr;
  }
  Vec2 Uv(float along, float down) const {
    const Sprite* picture = Picture();
    if (!picture) return {};
    return {Lerp(picture->uv.left, picture->uv.right, along),
            Lerp(picture->uv.top, picture->uv.bottom, down)};
  }
};

float LineRenderer::StopAfter(float time) const {
  float next = 1;
  for (const auto& key : gradient.Colors())
    if (key.time > time) next = std::min(next, key.time);
  for (const auto& key : gradient.Alphas())
    if (key.time > time) next = std::min(next, key.time);
  return next;
}

void LineRenderer::Fields(engine::Fields& f) {
  Renderer::Fields(f);
  f("points", points);
  f("useWorldSpace", useWorldSpace);
  f("startWidth", startWidth);
  f("endWidth", endWidth);
  f("gradient", gradient);
}

Rect LineRenderer::Bounds() const {
  if (points.empty()) return {};
  Vec2 min = points[0], max = points[0];
  for (Vec2 point : points) {
    min = {std::min(min.x, point.x), std::min(min.y, point.y)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y)};
  }
  // The whole width and not half of it, since a sharp corner reaches out to twice the half.
  float edge = std::max(startWidth, endWidth);
  Rect bounds{min.x - edge, min.y - edge, max.x - min.x + 2 * edge, max.y - min.y + 2 * edge};
  // The bounds are in the object's own space, so world points are taken back into it.
  return useWorldSpace ? GetTransform().World().Inverse().Around(bounds) : bounds;
}

void LineRenderer::Draw(const CanvasPaint& paint) {
  const std::size_t count = points.size();
  if (count < 2) return;
  auto at = [&](std::size_t i) { return Vec2(points[i]); };
  auto direction = [&](std::size_t i) { return (at(i + 1) - at(i)).Normalized(); };
  float length = 0;
  for (std::size_t i = 0; i + 1 < count; ++i) length += Distance(at(i), at(i + 1));
  // All points coincide: there is no direction, and the shares below would divide by 0.
  if (length <= 0) return;

  Affine map = useWorldSpace ? paint.map * GetTransform().World().Inverse() : paint.map;
  // The root of the determinant is the number of pixels for each unit: at 50, half a pixel is
  // 0.01.
  Brush brush{*this, paint, 0.5f / std::sqrt(std::abs(map.a * map.d - map.b * map.c))};
  vertices_.clear();
  float walked = 0;
  for (std::size_t i = 0; i < count; ++i) {
    const bool isLast = i + 1 == count;
    // The ends have one neighbour only and use its direction twice, which cuts them square.
    Vec2 before = direction(i == 0 ? 0 : i - 1);
    Vec2 after = isLast ? before : direction(i);
    brush.AddCorner(at(i), before, after, walked / length);
    if (isLast) break;
    // The colours turn at the gradient's stops, which may lie between two points.
    float next = walked + Distance(at(i), at(i + 1));
    // With length 10, points at 0, 4 and 10 and stops at 0.3 and 0.7, the first stretch gets a
    // corner 3 units in, and the second one 7 - 4 = 3 units past its start. A stop right on the
    // next point is left to that point's own corner.
    for (float stop = StopAfter(walked / length); stop < next / length; stop = StopAfter(stop))
      brush.AddCorner(at(i) + direction(i) * (stop * length - walked), direction(i), direction(i), stop);
    walked = next;
  }
  brush.Finish(map);
}

}  // namespace engine
