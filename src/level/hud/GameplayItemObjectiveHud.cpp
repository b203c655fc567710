/*
 * Shows how many items are freed out of how many, beside a picture of the item. Setup takes the
 * goal and the kind of item from the shooter, and IncrementProgress adds one per call. The numbers
 * are kept in SingleItemObjectiveHud alone; the outer component reads them back from there.
 */
#include "level/hud/GameplayItemObjectiveHud.h"

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Sprite.h"
#include "rules/rescues/RescueArt.h"
#include "rules/shooter/VuvavedBubbleShooter.h"

namespace game {

ENGINE_COMPONENT(SingleItemObjectiveHud);
ENGINE_COMPONENT(GameplayItemObjectiveHud);

void SingleItemObjectiveHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_objectiveImage", m_objectiveImage);
  f("m_objectiveText", m_objectiveText);
  f("m_pombleIcon", m_pombleIcon);
  f("m_rainbowChestIcon", m_rainbowChestIcon);
  f("m_zinnetIcon", m_zinnetIcon);
}

// Nothing is capped: a sixth item of five reads "6 / 5".
void SingleItemObjectiveHud::SetQuantities(int completed, int required) {
  completedQuantity_ = completed;
  requiredQuantity_ = required;
  m_objectiveText->SetText(std::to_string(completed) + " / " + std::to_string(required));
}

void SingleItemObjectiveHud::SetAsPomble() {
  m_objectiveImage->SetSprite(m_pombleIcon);
}

void SingleItemObjectiveHud::SetAsZinnet() {
  m_objectiveImage->SetSprite(m_zinnetIcon);
}

void SingleItemObjectiveHud::SetAsRainbowChest() {
  m_objectiveImage->SetSprite(m_rainbowChestIcon);
}

// The same object whichever picture it shows, so a change of sprite doesn't move the target.
engine::GameObject* SingleItemObjectiveHud::iconTransform() const {
  return &m_objectiveImage->Object();
}

void GameplayItemObjectiveHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_objectiveHud", m_objectiveHud);
}

void GameplayItemObjectiveHud::Setup(shooter::BubbleShooter* bubbleShooter) {
  // Comes before the early returns, so that it is set in levels without this objective too.
  objectiveIcon = GetItemTransform();
  const auto* rules = dynamic_cast<VuvavedBubbleShooter*>(bubbleShooter);
  // With another kind of shooter the objective stays as visible as it was.
  if (!rules) return;
  // A boss level doesn't show this objective, even if it has things to collect.
  const bool isShown = rules->isCollectionLevel() && !IsBossGameMode(rules->LevelData()->gameMode);
  m_objectiveHud->Object().SetActive(isShown);
  if (!isShown) return;
  m_objectiveHud->SetQuantities(0, rules->collectionGoalCount());
  if (!rules->hasRainbowChest()) return m_objectiveHud->SetAsPomble();
  // Only level index -1 shows the Zinnet in place of the chest.
  const bool isFirstTimer = shooter::BaseGameInitializer::LevelIndex() == -1;
  isFirstTimer ? m_objectiveHud->SetAsZinnet() : m_objectiveHud->SetAsRainbowChest();
}

void GameplayItemObjectiveHud::IncrementProgress() {
  // Needs Setup first, since the goal is 0 until then and the text would read "1 / 0".
  m_objectiveHud->SetQuantities(m_objectiveHud->completedQuantity() + 1, m_objectiveHud->requiredQuantity());
}

engine::GameObject* GameplayItemObjectiveHud::GetItemTransform() const {
  return m_objectiveHud->iconTransform();
}

}  // namespace game
