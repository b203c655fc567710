/*
 * Holds the few parts of an item's state that take more than a plain setter. Putting an item down
 * also decides when it may walk again. Its tile is not kept here but looked up by id in the mat's
 * model each time, so reading and writing go straight to the placement.
 */
#include "village/placemat/PlacematNpcViewModel.h"

#include "content/characters/CollectNpcAnimController.h"
#include "engine/data/Random.h"
#include "engine/objects/Time.h"
#include "village/placemat/PlacematModel.h"

namespace game {

PlacematNpcViewModel::PlacematNpcViewModel(std::string uniqueNpcId, std::string npcTypeId,
                                           std::shared_ptr<IPlacematModel> placematModel,
                                           bool pickUpAndStorageAllowed,
                                           CollectNpcAnimController* animController)
    : m_placematModel(std::move(placematModel)),
      uniqueNpcId_(std::move(uniqueNpcId)),
      npcTypeId_(std::move(npcTypeId)),
      existingAnimController_(animController),
      pickUpAndStorageEnabled_(pickUpAndStorageAllowed) {}

CollectNpcAnimController* PlacematNpcViewModel::ExistingAnimController() const {
  return existingAnimController_.Get();
}

void PlacematNpcViewModel::SetExistingAnimController(CollectNpcAnimController* value) {
  SetProperty(existingAnimController_, value, "ExistingAnimController");
}

void PlacematNpcViewModel::SetIsPickedUp(bool value) {
  SetProperty(isPickedUp_, value, "IsPickedUp");
  if (value) return;
  // Put down at 100, a villager with a fulfilled request may leave at 100.45, any other item
  // between 101 and 105.
  const float rest = decorationRequestComplete_ ? 0.45f : engine::Random::Shared().Float(1, 5);
  SetEarliestWalkTime(static_cast<float>(engine::Time::Now()) + rest);
}

int2 PlacematNpcViewModel::TilePosition() const {
  // Without a placement the tile reads as zero, and setting it does nothing.
  const NpcPlacematData* placement = m_placematModel->Find(uniqueNpcId_);
  return placement ? placement->tilePosition : int2::zero;
}

void PlacematNpcViewModel::SetTilePosition(int2 value) {
  if (NpcPlacematData* placement = m_placematModel->Find(uniqueNpcId_))
    SetProperty(placement->tilePosition, value, "TilePosition");
}

}  // namespace game
