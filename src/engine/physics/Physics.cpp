/*
 * Answers circle casts and overlap queries by testing the enabled colliders one after another.
 * Colliders add and remove themselves in a shared list, and each query first asks that list for
 * its shapes, which are rebuilt only when a collider or a transform has changed. A cast grows each
 * shape by the moving circle's radius and then follows the centre as a ray, in the box's own axes
 * where the shape is a box.
 */
#include "engine/physics/Physics.h"

#include <algorithm>
#include <array>
#include <vector>

#include "engine/objects/GameObject.h"
#include "engine/physics/Collider.h"

namespace engine {
namespace {

// A collider as the queries see it: a circle, or a box with half sizes and its own axes.
struct Shape {
  Vec2 center;
  float radius;
  Vec2 half;  // Zero for a circle.
  Vec2 axis;  // The box's own x axis, of unit length.
  LayerMask layer;
  GameObject* object;
  float reach = 0;  // Nothing of it is further from its centre.
};

// All enabled colliders, and their shapes in one stretch of memory, brought up to date when something has
// moved.
struct Colliders {
  std::vector<Collider*> all;
  std::vector<Shape> shapes;
  std::uint64_t seen = 0;
  bool changed = true;

  // One change anywhere rebuilds all shapes, and the vector keeps its memory for the next time.
  // The reference is good until the next rebuild.
  const std::vector<Shape>& Shapes() {
    if (!changed && seen == Transform::Changes()) return shapes;
    shapes.clear();
    for (Collider* collider : all) shapes.push_back(ShapeOf(*collider));
    changed = false;
    seen = Transform::Changes();
    return shapes;
  }

