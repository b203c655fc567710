#pragma once

#include "content/placeables/PlaceableData.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

class CollectionHudManager;
class CollectionPanesController;
class CollectNpcAnimController;
class PlacematViewModel;

// Flies a character or decoration that was won to a free tile of the village, and places it there. It saves
// nothing.
class PlaceNpcToPlacematSequence : public engine::Component {
 public:
  engine::Event<> SequenceDoneEvent;

  void StartSequence(PlacematViewModel*, CollectionPanesController*, CollectionHudManager*,
                     const BasePlaceableData&, NpcType, CollectNpcAnimController*) {
    SequenceDoneEvent();
  }
};

}  // namespace game
