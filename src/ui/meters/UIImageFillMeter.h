#pragma once

#include "ui/meters/ImageFillMeter.h"

namespace game {

// The same bar, which the quests' templates know by another name.
class UIImageFillMeter : public ImageFillMeter {
 public:
  void Fields(engine::Fields& f) override;
};

}  // namespace game
