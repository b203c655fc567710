/*
 * Turns vectors into signed angles and eight-way directions. The angle functions end in one atan2,
 * fed with a sine-like and a cosine-like value, so their inputs need no normalizing.
 */
#include "foundation/collections/VectorHelper.h"

#include <cmath>

#include "engine/data/Random.h"

namespace game::VectorHelper {

using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float kTiny = 0.00001f;

float Angle(float y, float x) {
  constexpr float kDegreesPerRadian = 57.29578f;
  return std::atan2(y, x) * kDegreesPerRadian;
}

float Dot3(Vec3 a, Vec3 b) {
  return a.x * b.x + a.y * b.y + a.z * b.z;
}

}  // namespace

bool HasNaN(Vec2 v) {
  return std::isnan(v.x) || std::isnan(v.y);
}

Vec2 GetNonZeroVector2() {
  engine::Random& random = engine::Random::Shared();
  Vec2 v{random.Float(kTiny, 1), random.Float(kTiny, 1)};
  if (random.Float(0, 1) < 0.5f) v.x = -v.x;
  if (random.Float(0, 1) < 0.5f) v.y = -v.y;
  return v;
}

float SignedAngle(Vec2 a) {
  return Angle(a.y, a.x);
}

float SignedAngleTo(Vec2 a, Vec2 b) {
  // Cross and dot product share the factor of both lengths, which atan2 cancels. From (1, 0) to
  // (0, 2) it gets 2 and 0, which makes 90.
  return Angle(a.x * b.y - a.y * b.x, Dot(a, b));
}

float SignedAngleTo(Vec3 a, Vec3 b, Vec3 up) {
  const Vec3 cross{a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
  const float length = std::sqrt(Dot3(up, up));
  // With an up too short to give a direction the sine part is 0, which leaves 0 or 180.
  return Angle(length > kTiny ? Dot3(cross, up) / length : 0, Dot3(a, b));
}

Vec2 SnapToEightWayCompassDirectionsNormalized(Vec2 v) {
  if (v.x == 0 || v.y == 0) return v;
  constexpr float kFlat = 0.41421357f, kSteep = 2.4142137f;  // The slopes of 22.5 and 67.5 degrees.
  const float slope = v.y / v.x;
  const bool isFlat = slope > -kFlat && slope <= kFlat;
  const bool isSteep = slope <= -kSteep || slope > kSteep;
  // (2, 1) has slope 0.5, neither flat nor steep, and becomes (1, 1).
  return {isSteep ? 0 : std::copysign(1.0f, v.x), isFlat ? 0 : std::copysign(1.0f, v.y)};
}

}  // namespace game::VectorHelper
