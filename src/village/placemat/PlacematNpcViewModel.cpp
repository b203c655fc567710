#include "village/placemat/PlacematNpcViewModel.h"

#include "content/characters/CollectNpcAnimController.h"
#include "engine/canvas/RectTransform.h"
#include "engine/data/Random.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"
#include "village/placemat/PlacematModel.h"

namespace game {

PlacematNpcViewModel::PlacematNpcViewModel(std::string uniqueNpcId, std::string npcTypeId,
                                           std::shared_ptr<IPlacematModel> placematModel,
                                           engine::RectTransform* scalerParent, bool pickUpAndStorageAllowed,
                                           CollectNpcAnimController* animController)
    : m_placematModel(std::move(placematModel)),
      uniqueNpcId_(std::move(uniqueNpcId)),
      npcTypeId_(std::move(npcTypeId)),
      scalerParent_(scalerParent),
      existingAnimController_(animController),
      pickUpAndStorageEnabled_(pickUpAndStorageAllowed) {}

engine::RectTransform* PlacematNpcViewModel::ScalerParent() const {
  return scalerParent_.Get();
}

CollectNpcAnimController* PlacematNpcViewModel::ExistingAnimController() const {
  return existingAnimController_.Get();
}

void PlacematNpcViewModel::SetExistingAnimController(CollectNpcAnimController* value) {
  SetProperty(existingAnimController_, value, "ExistingAnimController");
}

void PlacematNpcViewModel::SetIsPickedUp(bool value) {
  SetProperty(isPickedUp_, value, "IsPickedUp");
  if (value) return;
  const float rest = decorationRequestComplete_ ? 0.45f : engine::Random::Shared().Float(1, 5);
  SetEarliestWalkTime(static_cast<float>(engine::Time::Now()) + rest);
}

int2* PlacematNpcViewModel::FindTile(const char* withoutModel, const char* withoutRecord) const {
  if (!m_placematModel || !m_placematModel->Npcs()) {
    LogIt::Error(this, std::string("null m_placematModel or Npcs. ") + withoutModel);
    return nullptr;
  }
  if (NpcPlacematData* placement = m_placematModel->Find(uniqueNpcId_)) return &placement->tilePosition;
  LogIt::Error(this, "Could not find " + uniqueNpcId_ + ". " + withoutRecord);
  return nullptr;
}

int2 PlacematNpcViewModel::TilePosition() const {
  constexpr const char* kOutcome = "Returning int2.zero for TilePosition";
  const int2* tile = FindTile(kOutcome, kOutcome);
  return tile ? *tile : int2::zero;
}

void PlacematNpcViewModel::SetTilePosition(int2 value) {
  if (int2* tile = FindTile("Cannot set TilePosition", "Could not set TilePosition"))
    SetProperty(*tile, value, "TilePosition");
}

}  // namespace game
