#include "ui/tooltips/ToolTipText.h"

#include "engine/objects/GameObject.h"
#include "ui/texts/TextWithFieldLocalizer.h"

namespace game {

ENGINE_COMPONENT(ToolTipText);

void ToolTipText::Fields(engine::Fields& f) {
  ToolTipBase::Fields(f);
  f("toolTipText", toolTipText);
}

void ToolTipText::OpenAt(engine::Vec3 startPosition) {
  // The values may have come after the id.
  if (toolTipText && !toolTipText->Id().empty()) toolTipText->RefreshText();
  ToolTipBase::OpenAt(startPosition);
}

}  // namespace game
