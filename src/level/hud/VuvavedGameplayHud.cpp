#include "level/hud/VuvavedGameplayHud.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "level/hud/GameplayBubbleObjectiveHud.h"
#include "ui/texts/StringFormattedUITextLocalizer.h"

namespace game {

ENGINE_COMPONENT(VuvavedGameplayHud);

void VuvavedGameplayHud::Fields(engine::Fields& f) {
  BaseGameplayHUD::Fields(f);
  f("m_bubbleObjectiveHud", m_bubbleObjectiveHud);
  f("levelText", levelText);
}

void VuvavedGameplayHud::Setup() {
  BaseGameplayHUD::Setup();
  ShowLevelNumber();
  if (m_bubbleObjectiveHud) m_bubbleObjectiveHud->Setup(GetBubbleShooter());
}

void VuvavedGameplayHud::ShowLevelNumber() {
  if (!levelText) return;
  using Initializer = shooter::BaseGameInitializer;
  const int index = Initializer::GetLevelConfiguration(Initializer::levelIndexKey, 0);
  // A level from a file may have none.
  levelText->Object().SetActive(index >= 0);
  levelText->SetFormat("{0} " + std::to_string(index + 1));
}

void VuvavedGameplayHud::Bind() {
  BaseGameplayHUD::Bind();
  GetBubbleShooter()->InputEnabledChangeEvent.Add(this, &VuvavedGameplayHud::SetInteractable);
  if (shooter::IBoard* board = GetBubbleShooter()->Board.Get()) {
    board->BubbleAddedEvent.Add(this, &VuvavedGameplayHud::OnBoardChanged);
    board->BubbleRemovedEvent.Add(this, &VuvavedGameplayHud::OnBoardChanged);
  }
}

void VuvavedGameplayHud::UnBind() {
  BaseGameplayHUD::UnBind();
  if (!GetBubbleShooter()) return;
  GetBubbleShooter()->InputEnabledChangeEvent.Remove(this, &VuvavedGameplayHud::SetInteractable);
  if (shooter::IBoard* board = GetBubbleShooter()->Board.Get()) {
    board->BubbleAddedEvent.Remove(this, &VuvavedGameplayHud::OnBoardChanged);
    board->BubbleRemovedEvent.Remove(this, &VuvavedGameplayHud::OnBoardChanged);
  }
}

void VuvavedGameplayHud::OnBoardChanged(shooter::IBubble*) {
  if (m_bubbleObjectiveHud) m_bubbleObjectiveHud->RefreshBubbleQuantity();
}

}  // namespace game
