#include "ui/tooltips/ToolTipText.h"

#include "engine/objects/GameObject.h"
#include "ui/texts/TextWithFieldLocalizer.h"

namespace game {

ENGINE_COMPONENT(ToolTipText);

void ToolTipText::Fields(engine::Fields& f) {
  ToolTipBase::Fields(f);
  f("toolTipText", toolTipText);
}

}  // namespace game
