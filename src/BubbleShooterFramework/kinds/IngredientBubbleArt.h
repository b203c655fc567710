/*
 * Declares bubble art with an extra sprite for the ingredient; the bubble chooses the type and
 * this class the picture.
 */
#pragma once

#include <memory>

#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"
#include "BubbleShooterFramework/kinds/IngredientType.h"
#include "engine/base/OrderedMap.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
}  // namespace engine

namespace shooter {

// Shows the ingredient on its bubble.
class IngredientBubbleArt : public BubbleArtPoolable {
 public:
  void SetIngredient(IngredientType ingredientType);
  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::SpriteRenderer> ingredientSprite;
  // Filled through Fields. A type needs an entry here before SetIngredient can show it.
  engine::OrderedMap<IngredientType, std::shared_ptr<engine::Sprite>> ingredientSpritePairs;
};

}  // namespace shooter
