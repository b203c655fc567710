#pragma once

#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class Text;
}

namespace game {

class UITextLocalizer;

// Tells what quitting a level costs. ConfirmEvent quits.
class LoseHeartWarningPopup : public ConfirmCancelPopup {
 public:
  static constexpr const char* LOSE_LIFE_TEXT_KEY = "You will lose a life if you exit";
  static constexpr const char* LOSE_STREAK_TEXT_KEY = "StreakEventLoseText";

  void UpdateData(bool isUnlimitedHeartsActive, bool isStreakActive);

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;

 private:
  void GoBack() { OnCloseClicked(); }

  engine::Ref<engine::GameObject> m_unlimitedHeartsObject, m_normalHeartsObject;
  engine::Ref<engine::Text> m_topBodyText;
  engine::Ref<engine::Button> m_goBackButton;
  bool m_isUnlimitedHeartsActive = false;
  bool m_isStreakActive = false;
};

// The same in an event that begins anew after a loss.
class MinimapLoseProgressWarningPopup : public ConfirmCancelPopup {
 public:
  void SetNumberOfLevelsToGo(int levelsToGo) { m_levelsToGo = levelsToGo; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  engine::Ref<UITextLocalizer> m_messageTextLocalizer;
  int m_levelsToGo = 0;
};

}  // namespace game
