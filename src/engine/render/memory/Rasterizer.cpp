#include "engine/render/memory/Rasterizer.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

// Two pixels, channel by channel, wide enough for products of bytes.
using Lanes = std::uint16_t __attribute__((vector_size(16)));
using Bytes = std::uint8_t __attribute__((vector_size(16)));
using Pair = std::uint64_t __attribute__((vector_size(16)));
using Channels = float __attribute__((vector_size(16)));

constexpr int kOne = 1 << 16;  // Texture coordinates count in 65536ths of a pixel.

// Faster than the library's, which must mind infinities.
int Ceil(float value) {
  int whole = static_cast<int>(value);
  return whole + (static_cast<float>(whole) < value ? 1 : 0);
}

Lanes Widen(std::uint64_t pixels) {
  auto bytes = reinterpret_cast<Bytes>(Pair{pixels, 0});
  return reinterpret_cast<Lanes>(
      __builtin_shufflevector(bytes, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}

std::uint64_t Narrow(Lanes lanes) {
  using HalfBytes = std::uint8_t __attribute__((vector_size(8)));
  return reinterpret_cast<std::uint64_t>(__builtin_convertvector(lanes, HalfBytes));
}

std::uint64_t LoadTwo(const std::uint32_t* from) {
  std::uint64_t pixels;
  std::memcpy(&pixels, from, sizeof pixels);
  return pixels;
}

// From 0..255 to 0..256, so that a shift can stand in for the division by 255.
Lanes Factor(Lanes byte) {
  return byte + (byte >> 7);
}

Lanes Times(Lanes value, Lanes factor) {
  return (value * factor + 128) >> 8;
}

Lanes Blend(Lanes source, Lanes target) {
  Lanes alpha = __builtin_shufflevector(source, source, 3, 3, 3, 3, 7, 7, 7, 7);
  Lanes sum = source + Times(target, 256 - Factor(alpha));
  using Signed = std::int16_t __attribute__((vector_size(16)));
  auto is = reinterpret_cast<Signed>(sum);
  return reinterpret_cast<Lanes>(is > 255 ? Signed{} + 255 : is);
}

Lanes Mix(Lanes from, Lanes to, Lanes weight) {
  return (from * (256 - weight) + to * weight + 128) >> 8;
}

// Walks through a texture in a straight line.
struct Walk {
  const std::uint32_t* pixels;  // None where there is no texture.
  std::ptrdiff_t stride;
  int u, v, du, dv;

  const std::uint32_t* At(int atU, int atV) const { return pixels + (atV >> 16) * stride + (atU >> 16); }
};

// Mixes each pixel from its four neighbours. The fractions of the place are kept in all lanes that need them.
class Sampler {
 public:
  explicit Sampler(const Walk& walk)
      : walk_(walk), u_(Fractions(walk.u, walk.u + walk.du)), v_(Fractions(walk.v, walk.v)) {}

  Lanes operator()(bool both) {
    Lanes first = Next(), second = both ? Next() : first;
    Lanes weight = u_ >> 8;
    u_ += static_cast<std::uint16_t>(2 * walk_.du);
    return Mix(__builtin_shufflevector(first, second, 0, 1, 2, 3, 8, 9, 10, 11),
               __builtin_shufflevector(first, second, 4, 5, 6, 7, 12, 13, 14, 15), weight);
  }

  static Lanes Fractions(int first, int second) {
    auto p = static_cast<std::uint16_t>(first), q = static_cast<std::uint16_t>(second);
    return Lanes{p, p, p, p, q, q, q, q};
  }

 private:
  // The pixels to the left and right of the place, each mixed from the rows above and below it.
  Lanes Next() {
    const std::uint32_t* above = walk_.At(walk_.u, walk_.v);
    Lanes column = Mix(Widen(LoadTwo(above)), Widen(LoadTwo(above + walk_.stride)), v_ >> 8);
    walk_.u += walk_.du;
    walk_.v += walk_.dv;
    v_ += static_cast<std::uint16_t>(walk_.dv);
    return column;
  }

  Walk walk_;
  Lanes u_, v_;
};

// The same along a row of the texture, whose mixture with the next row is reckoned only once.
class RowSampler {
 public:
  static constexpr int kLongest = 2048;

  RowSampler(const Walk& walk, int count, Lanes* row) : row_(row), u_(walk.u & 0xFFFF), du_(walk.du) {
    fractions_ = Sampler::Fractions(walk.u, walk.u + walk.du);
    const std::uint32_t* above = walk.At(walk.u, walk.v);
    Lanes weight = Sampler::Fractions(walk.v, walk.v) >> 8;
    int texels = ((u_ + du_ * (count - 1)) >> 16) + 2;
    for (int i = 0; i < texels; i += 2)
      row[i / 2] = Mix(Widen(LoadTwo(above + i)), Widen(LoadTwo(above + walk.stride + i)), weight);
  }
  static bool Suits(const Walk& walk, int count) {
    return walk.dv == 0 && walk.du > 0 && walk.du <= 2 * kOne && count * (walk.du >> 8) < (kLongest - 4) << 8;
  }

  Lanes operator()(bool both) {
    Pair first = Next(), second = both ? Next() : first;
    Lanes weight = fractions_ >> 8;
    fractions_ += static_cast<std::uint16_t>(2 * du_);
    return Mix(reinterpret_cast<Lanes>(__builtin_shufflevector(first, second, 0, 2)),
               reinterpret_cast<Lanes>(__builtin_shufflevector(first, second, 1, 3)), weight);
  }

 private:
  Pair Next() {
    Pair pixels;
    std::memcpy(&pixels, reinterpret_cast<const char*>(row_) + std::ptrdiff_t{8} * (u_ >> 16), sizeof pixels);
    u_ += du_;
    return pixels;
  }

  const Lanes* row_;
  int u_, du_;
  Lanes fractions_;
};

struct Span {
  std::uint32_t* to;
  int count;
  Walk walk;
  Channels color, colorStep;  // From 0 to 255.
  bool shaded;                // Whether the colour changes along the row.
  int skipped;                // Pixels before the first, at which the colour has its value.

  // Without what lies outside of some columns. The other pixels stay as they would have been.
  Span Within(int begin, const PixelRect& part) const {
    Span within = *this;
    within.skipped = std::max(0, part.x - begin);
    within.to += within.skipped;
    within.count = std::min(begin + count, part.x + part.width) - begin - within.skipped;
    within.walk.u += within.skipped * walk.du;
    within.walk.v += within.skipped * walk.dv;
    return within;
  }
};

Lanes ToLanes(Channels first, Channels second) {
  using Numbers = std::int32_t __attribute__((vector_size(16)));
  auto whole = [](Channels color) {
    color += 0.5f;
    color = color > 0 ? color : Channels{};
    color = color < 255 ? color : Channels{} + 255;
    return reinterpret_cast<Lanes>(__builtin_convertvector(color, Numbers));
  };
  return __builtin_shufflevector(whole(first), whole(second), 0, 2, 4, 6, 8, 10, 12, 14);
}

// Takes the pixels from source in pairs and blends them in. An odd last one comes alone: there need be no
// texture beyond it.
template <class Source>
void FillPairs(std::uint32_t* to, int count, Source source) {
  for (; count >= 2; count -= 2, to += 2) {
    std::uint64_t pixels = Narrow(Blend(source(true), Widen(LoadTwo(to))));
    std::memcpy(to, &pixels, sizeof pixels);
  }
  if (count == 1) *to = static_cast<std::uint32_t>(Narrow(Blend(source(false), Widen(*to))));
}

template <class Texels>
void FillTextured(const Span& span, Texels texels) {
  if (span.shaded) {
    FillPairs(span.to, span.count, [=, &span, at = static_cast<float>(span.skipped)](bool both) mutable {
      Lanes factor =
          Factor(ToLanes(span.color + span.colorStep * at, span.color + span.colorStep * (at + 1)));
      at += 2;
      return Times(texels(both), factor);
    });
    return;
  }
  Lanes color = ToLanes(span.color, span.color);
  if (reinterpret_cast<Pair>(color)[0] == 0x00FF00FF00FF00FF) return FillPairs(span.to, span.count, texels);
  Lanes factor = Factor(color);
  FillPairs(span.to, span.count, [=](bool both) mutable { return Times(texels(both), factor); });
}

void Fill(const Span& span) {
  const Walk& walk = span.walk;
  if (!walk.pixels) return FillTextured(span, [](bool) { return Lanes{} + 255; });
  // Close to pixel on pixel nothing is mixed.
  constexpr int kNearly = kOne / 128;
  int u = walk.u + kNearly, v = walk.v + kNearly;
  if (walk.dv == 0 && walk.du == kOne && (u & 0xFFFF) < 2 * kNearly && (v & 0xFFFF) < 2 * kNearly) {
    return FillTextured(span, [from = walk.At(u, v)](bool) mutable {
      Lanes texels = Widen(LoadTwo(from));
      from += 2;
      return texels;
    });
  }
  if (!RowSampler::Suits(walk, span.count)) return FillTextured(span, Sampler(walk));
  Lanes row[RowSampler::kLongest / 2];
  FillTextured(span, RowSampler(walk, span.count, row));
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
      if (const Span span = span_.Within(begin_, part); span.count > 0) Fill(span);
    }
  }

 private:
  struct Edge {
    float top = 0, bottom = 0, x = 0, slope = 0;

    Edge() = default;
    // From its upper end, so that both triangles at an edge reckon alike.
    Edge(Vec2 a, Vec2 b) {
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
    return Ceil(std::clamp(place - 0.5f, static_cast<float>(least), static_cast<float>(most)));
  }

  template <class T>
  Plane<T> PlaneOf(T a, T b, T c) const {
    Vec2 p = Corner(0), q = Corner(1) - p, r = Corner(2) - p;
    b = b - a;
    c = c - a;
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
    auto u = [&](int i) { return corners_[i]->uv.x * static_cast<float>(texture->Width()) - 0.5f; };
    auto v = [&](int i) { return corners_[i]->uv.y * static_cast<float>(texture->Height()) - 0.5f; };
    u_ = PlaneOf(u(0), u(1), u(2));
    v_ = PlaneOf(v(0), v(1), v(2));
  }

  void FindSpan(const PixelRect& clip, const Bitmap* texture, float center) {
    float left = 1e9f, right = -1e9f;
    for (int i = 0; i < count_; ++i) {
      const Edge& edge = edges_[i];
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
    start = Ceil(first * kOne - 0.5f);
    step = Ceil(dx * kOne - 0.5f);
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
  if (top == 0) std::copy_n(Row(0) - 1, Stride(), Row(-1) - 1);
  if (bottom == height_) std::copy_n(Row(height_ - 1) - 1, Stride(), Row(height_) - 1);
}

std::size_t IndicesOfShape(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices) {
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
  for (std::size_t count; indices.size() >= 3; indices = indices.subspan(count)) {
    count = IndicesOfShape(vertices, indices);
    DrawShape(target, clip, clip, texture, vertices, indices.first(count));
  }
}

}  // namespace engine
