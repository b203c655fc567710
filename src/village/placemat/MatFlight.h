#pragma once

#include "content/characters/CollectNpcAnimController.h"

namespace game {

inline constexpr float kMatFlightSeconds = 1.25f;

// How art that hangs in the mat's parent already gets to its place there: it swells in the first third of the
// way, and comes down to the size that things have on the mat.
engine::Routine FlyToMat(engine::Ref<CollectNpcAnimController> art, engine::Vec2 end,
                         float seconds = kMatFlightSeconds);

// In the world, wherever its pivot is.
engine::Vec3 MiddleOf(engine::GameObject& part);

}  // namespace game
