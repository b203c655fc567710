#include "village/placemat/PlacematViewModel.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/characters/CollectNpcAnimController.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/canvas/ScrollView.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "ui/audio/AudioManager.h"
#include "village/placemat/PlacematAiManager.h"
#include "village/placemat/PlacematNpcViewModel.h"
#include "village/placemat/Water.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {

ENGINE_COMPONENT(PlacematViewModel);

namespace {

// The part of the screen in which villagers look for somewhere to go: where no button of the hub hides them.
constexpr engine::Vec2 kViewportMin{0.2f, 0.3f}, kViewportMax{0.8f, 0.8f};

// The part in which something new is seen: between the hub's columns, above Play and below the horizon.
constexpr engine::Vec2 kOpenMin{0.24f, 0.3f}, kOpenMax{0.78f, 0.82f};

// Rows of tiles, from which on something hides who stands right behind it.
constexpr int kHouse = 4;

// Those farther out stay behind the hub's buttons however the mat is scrolled.
constexpr int kFirstColumn = 3, kLastColumn = 37;

// Where the grounds of the locations have no room: the avenue, the way across, the stream and the pond.
constexpr Footprint kPaths[] = {{{30, 0}, {3, 28}}, {{0, 12}, {12, 3}}, {{12, 13}, {15, 3}},
                                {{36, 12}, {4, 4}}, {{20, 0}, {4, 28}}, {{6, 6}, {10, 5}}};

// What items announce for their views alone.
constexpr std::string_view kOfNoConcern[] = {"Direction",
                                             "TilePosition",
                                             "IsWalking",
                                             "EarliestWalkTime",
                                             "TargetTilePosition",
                                             "TargetPosition",
                                             "ShouldNotWalk",
                                             "DoAnimationName",
                                             "AddedToPlacemat",
                                             "HasFinishedInteractingWithDecor",
                                             "IsRequestingDecoration",
                                             "TriggerDestroy",
                                             "SetFtueFlag",
                                             "BlockedFromDropped",
                                             "IsGivingCoins",
                                             "HasReachedDecor",
                                             "IsInteractingWithDecor",
                                             "PickUpEnabled",
                                             "IsRequestDecorationFulfilled",
                                             "InteractedByUniqueNpc",
                                             "RequestSpawnCoinBagAsync",
                                             "ExistingAnimController"};

const WumpleDatabase& Catalogue() {
  return *WumpleDatabase::Instance();
}

int2 SizeOf(const IPlacematNpcViewModel& item) {
  return Catalogue().GetBasePlaceableData(item.NpcTypeId()).tileSize;
}

void MoveToStorage(NpcPlacematData& placement) {
  placement.location = kInventoryLocation;
  placement.tilePosition = int2::zero;
  // The panes know a stored decoration by its suffix, which a new player's house lacks.
  if (placement.uniqueNpcId == placement.npcId && Catalogue().HasDecorationData(placement.npcId))
    placement.uniqueNpcId = NpcPlacematData::FirstUniqueId(placement.npcId);
}

}  // namespace

PlacematViewModel::PlacematViewModel() = default;
PlacematViewModel::~PlacematViewModel() = default;

void PlacematViewModel::Fields(engine::Fields& f) {
  BasePlacematGrid::Fields(f);
  f("m_scaler", m_scaler);
  f("m_npcDroppedSfx", m_npcDroppedSfx);
  f("m_scrollRect", m_scrollRect);
  f("m_walkingEnabled", m_walkingEnabled);
  f("m_walkingSpeed", m_walkingSpeed);
  f("m_minIdleTime", m_minIdleTime);
  f("m_maxIdleTime", m_maxIdleTime);
}

void PlacematViewModel::OnCreate() {
  m_aiManager = std::make_unique<PlacematAiManager>(*this);
}

void PlacematViewModel::OnUpdate() {
  dropped_.clear();
  if (!model_) return;
  const bool walkingEnabled = m_walkingEnabled && shooter::InputLocker::AllInputAllowed();
  m_aiManager->RunWalkingAiInData(walkingEnabled, inOrder_, m_walkingSpeed, m_minIdleTime, m_maxIdleTime);
  OnPropertyChanged("NpcViewModels");
}

// --- the model ---

