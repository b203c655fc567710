/*
 * Declares a coloured bubble with one more level property, its ingredient, which is stored here
 * and drawn by separate art.
 */
#pragma once

#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "BubbleShooterFramework/kinds/IngredientType.h"

namespace shooter {

// A coloured bubble that carries an ingredient.
class IngredientBubble : public ColoredBubble {
 public:
  bool IsLayer() const override { return true; }
  IngredientType GetIngredientType() const { return m_ingredientType; }
  void SetIngredientType(IngredientType ingredientType);

  void SetArt(const Prefab& artPrefab, engine::GameObject* placement) override;
  void KeyAndPropertyNameMapping(BubbleProperties& p) override;
  void OnSpawn() override;

 private:
  void ShowIngredient() const;

  // Kept in the bubble and not in the art, so that it outlives a change of art.
  IngredientType m_ingredientType = IngredientType::item1;
};

}  // namespace shooter
