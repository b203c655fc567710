/*
 * Responds to changes that items announce by property name: it marks whether a held item could be
 * dropped, drops it, stores it and holds the scrolling. It keeps no state but the mat, and asks
 * the items themselves who is held or being stored. Changes to the placements are followed by a
 * save.
 */
#include "village/placemat/MatHand.h"

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/ScrollView.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/audio/AudioManager.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

int2 FootprintOf(const PlacematNpcViewModel& item) {
  return WumpleDatabase::Instance()->GetBasePlaceableData(item.NpcTypeId()).tileSize;
}

}  // namespace

bool MatHand::IsEmpty() const {
  return std::ranges::none_of(mat_.NpcViewModels(), &Item::IsPickedUp);
}

void MatHand::React(Item& item, const std::string& property) {
  // Only a held item is tested, so the move that Drop makes leaves the flag alone.
  if (property == "PlacematPosition" && item.IsPickedUp()) item.SetBlockedFromDropping(!Fits(item));
  if (property == "IsPickedUp" && !item.IsPickedUp()) Drop(item);
  if (property == "IsGettingStored") LetScroll();
  if (property == "NpcFinishedStorageAnimation") Store(item);
}

int2 MatHand::TileBelow(const Item& item) const {
  return mat_.GetTilePositionFromLocalPosition(item.PlacematLocalPosition(), FootprintOf(item));
}

bool MatHand::Fits(const Item& item) const {
  // The item's own placement is left out, or it would block itself when moved by a single tile.
  return mat_.Ground().IsVacant(TileBelow(item), FootprintOf(item), item.UniqueNpcId());
}

void MatHand::Drop(Item& item) {
  item.SetBlockedFromDropping(false);
  if (Fits(item)) {
    item.SetTilePosition(TileBelow(item));
    VuvavedSaveService::Instance()->Save(false);
  }
  // Taken from the stored tile, which changed only if the item fits. So one call both snaps it to
  // a new tile and sends it back to the old one.
  item.SetPlacematLocalPosition(
      mat_.GetLocalCenterPositionFromTilePosition(item.TilePosition(), FootprintOf(item)));
  AudioManager::Instance().PlaySoundEffect(mat_.m_npcDroppedSfx);
}

void MatHand::Store(const Item& item) {
  mat_.SetNpcLocationInData(item.UniqueNpcId(), kInventoryLocation, int2::zero);
  VuvavedSaveService::Instance()->Save(false);
  // Raised last, when the placement has already moved to the inventory and the save has been asked
  // for.
  PlacematViewModel::StoredEvent();
}

void MatHand::LetScroll() {
  if (engine::ScrollView* scroll = mat_.ScrollRect())
    scroll->SetEnabled(std::ranges::none_of(mat_.NpcViewModels(), &Item::IsGettingStored));
}

}  // namespace game
