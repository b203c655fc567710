/*
 * Puts a particle simulation on an object. Play starts the simulation and wakes the mover, which
 * calls Step in every frame until the simulation is at rest. Step hands over the target and the
 * object's place and reports arrivals; Draw and Bounds read the particles it leaves behind.
 * Particles are in the world's or the object's space, as worldSpace says, and each method that
 * meets the other space converts.
 */
#include "engine/animation/ParticleSystem.h"

#include <limits>

#include "engine/objects/Methods.h"
#include "engine/render/Painter.h"

namespace engine {

ENGINE_COMPONENT(ParticleSystem);

void ParticleSystem::Fields(engine::Fields& f) {
  Renderer::Fields(f);
  settings.Fields(f);
  f("sprite", sprite);
  f("playOnCreate", playOnCreate);
  f("additive", additive);
}

void ParticleSystem::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Play", &ParticleSystem::Play);
}

void ParticleSystem::OnCreate() {
  simulation_.Seed(static_cast<std::uint64_t>(Random::Shared().Int(0, std::numeric_limits<int>::max())));
}

void ParticleSystem::OnEnable() {
  Renderer::OnEnable();
  // Leaves the children out, as each system has its own playOnCreate. This happens at every
  // enabling, not just the first.
  if (playOnCreate) Play(false);
}

void ParticleSystem::OnDisable() {
  simulation_.Stop();
  simulation_.Clear();
  Renderer::OnDisable();
}

template <class Call>
void ParticleSystem::ForEach(bool withChildren, Call call) {
  if (!withChildren) return call(*this);
  for (ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>()) call(*system);
}

void ParticleSystem::Play(bool withChildren) {
  ForEach(withChildren, [](ParticleSystem& system) {
    // The mover takes in no inactive component, so the system would count as playing without ever
    // being stepped.
    if (!system.IsActiveAndEnabled()) return;
    system.simulation_.Play();
    system.mover_.Wake();
  });
}

void ParticleSystem::Stop(bool withChildren) {
  ForEach(withChildren, [](ParticleSystem& system) { system.simulation_.Stop(); });
}

void ParticleSystem::Clear(bool withChildren) {
  ForEach(withChildren, [](ParticleSystem& system) { system.simulation_.Clear(); });
}

void ParticleSystem::Simulate(float seconds, bool withChildren, bool restart) {
  // Needs no Wake: a halted simulation is at rest, and Play wakes the mover again.
  ForEach(withChildren, [=](ParticleSystem& system) {
    system.simulation_.Simulate(seconds, restart, system.GetTransform().World());
  });
}

bool ParticleSystem::Step(float seconds) {
  // Set anew in each step, because both the target and this object may have moved.
  simulation_.target.reset();
  if (target_) {
    Vec2 place = target_->transform.Position();
    simulation_.target = settings.worldSpace ? place : GetTransform().ToLocal(place);
  }
  int arrived = simulation_.Step(seconds, GetTransform().World());
  // Raised after the simulation has finished its step, so listeners may change the particles. Rest
  // is asked for last, so a Play from a listener keeps the mover awake.
  for (; arrived > 0; --arrived) ParticleArrived();
  return !simulation_.IsAtRest();
}

Rect ParticleSystem::Bounds() const {
  if (simulation_.particles.empty()) return {};
  constexpr float kFar = std::numeric_limits<float>::max();
  Vec2 low{kFar, kFar}, high{-kFar, -kFar};
  for (const Particle& particle : simulation_.particles) {
    // However it is turned.
    Vec2 reach{particle.size, particle.size};
    low = {std::min(low.x, particle.position.x - reach.x), std::min(low.y, particle.position.y - reach.y)};
    high = {std::max(high.x, particle.position.x + reach.x), std::max(high.y, particle.position.y + reach.y)};
  }
  Rect bounds{low.x, low.y, high.x - low.x, high.y - low.y};
  // The answer is in the object's own space, so world particles are taken back into it.
  return settings.worldSpace ? GetTransform().World().Inverse().Around(bounds) : bounds;
}

void ParticleSystem::Draw(const CanvasPaint& paint) {
  if (!sprite || sprite->size.x <= 0) return;
  Affine map = settings.worldSpace ? paint.map * GetTransform().World().Inverse() : paint.map;
  Blend blend = additive ? Blend::Additive : GetBlend();
  // A particle's size is its width.
  float height = sprite->size.y / sprite->size.x;
  // One unit wide with the pivot at the origin, for the particle's size to scale: a 64 by 32
  // sprite with its pivot at 0.5, 0.5 gives -0.5, -0.25, 1, 0.5.
  const Rect box{-sprite->pivot.x, -sprite->pivot.y * height, 1, height};
  for (const Particle& particle : simulation_.particles) {
    Affine place = Affine::Of(particle.position, particle.rotation, {particle.size, particle.size});
    DrawSprite(paint.painter, *sprite, box, Tint(particle.color, paint), map * place, blend);
  }
}

}  // namespace engine
