#pragma once

#include "engine/objects/Component.h"

namespace game {

class CollectionHudManager;

// One concern of the village's hub, on the hub's own object.
class CollectionHudPart : public engine::Component {
 protected:
  CollectionHudManager& Hub() const;
};

}  // namespace game
