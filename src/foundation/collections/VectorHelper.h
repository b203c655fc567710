#pragma once

#include "engine/base/Math.h"

// Angles are in degrees, counter-clockwise, from above -180 up to 180.
namespace game::VectorHelper {

bool HasNaN(engine::Vec2 v);
// At random, with components between -1 and 1 of which none is 0.
engine::Vec2 GetNonZeroVector2();

// From the positive x axis.
float SignedAngle(engine::Vec2 a);
float SignedAngleTo(engine::Vec2 a, engine::Vec2 b);
// As seen from the tip of `up`.
float SignedAngleTo(engine::Vec3 a, engine::Vec3 b, engine::Vec3 up);

// The nearest of eight directions, with components of -1, 0 and 1. A vector along an axis stays as it is.
engine::Vec2 SnapToEightWayCompassDirectionsNormalized(engine::Vec2 v);

}  // namespace game::VectorHelper