void PlacematViewModel::SetModel(std::shared_ptr<IPlacematModel> model) {
  if (!model)
    for (const Item* item : std::vector(inOrder_)) DestroyNpcMvvm(item->UniqueNpcId());
  SetProperty(model_, model, "Model");
  if (model_) return Repopulate();
  OnPropertyChanged("NpcViewModels");
}

std::string PlacematViewModel::LocationId() const {
  return model_ ? model_->LocationId() : std::string();
}

void PlacematViewModel::SetLocationId(const std::string& locationId) {
  if (model_) model_->SetLocationId(locationId);
  OnPropertyChanged("LocationId");
  Repopulate();
}

void PlacematViewModel::Repopulate() {
  RemoveUnneededNpcViewModels();
  AddMissingNpcViewModels();
  OnPropertyChanged("NpcViewModels");
}

// --- items ---

void PlacematViewModel::AddMissingNpcViewModels() {
  if (!model_) return;
  MoveArrivingVillagersAside();
  const std::string location = LocationId();
  // By index: showing an item tells others, who may add to the placements.
  for (std::size_t i = 0; model_->Npcs() && i < model_->Npcs()->size(); ++i) {
    NpcPlacematData& placement = (*model_->Npcs())[i];
    if (placement.location != location || placement.uniqueNpcId.empty()) continue;
    if (MissionService::IsStillInBubble(placement.npcId)) continue;
    if (!GetUniqueNpc(placement.uniqueNpcId) && Settle(placement)) ShowItem(placement, nullptr, false);
  }
}

// A stroll may end half on a decoration. Were that settled first, it would have to give way, and the village
// that the player has laid out would shift with every visit.
void PlacematViewModel::MoveArrivingVillagersAside() {
  if (const int count = GetNpcsCountOnGrid(); count == 0 || count > kMaxItems) return;
  for (NpcPlacematData& placed : *model_->Npcs()) {
    const WumpleData* villager = Catalogue().TryGetWumpleData(placed.npcId);
    Item* item = GetUniqueNpc(placed.uniqueNpcId);
    if (!villager || placed.location != model_->LocationId() || (item && !HasBeenSentElsewhere(*item)))
      continue;
    placed.tilePosition = FindDryTile(placed.tilePosition, villager->tileSize, placed.uniqueNpcId)
                              .value_or(placed.tilePosition);
    if (!item) continue;
    item->SetIsWalking(false);
    item->SetPlacematLocalPosition(
        GetLocalCenterPositionFromTilePosition(placed.tilePosition, villager->tileSize));
  }
}

// By a scene of the story, which writes only to the placement.
bool PlacematViewModel::HasBeenSentElsewhere(const Item& item) const {
  return !item.IsPickedUp() && !item.IsGettingStored() &&
         item.TilePosition() != GetTilePositionFromLocalPosition(item.PlacematLocalPosition(), SizeOf(item));
}

void PlacematViewModel::RemoveUnneededNpcViewModels() {
  if (!model_) return LogIt::Warn(this, "Null Model");
  std::vector<std::string> elsewhere;
  for (const NpcPlacematData& placement : model_->All())
    if (placement.location != model_->LocationId() && GetUniqueNpc(placement.uniqueNpcId))
      elsewhere.push_back(placement.uniqueNpcId);
  for (const std::string& uniqueNpcId : elsewhere) DestroyNpcMvvm(uniqueNpcId);
}

void PlacematViewModel::CreateNpc(NpcPlacematData npcPlacematData,
                                  CollectNpcAnimController* npcAnimController, bool isNewElement) {
  NpcPlacematData* stored = model_ ? model_->Find(npcPlacematData.uniqueNpcId) : nullptr;
  if (const auto* decoration = Catalogue().TryGetDecorationData(npcPlacematData.npcId);
      decoration && stored && isNewElement)
    MakeWay({npcPlacematData.tilePosition, decoration->tileSize});
  if (Settle(npcPlacematData)) {
    if (stored) stored->tilePosition = npcPlacematData.tilePosition;
    return ShowItem(std::move(npcPlacematData), npcAnimController, isNewElement);
  }
  if (npcAnimController) engine::Destroy(&npcAnimController->Object());
  if (stored && npcPlacematData.location == kInventoryLocation && stored->location == LocationId())
    SetNpcLocationInData(stored->uniqueNpcId, kInventoryLocation, int2::zero);
}

