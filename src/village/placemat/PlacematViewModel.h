#pragma once

#include "ui/views/MonoViewModel.h"

namespace game {

// What stands in the village, as the screen shows it.
class PlacematViewModel : public MonoViewModel {};

}  // namespace game
