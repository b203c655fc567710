#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/animation/Gradient.h"
#include "engine/data/Random.h"

namespace engine {

// A number drawn at random between two ends, or a fixed one. Written 3 or [1, 3].
struct Range {
  float from = 0;
  float to = 0;
};

// A colour drawn at random between two, or a fixed one. Written "#F5A524" or ["#F5A524", "#E5484D"].
struct ColorRange {
  Color from;
  Color to;
};

template <>
struct FieldType<Range> {
  static void Read(Range& value, const Json& from, FieldReader& reader);
  static Json Write(const Range& value);
};
template <>
struct FieldType<ColorRange> {
  static void Read(ColorRange& value, const Json& from, FieldReader& reader);
  static Json Write(const ColorRange& value);
};

// Where particles start: on one spot, within an ellipse, on its rim, or within a rectangle.
enum class ParticleArea { Point, Circle, Rim, Box };
ENGINE_ENUM(ParticleArea, Point, Circle, Rim, Box)

struct ParticleSettings {
  float delay = 0;
  float duration = 1;  // How long it emits.
  bool loop = false;
  bool worldSpace = false;  // Particles stay behind when the system moves.
  int most = 200;
  float rate = 0;      // Particles a second.
  Keys<Range> bursts;  // [time, how many]
  ParticleArea area = ParticleArea::Point;
  Vec2 areaSize{1, 1};      // The ellipse's or rectangle's width and height.
  Range direction{0, 360};  // Degrees, counter-clockwise from the right.
  bool outward = false;     // Away from the area's middle instead.
  Range lifetime{1, 1};
  Range speed{1, 1};
  Range size{0.2f, 0.2f};
  Range rotation;
  Range spin;  // Degrees a second.
  ColorRange color;
  Vec2 gravity;    // Units a second, each second.
  float drag = 0;  // How quickly speed is lost: at 1, two thirds of it in a second.
  // Over the life of each particle, from 0 to 1; both multiply.
  Gradient colorOverLife;
  std::optional<Curve> sizeOverLife;
  // How far a particle has come to the target, where one is set, over its life; at 1 it is there.
  Curve pull = Ease::InExpo;

  void Fields(engine::Fields& f);
};

struct Particle {
  Vec2 position;
  Vec2 velocity;
  float startLifetime = 1;
  float remainingLifetime = 1;
  float startSize = 1;
  float size = 1;
  float rotation = 0;
  float spin = 0;
  Color startColor;
  Color color;

  float Age() const { return 1 - remainingLifetime / startLifetime; }
};

// The particles of one system, apart from how they are drawn. Positions are in the world or relative to the
// system, as its settings say. The same seed gives the same course.
class ParticleSimulation {
 public:
  // The settings must outlive this; they may change at any time.
  explicit ParticleSimulation(const ParticleSettings& settings, std::uint64_t seed = 0)
      : settings_(settings), random_(seed) {}
  void Seed(std::uint64_t seed) { random_.Seed(seed); }

  // From the first moment, unless it still emits or was halted by Simulate.
  void Play();
  // Emits no more; what lives lives on.
  void Stop() { state_ = State::Stopped; }
  void Clear() { particles.clear(); }
  // So many seconds at once, from the first moment on request; then it stands until Play.
  void Simulate(float seconds, bool restart, const Affine& emitter = {});

  // From Play until the last particle is gone, or until Stop.
  bool IsPlaying() const { return state_ == State::Playing; }
  // Another step would change nothing.
  bool IsAtRest() const { return state_ == State::Halted || (state_ == State::Stopped && particles.empty()); }

  // Answers how many particles have reached the target. The emitter's place only counts in world space.
  int Step(float seconds, const Affine& emitter = {});

  std::vector<Particle> particles;
  // In the same space as the particles. Each one gets there at the end of its life at the latest.
  std::optional<Vec2> target;

 private:
  enum class State { Stopped, Halted, Playing };

  bool IsEmitting() const;
  void Restart();
  // Answers false at the end of the particle's life.
  bool Move(Particle& particle, float seconds);
  void Emit(float seconds, const Affine& emitter);
  void EmitBetween(float begin, float end, float seconds, const Affine& emitter);
  void Bear(float age, const Affine& emitter);
  float Draw(Range range) { return random_.Float(range.from, range.to); }

  const ParticleSettings& settings_;
  Random random_;
  State state_ = State::Stopped;
  int arrived_ = 0;
  float time_ = 0;  // Below 0 during the delay; starts again with each round of a loop.
  float owed_ = 0;  // How much of the stream's next particle is due.
  std::optional<Affine> lastEmitter_;
};

}  // namespace engine