bool PlacematViewModel::Settle(NpcPlacematData& placement) {
  const auto refuse = [this](const std::string& why) { return LogIt::Error(this, why), false; };
  const auto skip = [this](const std::string& why) { return LogIt::Warn(this, why), false; };
  const auto store = [&](const std::string& why) { return MoveToStorage(placement), skip(why); };

  if (!model_) return refuse("CreateNpc experienced a null Model");
  const std::string& location = model_->LocationId();
  if (location.empty()) return refuse("Cannot CreateNpc for a null or empty LocationId");
  if (placement.location != location)
    return skip("Not creating Npc " + placement.ToString() + " because they are at location " +
                placement.location + " but the current location is " + location);
  if (placement.uniqueNpcId.empty())
    return refuse("received a null or missing uniqueNpcId for npc type " + placement.npcId);
  if (GetNpcsCountOnGrid() > kMaxItems)
    return store("Cannot create new npcs since we have reached limit on this location. So putting npc:" +
                 placement.uniqueNpcId + " back in inventory");
  const BasePlaceableData* data = Catalogue().TryGetBasePlaceableData(placement.npcId);
  if (!data) return skip("Could not find data for " + placement.npcId + " in the WumpleDatabase.");

  const std::optional<int2> tile =
      FindVacantTile(placement.tilePosition, data->tileSize, placement.uniqueNpcId);
  if (!tile) return store("There was no position found on the grid. Put it back in inventory");
  placement.tilePosition = *tile;
  return true;
}

void PlacematViewModel::ShowItem(NpcPlacematData placement, CollectNpcAnimController* art,
                                 bool isNewElement) {
  Item* item = GetUniqueNpc(placement.uniqueNpcId);
  if (item) {
    LogIt::Error(this, "Create NPC already had an IPlacematNpcViewModel for " + placement.uniqueNpcId +
                           ". Why are we double creating?");
    if (art && item->ExistingAnimController()) {
      engine::Destroy(&art->Object());
    } else if (art) {
      item->SetExistingAnimController(art);
    }
  } else {
    item = &AddItem(placement, art);
  }
  item->SetPlacematLocalPosition(
      GetLocalCenterPositionFromTilePosition(placement.tilePosition, SizeOf(*item)));
  item->SetIsBuilding(isNewElement);
  OnPropertyChanged("NpcViewModels");
}

IPlacematNpcViewModel& PlacematViewModel::AddItem(const NpcPlacematData& placement,
                                                  CollectNpcAnimController* art) {
  const std::string& id = placement.uniqueNpcId;
  const bool isOwnVillage = model_->PickUpAndStorageAllowed();
  auto item =
      std::make_shared<PlacematNpcViewModel>(id, placement.npcId, model_, m_scaler.Get(), isOwnVillage, art);
  m_npcViewModels.TryAddKeyValue(id, item);
  inOrder_.push_back(item.get());
  item->PropertyChanged.Add(this, &PlacematViewModel::HandleNpcPropertyChanged);
  if (isOwnVillage) ShowWish(*item);
  return *item;
}

void PlacematViewModel::ShowWish(Item& item) {
  const VuvavedRequestService* requests = VuvavedRequestService::Instance();
  if (!requests) return;
  const std::string& id = item.UniqueNpcId();
  item.SetDecorationRequest(requests->TryGetWumpleDecorRequest(id).value_or(std::string()));
  item.SetDecorationRequestComplete(requests->HasFulfilledWumpleDecorRequest(id));
}

void PlacematViewModel::DestroyNpcMvvm(std::string npcUniqueId) {
  LogIt::Brask(this, "Destroying " + npcUniqueId);
  std::shared_ptr<Item> item;
  if (!m_npcViewModels.TryGetValue(npcUniqueId, item)) return;
  if (item->IsInteractingWithDecor()) {
    item->SetIsInteractingWithDecor(false);
    item->SetHasReachedDecor(false);
    item->SetInteractedByUniqueNpc({});
    item->SetEarliestWalkTime(Item::kAtOnce);
  }
  LetGoOf(*item);
  item->SetTriggerDestroy(true);
  m_npcViewModels.TryRemoveKey(npcUniqueId);
  std::erase(inOrder_, item.get());
  dropped_.push_back(std::move(item));
}

