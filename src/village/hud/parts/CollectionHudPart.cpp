/*
 * Lets a part reach the hub's manager, which must sit on the same object.
 */
#include "village/hud/parts/CollectionHudPart.h"

#include "engine/objects/GameObject.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

CollectionHudManager& CollectionHudPart::Hub() const {
  return *Object().Get<CollectionHudManager>();
}

}  // namespace game
