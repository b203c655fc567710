#pragma once

#include "services/gate/EssentialCDNFilesPopupFlowController.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace engine {
class Button;
}

namespace shooter {
struct LevelStart;
}

namespace game {

class ConfirmPopup;

// The road from the village into a level, and the button at its beginning.
class CollectionHudPlay : public CollectionHudPart {
 public:
  void HandleGameplayRequested() { PlayNextLevel(false); }
  void HandleBrunkosChallengeGameplayRequested();
  // On the button, which leads to the level that it shows. Another takes its place after the last.
  void ShowNextLevel();
  void OpenFTUEPlayButtonPopup();
  // From the moment that nothing keeps the next level from loading.
  bool IsGameLaunching() const { return m_isGameLaunching; }

  void Fields(engine::Fields& f) override;

 protected:
  void Subscribe(bool on) override;

 private:
  using Self = CollectionHudPlay;

  void HandlePlayButtonClick() { PlayNextLevel(true); }
  // A challenge that has begun since the welcome is first told of, if wanted, and the next press plays.
  void PlayNextLevel(bool checkAreaChallenges);
  void ForgetPlayTutorial();
  void OpenComingSoonPopup();
  // Else the player is offered some.
  bool CheckHearts();
  void TryPlayLevel(const shooter::LevelStart& start);
  void PlayLevel(const shooter::LevelStart& start);

  engine::Ref<engine::Button> m_allLevelsCompletedButton;
  bool m_isGameLaunching = false;
  engine::Ref<ConfirmPopup> m_ftuePlayPopup;
  EssentialCDNFilesPopupFlowController gate_;
};

}  // namespace game
