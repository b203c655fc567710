#pragma once

#include "engine/objects/Component.h"

namespace game {

// A column of buttons along an edge of the village. When there are more than its parent has room for, all of
// them shrink. One that is a grid goes on in a second file before they get too small for a finger.
class SideColumn : public engine::Component {
 protected:
  void OnLateUpdate() override;
};

}  // namespace game
