/*
 * Fills triangles and parallelograms into a bitmap, row by row. DrawTriangles splits the index
 * list with IndicesOfShape and hands the pieces to DrawShape, which builds a Polygon for a single
 * Draw. There SetUp solves how colour and texture change, FindSpan takes a row's columns from the
 * edges, and Follow turns texture places into fixed-point steps before the span goes to Fill. The
 * set-up is reckoned against the clip and the finished span is cut to the part last, so that
 * pieces drawn separately match the whole.
 */
#include "engine/render/memory/Rasterizer.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

#include "engine/render/memory/Span.h"

namespace engine {
namespace {

// Faster than the library's, which must mind infinities.
int Ceil(float value) {
  // The cast cuts towards zero: 2.3 gives 2 and is raised to 3, while -2.3 gives -2, which is the
  // ceiling already.
  int whole = static_cast<int>(value);
  return whole + (static_cast<float>(whole) < value ? 1 : 0);
}

// A value that changes evenly over a triangle.
template <class T>
struct Plane {
  T start, dx, dy;
  T At(float x, float y) const { return start + dx * x + dy * y; }
};

// A convex polygon of three or four corners over which colour and texture change evenly.
class Polygon {
 public:
  Polygon(std::array<const Vertex*, 4> corners, int count) : corners_(corners), count_(count) {
    Vec2 p = Corner(0), q = Corner(1) - p, r = Corner(2) - p;
    // Twice the area, with a sign that depends on the winding. PlaneOf divides by it, so the sign
    // cancels out and either winding draws the same.
    area_ = q.x * r.y - q.y * r.x;
  }

  void Draw(Bitmap& target, const PixelRect& clip, const PixelRect& part, const Bitmap* texture) {
    // Nor what no number describes any more.
    if (!(std::abs(area_) > 1e-6f && std::abs(area_) < 1e15f)) return;
    SetUp(texture);
    for (int i = 0; i < count_; ++i) edges_[i] = Edge(Corner(i), Corner((i + 1) % count_));
    float top = Corner(0).y, bottom = top;
    for (int i = 1; i < count_; ++i) {
      top = std::min(top, Corner(i).y);
      bottom = std::max(bottom, Corner(i).y);
    }
    // Taken from the clip and not from the part, so that an upright rectangle finds its columns at
    // the same row centre whichever part is drawn.
    const int first = FirstCenter(top, clip.y, clip.y + clip.height);
    const int begin = std::max(first, part.y);
    const int end = std::min(FirstCenter(bottom, clip.y, clip.y + clip.height), part.y + part.height);
    // The rows of an upright rectangle differ in nothing but their place in the texture and their colour.
    bool isUpright = count_ == 4 && u_.dy == 0 && (Corner(0).x == Corner(1).x || Corner(0).y == Corner(1).y);
    for (int row = begin; row < end; ++row) {
      const float center = static_cast<float>(row) + 0.5f;
      if (row == begin || !isUpright)
        FindSpan(clip, texture, isUpright ? static_cast<float>(first) + 0.5f : center);
      if (span_.count <= 0) continue;
      float x = static_cast<float>(begin_) + 0.5f;
      span_.to = target.Row(row) + begin_;
      span_.color = color_.At(x, center);
      if (texture) Follow(v_, x, center, span_.count, texture->Height(), span_.walk.v, span_.walk.dv);
      // Cut to the part only now: start and step were rounded for the whole row, and cutting
      // earlier would round them differently in different parts.
      if (const Span span = span_.Within(begin_, part); span.count > 0) Fill(span);
    }
  }

 private:
  struct Edge {
    float top = 0, bottom = 0, x = 0, slope = 0;

    Edge() = default;
    // From its upper end, so that both triangles at an edge reckon alike.
    Edge(Vec2 a, Vec2 b) {
      // At equal height the left end comes first, so the order in which a triangle names the two
      // corners has no influence.
      if (a.y > b.y || (a.y == b.y && a.x > b.x)) std::swap(a, b);
      top = a.y;
      bottom = b.y;
      slope = a.y == b.y ? 0 : (b.x - a.x) / (b.y - a.y);
      x = a.x;
    }
  };

