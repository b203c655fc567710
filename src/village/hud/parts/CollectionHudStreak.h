#pragma once

#include <memory>

#include "village/hud/parts/CollectionHudPart.h"

namespace game {

class StreakEventPopupViewModel;

// The popups of the winning streak, behind its button.
class CollectionHudStreak : public CollectionHudPart {
 public:
  void OnStreakEventHudClicked();
  void OpenStreakEventPopup(bool isFirstTime);
  void OpenStreakEventEndedPopup();

 protected:
  void Subscribe(bool on) override;

 private:
  void PlayButtonClickAction();
  void CloseStreakEventEndedPopup();

  std::shared_ptr<StreakEventPopupViewModel> streakViewModel_;
};

}  // namespace game
