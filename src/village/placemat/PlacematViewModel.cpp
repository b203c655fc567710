/*
 * Keeps the shown items in step with the model's placements for the current location. A change of
 * model, location or placement ends in Repopulate, which drops the items whose placement is gone
 * or elsewhere and creates those that lack one. CreateNpc first settles the tile in the placement
 * itself, or stores it, and then builds the item from that. items_ owns the items, while inOrder_
 * lists those still shown; a dropped item leaves inOrder_ at once and is freed in the next
 * OnUpdate.
 */
#include "village/placemat/PlacematViewModel.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/characters/CollectNpcAnimController.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/ScrollView.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "progression/missions/MissionService.h"
#include "village/placemat/PlacematAiManager.h"
#include "village/placemat/PlacematNpcViewModel.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {

ENGINE_COMPONENT(PlacematViewModel);

namespace {

const WumpleDatabase& Catalogue() {
  return *WumpleDatabase::Instance();
}

// CreateNpc asks only after FindRoom has found data for the type.
int2 SizeOf(const std::string& typeId) {
  return Catalogue().GetBasePlaceableData(typeId).tileSize;
}

// This may change the unique id, so the id by which a caller found the placement may not find it
// again.
void MoveToStorage(NpcPlacematData& placement) {
  placement.location = kInventoryLocation;
  placement.tilePosition = int2::zero;
  // The panes know a stored decoration by its suffix, which a new player's house lacks.
  if (placement.uniqueNpcId == placement.npcId && Catalogue().HasDecorationData(placement.npcId))
    placement.uniqueNpcId = NpcPlacematData::FirstUniqueId(placement.npcId);
}

}  // namespace

PlacematViewModel::PlacematViewModel() : villagers_(std::make_unique<PlacematAiManager>(*this)) {}
// Defined here because the header only declares PlacematAiManager, and unique_ptr needs the whole
// type to delete it.
PlacematViewModel::~PlacematViewModel() = default;

void PlacematViewModel::Fields(engine::Fields& f) {
  BasePlacematGrid::Fields(f);
  f("m_npcDroppedSfx", m_npcDroppedSfx);
  f("m_scrollRect", m_scrollRect);
}

void PlacematViewModel::OnUpdate() {
  // Comes before the check for a model, so that dropped items are freed even when the model has
  // been taken away.
  std::erase_if(items_, [](const auto& item) { return item->TriggerDestroy(); });
  if (!model_) return;
  villagers_->Run(hand_.IsEmpty() && shooter::InputLocker::AllInputAllowed());
  // Sent whether or not the list has changed: the view sorts its items anew each time, and a mat
  // that was switched off catches up on the items it missed.
  OnPropertyChanged("NpcViewModels");
}

engine::ScrollView* PlacematViewModel::ScrollRect() const {
  return m_scrollRect.Get();
}

// --- the model ---

void PlacematViewModel::SetModel(std::shared_ptr<IPlacematModel> model) {
  // With a null model no placement is found, so Repopulate clears the mat and adds nothing.
  SetProperty(model_, model, "Model");
  Repopulate();
}

std::string PlacematViewModel::LocationId() const {
  return model_ ? model_->LocationId() : std::string();
}

void PlacematViewModel::SetLocationId(const std::string& locationId) {
  if (model_) model_->SetLocationId(locationId);
  OnPropertyChanged("LocationId");
  Repopulate();
}

// The items that leave go first, so they are no longer listed while room is sought for the new
// ones.
void PlacematViewModel::Repopulate() {
  RemoveUnneededNpcViewModels();
  AddMissingNpcViewModels();
  OnPropertyChanged("NpcViewModels");
}

// --- items ---

void PlacematViewModel::AddMissingNpcViewModels() {
  // Of a copy: showing an item tells others, who may add to the placements.
  const std::string location = LocationId();
  for (const NpcPlacematData& placed : std::vector(Placements()))
    if (placed.location == location && !MissionService::IsStillInBubble(placed.npcId))
      CreateNpc(placed.uniqueNpcId, nullptr, false);
}

void PlacematViewModel::RemoveUnneededNpcViewModels() {
  // Walks a copy, since DestroyNpcMvvm takes the item out of inOrder_.
  for (const Item* item : std::vector(inOrder_)) {
    const NpcPlacematData* placement = model_ ? model_->Find(item->UniqueNpcId()) : nullptr;
    if (!placement || placement->location != LocationId()) DestroyNpcMvvm(item->UniqueNpcId());
  }
}

void PlacematViewModel::CreateNpc(std::string uniqueNpcId, CollectNpcAnimController* art, bool isNewElement) {
  NpcPlacematData* placement = model_ ? model_->Find(uniqueNpcId) : nullptr;
  const bool isHere = placement && placement->location == LocationId() && !GetUniqueNpc(uniqueNpcId);
  // FindRoom changes the placement, so it must run only for one that belongs here and is not shown
  // yet. Otherwise a placement elsewhere could be moved or stored.
  if (!isHere || !FindRoom(*placement)) {
    if (art) engine::Destroy(&art->Object());
    return;
  }
  Item& item = AddItem(*placement, art);
  // The tile is read after FindRoom, which may have replaced it.
  item.SetPlacematLocalPosition(
      GetLocalCenterPositionFromTilePosition(placement->tilePosition, SizeOf(placement->npcId)));
  item.SetIsBuilding(isNewElement);
  OnPropertyChanged("NpcViewModels");
}

