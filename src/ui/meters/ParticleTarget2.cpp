/*
 * Leads an effect to a target in two ways: the particles of its own system are pulled by that
 * system, while child systems are moved here as whole objects, frame by frame. Init picks the
 * target, restarts the clock and puts the children back. Whichever gets there first raises the
 * event through Arrived.
 */
#include "ui/meters/ParticleTarget2.h"

#include "engine/canvas/Screen.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"

namespace game {

ENGINE_COMPONENT(ParticleTarget2);

namespace {

constexpr float kReached = 0.01f;

bool IsAboveOrBelowScreen(engine::Vec2 place) {
  const engine::Camera* camera = engine::Camera::Main();
  const float y = camera ? camera->WorldToScreen(place).y : place.y;
  return y < 0 || y > engine::Screen::Size().y;
}

}  // namespace

void ParticleTarget2::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("heroName", heroName);
  f("m_targetAlt", m_targetAlt);
  f("childParticleSystems", childParticleSystems);
  f("lifeOffSet", lifeOffSet);
}

void ParticleTarget2::OnCreate() {
  particles_ = Object().Get<engine::ParticleSystem>();
  if (particles_) {
    particles_->settings.pull =
        engine::Curve({{.course = engine::Curve::Course::Eased, .ease = engine::Ease::InExpo},
                       {.time = lifeOffSet, .value = 1}});
    particles_->ParticleArrived.Add(this, &ParticleTarget2::Arrived);
  }
  // Comes after the particle system is found, as Aim passes the target on to it.
  Init();
}

void ParticleTarget2::SetTargetAlt(engine::GameObject* target) {
  m_targetAlt = target;
  Init();
}

void ParticleTarget2::Init() {
  // A named object wins: SetTargetAlt then starts a new round but doesn't change the aim.
  Aim(heroName.empty() ? m_targetAlt.Get() : engine::FindObject(heroName));
  m_startTime = engine::Time::Now();
  m_firedCallback = false;
  for (const auto& child : childParticleSystems)
    if (child) child->GetTransform().SetLocalPosition({});
}

void ParticleTarget2::Aim(engine::GameObject* target) {
  targetTransform = target;
  if (particles_) particles_->SetTarget(target);
}

void ParticleTarget2::OnUpdate() {
  if (!targetTransform) return;
  // Only the height is checked, not the sides. The target is then dropped until the next Init,
  // even if it comes back into view.
  if (IsAboveOrBelowScreen(targetTransform->transform.Position())) return Aim(nullptr);
  // The target is tested for each child, because a handler called from Pull may have changed it.
  for (const auto& child : childParticleSystems)
    if (child && targetTransform) Pull(*child);
}

void ParticleTarget2::Pull(engine::ParticleSystem& child) {
  const double begin = m_startTime + child.settings.delay;
  auto left = [&](double now) {
    return 1 - Eased(engine::Ease::InExpo, engine::Clamp01(static_cast<float>(now - begin) / lifeOffSet));
  };
  const float before = left(engine::Time::Now() - engine::Time::Delta()), after = left(engine::Time::Now());
  const engine::Vec3 target = targetTransform->transform.Position();
  const engine::Vec3 place = child.GetTransform().Position();
  // Keeps the share of the way that is still left. If 0.8 of it was left a frame ago and 0.6 is
  // now, the child stays at 0.75 of its present distance. Before the delay is over both are 1 and
  // it doesn't move; with nothing left it sits on the target.
  child.GetTransform().SetPosition(Lerp(target, place, before > 0 ? after / before : 0));
  if (Distance(child.GetTransform().Position(), target) < kReached) Arrived();
}

void ParticleTarget2::Arrived() {
  // Without a handler the arrival isn't used up, so one added later can still hear of it.
  if (m_firedCallback || !ParticleReachedTarget.HasHandlers()) return;
  m_firedCallback = true;
  // Cleared before the event, so that a target set by the handler for another round isn't wiped
  // out afterwards.
  m_targetAlt = nullptr;
  ParticleReachedTarget();
}

}  // namespace game
