#pragma once

#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class Text;
}

namespace game {

// Tells what quitting a level costs. ConfirmEvent quits.
class LoseHeartWarningPopup : public ConfirmCancelPopup {
 public:
  void UpdateData(bool isUnlimitedHeartsActive, int crownsAtStake);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::GameObject> m_unlimitedHeartsObject, m_normalHeartsObject;
  engine::Ref<engine::Text> m_topBodyText;
  engine::Ref<engine::Button> m_goBackButton;
};

// The same in an event that begins anew after a loss.
class MinimapLoseProgressWarningPopup : public ConfirmCancelPopup {
 public:
  void UpdateData(bool isUnlimitedHeartsActive, int levelsToGo);

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::Text> message_;
};

}  // namespace game