// However an item goes, it holds up neither the walkers nor the scrolling any longer.
void PlacematViewModel::LetGoOf(Item& item) {
  item.PropertyChanged.Remove(this, &PlacematViewModel::HandleNpcPropertyChanged);
  if (item.IsPickedUp()) m_walkingEnabled = true;
  if (item.IsGettingStored()) CountGettingStored(-1);
}

IPlacematNpcViewModel* PlacematViewModel::GetUniqueNpc(const std::string& uniqueNpcId) const {
  for (Item* item : inOrder_)
    if (item->UniqueNpcId() == uniqueNpcId) return item;
  return nullptr;
}

IPlacematNpcViewModel* PlacematViewModel::GetNpcOfType(const std::string& typeId) const {
  for (auto item = inOrder_.rbegin(); item != inOrder_.rend(); ++item)
    if ((*item)->NpcTypeId() == typeId) return *item;
  return nullptr;
}

// --- placements ---

void PlacematViewModel::SetNpcLocationInData(std::string uniqueNpcId, const std::string& location,
                                             int2 tilePosition) {
  NpcPlacematData* placement = model_ ? model_->Find(uniqueNpcId) : nullptr;
  if (!placement) return LogIt::Error("PlacematPresenter", "Unable to find npcId " + uniqueNpcId);
  if (location == kInventoryLocation) {
    MoveToStorage(*placement);
    DestroyNpcMvvm(uniqueNpcId);  // The placement may go by another id now.
  } else {
    placement->location = location;
    placement->tilePosition = tilePosition;
  }
  Repopulate();
}

void PlacematViewModel::SetTilePositionInModel(IPlacematModel& model, const std::string& uniqueNpcId,
                                               int2 tilePosition) {
  if (NpcPlacematData* placement = model.Find(uniqueNpcId)) placement->tilePosition = tilePosition;
}

int2 PlacematViewModel::GetTilePositionFromModel(const IPlacematModel& model,
                                                 const std::string& uniqueNpcId) {
  if (const NpcPlacematData* placement = model.Find(uniqueNpcId)) return placement->tilePosition;
  LogIt::Error("PlacematViewModel", "Could not find a tile position for " + uniqueNpcId);
  return int2::zero;
}

void PlacematViewModel::SetNpcIsRefunded(const std::string& uniqueNpcId, bool isRefunded) {
  if (NpcPlacematData* placement = model_ ? model_->Find(uniqueNpcId) : nullptr)
    placement->wasRefunded = isRefunded;
}

std::optional<NpcPlacematData> PlacematViewModel::GetPlacematData(const std::string& uniqueNpcId) const {
  if (!model_) return std::nullopt;
  const auto& all = model_->All();
  for (auto placement = all.rbegin(); placement != all.rend(); ++placement)
    if (placement->uniqueNpcId == uniqueNpcId) return *placement;
  return std::nullopt;
}

void PlacematViewModel::RefreshAllNpcPositions() {
  for (std::size_t i = 0; model_ && i < model_->All().size(); ++i) OnPropertyChanged("Model");
}

void PlacematViewModel::SetNpcPosition(const std::string&, const std::string&, int2) {
  OnPropertyChanged("NpcViewModels");
}

int PlacematViewModel::GetNpcsCountOnGrid() const {
  const std::string location = LocationId();
  return location.empty()
             ? 0
             : static_cast<int>(std::ranges::count(model_->All(), location, &NpcPlacematData::location));
}

int PlacematViewModel::GetVuvavedCountOnGrid() const {
  const std::string location = LocationId();
  if (location.empty()) return 0;
  return static_cast<int>(std::ranges::count_if(model_->All(), [&](const NpcPlacematData& placed) {
    return placed.location == location && Catalogue().HasWumpleData(placed.npcId);
  }));
}

// --- tiles ---

