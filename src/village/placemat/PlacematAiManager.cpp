#include "village/placemat/PlacematAiManager.h"

#include <algorithm>
#include <utility>

#include "content/placeables/WumpleDatabase.h"
#include "engine/data/Random.h"
#include "engine/objects/Time.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "village/locations/LocationManager.h"
#include "village/placemat/LineOverlapCheck.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/placemat/Water.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

constexpr float kWalkSpeed = 150;  // In the mat's units a second.
constexpr float kHurry = 1.2f;     // Towards a decoration that was asked for.
constexpr float kShortestRest = 5, kLongestRest = 7;
constexpr float kWaveChance = 0.25f;
constexpr float kPastimeChance = 0.6f;  // That a walk leads to a decoration where there is something to do.
constexpr float kArrived = 0.3f;
constexpr int2 kBesideDecoration{-2, -1};
constexpr int kTries = 12;  // To find a way out of a crowd.
constexpr int2 kOut[] = {{0, 5}, {5, 0}, {0, -5}, {-5, 0}};

float Now() {
  return static_cast<float>(engine::Time::Now());
}

float InSeconds(float least, float most) {
  return Now() + engine::Random::Shared().Float(least, most);
}

float AfterARest() {
  return InSeconds(kShortestRest, kLongestRest);
}

void Stand(IPlacematNpcViewModel& npc) {
  npc.SetIsWalking(false);
  npc.SetDirection({});
}

bool IsVillager(const IPlacematNpcViewModel& npc) {
  return WumpleDatabase::Instance()->HasWumpleData(npc.NpcTypeId());
}

}  // namespace

void PlacematAiManager::Run(bool canWalk) {
  canWalk ? WalkAll() : StopAll();
  pastimes_.Run(mat_.NpcViewModels());
  if (IsOwnVillage()) OfferHarvest();
}

bool PlacematAiManager::IsOwnVillage() const {
  return mat_.Model()->PickUpAndStorageAllowed() && mat_.Model()->PlayerData();
}

// --- who does what ---

void PlacematAiManager::StopAll() {
  for (Npc* npc : mat_.NpcViewModels()) {
    npc->SetShouldNotWalk(false);
    Stand(*npc);
    if (npc->DecorationRequestComplete()) {
      npc->SetEarliestWalkTime(Npc::kAtOnce);
    } else if (Now() >= npc->EarliestWalkTime()) {
      npc->SetEarliestWalkTime(InSeconds(0, kShortestRest));
    }
  }
}

void PlacematAiManager::WalkAll() {
  SortVillagers();
  PickNewWalkers();
  if (IsOwnVillage()) MakeAWish();
  if (!settingOff_.empty()) LookAround();
  for (Npc* npc : settingOff_) {
    if (const Npc* decoration = FindFulfilledRequest(*npc)) {
      GoToSee(*npc, *decoration);
    } else {
      StartWalkOrWave(*npc);
    }
  }
  for (Npc* npc : walking_) ContinueWalking(*npc);
  for (Npc* npc : idle_) Stand(*npc);
}

void PlacematAiManager::SortVillagers() {
  for (Npcs* list : {&walking_, &idle_, &settingOff_, &withoutWish_}) list->clear();
  for (Npc* npc : mat_.NpcViewModels()) {
    const WumpleData* data = WumpleDatabase::Instance()->TryGetWumpleData(npc->NpcTypeId());
    if (!data || !data->canWalk || npc->IsGettingStored()) continue;
    if (npc->DecorationRequest().empty()) withoutWish_.push_back(npc);

    const bool isCalled = !npc->IsInteractingWithDecor() && FindFulfilledRequest(*npc);
    if (isCalled) {
      npc->SetShouldNotWalk(false);
      npc->SetIsWalking(false);
      npc->SetEarliestWalkTime(Npc::kAtOnce);
    }
    if (Now() < npc->EarliestWalkTime() || npc->ShouldNotWalk()) continue;
    (npc->IsWalking() ? walking_ : isCalled ? settingOff_ : idle_).push_back(npc);
  }
}

PlacematAiManager::Npc* PlacematAiManager::FindFulfilledRequest(const Npc& npc) const {
  if (!npc.DecorationRequestComplete()) return nullptr;
  Npc* decoration = mat_.GetNpcOfType(npc.DecorationRequest());
  return decoration && !decoration->IsGettingStored() ? decoration : nullptr;
}

