#pragma once

#include "engine/canvas/RectTransform.h"

namespace game {

// Whether any corner, or every corner, of a rectangle lies on the screen. Outside a canvas none does.
bool IsVisible(engine::RectTransform& rectTransform);
bool IsFullyVisible(engine::RectTransform& rectTransform);

}  // namespace game
