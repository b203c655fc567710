#include "BubbleShooterFramework/kinds/IngredientBubble.h"

#include "BubbleShooterFramework/kinds/IngredientBubbleArt.h"
#include "engine/objects/GameObject.h"

namespace shooter {

ENGINE_COMPONENT(IngredientBubble);

const BubbleProperties& IngredientBubble::KeyAndPropertyNameMapping() const {
  using Own = IngredientBubble;
  static const BubbleProperties mapping =
      ColoredBubble::KeyAndPropertyNameMapping() +
      BubbleProperties{Property<&Own::GetIngredientType, &Own::SetIngredientType>("ingredientType")};
  return mapping;
}

void IngredientBubble::OnSpawn() {
  m_ingredientType = IngredientType::item1;
  ColoredBubble::OnSpawn();
}

void IngredientBubble::SetIngredientType(IngredientType ingredientType) {
  m_ingredientType = ingredientType;
  ShowIngredient();
}

void IngredientBubble::SetArt(const Prefab& prefab, engine::GameObject* placement) {
  ColoredBubble::SetArt(prefab, placement);
  ShowIngredient();
}

void IngredientBubble::ShowIngredient() const {
  if (auto* art = BubbleArt() ? BubbleArt()->Get<IngredientBubbleArt>() : nullptr)
    art->SetIngredient(m_ingredientType);
}

}  // namespace shooter