  Vec2 Corner(int i) const { return corners_[i]->position; }

  // The first pixel whose centre lies at or beyond a place.
  static int FirstCenter(float place, int least, int most) {
    // Clamped before the cast, as a far-off place wouldn't fit an int. 2.5 gives Ceil(2.0) = 2,
    // the pixel whose centre is exactly there; 2.6 gives Ceil(2.1) = 3.
    return Ceil(std::clamp(place - 0.5f, static_cast<float>(least), static_cast<float>(most)));
  }

  template <class T>
  Plane<T> PlaneOf(T a, T b, T c) const {
    Vec2 p = Corner(0), q = Corner(1) - p, r = Corner(2) - p;
    b = b - a;
    c = c - a;
    // Cramer's rule for b = dx * q.x + dy * q.y and c = dx * r.x + dy * r.y. With corners (0,0),
    // (10,0), (0,10) and values 0, 100, 0 the area is 100, dx = 100 * 10 / 100 = 10 and dy = 0.
    T dx = (b * r.y - c * q.y) / area_, dy = (c * q.x - b * r.x) / area_;
    return {a - dx * p.x - dy * p.y, dx, dy};
  }

  void SetUp(const Bitmap* texture) {
    auto channels = [&](int i) {
      Rgba c = corners_[i]->color;
      return Channels{float(c.r), float(c.g), float(c.b), float(c.a)};
    };
    color_ = PlaneOf(channels(0), channels(1), channels(2));
    span_.colorStep = color_.dx;
    for (int i = 0; i < 4; ++i) span_.shaded = span_.shaded || std::abs(color_.dx[i]) > 1e-4f;
    if (!texture) return;
    span_.walk.pixels = texture->Row(0);
    span_.walk.stride = texture->Stride();
    // Whole numbers stand for texel centres here, so 0 becomes -0.5 and 1 becomes width - 0.5,
    // both halfway into the repeated margin.
    auto u = [&](int i) { return corners_[i]->uv.x * static_cast<float>(texture->Width()) - 0.5f; };
    auto v = [&](int i) { return corners_[i]->uv.y * static_cast<float>(texture->Height()) - 0.5f; };
    u_ = PlaneOf(u(0), u(1), u(2));
    v_ = PlaneOf(v(0), v(1), v(2));
  }

  void FindSpan(const PixelRect& clip, const Bitmap* texture, float center) {
    // If no edge crosses the row these stay as they are, begin_ lands on the clip's right side and
    // the count isn't positive, so Draw skips the row.
    float left = 1e9f, right = -1e9f;
    for (int i = 0; i < count_; ++i) {
      const Edge& edge = edges_[i];
      // The top counts and the bottom doesn't, so a centre exactly where two edges meet belongs to
      // one of them. Horizontal edges drop out altogether.
      if (center < edge.top || center >= edge.bottom) continue;
      float x = edge.x + (center - edge.top) * edge.slope;
      left = std::min(left, x);
      right = std::max(right, x);
    }
    begin_ = FirstCenter(left, clip.x, clip.x + clip.width);
    span_.count = FirstCenter(right, clip.x, clip.x + clip.width) - begin_;
    if (texture && span_.count > 0)
      Follow(u_, static_cast<float>(begin_) + 0.5f, center, span_.count, texture->Width(), span_.walk.u,
             span_.walk.du);
  }

