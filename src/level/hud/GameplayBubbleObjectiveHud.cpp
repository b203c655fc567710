#include "level/hud/GameplayBubbleObjectiveHud.h"

#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "rules/shooter/VuvavedBubbleShooter.h"

namespace game {

ENGINE_COMPONENT(SingleBubbleObjectiveHud);
ENGINE_COMPONENT(GameplayBubbleObjectiveHud);

void SingleBubbleObjectiveHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_objectiveText", m_objectiveText);
}

void SingleBubbleObjectiveHud::SetQuantityLeft(int quantity) {
  if (std::exchange(quantityLeft_, quantity) != quantity) Show();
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
  totalTrackedBubbles_ = m_objectiveHud->quantityLeft();
}

void GameplayBubbleObjectiveHud::Count() {
  isCountOld_ = false;
  if (shooter_) m_objectiveHud->SetQuantityLeft(shooter_->CountBubblesThatHaveToGo());
}

void GameplayBubbleObjectiveHud::OnLateUpdate() {
  if (isCountOld_) Count();
}

void GameplayBubbleObjectiveHud::OnWinStart() {
  Count();
  if (m_objectiveHud->quantityLeft() > 0 && !shooter_->isWinCheatActivated)
    LogIt::Error(this, "Game won with " + std::to_string(m_objectiveHud->quantityLeft()) + " remaining.");
}

}  // namespace game
