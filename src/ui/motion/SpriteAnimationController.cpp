/*
 * Finds a game object by name in a list that comes from the component's fields.
 */
#include "ui/motion/SpriteAnimationController.h"

#include <algorithm>

namespace game {

ENGINE_COMPONENT(SpriteAnimationController);

void SpriteAnimationController::AnimationList::Fields(engine::Fields& f) {
  f("name", name);
  f("image", image);
}

void SpriteAnimationController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("animationList", animationList);
}

engine::GameObject* SpriteAnimationController::GetAnimation(const std::string& animationName) const {
  // The name has to match exactly, upper and lower case included.
  auto found = std::ranges::find(animationList, animationName, &AnimationList::name);
  // An entry whose image isn't set gives null too, just like an unknown name.
  return found == animationList.end() ? nullptr : found->image.Get();
}

}  // namespace game