  // Start and step of a texture coordinate along a row. What rounding would carry past the texture stays on
  // it.
  static void Follow(const Plane<float>& plane, float x, float y, int count, int size, int& start,
                     int& step) {
    float least = -0.5f, most = static_cast<float>(size) - 0.5f;
    float first = std::clamp(plane.At(x, y), least, most);
    float last = first + plane.dx * static_cast<float>(count - 1);
    float dx = plane.dx;
    if (count == 1) {
      dx = 0;
    } else if (last < least || last > most) {
      dx = (std::clamp(last, least, most) - first) / static_cast<float>(count - 1);
    }
    // Rounds to the nearest 65536th: 0.25 becomes 16384.
    start = Ceil(first * kTexel - 0.5f);
    step = Ceil(dx * kTexel - 0.5f);
  }

  std::array<const Vertex*, 4> corners_;
  int count_;
  float area_;
  std::array<Edge, 4> edges_;
  Plane<float> u_{}, v_{};
  Plane<Channels> color_{};
  Span span_{};
  int begin_ = 0;
};

// Whether two triangles make up one parallelogram over which everything changes evenly, as most sprites do.
bool AreOneQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
  auto even = [](Vec2 p, Vec2 q, Vec2 r, Vec2 s, float tolerance) {
    // The diagonals of a parallelogram halve each other, so p + r equals q + s: (0,0), (4,0),
    // (4,2), (0,2) give (4,2) both ways.
    Vec2 off = p + r - q - s;
    return std::abs(off.x) <= tolerance && std::abs(off.y) <= tolerance;
  };
  return even(a.position, b.position, c.position, d.position, 1e-3f) && even(a.uv, b.uv, c.uv, d.uv, 1e-6f) &&
         a.color.r + c.color.r == b.color.r + d.color.r && a.color.g + c.color.g == b.color.g + d.color.g &&
         a.color.b + c.color.b == b.color.b + d.color.b && a.color.a + c.color.a == b.color.a + d.color.a;
}

}  // namespace

void Bitmap::Fill(const PixelRect& place, Rgba color) {
  for (int y = place.y; y < place.y + place.height; ++y)
    std::fill_n(Row(y) + place.x, place.width, std::bit_cast<std::uint32_t>(color));
}

void Bitmap::RepeatEdges(int top, int bottom) {
  for (int y = top; y < bottom; ++y) {
    std::uint32_t* row = Row(y);
    row[-1] = row[0];
    row[width_] = row[width_ - 1];
  }
  // Whole rows are copied with their side margins, which must be renewed first so that the corners
  // come out right.
  if (top == 0) std::copy_n(Row(0) - 1, Stride(), Row(-1) - 1);
  if (bottom == height_) std::copy_n(Row(height_ - 1) - 1, Stride(), Row(height_) - 1);
}

std::size_t IndicesOfShape(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices) {
  // Looks for the pattern 0 1 2, 0 2 3, in which the triangles share the diagonal from the first
  // corner to the third. The sixth index is then the fourth corner.
  if (indices.size() < 6 || indices[3] != indices[0] || indices[4] != indices[2]) return 3;
  const bool isQuad =
      AreOneQuad(vertices[indices[0]], vertices[indices[1]], vertices[indices[2]], vertices[indices[5]]);
  return isQuad ? 6 : 3;
}

void DrawShape(Bitmap& target, const PixelRect& clip, const PixelRect& part, const Bitmap* texture,
               std::span<const Vertex> vertices, std::span<const std::uint16_t> shape) {
  const bool isQuad = shape.size() == 6;
  Polygon(
      {&vertices[shape[0]], &vertices[shape[1]], &vertices[shape[2]], isQuad ? &vertices[shape[5]] : nullptr},
      isQuad ? 4 : 3)
      .Draw(target, clip, part, texture);
}

void DrawTriangles(Bitmap& target, const PixelRect& clip, const Bitmap* texture,
                   std::span<const Vertex> vertices, std::span<const std::uint16_t> indices) {
  // One or two indices left over at the end draw nothing.
  for (std::size_t count; indices.size() >= 3; indices = indices.subspan(count)) {
    count = IndicesOfShape(vertices, indices);
    DrawShape(target, clip, clip, texture, vertices, indices.first(count));
  }
}

}  // namespace engine
