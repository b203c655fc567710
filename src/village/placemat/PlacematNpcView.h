#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/canvas/Pointers.h"
#include "ui/views/BaseView.h"
#include "village/placemat/IPlacematNpcViewModel.h"

namespace game {

// One character or decoration on the mat. Its object is named "PlacematNpc-" and the item's id.
class PlacematNpcView : public BaseView<IPlacematNpcViewModel> {
 public:
  static bool IsAnyNpcBeingDragged();
  const std::string& NpcId() const;
  void MakeItHappy();
};

}  // namespace game
