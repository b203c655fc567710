#pragma once

#include <functional>
#include <memory>

#include "ui/popups/ClosePopup.h"

namespace game {

class IconDatabase;

class StreakEventPopupViewModel {
 public:
  StreakEventPopupViewModel(bool /*isFirstTime*/, bool /*isCollectionScene*/, std::shared_ptr<IconDatabase>,
                            std::function<void()> /*bottomButtonClickAction*/) {}
};

// Shows the streak and its rewards. It has no template yet.
class StreakEventPopupView : public ClosePopup {
 public:
  void SetViewModel(StreakEventPopupViewModel*) {}
};

}  // namespace game