bool PlacematViewModel::IsVacant(int2 tilePosition, int2 tileSize,
                                 const std::string& uniqueNpcIdToIgnore) const {
  if (!model_) return LogIt::Warn(this, "IsVacant cannot find playerData."), false;
  if (!model_->Npcs()) return LogIt::Warn(this, "IsVacant cannot find npcData."), false;
  const std::string& location = model_->LocationId();
  if (location.empty()) return LogIt::Error(this, "No currentLocation!"), false;

  const Footprint tested{tilePosition, tileSize};
  for (const NpcPlacematData& placed : model_->All()) {
    if (placed.location != location || placed.uniqueNpcId == uniqueNpcIdToIgnore) continue;
    const BasePlaceableData* data = Catalogue().TryGetBasePlaceableData(placed.npcId);
    if (!data) LogIt::Error(this, "Cannot find WumpleData for npcType " + placed.npcId);
    if (data && tested.Overlaps({placed.tilePosition, data->tileSize})) return false;
  }
  return true;
}

std::optional<int2> PlacematViewModel::FindVacantTile(int2 nearTile, int2 tileSize,
                                                      const std::string& uniqueNpcIdToIgnore) {
  FillBlockedTilePositions(blocked_, Model(), uniqueNpcIdToIgnore);
  return GetNearestVacantTilePosition(nearTile, tileSize, GridSize(), blocked_);
}

std::optional<int2> PlacematViewModel::FindDryTile(int2 nearTile, int2 tileSize, const std::string& villager,
                                                   const Footprint& spared) {
  FillBlockedTilePositions(blocked_, Model(), villager);
  blocked_.Add(spared);
  AddWater();
  return GetNearestVacantTilePosition(nearTile, tileSize, GridSize(), blocked_);
}

void PlacematViewModel::AddWater() {
  for (const Footprint& it : Water::Of(LocationId()).Tiles().Footprints()) blocked_.Add(it);
}

std::optional<int2> PlacematViewModel::FindLandingTile(int2 tileSize, int2 nearTile, bool canWalk) {
  if (GetNpcsCountOnGrid() >= kMaxItems) return std::nullopt;
  // Villagers step aside for what is built.
  FillBlockedTilePositions(blocked_, Model(), {}, true);
  if (nearTile != int2::zero && !blocked_.Overlaps({nearTile, tileSize})) return nearTile;
  const int2 middle = TileOnScreen({0.5f, 0.5f}, tileSize);
  const std::optional<int2> open = FindOpenGround(middle, tileSize, canWalk);
  return open ? open : FindVacantTile(nearTile != int2::zero ? nearTile : middle, tileSize);
}

int2 PlacematViewModel::TileOnScreen(engine::Vec2 part, int2 tileSize) const {
  const auto* canvas = Object().GetInParents<engine::Canvas>();
  const engine::Vec2 screen = engine::Screen::Size();
  return canvas ? GetTilePosition(canvas->ScreenToWorld({screen.x * part.x, screen.y * part.y}), tileSize)
                : GetCenterTile();
}

// Off the paths and in sight, while there is such a place; with a tile of air all around it, as pictures are
// larger than what they stand on; and not where something else is to stand once it is bought.
std::optional<int2> PlacematViewModel::FindOpenGround(int2 nearTile, int2 tileSize, bool canWalk) {
  FillBlockedTilePositions(blocked_, Model(), {}, !canWalk);
  if (canWalk) {
    AddWater();
  } else {
    for (const Footprint& path : kPaths) blocked_.Add(path);
  }
  const TileSet kept = canWalk ? TileSet() : PlacesOfWhatIsMissing();
  int2 least = TileOnScreen(kOpenMin, int2::one), most = TileOnScreen(kOpenMax, int2::one) + 1 - tileSize;
  const auto distance = [&](int2 tile) {
    return engine::Distance(engine::Vec2(tile), engine::Vec2(nearTile));
  };
  std::optional<int2> nearest;
  const auto search = [&](int air, const TileSet& spared) {
    // A house hides what is right behind it.
    const int2 before{air, canWalk ? air : 2};
    for (int x = least.x; x <= most.x; ++x)
      for (int y = least.y; y <= most.y; ++y) {
        const int2 tile{x, y};
        if (nearest && distance(tile) >= distance(*nearest)) continue;
        if (!blocked_.Overlaps({tile - before, tileSize + before + air}) &&
            !spared.Overlaps({tile, tileSize}))
          nearest = tile;
      }
    return nearest.has_value();
  };
  if (search(1, kept) || search(0, kept) || search(1, {}) || search(0, {})) return nearest;
  // The view is full: farther to the sides, as far as it can follow.
  least.x = kFirstColumn;
  most.x = kLastColumn + 1 - tileSize.x;
  search(0, kept);
  return nearest;
}

