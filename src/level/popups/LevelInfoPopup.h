#pragma once

#include "ui/popups/AnimatorPopup.h"

namespace engine {
class Text;
}

namespace game {

class LevelInfoBoosterHud;

// A popup that names a level, and from which it is played or given up.
class LevelInfoPopup : public AnimatorPopup {
 public:
  engine::Event<int> PlayEvent;  // With the level's index.
  engine::Event<> CancelEvent;

  int LevelIndex() const { return m_levelIndex; }
  // Also writes the header.
  void SetLevelIndex(int levelIndex);
  void ToggleCloseButton(bool enabled);
  LevelInfoBoosterHud* Boosters() const;

  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnCloseClicked();
  void OnBackButton() override;
  void OnCreate() override;

 private:
  void OnConfirmClicked();

  engine::Ref<engine::Button> confirmButton, closeButton;
  engine::Ref<engine::Text> levelText;
  engine::Ref<LevelInfoBoosterHud> m_boosterHud;
  int m_levelIndex = 0;
};

}  // namespace game
