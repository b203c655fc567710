#pragma once

#include "engine/objects/Component.h"

namespace game {

// The tabs of the village, and the panes that they open.
class CollectionPanesController : public engine::Component {
 public:
  // Counts anew what each tab has to show.
  void InitBadges() {}
};

}  // namespace game
