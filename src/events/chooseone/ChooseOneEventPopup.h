#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

// The boxes to choose from. It has no template yet.
class ChooseOneEventPopup : public ClosePopup {
 public:
  static inline engine::Event<> OnOpenShopClicked;
};

}  // namespace game