// On success the tile found is written into the placement. A placement of unknown type is left as
// it is, not stored, so the next Repopulate tries it again.
bool PlacematViewModel::FindRoom(NpcPlacematData& placement) const {
  const BasePlaceableData* data = Catalogue().TryGetBasePlaceableData(placement.npcId);
  if (!data) return LogIt::Warn(this, "Nobody knows what " + placement.npcId + " is."), false;
  // A decoration gives way to nobody who has strolled there. Else it would jump as it lands, and the village
  // that the player has laid out would shift with every visit.
  const std::string& id = placement.uniqueNpcId;
  const bool staysPut = Catalogue().HasDecorationData(placement.npcId);
  std::optional<int2> tile;
  // The placement is in the model already and counts itself, hence "at most". With 61 placements
  // here, the first one to be added is stored; that leaves 60, and the next may look for a tile.
  if (GetNpcsCountOnGrid() <= kMaxItems)
    tile = ground_.FindVacantTile(placement.tilePosition, data->tileSize,
                                  staysPut ? ground_.Built(id) : ground_.Taken(id));
  if (tile) {
    placement.tilePosition = *tile;
  } else {
    MoveToStorage(placement);
  }
  return tile.has_value();
}

PlacematNpcViewModel& PlacematViewModel::AddItem(const NpcPlacematData& placement,
                                                 CollectNpcAnimController* art) {
  const std::string& id = placement.uniqueNpcId;
  const bool isOwnVillage = model_->PickUpAndStorageAllowed();
  // Each item has its own allocation, so the pointers in inOrder_ and the reference in the handler
  // below stay good when items_ grows.
  items_.push_back(std::make_unique<PlacematNpcViewModel>(id, placement.npcId, model_, isOwnVillage, art));
  Item& item = *items_.back();
  inOrder_.push_back(&item);
  // A dropped item lives on until the next frame and may still announce changes; the check keeps
  // these from the hand.
  item.PropertyChanged.Add(this, [this, &item](IViewModel&, const std::string& property) {
    if (!item.TriggerDestroy()) hand_.React(item, property);
  });
  // Wishes are looked up only where items may be picked up and stored, and only if the service
  // exists.
  if (const VuvavedRequestService* wishes = isOwnVillage ? VuvavedRequestService::Instance() : nullptr) {
    item.SetDecorationRequest(wishes->TryGetWumpleDecorRequest(id).value_or(std::string()));
    item.SetDecorationRequestComplete(wishes->HasFulfilledWumpleDecorRequest(id));
  }
  return item;
}

// Once out of inOrder_ the item can't be found by its id, so a second call does nothing and a new
// item with the same id may be created before this one is freed.
void PlacematViewModel::DestroyNpcMvvm(const std::string& uniqueNpcId) {
  Item* item = GetUniqueNpc(uniqueNpcId);
  if (!item) return;
  std::erase(inOrder_, item);
  // Scrolling is released here because the hand hears nothing more from the item once it is
  // flagged.
  if (item->IsGettingStored()) hand_.LetScroll();
  item->SetTriggerDestroy(true);
}

PlacematNpcViewModel* PlacematViewModel::GetUniqueNpc(const std::string& uniqueNpcId) const {
  for (Item* item : inOrder_)
    if (item->UniqueNpcId() == uniqueNpcId) return item;
  return nullptr;
}

PlacematNpcViewModel* PlacematViewModel::GetNpcOfType(const std::string& typeId) const {
  // Walks backwards, since new items are added at the end.
  for (auto item = inOrder_.rbegin(); item != inOrder_.rend(); ++item)
    if ((*item)->NpcTypeId() == typeId) return *item;
  return nullptr;
}

// --- placements ---

const std::vector<NpcPlacematData>& PlacematViewModel::Placements() const {
  static const std::vector<NpcPlacematData> kNone;
  return model_ ? model_->All() : kNone;
}

int PlacematViewModel::GetNpcsCountOnGrid() const {
  // Counts placements, not items, so it includes those that AddMissingNpcViewModels leaves out.
  return static_cast<int>(std::ranges::count(Placements(), LocationId(), &NpcPlacematData::location));
}

// An item that is shown already and stays in this location doesn't pass through FindRoom, so its
// tile is taken as given. One that is new here does, and may end up on another tile or in the
// storage.
void PlacematViewModel::SetNpcLocationInData(const std::string& uniqueNpcId, const std::string& location,
                                             int2 tilePosition) {
  NpcPlacematData* placement = model_ ? model_->Find(uniqueNpcId) : nullptr;
  if (!placement) return LogIt::Error("PlacematPresenter", "Unable to find npcId " + uniqueNpcId);
  placement->location = location;
  placement->tilePosition = tilePosition;
  // Overrides the tile that was passed in: what is stored lies at zero.
  if (location == kInventoryLocation) MoveToStorage(*placement);
  Repopulate();
}

}  // namespace game
