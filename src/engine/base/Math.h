/*
 * Does the 2D arithmetic of positions, colors, rectangles and affine maps in small value types.
 * Vec3 converts to and from Vec2 implicitly, so a place can go wherever a flat point is asked for
 * and loses its z there. An Affine is built from position, rotation and scale, chained with the
 * product and undone with Inverse.
 */
#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

inline constexpr float kPi = 3.14159265358979f;
inline constexpr float kDegrees = kPi / 180.0f;

inline float Lerp(float from, float to, float t) { return from + (to - from) * t; }
inline float Clamp01(float value) { return value < 0 ? 0 : value > 1 ? 1 : value; }

struct Vec2 {
  float x = 0;
  float y = 0;

  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }
  Vec2 operator-() const { return {-x, -y}; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  friend bool operator==(Vec2, Vec2) = default;

  float LengthSquared() const { return x * x + y * y; }
  float Length() const { return std::sqrt(LengthSquared()); }
  // A vector no longer than 0.00001 answers zero, which avoids a division by zero or by noise; the
  // result therefore isn't always of length 1.
  Vec2 Normalized() const {
    float length = Length();
    return length > 1e-5f ? *this / length : Vec2{};
  }
};

inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

// A place in the world. The view looks along z: it sorts and carries no perspective.
struct Vec3 {
  float x = 0;
  float y = 0;
  float z = 0;

  Vec3() = default;
  Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  operator Vec2() const { return {x, y}; }

  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
  Vec3& operator+=(Vec3 b) { return *this = *this + b; }
  Vec3& operator-=(Vec3 b) { return *this = *this - b; }
  friend bool operator==(Vec3, Vec3) = default;

  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

inline Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }

// Channels from 0 to 1, not multiplied by alpha.
struct Color {
  float r = 1;
  float g = 1;
  float b = 1;
  float a = 1;

  // Multiplies channel by channel, alpha included: white at alpha 1 leaves the other color as it
  // is, and two halves of alpha make a quarter.
  friend Color operator*(Color p, Color q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
  friend bool operator==(Color, Color) = default;
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// t isn't clamped in any Lerp here: a t of 2 goes as far again beyond the second value.
inline Color Lerp(Color a, Color b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// y points up, as everywhere in the world and on canvases.
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  Vec2 Size() const { return {width, height}; }
  // The left and bottom edges belong to the rectangle, the right and top ones don't, so a point on
  // the border of two neighbours is in just one of them. An empty rectangle contains nothing.
  bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
  friend bool operator==(const Rect&, const Rect&) = default;
};

// A 2D affine map: rotation, scale and shear in a to d, then the move by x and y.
struct Affine {
  float a = 1, b = 0, c = 0, d = 1;
  float x = 0, y = 0;

  // Scales first, then turns counterclockwise, then moves. At 90 degrees and scale 1, the point
  // (1, 0) lands on (0, 1) from the position, but for rounding; without a turn the zeros are
  // exact.
  static Affine Of(Vec2 position, float degrees, Vec2 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    float cosine = std::cos(degrees * kDegrees), sine = std::sin(degrees * kDegrees);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
  }

  Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
  // Leaves out the move, as offsets and edge lengths need it.
  Vec2 ApplyDirection(Vec2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }

  // The upright rectangle around the given one, once mapped.
  Rect Around(const Rect& r) const {
    // Maps one corner and both edges; an edge that points left or down pulls the corner with it. A
    // rectangle at 0, 0 of 2 by 1, turned by 90 degrees, has right (0, 2) and up (-1, 0), which
    // gives x -1, y 0, width 1, height 2.
    Vec2 origin = Apply(r.Min()), right = ApplyDirection({r.width, 0}), up = ApplyDirection({0, r.height});
    return {origin.x + std::min(right.x, 0.0f) + std::min(up.x, 0.0f),
            origin.y + std::min(right.y, 0.0f) + std::min(up.y, 0.0f), std::fabs(right.x) + std::fabs(up.x),
            std::fabs(right.y) + std::fabs(up.y)};
  }

  // The inner map is applied first, so a parent's map stands on the left of its child's.
  friend Affine operator*(const Affine& outer, const Affine& inner) {
    Vec2 move = outer.Apply({inner.x, inner.y});
    return {outer.a * inner.a + outer.c * inner.b, outer.b * inner.a + outer.d * inner.b,
            outer.a * inner.c + outer.c * inner.d, outer.b * inner.c + outer.d * inner.d, move.x, move.y};
  }

  Affine Inverse() const {
    float determinant = a * d - b * c;
    // A scale of zero can't be undone: the answer then takes every point to (0, 0) instead of
    // dividing by zero.
    if (determinant == 0) return {0, 0, 0, 0, 0, 0};
    float s = 1 / determinant;
    Affine result{d * s, -b * s, -c * s, a * s, 0, 0};
    // The move is undone in the turned and scaled-back space. For scale 2 and move (10, 0), the
    // inverse has scale 0.5 and move (-5, 0), so 12 goes back to 1.
    Vec2 move = result.ApplyDirection({x, y});
    result.x = -move.x;
    result.y = -move.y;
    return result;
  }
};

}  // namespace engine