TileSet PlacematViewModel::PlacesOfWhatIsMissing() const {
  TileSet places;
  if (!model_) return places;
  for (const DecorationData& it : Catalogue().GetAllDecorations()) {
    const bool belongsHere = it.npcUnlockLocation == LocationId() && it.defaultTilePosition != int2::zero;
    const auto isIt = [&](const NpcPlacematData& placed) {
      return placed.npcId == it.id && placed.location == LocationId();
    };
    if (belongsHere && std::ranges::none_of(model_->All(), isIt))
      places.Add({it.defaultTilePosition, it.tileSize});
  }
  return places;
}

// Those who stand where something is being built.
void PlacematViewModel::MakeWay(const Footprint& ground) {
  for (Item* item : inOrder_) {
    const WumpleData* villager = Catalogue().TryGetWumpleData(item->NpcTypeId());
    NpcPlacematData* placement = villager ? model_->Find(item->UniqueNpcId()) : nullptr;
    if (!placement || !ground.Overlaps({placement->tilePosition, villager->tileSize})) continue;
    const auto aside = FindDryTile(placement->tilePosition, villager->tileSize, item->UniqueNpcId(), ground);
    if (!aside) continue;
    item->SetIsWalking(false);
    item->SetTilePosition(*aside);
    item->SetPlacematLocalPosition(GetLocalCenterPositionFromTilePosition(*aside, villager->tileSize));
    placement->tilePosition = *aside;
  }
}

void PlacematViewModel::EvaluateVisibleTiles(int2 npcSize) {
  visibleTiles.clear();
  const auto* canvas = Object().GetInParents<engine::Canvas>();
  if (!model_ || !canvas) return;
  const auto onMat = [&](engine::Vec2 part) {
    const engine::Vec2 screen = engine::Screen::Size();
    return NpcParentTransform().ToLocal(canvas->ScreenToWorld({screen.x * part.x, screen.y * part.y}));
  };
  const engine::Vec2 least = onMat(kViewportMin), most = onMat(kViewportMax);

  // Each item takes the anchors from which the footprint would touch it; that spares a search for each tile.
  const int2 grid = GridSize(), last = grid - npcSize;
  taken_.assign(grid.area(), true);
  for (int x = 0; x <= last.x; ++x) std::fill_n(taken_.begin() + x * grid.y, std::max(last.y + 1, 0), false);
  FillBlockedTilePositions(blocked_, Model());
  AddWater();
  for (const Footprint& item : blocked_.Footprints()) {
    if (!item.Overlaps({int2::zero, grid + npcSize})) continue;
    const int2 hidden{0, item.size.y >= kHouse ? 1 : 0};
    const int2 from = item.anchor - npcSize + 1, to = item.anchor + item.size + hidden;
    for (int x = std::max(from.x, 0); x < std::min(to.x, grid.x); ++x)
      for (int y = std::max(from.y, 0); y < std::min(to.y, grid.y); ++y) taken_[x * grid.y + y] = true;
  }

  for (int x = 0; x <= last.x; ++x) {
    const float across = GetLocalCenterPositionFromTilePosition({x, 0}, npcSize).x;
    if (across <= least.x || across >= most.x) continue;
    for (int y = 0; y <= last.y; ++y) {
      if (taken_[x * grid.y + y]) continue;
      const float height = GetLocalCenterPositionFromTilePosition({x, y}, npcSize).y;
      if (least.y < height && height < most.y) visibleTiles.emplace_back(x, y);
    }
  }
}

bool PlacematViewModel::CanStayAt(int2 tile) const {
  const int2 grid = GridSize();
  return Footprint{int2::zero, grid}.Overlaps({tile}) && !taken_.empty() && !taken_[tile.x * grid.y + tile.y];
}

