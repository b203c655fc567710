/*
 * Moves an object by its velocity and gravity every frame and turns it by its spin, which pushes
 * and torques change at once.
 */
#include "engine/physics/FallingBody.h"

#include "engine/objects/World.h"
#include "engine/physics/Physics.h"

namespace engine {

ENGINE_COMPONENT(FallingBody);

void FallingBody::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("velocity", velocity);
  f("spin", spin);
}

void FallingBody::AddForce(Vec2 force) {
  velocity += force * Time::kFixedStep;
}

void FallingBody::AddTorque(float torque) {
  constexpr float kInertia = 0.125f;  // A disc of mass 1 and radius 0.5.
  spin += torque / kInertia * Time::kFixedStep / kDegrees;
}

void FallingBody::OnUpdate() {
  float seconds = Time::Delta();
  constexpr Vec2 pull = Physics::kGravity;
  Transform& place = GetTransform();
  // Exact for a constant pull at any frame rate: from rest, half a second gives -20 * 0.25 / 2 =
  // -2.5, and so do two quarters.
  place.SetPosition(place.Position() + Vec3(velocity * seconds + pull * (seconds * seconds / 2)));
  place.SetLocalRotation(place.LocalRotation() + spin * seconds);
  velocity += pull * seconds;
}

}  // namespace engine
