/*
 * Flattens an object tree into a list by a depth-first walk; a null root gives an empty list.
 */
#include "foundation/objects/TransformExtensions.h"

#include "engine/objects/GameObject.h"

namespace game {
namespace {

void Collect(engine::GameObject& object, std::vector<engine::GameObject*>& objects) {
  // Pushed before the recursion, which puts a parent ahead of its children.
  objects.push_back(&object);
  for (engine::GameObject* child : object.Children()) Collect(*child, objects);
}

}  // namespace

std::vector<engine::GameObject*> GetTransformsInSortOrder(engine::GameObject* root) {
  std::vector<engine::GameObject*> objects;
  if (root) Collect(*root, objects);
  return objects;
}

}  // namespace game