void PlacematViewModel::UpdatePlayerDataToTileSpacesIfNeeded(VuvavedPlayerData* playerData) {
  if (!playerData)
    return LogIt::Error(this, "UpdatePlayerDataToTileSpacesIfNeeded received a null playerData");
  PlacematPlayerData& placements = playerData->placematPositions;
  if (placements.TileSpacesHaveBeenAssigned) return;
  if (!placements.npcs)
    return LogIt::Warn(this, "UpdatePlayerDataToTilesSpacesIfNeeded could not find any npcs to update.");

  for (NpcPlacematData& placed : *placements.npcs) {
    if (const BasePlaceableData* data = Catalogue().TryGetBasePlaceableData(placed.npcId)) {
      const int2 start = GetTilePositionFromLocalPosition({}, data->tileSize);
      placed.tilePosition = FindVacantTile(start, data->tileSize, placed.uniqueNpcId).value_or(start);
    } else {
      LogIt::Error(this, "Cannot find sData for " + placed.npcId);
    }
  }
  placements.TileSpacesHaveBeenAssigned = true;
}

// --- what the player does with an item ---

void PlacematViewModel::HandleNpcPropertyChanged(IViewModel& sender, const std::string& propertyName) {
  if (Contains(kOfNoConcern, propertyName)) return;
  auto* item = dynamic_cast<Item*>(&sender);
  if (!item) return LogIt::Error(this, "Expected an IPlacematNpcViewModel");
  if (propertyName == "PlacematPosition") return HandleNpcPlacematPositionChanged(*item);
  if (propertyName == "IsPickedUp") return NpcPickupAction(*item);
  if (propertyName == "IsGettingStored") return CountGettingStored(item->IsGettingStored() ? 1 : -1);
  if (propertyName == "NpcFinishedStorageAnimation") return HandleNpcFinishedStorageAnimation(*item);
  LogIt::Error(this, "PropertyName " + propertyName + " is not supported.");
}

void PlacematViewModel::NpcPickupAction(Item& item) {
  m_walkingEnabled = !item.IsPickedUp();
  if (item.IsPickedUp() || !model_) return;

  item.SetBlockedFromDropping(false);
  const int2 size = SizeOf(item);
  const auto describe = [](engine::Vec2 place) { return RoundToInt2(place).ToString(); };
  int2 tile = GetTilePositionFromLocalPosition(item.PlacematLocalPosition(), size);
  LogIt::Brask(this, "Calculated tilePosition " + tile.ToString() + " from PlacematPosition " +
                         describe(item.PlacematLocalPosition()));
  if (IsVacant(tile, size, item.UniqueNpcId())) {
    if (NpcPlacematData* placement = model_->Find(item.UniqueNpcId())) {
      placement->location = LocationId();
      placement->tilePosition = tile;
    }
    VuvavedSaveService::Instance()->Save(false);
    if (item.DecorationRequestComplete()) item.SetEarliestWalkTime(Item::kAtOnce);
  } else {
    tile = GetTilePositionFromModel(*model_, item.UniqueNpcId());
    LogIt::Brask(this, "Setting tile position to " + tile.ToString() + " and PlacematPosition to " +
                           describe(GetLocalCenterPositionFromTilePosition(tile, size)));
  }
  item.SetPlacematLocalPosition(GetLocalCenterPositionFromTilePosition(tile, size));
  AudioManager::Instance().PlaySoundEffect(m_npcDroppedSfx);
}

void PlacematViewModel::HandleNpcPlacematPositionChanged(Item& item) {
  if (!item.IsPickedUp()) return;
  const int2 size = SizeOf(item);
  const int2 tile = GetTilePositionFromLocalPosition(item.PlacematLocalPosition(), size);
  item.SetBlockedFromDropping(!IsVacant(tile, size, item.UniqueNpcId()));
}

void PlacematViewModel::HandleNpcFinishedStorageAnimation(Item& item) {
  SetNpcLocationInData(item.UniqueNpcId(), kInventoryLocation, int2::zero);
  // Also one whose placement has gone meanwhile.
  if (!item.TriggerDestroy()) DestroyNpcMvvm(item.UniqueNpcId());
  VuvavedSaveService::Instance()->Save(false);
  StoredEvent();
}

