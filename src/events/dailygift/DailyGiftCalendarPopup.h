#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

// The 28 days of gifts. It has no template yet.
class DailyGiftCalendarPopup : public ClosePopup {
 public:
  int dailyGiftDay = 1;
  bool openFirstTime = false;  // By the gift itself, not by the village's button.
};

}  // namespace game
