#pragma once

#include "engine/objects/Component.h"

namespace game {

// A column of buttons along an edge of the village. When there are more than its parent has room for, all of
// them shrink.
class SideColumn : public engine::Component {
 protected:
  void OnLateUpdate() override;
};

}  // namespace game
