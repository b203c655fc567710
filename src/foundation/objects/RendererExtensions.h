#pragma once

#include "engine/canvas/RectTransform.h"

namespace game {

// Whether any corner, or every corner, of a rectangle on a canvas lies on the screen.
bool IsVisible(engine::RectTransform& rectTransform);
bool IsFullyVisible(engine::RectTransform& rectTransform);

}  // namespace game
