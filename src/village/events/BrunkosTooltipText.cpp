/*
 * Adds the tooltip's text to the fields of its base class.
 */
#include "village/events/BrunkosTooltipText.h"

#include "engine/canvas/Text.h"

namespace game {

ENGINE_COMPONENT(BrunkosTooltipText);

void BrunkosTooltipText::Fields(engine::Fields& f) {
  ToolTipBase::Fields(f);
  f("tooltipText", tooltipText);
}

}  // namespace game
