#pragma once

#include "engine/animation/Mover.h"
#include "engine/animation/ParticleSimulation.h"
#include "engine/base/Event.h"
#include "engine/render/Renderer.h"

namespace engine {

// An effect of many small sprites. Its fields are those of ParticleSettings, and:
//
//   "ParticleSystem": { "sprite": "UI/Spark", "playOnCreate": true, "additive": true,
//                       "bursts": [[0, 12]], "speed": [1, 3], "gravity": [0, -4], "lifetime": [0.4, 0.8] }
//
// Systems on objects below it are its children; their delays let them follow one another. An object that is
// switched off has no effect running.
class ParticleSystem : public Renderer {
 public:
  // Goes on where it is playing already.
  void Play(bool withChildren = true);
  // Emits no more; what flies flies on.
  void Stop(bool withChildren = true);
  void Clear(bool withChildren = true);
  // So many seconds at once, from the first moment on request; then it stands still until Play.
  void Simulate(float seconds, bool withChildren = true, bool restart = true);
  // Until the last particle is gone, or until Stop.
  bool IsPlaying() const { return simulation_.IsPlaying(); }

  // Of the particles to come: one colour, or one between two.
  void SetStartColor(Color color) { SetStartColor(color, color); }
  void SetStartColor(Color from, Color to) { settings.color = {from, to}; }

  // Those alive, to read and to change; in the world's space or in the object's own.
  std::vector<Particle>& Particles() { return simulation_.particles; }

  // Pulls all particles there until it is gone or set to null.
  void SetTarget(GameObject* target) { target_ = target; }
  // Once for each particle that has reached the target.
  Event<> ParticleArrived;

  Rect Bounds() const override;
  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  ParticleSettings settings;
  std::shared_ptr<Sprite> sprite;
  bool playOnCreate = true;
  bool additive = false;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void Draw(const CanvasPaint& paint) override;

 private:
  friend class Mover;
  bool Step(float seconds);
  template <class Call>
  void ForEach(bool withChildren, Call call);

  ParticleSimulation simulation_{settings};
  Ref<GameObject> target_;
  Mover mover_{*this, *this, Mover::Turn::Particles};
};

}  // namespace engine
