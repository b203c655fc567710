#pragma once

#include "ui/tooltips/ToolTipBase.h"

namespace engine {
class Text;
}

namespace game {

// The tooltip of the button for Brunko's challenge.
class BrunkosTooltipText : public ToolTipBase {
 public:
  void Fields(engine::Fields& f) override;

  engine::Ref<engine::Text> tooltipText;
};

}  // namespace game
