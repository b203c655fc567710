#include "story/actions/VillageTurns.h"

#include <limits>
#include <utility>

#include "engine/base/PerRun.h"
#include "engine/objects/Time.h"

namespace game {
namespace {

struct Turns {
  int left = 2;
  double lastAsked = std::numeric_limits<double>::infinity();  // Before the first, nothing counts.
};
engine::PerRun<Turns> turns;

}  // namespace

void VillageTurns::Begin() {
  *turns = {};
}

void VillageTurns::End() {
  turns->left = 0;
}

bool VillageTurns::IsNextLeft() {
  constexpr double kAtOnce = 0.5;  // What isn't due ends sooner.
  const double now = engine::Time::Now();
  if (now > std::exchange(turns->lastAsked, now) + kAtOnce) --turns->left;
  return turns->left > 0;
}

}  // namespace game
