/*
 * Runs a level for the editor and ends it in the statistics popup. Win and Lose first record the
 * result with the statistics manager, if there is one, and then open the same popup, which reads
 * that record. The popup's Next event leads out of the game through GoToWorldMap.
 */
#include "tools/testplay/VuvavedTestGame.h"

#include "BubbleShooterFramework/board/Board.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "level/hud/GameplayBubbleObjectiveHud.h"
#include "rules/bosses/BossBubbleShooter.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "tools/testplay/LevelEditorStatsManager.h"
#include "tools/testplay/WinProgressPopup.h"
#include "ui/popups/IPopupService.h"

namespace game {
ENGINE_COMPONENT(VuvavedTestGame);

void VuvavedTestGame::Fields(engine::Fields& f) {
  TestGame::Fields(f);
  f("rowMarkerPrefab", rowMarkerPrefab_);
}

shooter::BubbleShooter* VuvavedTestGame::InitializeBubbleShooter(const Level& levelData) {
  // Without a level there is nothing to build, and the lines below read its mode and the board
  // made from it.
  if (!levelData) return nullptr;
  LogIt::Log("VuvavedTestGame sees that this game mode is " + levelData->gameMode);
  shooter::BubbleShooter* made = TestGame::InitializeBubbleShooter(levelData);
  // The board needs the marker template before SpawnRowNumbers is called. A board of another type
  // goes without it.
  if (auto* board = dynamic_cast<shooter::Board*>(made->Board.Get()))
    board->m_rowMarkerPrefab = rowMarkerPrefab_;
  made->Board->SpawnRowNumbers();
  return made;
}

void VuvavedTestGame::Win() {
  // Recorded before the popup opens, since the popup shows the latest finished play.
  if (auto* manager = LevelEditorStatsManager::Instance())
    manager->Win(InitialMoves(), GetBubbleShooter()->GetBubbleQueue()->BubbleCount());
  OpenWumpleWinPopup();
}

void VuvavedTestGame::Lose() {
  if (auto* manager = LevelEditorStatsManager::Instance())
    manager->Lose(getRemainingObjectives(), InitialMoves());
  OpenWumpleWinPopup();
}

int VuvavedTestGame::InitialMoves() const {
  return GetBubbleShooter()->LevelData()->bubbleCount;
}

int VuvavedTestGame::getRemainingObjectives() const {
  // A boss level counts freeze balls alone: 12 required and 9 dropped leave 3.
  if (const auto* boss = dynamic_cast<const BossBubbleShooter*>(GetBubbleShooter()))
    return boss->LevelData()->vuvavedData.freezeBallsRequired - boss->DroppedBalls();
  const auto* level = dynamic_cast<const VuvavedBubbleShooter*>(GetBubbleShooter());
  if (!level || !level->LevelData()) return 0;
  // A collection goal and bubbles to pop add up: 10 to collect with 7 collected, and 4 bubbles
  // left in the popping mode, give 3 + 4 = 7. A level with neither gives 0.
  int remaining =
      level->isCollectionLevel() ? level->collectionGoalCount() - level->totalCollectionCollected() : 0;
  if (level->LevelData()->gameMode == engine::EnumName(GameMode::PopBubbles))
    remaining += GameplayBubbleObjectiveHud::CountLeft(*level->Board);
  return remaining;
}

void VuvavedTestGame::OpenWumpleWinPopup() {
  if (!popupService)
    return LogIt::Error(this, "VuvavedTestGame did not have a popupService properly injected!");
  auto* popup = popupService->GetPopup<WinProgressPopup>(WinProgressPopup::kKey);
  if (!popup) return;
  // The popup is fetched by key and may have this handler already; a second one would leave the
  // level twice.
  popup->NextEvent.AddIfNew(this, &VuvavedTestGame::OnWumpleWinPopupConfirmClicked);
  popupService->OpenAndCloseOthers(popup);
}

void VuvavedTestGame::OnWumpleWinPopupConfirmClicked() {
  // Taken off before leaving, so that the popup doesn't call a game that is gone.
  popupService->GetPopup<WinProgressPopup>(WinProgressPopup::kKey)
      ->NextEvent.Remove(this, &VuvavedTestGame::OnWumpleWinPopupConfirmClicked);
  GoToWorldMap();
}

}  // namespace game
