/*
 * Looks up the sprite for an ingredient in a configured table and puts it on the renderer.
 */
#include "BubbleShooterFramework/kinds/IngredientBubbleArt.h"

#include "engine/objects/GameObject.h"
#include "engine/render/SpriteRenderer.h"

namespace shooter {

ENGINE_COMPONENT(IngredientBubbleArt);

void IngredientBubbleArt::Fields(engine::Fields& f) {
  BubbleArtPoolable::Fields(f);
  f("ingredientSprite", ingredientSprite);
  f("ingredientSpritePairs", ingredientSpritePairs);
}

void IngredientBubbleArt::SetIngredient(IngredientType ingredientType) {
  const auto* sprite = ingredientSpritePairs.Find(ingredientType);
  // A type without an entry leaves the sprite that was shown before, as does a missing renderer.
  if (sprite && ingredientSprite) ingredientSprite->sprite = *sprite;
}

}  // namespace shooter
