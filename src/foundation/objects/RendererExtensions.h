#pragma once

#include "engine/canvas/RectTransform.h"

namespace game {

// Whether any corner, or every corner, of a rectangle lies on the screen. Outside a canvas none does.
bool IsVisibleFrom(engine::RectTransform& rectTransform);
bool IsFullyVisibleFrom(engine::RectTransform& rectTransform);

}  // namespace game
