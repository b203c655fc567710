/*
 * Runs a single level with a fixed view and simple popups. Win and Lose each set up a popup and
 * connect its buttons to replaying, going to the map or a free second chance; cancelling the
 * second chance leads on to the lose popup. Both ways out close the active popup before the base
 * class takes over.
 */
#include "level/play/TestGame.h"

#include "engine/render/Camera.h"
#include "level/popups/VuvavedSecondChancePopup.h"
#include "level/popups/WumpleMinimapLosePopup.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "ui/popups/IPopupService.h"
#include "ui/screen/ForceAspectRatio.h"

namespace game {

ENGINE_COMPONENT(TestGame);

shooter::BubbleShooter* TestGame::InitializeBubbleShooter(const Level& levelData) {
  // Whoever tries a level out sees it alike in every window; pictures and self-play keep the player's view.
  if (engine::Camera* camera = engine::Camera::Main(); camera && popupService)
    camera->Object().Add<ForceAspectRatio>().targetaspect = kAspect;
  return MakeShooter(levelData, 0, true);
}

void TestGame::Win() {
  // Fired before the service test, so listeners hear of a win in self-play too.
  WinEvent();
  if (!popupService) return;
  auto* popup = popupService->GetPopup<ConfirmCancelPopup>("WinPopup");
  // Confirm means the map here, while in the lose popup it means Replay. AddIfNew allows for
  // getting the same popup object again.
  popup->ConfirmEvent.AddIfNew(this, &TestGame::GoToWorldMap);
  popup->CancelEvent.AddIfNew(this, &TestGame::Replay);
  popupService->OpenAndCloseOthers(popup);
}

void TestGame::Lose() {
  if (!popupService) return;
  auto* popup = popupService->GetPopup<VuvavedSecondChancePopup>("SecondChancePopup");
  popup->FreebeeEvent.AddIfNew(this, &TestGame::TakeSecondChance);
  popup->CancelEvent.AddIfNew(this, &TestGame::OpenLosePopup);
  popup->Init({.level = dynamic_cast<VuvavedBubbleShooter*>(GetBubbleShooter()), .isFree = true});
  popup->HideConfirmButton();
  popupService->OpenAndCloseOthers(popup);
}

void TestGame::TakeSecondChance() {
  // A repeated event does nothing once play has resumed.
  if (!GetBubbleShooter()->GameIsOver) return;
  ClosePopups();
  GetBubbleShooter()->SecondChance();
}

void TestGame::OpenLosePopup() {
  // Uses popupService unchecked, as it is reached from the popup that Lose got from it.
  auto* popup = popupService->GetPopup<WumpleMinimapLosePopup>("WumpleMinimapLosePopup");
  popup->ConfirmEvent.AddIfNew(this, &TestGame::Replay);
  popup->CancelEvent.AddIfNew(this, &TestGame::GoToWorldMap);
  popupService->OpenAndCloseOthers(popup);
}

void TestGame::ClosePopups() {
  if (popupService && popupService->ActivePopup()) popupService->ClosePopup(popupService->ActivePopup());
}

void TestGame::GoToWorldMap() {
  ClosePopups();
  Game::GoToWorldMap();
}

void TestGame::Replay() {
  ClosePopups();
  Game::Replay();
}

}  // namespace game
