#include "level/popups/PausePopup.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Localization.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

using Initializer = shooter::BaseGameInitializer;

ENGINE_COMPONENT(PausePopup);

void PausePopup::Fields(engine::Fields& f) {
  SettingsPopup::Fields(f);
  f("quitButton", quitButton);
  f("levelText", levelText);
}

void PausePopup::Methods(engine::Methods& m) {
  SettingsPopup::Methods(m);
  m("DispatchCloseEvent", &PausePopup::DispatchCloseEvent);
}

void PausePopup::SetLevelIndex(int levelIndex) {
  const bool hasNumber = levelIndex >= 0 &&
                         !Initializer::GetLevelConfiguration(Initializer::isMiniMapLevel, false) &&
                         !Initializer::GetLevelConfiguration(Initializer::isInfinityMode, false);
  SetLabel(levelText, hasNumber ? Localization::GetText("Level") + " " + std::to_string(levelIndex + 1)
                                : Localization::GetText("Pause_Title"));
}

void PausePopup::OnEnable() {
  SettingsPopup::OnEnable();
  if (quitButton) quitButton->Clicked.Add(this, &PausePopup::OnQuitButtonClicked);
}

void PausePopup::OnDisable() {
  if (quitButton) quitButton->Clicked.Remove(this, &PausePopup::OnQuitButtonClicked);
  SettingsPopup::OnDisable();
}

}  // namespace game