void PlacematAiManager::PickNewWalkers() {
  for (int room = kMostWalkers - std::ssize(walking_); room > 0 && !idle_.empty(); --room) {
    auto picked = std::ranges::find_if(idle_, &Npc::GoesOnAtOnce);
    if (picked == idle_.end()) picked = idle_.begin() + engine::Random::Shared().Int(0, std::ssize(idle_));
    settingOff_.push_back(*picked);
    idle_.erase(picked);
  }
}

void PlacematAiManager::MakeAWish() {
  VuvavedRequestService* requests = VuvavedRequestService::Instance();
  const auto wish = requests ? requests->TryRunWumpleDecorationRequest() : std::nullopt;
  if (!wish || wish->locationId != mat_.LocationId()) return;
  const auto asking = std::ranges::find(withoutWish_, wish->wumpleId, &Npc::UniqueNpcId);
  if (asking != withoutWish_.end()) (*asking)->SetDecorationRequest(wish->requestDecorId);
}

// --- walking ---

void PlacematAiManager::LookAround() {
  ground_.LookAround();
  water_ = &Water::Of(mat_.LocationId());
  blocked_ = mat_.Ground().Built();
  for (const Npc* npc : mat_.NpcViewModels())
    if (npc->IsWalking()) blocked_.Add({npc->TargetTilePosition(), kVillager});
}

void PlacematAiManager::Wave(Npc& npc) {
  npc.SetShouldNotWalk(true);
  npc.SetDoAnimationName("Wave");
  npc.SetIsWalking(false);
  npc.SetEarliestWalkTime(AfterARest());
}

void PlacematAiManager::StartWalkOrWave(Npc& npc) {
  const int2 here = npc.TilePosition();
  // Nobody lingers inside something that has landed on them, or where somebody else is about to arrive.
  const bool canStay = !npc.GoesOnAtOnce() && !blocked_.Contains(here) && !water_->Reaches(here);
  // One who is hemmed in would wave on and on.
  if (canStay && !npc.HasWaved() && engine::Random::Shared().Float(0, 1) < kWaveChance) {
    npc.SetHasWaved(true);
    return Wave(npc);
  }
  // What it was called to has gone meanwhile.
  npc.SetIsInteractingWithDecor(false);
  if (const std::optional<Way> way = PickWalkDestination(here)) {
    SetOff(npc, way->end);
    npc.SetGoesOnAtOnce(!way->isPlaceToStay);
  } else {
    npc.SetEarliestWalkTime(InSeconds(0, 1));
  }
}

std::optional<PlacematAiManager::Way> PlacematAiManager::PickWalkDestination(int2 start) {
  const std::vector<int2>& inSight = ground_.InSight();
  const auto canReach = [&](int2 place) {
    const std::optional<Way> way = Contains(inSight, place) ? FreeWay(start, place) : std::nullopt;
    return way && way->isPlaceToStay && way->end == place;
  };
  if (engine::Random::Shared().Float(0, 1) < kPastimeChance)
    if (const std::optional<int2> place = pastimes_.PickPlace(canReach)) return Way{*place, true};

  std::optional<Way> best;
  for (int i = 0; i < kTries; ++i) {
    const int2 goal = inSight.empty() ? int2::zero : RandomElement(inSight);
    const int2 stop = water_->NextStop(start, goal);
    const std::optional<Way> way = FreeWay(start, stop);
    if (way && way->isPlaceToStay && stop == goal) return way;
    if (way) best = Way{way->end, false};
  }
  // Out of a nook whose mouth lies in no goal's direction.
  const int first = engine::Random::Shared().Int(0, std::size(kOut));
  for (int i = 0; i < std::ssize(kOut) && !best; ++i) {
    const int2 goal = start + kOut[(first + i) % std::size(kOut)];
    if (Footprint{int2::zero, mat_.GridSize()}.Overlaps({goal})) best = FreeWay(start, goal);
  }
  return best;
}

std::optional<PlacematAiManager::Way> PlacematAiManager::FreeWay(int2 start, int2 goal) const {
  const std::vector<int2> path = LineOverlapCheck::GetSquaresInPath(start, goal);
  bool isAshore = !water_->Reaches(start);
  const auto isInTheWay = [&](int2 tile) {
    const bool wet = water_->Reaches(tile);
    if (wet && isAshore) return true;
    isAshore = !wet;
    return std::ranges::any_of(blocked_.Footprints(), [&](const Footprint& it) {
      return it.Overlaps({tile}) && !it.Overlaps({start});
    });
  };
  std::optional<Way> way;
  for (auto end = std::ranges::find_if(path, isInTheWay); end != path.begin();) {
    const int2 tile = *--end;
    if (blocked_.Contains(tile) || water_->Reaches(tile)) continue;
    if (ground_.CanStayAt(tile) && !blocked_.Overlaps({tile, kVillager})) return Way{tile, true};
    if (!way) way = Way{tile, false};
  }
  return way;
}

