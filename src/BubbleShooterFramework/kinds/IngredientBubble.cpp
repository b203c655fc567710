/*
 * Keeps an ingredient type on a coloured bubble and passes it to the art. The type and the art can
 * arrive in either order, so both setters end in ShowIngredient.
 */
#include "BubbleShooterFramework/kinds/IngredientBubble.h"

#include "BubbleShooterFramework/kinds/IngredientBubbleArt.h"
#include "engine/objects/GameObject.h"

namespace shooter {

ENGINE_COMPONENT(IngredientBubble);

void IngredientBubble::KeyAndPropertyNameMapping(BubbleProperties& p) {
  ColoredBubble::KeyAndPropertyNameMapping(p);
  p("ingredientType", *this, &IngredientBubble::GetIngredientType, &IngredientBubble::SetIngredientType);
}

void IngredientBubble::OnSpawn() {
  // Comes before the base call, so art set during that call would already get the default and not
  // the type of an earlier use.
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
  // Without art there is nothing to show yet, and SetArt calls this again.
  if (auto* art = BubbleArt() ? BubbleArt()->Get<IngredientBubbleArt>() : nullptr)
    art->SetIngredient(m_ingredientType);
}

}  // namespace shooter
