#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

// Explains the event and starts it.
class ChooseOneEventRulePopup : public ClosePopup {
 public:
  static inline engine::Event<> OnOpenShopClicked, OnPlayEventClicked;

  // Decides between a free start and a paid one.
  void Init() {}
};

}  // namespace game
