#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

// Explains the event and starts it. It has no template yet.
class ChooseOneEventRulePopup : public ClosePopup {
 public:
  static inline engine::Event<> OnOpenShopClicked, OnPlayEventClicked;

  // Decides between a free start and a paid one.
  void Init() {}
};

// The boxes to choose from. It has no template yet.
class ChooseOneEventPopup : public ClosePopup {
 public:
  static inline engine::Event<> OnOpenShopClicked;
};

}  // namespace game