void PlacematAiManager::GoToSee(Npc& npc, const Npc& decoration) {
  npc.SetIsInteractingWithDecor(true);
  const int2 left = decoration.TilePosition() + kBesideDecoration;
  const int width = WumpleDatabase::Instance()->GetBasePlaceableData(decoration.NpcTypeId()).tileSize.x;
  const int2 goal = water_->Reaches(left) ? left + int2{kVillager.x + width, 0} : left;
  const int2 stop = water_->NextStop(npc.TilePosition(), goal);
  SetOff(npc, stop);
  npc.SetGoesOnAtOnce(stop != goal);
}

void PlacematAiManager::SetOff(Npc& npc, int2 destination) {
  npc.SetHasWaved(false);
  npc.SetGoesOnAtOnce(false);
  npc.SetIsWalking(true);
  npc.SetDirection(destination - npc.TilePosition());
  npc.SetTargetTilePosition(destination);
  blocked_.Add({destination, kVillager});
}

void PlacematAiManager::ContinueWalking(Npc& npc) {
  const engine::Vec2 from = npc.PlacematLocalPosition();
  const engine::Vec2 target =
      mat_.GetLocalCenterPositionFromTilePosition(npc.TargetTilePosition(), kVillager);
  const float step = kWalkSpeed * (npc.IsInteractingWithDecor() ? kHurry : 1) * engine::Time::Delta();
  const float distance = engine::Distance(from, target);
  const bool hasArrived = distance - step < kArrived;
  const engine::Vec2 place = hasArrived ? target : engine::Lerp(from, target, step / distance);

  npc.SetPlacematLocalPosition(place);
  npc.SetTilePosition(mat_.GetTilePositionFromLocalPosition(place, kVillager));
  if (!hasArrived) return npc.SetDirection(target - place);

  Stand(npc);
  npc.SetEarliestWalkTime(npc.IsInteractingWithDecor() || npc.GoesOnAtOnce() ? Npc::kAtOnce : AfterARest());
  if (!npc.IsInteractingWithDecor()) return;
  if (npc.GoesOnAtOnce()) {
    npc.SetIsInteractingWithDecor(false);  // And is called anew, from the bridge on.
  } else {
    SendOthersAway(npc);
    npc.SetHasReachedDecor(true);
  }
}

void PlacematAiManager::SendOthersAway(const Npc& arrived) {
  const Footprint ground{arrived.TilePosition(), kVillager};
  for (Npc* other : mat_.NpcViewModels()) {
    if (other == &arrived || !IsVillager(*other) || other->IsWalking()) continue;
    if (!ground.Overlaps({other->TilePosition()})) continue;
    other->SetHasWaved(true);
    other->SetEarliestWalkTime(Npc::kAtOnce);
  }
}

// --- the harvest ---

void PlacematAiManager::OfferHarvest() {
  VuvavedPlayerData& record = *mat_.Model()->PlayerData();
  const std::string& location = record.CurrentCollectionLocationId;
  const PlayerRequestLocationData* cycle = record.GetPlayerLocation(location);
  if (!cycle || !cycle->isRequested || !LocationManager::Instance()) return;
  const LocationConfigData* config = LocationManager::Instance()->GetLocationConfigData(location);
  if (!config || !config->rewardConfig) return;

  const auto offering = std::ranges::count_if(mat_.NpcViewModels(), &Npc::GivingCoins);
  auto room = config->rewardConfig->maxExtraVuvaved - cycle->extraWumpleCollected - offering;
  if (LocationManager::Instance()->HasEnded(*cycle)) record.ResetPlayerLocationRequest(location);

  for (Npc* npc : mat_.NpcViewModels()) {
    if (npc->GivingCoins() || !IsVillager(*npc)) continue;
    const bool isKey = config->keyWumple && npc->UniqueNpcId() == config->keyWumple->id;
    if (isKey ? cycle->mainWumpleCollected : room <= 0) continue;
    // While the location changes, those of the last one are still here.
    const NpcPlacematData* placement = mat_.Model()->Find(npc->UniqueNpcId());
    if (!placement || placement->location != location) continue;
    npc->SetGivingCoins(true);
    if (!isKey) --room;
  }
}

}  // namespace game
