/*
 * Counts the bubbles that have to go and shows the number. Setup takes the shooter, shows or hides
 * the objective and counts for the first time. After that a refresh only sets a flag, which the
 * late update turns into a count, and the number goes on to SingleBubbleObjectiveHud, which writes
 * it and scales itself in or out.
 */
#include "level/hud/GameplayBubbleObjectiveHud.h"

#include <unordered_set>

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/analytics/FirebaseConstants.h"

namespace game {

ENGINE_COMPONENT(SingleBubbleObjectiveHud);
ENGINE_COMPONENT(GameplayBubbleObjectiveHud);

void SingleBubbleObjectiveHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_objectiveText", m_objectiveText);
}

void SingleBubbleObjectiveHud::SetQuantityLeft(int quantity) {
  *FirebaseConstants::ObjectiveLeft = quantity;
  // The exchange stores the new number and yields the old one, so an equal count neither restarts
  // the tween nor rewrites the text. The number starts at 0, so a first count of 0 ends here too.
  if (std::exchange(quantityLeft_, quantity) == quantity) return;
  // Nobody needs to read that nothing is left.
  constexpr float kSeconds = 0.25f;
  const bool isDone = quantity == 0;
  // A shrink that is still running would otherwise work against the growth when the number rises
  // from 0 again.
  engine::StopTweens(Object());
  engine::ScaleTo(Object(), isDone ? 0 : 1, kSeconds)
      .With(isDone ? engine::Ease::InBack : engine::Ease::OutBack);
  if (!isDone) Show();
}

void SingleBubbleObjectiveHud::Show() {
  if (m_objectiveText)
    m_objectiveText->SetText(std::to_string(quantityLeft_) + " " + Localization::GetText("left_text"));
}

void GameplayBubbleObjectiveHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_objectiveHud", m_objectiveHud);
}

void GameplayBubbleObjectiveHud::Setup(shooter::BubbleShooter* bubbleShooter) {
  shooter_ = dynamic_cast<VuvavedBubbleShooter*>(bubbleShooter);
  if (!shooter_)
    return LogIt::Error(
        this, "VuvavedGameplayHud expected to receive a VuvavedBubbleShooter but instead received " +
                  (bubbleShooter ? Reporter(bubbleShooter).ClassName() : "null"));
  const bool isShown = shooter_->IsWonByPopping();
  m_objectiveHud->Object().SetActive(isShown);
  if (!isShown) return;
  shooter_->WinEventStart.AddIfNew(this, &GameplayBubbleObjectiveHud::OnWinStart);
  Count();
  // Has to follow the first count, whose result it keeps as the level's total.
  totalTrackedBubbles_ = m_objectiveHud->quantityLeft();
}

int GameplayBubbleObjectiveHud::CountLeft(const shooter::IBoard& board) {
  // A cover and the bubble under it are one to the player.
  std::unordered_set<shooter::VectorHex> cells;
  // Positions go into a set, so three bubbles of which two share a cell count as 2.
  for (const shooter::IBubble* bubble : shooter::BoardSnapshot(board))
    if (bubble->HasToGo()) cells.insert(bubble->Position());
  return static_cast<int>(cells.size());
}

void GameplayBubbleObjectiveHud::Count() {
  isCountOld_ = false;
  if (shooter_) m_objectiveHud->SetQuantityLeft(CountLeft(*shooter_->Board));
}

void GameplayBubbleObjectiveHud::OnLateUpdate() {
  if (isCountOld_) Count();
}

void GameplayBubbleObjectiveHud::OnWinStart() {
  // Counts at once, because a refresh that still waits for the late update would leave an old
  // number for the check below.
  Count();
  // A win by cheat may well leave bubbles, so it is no error.
  if (m_objectiveHud->quantityLeft() < 1 || shooter_->isWinCheatActivated) return;
  LogIt::Error(this, "Game won with " + std::to_string(m_objectiveHud->quantityLeft()) +
                         " remaining. Level " + std::to_string(shooter::BaseGameInitializer::LevelIndex()));
}

}  // namespace game
