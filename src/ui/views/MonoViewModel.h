#pragma once

#include "engine/objects/Component.h"
#include "ui/views/IViewModel.h"

namespace game {

// A view-model that stands in a scene.
class MonoViewModel : public engine::Component, public virtual IViewModel {};

}  // namespace game
