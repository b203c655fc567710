/*
 * Deletes the scene's roots, each of which deletes its own tree.
 */
#include "engine/objects/Scene.h"

#include "engine/objects/GameObject.h"

namespace engine {

Scene::~Scene() {
  for (GameObject* root : roots_) delete root;
}

}  // namespace engine
