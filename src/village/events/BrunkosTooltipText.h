#pragma once

#include "ui/tooltips/ToolTipBase.h"

namespace engine {
class Text;
}

namespace game {

// The tooltip of the weekly challenge's button.
class BrunkosTooltipText : public ToolTipBase {
 public:
  void Fields(engine::Fields& f) override;

  engine::Ref<engine::Text> tooltipText;
};

}  // namespace game