  // World scale is worked into the sizes here, so the queries need not know of it. At a scale of
  // (2, 1) a circle of radius 0.5 gets the larger factor and radius 1, and a box of size 1 by 1
  // gets half sizes 1 and 0.5.
  static Shape ShapeOf(Collider& collider) {
    GameObject& object = collider.Object();
    const Affine& world = object.transform.World();
    Vec2 right{world.a, world.b}, up{world.c, world.d};
    Shape shape{world.Apply(collider.Offset()), 0,      {}, right.Normalized(),
                LayerMask{1} << object.Layer(), &object};
    if (auto* circle = dynamic_cast<CircleCollider*>(&collider)) {
      shape.radius = circle->Radius() * std::max(right.Length(), up.Length());
    } else if (auto* box = dynamic_cast<BoxCollider*>(&collider)) {
      shape.half = {box->Size().x / 2 * right.Length(), box->Size().y / 2 * up.Length()};
    }
    shape.reach = shape.radius + shape.half.Length();
    return shape;
  }
};

Colliders& All() {
  static Colliders colliders;
  return colliders;
}

bool IsBox(const Shape& shape) {
  // A box without any size passes for a circle of radius 0, which is a point.
  return shape.half != Vec2{};
}

// Only turns the vector; for a point the caller subtracts the centre first.
Vec2 ToBox(const Shape& box, Vec2 v) {
  return {Dot(v, box.axis), Dot(v, {-box.axis.y, box.axis.x})};
}

// Zero inside the shape. For half sizes 1 and 0.5, a point at (4, 4.5) in box axes is (3, 4)
// outside, so 5 away.
float DistanceTo(const Shape& shape, Vec2 point) {
  if (!IsBox(shape)) return std::max(0.0f, Distance(shape.center, point) - shape.radius);
  Vec2 p = ToBox(shape, point - shape.center);
  Vec2 outside{std::max(0.0f, std::abs(p.x) - shape.half.x), std::max(0.0f, std::abs(p.y) - shape.half.y)};
  return outside.Length();
}

// Where a ray enters a circle: at once when it begins inside, endless when it misses.
float EnterCircle(Vec2 from, Vec2 direction, Vec2 center, float radius) {
  Vec2 toCenter = center - from;
  if (toCenter.LengthSquared() <= radius * radius) return 0;
  float along = Dot(toCenter, direction);
  // The start is outside and the centre lies behind it, so the ray only moves away.
  if (along < 0) return kEndless;
  // Needs a direction of unit length. With the centre at (5, 3) from the start, radius 5 and
  // direction (1, 0), along is 5, the miss squared 9 and the room 16, so the ray enters at 5 - 4 =
  // 1.
  float missSquared = toCenter.LengthSquared() - along * along;
  float room = radius * radius - missSquared;
  return room < 0 ? kEndless : std::max(0.0f, along - std::sqrt(room));
}

// The ray is inside while it is between both pairs of sides. From (-3, 0) along x against half
// sizes of 1, it enters at 2 and leaves at 4. A rectangle behind the start gives a negative leave
// and counts as missed.
float EnterRectangle(Vec2 from, Vec2 direction, Vec2 half) {
  float enter = 0, leave = kEndless;
  for (auto [start, step, reach] : {std::array{from.x, direction.x, half.x}, {from.y, direction.y, half.y}}) {
    // Parallel to this pair of sides, where dividing would fail: the ray is between them all the
    // way or never.
    if (std::abs(step) < 1e-9f) {
      if (std::abs(start) > reach) return kEndless;
      continue;
    }
    float first = (-reach - start) / step, second = (reach - start) / step;
    enter = std::max(enter, std::min(first, second));
    leave = std::min(leave, std::max(first, second));
  }
  return enter <= leave ? enter : kEndless;
}

// A circle that moves against a box is a point that moves against the box grown by its radius, with round
// corners.
float EnterRoundedBox(const Shape& box, Vec2 from, Vec2 direction, float radius) {
  Vec2 start = ToBox(box, from - box.center), step = ToBox(box, direction);
  // Two rectangles, each grown along one axis, and a circle at each corner together make up the
  // grown box; the earliest entry counts.
  float nearest = std::min(EnterRectangle(start, step, {box.half.x + radius, box.half.y}),
                           EnterRectangle(start, step, {box.half.x, box.half.y + radius}));
  for (float x : {-box.half.x, box.half.x})
    for (float y : {-box.half.y, box.half.y})
      nearest = std::min(nearest, EnterCircle(start, step, {x, y}, radius));
  return nearest;
}

float Enter(const Shape& shape, Vec2 from, Vec2 direction, float radius) {
  if (!IsBox(shape)) return EnterCircle(from, direction, shape.center, shape.radius + radius);
  return DistanceTo(shape, from) <= radius ? 0 : EnterRoundedBox(shape, from, direction, radius);
}

}  // namespace

int Physics::CircleCast(Vec2 from, float radius, Vec2 direction, float distance, LayerMask layers,
                        std::span<CastHit> hits) {
  // With unit length, the results are distances in the world.
  direction = direction.Normalized();
  std::size_t count = 0;
  for (const Shape& shape : All().Shapes()) {
    // Nearly all lie far to the side of the way.
    constexpr float kRounding = 0.01f;
    // How far the centre lies from the line of the path. The margin keeps rounding from dropping a
    // shape that the exact test would still hit.
    const float aside = Dot(shape.center - from, {-direction.y, direction.x});
    if (std::abs(aside) > shape.reach + radius + kRounding || !(shape.layer & layers)) continue;
    float at = Enter(shape, from, direction, radius);
    if (at > distance || at == kEndless) continue;
    // Hits are kept sorted by insertion. With room for two and 1 and 4 in it, a hit at 2 pushes
    // out the 4, while one at 5 is dropped. An empty buffer takes nothing.
    if (count == hits.size() && (count == 0 || hits[count - 1].distance <= at)) continue;
    if (count < hits.size()) ++count;
    std::size_t place = count - 1;
    for (; place > 0 && hits[place - 1].distance > at; --place) hits[place] = hits[place - 1];
    hits[place] = {shape.object, at, from + direction * at};
  }
  return static_cast<int>(count);
}

// Touching counts as overlap. Results come in the order of the collider list, not by distance, and
// what no longer fits is left out.
int Physics::OverlapCircle(Vec2 center, float radius, LayerMask layers, std::span<GameObject*> found) {
  std::size_t count = 0;
  for (const Shape& shape : All().Shapes())
    if (count < found.size() && (shape.layer & layers) && DistanceTo(shape, center) <= radius)
      found[count++] = shape.object;
  return static_cast<int>(count);
}

ENGINE_COMPONENT(CircleCollider);
ENGINE_COMPONENT(BoxCollider);

void Collider::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("offset", offset_);
}
void CircleCollider::Fields(engine::Fields& f) {
  Collider::Fields(f);
  f("radius", radius_);
}
void BoxCollider::Fields(engine::Fields& f) {
  Collider::Fields(f);
  f("size", size_);
}

void Collider::OnFieldsChanged() {
  All().changed = true;
}

void Collider::OnEnable() {
  All().all.push_back(this);
  All().changed = true;
}

// Must take the pointer out before the collider is deleted, as the list does not own it.
void Collider::OnDisable() {
  std::erase(All().all, this);
  All().changed = true;
}

}  // namespace engine
