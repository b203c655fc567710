/*
 * Runs the life of a system's particles in steps. Each step first ages and moves those alive, then
 * bears the ones whose moments fell within it and moves them on by the time since, so births don't
 * bunch up at the frames. Play and Stop set the state that a step goes by; after Simulate, steps
 * do nothing until Play. With a target set, particles are drawn to it, and a step answers how many
 * ended there.
 */
#include "engine/animation/ParticleSimulation.h"

#include <algorithm>

namespace engine {
namespace {

Vec2 Direction(float degrees) {
  return {std::cos(degrees * kDegrees), std::sin(degrees * kDegrees)};
}

// A fixed value, or a list of the two ends.
template <class T>
void ReadEnds(T& from, T& to, const Json& json, FieldReader& reader) {
  bool pair = json.IsArray() && json.Size() == 2;
  FieldType<T>::Read(from, pair ? json.At(0) : json, reader);
  FieldType<T>::Read(to, pair ? json.At(1) : json, reader);
}

}  // namespace

void FieldType<Range>::Read(Range& value, const Json& from, FieldReader& reader) {
  ReadEnds(value.from, value.to, from, reader);
}
Json FieldType<Range>::Write(const Range& value) {
  return Json::MakeArray({value.from, value.to});
}

void FieldType<ColorRange>::Read(ColorRange& value, const Json& from, FieldReader& reader) {
  ReadEnds(value.from, value.to, from, reader);
}
Json FieldType<ColorRange>::Write(const ColorRange& value) {
  return Json::MakeArray({ToJson(value.from), ToJson(value.to)});
}

void ParticleSettings::Fields(engine::Fields& f) {
  f("delay", delay);
  f("duration", duration);
  f("loop", loop);
  f("worldSpace", worldSpace);
  f("most", most);
  f("rate", rate);
  f("bursts", bursts);
  f("area", area);
  f("areaSize", areaSize);
  f("direction", direction);
  f("outward", outward);
  f("lifetime", lifetime);
  f("speed", speed);
  f("size", size);
  f("rotation", rotation);
  f("spin", spin);
  f("color", color);
  f("gravity", gravity);
  f("drag", drag);
  f("colorOverLife", colorOverLife);
  f("sizeOverLife", sizeOverLife);
  f("pull", pull);
}

bool ParticleSimulation::IsEmitting() const {
  // The delay counts as emitting too, since the time is then below 0.
  return state_ == State::Playing && (settings_.loop || time_ < settings_.duration);
}

void ParticleSimulation::Restart() {
  time_ = -settings_.delay;
  owed_ = 0;
  // Without this, the first step would lay a trail from where the system stood in its last run.
  lastEmitter_.reset();
}

void ParticleSimulation::Play() {
  // A halted simulation goes on from where Simulate left it. One that was stopped or has passed
  // its duration starts anew, while its older particles live on.
  if (state_ != State::Halted && !IsEmitting()) Restart();
  state_ = State::Playing;
}

void ParticleSimulation::Simulate(float seconds, bool restart, const Affine& emitter) {
  if (restart) {
    Clear();
    Restart();
  }
  // Step returns at once while halted, so the loop needs this state.
  state_ = State::Playing;
  constexpr float kStep = 1 / 30.0f;
  for (; seconds > 0; seconds -= kStep) Step(std::min(seconds, kStep), emitter);
  state_ = State::Halted;
}

int ParticleSimulation::Step(float seconds, const Affine& emitter) {
  if (IsAtRest()) return 0;
  arrived_ = 0;
  // Comes before Emit, because Bear already moves new particles by their own age and they would
  // move twice.
  std::erase_if(particles, [&](Particle& particle) { return !Move(particle, seconds); });
  // Asked before the time goes on, so the step that crosses the duration still emits up to it.
  bool over = !IsEmitting();
  if (!over) Emit(seconds, emitter);
  if (state_ == State::Playing && over && particles.empty()) state_ = State::Stopped;
  return arrived_;
}

bool ParticleSimulation::Move(Particle& particle, float seconds) {
  float before = particle.Age();
  particle.remainingLifetime -= seconds;
  if (particle.remainingLifetime <= 0) {
    if (target) ++arrived_;
    return false;
  }
  float age = particle.Age();

  particle.velocity += settings_.gravity * seconds;
  // Step lengths make no difference to this factor: at a drag of 1, two half seconds keep 0.61
  // each, together the 0.37 of a whole one.
  if (settings_.drag > 0) particle.velocity = particle.velocity * std::exp(-settings_.drag * seconds);
  particle.position += particle.velocity * seconds;
  particle.rotation += particle.spin * seconds;
  particle.size = particle.startSize * (settings_.sizeOverLife ? settings_.sizeOverLife->Evaluate(age) : 1);
  particle.color = particle.startColor * settings_.colorOverLife.Evaluate(age);
  if (!target) return true;

  // Closes the share of the remaining way that this step adds to the pull, so the frame rate makes no
  // difference.
  float left = 1 - settings_.pull.Evaluate(before);
  // When the pull goes from 0.2 to 0.6, 0.4 / 0.8 leaves half of the distance. The clamp below
  // keeps a curve that falls back or passes 1 from pushing particles away or through the target.
  float share = left > 0 ? (1 - settings_.pull.Evaluate(age)) / left : 0;
  particle.position = *target + (particle.position - *target) * Clamp01(share);
  constexpr float kReached = 0.01f;
  if (Distance(particle.position, *target) > kReached) return true;
  ++arrived_;
  return false;
}

void ParticleSimulation::Emit(float seconds, const Affine& emitter) {
  // A round that takes no time would have no end.
  float duration = std::max(settings_.duration, 0.001f);
  float begin = time_;
  time_ += seconds;
  while (time_ > 0) {
    // With a duration of 1, a looping step from 0.9 to 1.1 emits from 0.9 to 1, then from 0 to
    // 0.1. The time is taken back only after this call, which counts ages from it.
    EmitBetween(std::max(begin, 0.0f), std::min(time_, duration), seconds, emitter);
    if (time_ < duration || !settings_.loop) break;
    time_ -= duration;
    begin = 0;
  }
  lastEmitter_ = emitter;
}

void ParticleSimulation::EmitBetween(float begin, float end, float seconds, const Affine& emitter) {
  auto bear = [&](float at) {
    // Births beyond the limit are dropped, not put off.
    if (static_cast<int>(particles.size()) >= settings_.most) return;
    float age = time_ - at;
    Affine place = emitter;
    if (lastEmitter_ && seconds > 0) {
      // A system on the move leaves an even trail.
      float back = Clamp01(age / seconds);
      place.x = Lerp(emitter.x, lastEmitter_->x, back);
      place.y = Lerp(emitter.y, lastEmitter_->y, back);
    }
    Bear(age, place);
  };
  for (auto& [time, count] : settings_.bursts) {
    // The end is left out, so a burst on the border of two steps comes once, and one at the
    // duration itself never.
    if (time < begin || time >= end) continue;
    for (int left = static_cast<int>(std::lround(Draw(count))); left > 0; --left) bear(time);
  }
  if (settings_.rate <= 0) return;
  float interval = 1 / settings_.rate;
  float at = begin + (1 - owed_) * interval;
  for (; at <= end; at += interval) bear(at);
  // At 10 a second, a step from 0 to 0.25 bears at 0.1 and 0.2. The next is due at 0.3, so 1 -
  // 0.05 / 0.1 = 0.5 of it is owed, and the next step waits 0.05 for it.
  owed_ = 1 - (at - end) / interval;
}

void ParticleSimulation::Bear(float age, const Affine& emitter) {
  Vec2 half = settings_.areaSize * 0.5f;
  Vec2 start;
  if (settings_.area == ParticleArea::Box) {
    start = half * Vec2{Draw({-1, 1}), Draw({-1, 1})};
  } else if (settings_.area != ParticleArea::Point) {
    // The root spreads them evenly over the surface.
    float distance = settings_.area == ParticleArea::Rim ? 1 : std::sqrt(Draw({0, 1}));
    start = half * Direction(Draw({0, 360})) * distance;
  }
  // A start right in the middle, as with Point, has no way outward and takes a drawn direction.
  Vec2 direction =
      settings_.outward && start != Vec2{} ? start.Normalized() : Direction(Draw(settings_.direction));

  Particle particle;
  // Age divides by the lifetime, so it must stay above 0.
  particle.startLifetime = particle.remainingLifetime = std::max(Draw(settings_.lifetime), 0.001f);
  particle.position = start;
  particle.velocity = direction * Draw(settings_.speed);
  particle.startSize = Draw(settings_.size);
  particle.rotation = Draw(settings_.rotation);
  particle.spin = Draw(settings_.spin);
  particle.startColor = Lerp(settings_.color.from, settings_.color.to, Draw({0, 1}));
  // The emitter's place goes into the particle once, at birth; later moves of the system don't
  // carry it along.
  if (settings_.worldSpace) {
    particle.position = emitter.Apply(particle.position);
    particle.velocity = emitter.ApplyDirection(particle.velocity);
    particle.startSize *= std::hypot(emitter.a, emitter.b);
  }
  // Also sets size and colour for the first time. A particle whose life is already over is not
  // added.
  if (Move(particle, age)) particles.push_back(particle);
}

}  // namespace engine
