#pragma once

#include "ui/tooltips/ToolTipBase.h"

namespace game {

class TextWithFieldLocalizer;

// Says one sentence: give it an id and the values in it, then open it.
class ToolTipText : public ToolTipBase {
 public:
  engine::Ref<TextWithFieldLocalizer> toolTipText;

  void OpenAt(engine::Vec3 startPosition) override;
  void Fields(engine::Fields& f) override;
};

}  // namespace game
