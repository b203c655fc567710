#include "engine/animation/Mover.h"

#include <algorithm>
#include <vector>

#include "engine/base/Guarded.h"
#include "engine/objects/World.h"

namespace engine {

// Those of one kind that are awake, in the order in which they woke.
struct Mover::List {
  static List& Of(Turn turn) {
    // Never ended: components may outlive static objects at the end of the program.
    static List* lists = new List[3];
    return lists[static_cast<int>(turn)];
  }

  template <Turn turn>
  static void StepAll() {
    Of(turn).Step();
  }

  void Step() {
    // What is woken meanwhile has its turn in the same frame.
    for (std::size_t i = 0; i < awake.size(); ++i) {
      Mover* mover = awake[i];
      if (!mover) continue;
      mover->woken_ = false;
      bool moving = mover->Step();
      // It may have been woken again, or ended, by what its step called.
      if (!moving && awake[i] == mover && !mover->woken_) Remove(*mover);
    }
    std::erase(awake, nullptr);
    for (std::size_t i = 0; i < awake.size(); ++i) awake[i]->place_ = static_cast<int>(i);
  }

  void Remove(Mover& mover) { awake[std::exchange(mover.place_, -1)] = nullptr; }

  std::vector<Mover*> awake;
  static const bool registered;
};

const bool Mover::List::registered = AddFrameStep(FramePhase::Animate, 0, StepAll<Turn::Animator>) &&
                                     AddFrameStep(FramePhase::Animate, 20, StepAll<Turn::Particles>) &&
                                     AddFrameStep(FramePhase::Animate, 30, StepAll<Turn::Skeleton>);

Mover::~Mover() {
  if (place_ >= 0) List::Of(turn_).Remove(*this);
}

void Mover::Wake() {
  woken_ = true;
  if (place_ >= 0 || !component_.IsActiveAndEnabled()) return;
  std::vector<Mover*>& awake = List::Of(turn_).awake;
  place_ = static_cast<int>(awake.size());
  awake.push_back(this);
}

bool Mover::Step() {
  if (!component_.IsActiveAndEnabled()) return false;
  bool moving = true;
  Guarded([&] { return component_.ToText(); }, [&] { moving = step_(moved_, Time::Delta()); });
  return moving;
}

}  // namespace engine
