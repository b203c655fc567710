/*
 * Gives the pause popup its quit button and header on top of what SettingsPopup does. A tap on the
 * button is passed on as QuitEvent, so leaving the level is up to whoever listens.
 */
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

void PausePopup::OnCreate() {
  SettingsPopup::OnCreate();
  quitButton->Clicked.Add(this, &PausePopup::OnQuitButtonClicked);
}

void PausePopup::SetLevelIndex(int levelIndex) {
  // Minimap and infinity games have no level number to tell, so their header is the plain pause
  // title. Elsewhere the zero-based index is raised by one: index 0 reads as level 1.
  const bool hasNumber = !Initializer::isMinimapGame() && !Initializer::isInfinityGame();
  SetLabel(levelText, hasNumber ? Localization::GetText("Level") + " " + std::to_string(levelIndex + 1)
                                : Localization::GetText("Pause_Title"));
}

}  // namespace game
