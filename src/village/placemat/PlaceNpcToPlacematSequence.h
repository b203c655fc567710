#pragma once

#include <functional>
#include <memory>

#include "content/placeables/PlaceableData.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class AudioClip;
}

namespace game {

class CollectionHudManager;
class CollectionPanesController;
class CollectNpcAnimController;
class PlacematViewModel;

// Flies a character or decoration that the player has just got to its place in the village, out of the
// storage to a free tile, or into its tab when there is no room. It saves nothing.
class PlaceNpcToPlacematSequence : public engine::Component {
 public:
  engine::Event<> SequenceDoneEvent;

  // Takes the art over. Without art the item arrives at once, inside the call. `landed` is called together
  // with the placement, also when the village has closed meanwhile.
  void StartSequence(PlacematViewModel* placematViewModel,
                     CollectionPanesController* collectionPanesController, CollectionHudManager* hud,
                     const BasePlaceableData& npcData, NpcType npcType,
                     CollectNpcAnimController* npcAnimation, std::function<void()> landed = {});

  void Fields(engine::Fields& f) override;

 private:
  struct Arrival;

  static engine::Routine Arrive(Arrival arrival, std::function<void()> landed);

  std::shared_ptr<engine::AudioClip> m_placedClip;
};

}  // namespace game
