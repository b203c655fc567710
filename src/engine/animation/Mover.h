#pragma once

namespace engine {

class Component;

// Moves a component that holds it: a step in every frame, after the routines and before the late updates,
// from the moment it is woken until the component says that it has come to rest. At rest it costs nothing.
class Mover {
 public:
  // The order in which the kinds are stepped; tweens come after the animators.
  enum class Turn { Animator, Particles, Skeleton };

  // Calls `bool T::Step(float seconds)` with game time; false at rest, until the next Wake.
  template <class T>
  Mover(T& mover, Component& component, Turn turn)
      : component_(component),
        moved_(&mover),
        step_([](void* moved, float seconds) { return static_cast<T*>(moved)->Step(seconds); }),
        turn_(turn) {}
  Mover(const Mover&) = delete;
  ~Mover();

  // Harmless when it is awake already; without effect while the component isn't active and enabled, so it
  // belongs in OnEnable as well.
  void Wake();

 private:
  struct List;
  bool Step();

  Component& component_;
  void* moved_;
  bool (*step_)(void* moved, float seconds);
  Turn turn_;
  int place_ = -1;
  bool woken_ = false;
};

}  // namespace engine