void PlacematViewModel::CountGettingStored(int change) {
  m_npcsGettingStored += change;
  if (m_scrollRect) m_scrollRect->SetEnabled(m_npcsGettingStored <= 0);
}

// --- villagers ---

void PlacematViewModel::SetNpcRequestDecorationId(const std::string& uniqueNpcId,
                                                  const std::string& decorNpcId) {
  if (Item* item = GetUniqueNpc(uniqueNpcId)) item->SetDecorationRequest(decorNpcId);
}

void PlacematViewModel::SetNpcRequestFulfilled(const std::string& uniqueNpcId) {
  if (Item* item = GetUniqueNpc(uniqueNpcId)) item->SetDecorationRequestComplete(true);
}

void PlacematViewModel::SetNpcClearRequest(const std::string& uniqueNpcId) {
  Item* item = GetUniqueNpc(uniqueNpcId);
  if (!item) return;
  item->SetDecorationRequest({});
  item->SetDecorationRequestComplete(false);
  OnPropertyChanged("NpcViewModels");
}

void PlacematViewModel::SetNpcCoinGiving(const std::string& uniqueNpcId, bool active) {
  if (Item* item = GetUniqueNpc(uniqueNpcId)) item->SetGivingCoins(active);
}

void PlacematViewModel::ForceAnimation(const std::string& uniqueNpcId, const std::string& animationName) {
  Item* item = GetUniqueNpc(uniqueNpcId);
  if (!item) return;
  item->SetShouldNotWalk(true);
  item->SetDoAnimationName(animationName);
  item->SetIsWalking(false);
  item->SetEarliestWalkTime(static_cast<float>(engine::Time::Now()) + m_minIdleTime);
}

void PlacematViewModel::HoldForTutorial(const std::string& uniqueNpcId, bool isHeld) {
  Item* item = GetUniqueNpc(uniqueNpcId);
  if (!item) return;
  item->SetFtueFlag(isHeld);
  item->SetShouldNotWalk(isHeld);
  // Or one who is stopped on the way would tread on the spot.
  if (isHeld) item->SetIsWalking(false);
}

// --- the screen ---

engine::ScrollView* PlacematViewModel::ScrollRect() const {
  return m_scrollRect.Get();
}

void PlacematViewModel::BringIntoView(engine::Vec2 localPosition) {
  const auto* canvas = Object().GetInParents<engine::Canvas>();
  if (!canvas || !m_scrollRect) return;
  const engine::Vec3 place = NpcParentTransform().ToWorld(localPosition);
  const float x = canvas->WorldToScreen(place).x / engine::Screen::Size().x;
  if (x < kOpenMin.x || x > kOpenMax.x)
    ScrollTo(0.5f + localPosition.x / std::max(m_scrollRect->Range().x, 1.0f), false);
}

void PlacematViewModel::CenterOnWumple(const std::string& wumpleNpcId) {
  const auto found = std::ranges::find(inOrder_, wumpleNpcId, &Item::NpcTypeId);
  if (found != inOrder_.end()) CenterOn(*found);
}

void PlacematViewModel::CenterOnDecoration(const std::string& uniqueNpcId) {
  CenterOn(GetUniqueNpc(uniqueNpcId));
}

void PlacematViewModel::CenterOn(const Item* item) {
  if (item && m_scrollRect)
    ScrollTo(0.5f + item->PlacematLocalPosition().x / m_scrollRect->Content().Width(), true);
}

void PlacematViewModel::ScrollTo(float normalizedX, bool locksScrolling) {
  m_scrollRect->StopMoving();
  engine::Tween move = engine::ScrollTo(*m_scrollRect, {engine::Clamp01(normalizedX), engine::kKeep}, 1);
  if (!locksScrolling) return;
  m_scrollRect->SetEnabled(false);
  move.OnEnd([this] { m_scrollRect->SetEnabled(m_npcsGettingStored <= 0); }, this);
}

engine::Vec2 PlacematViewModel::GetNpcWorldPos(const std::string& npcId) const {
  const Item* item = GetUniqueNpc(npcId);
  const CollectNpcAnimController* art = item ? item->ExistingAnimController() : nullptr;
  return art ? engine::Vec2(art->ArtTransform().Position()) : engine::Vec2{};
}

}  // namespace game
