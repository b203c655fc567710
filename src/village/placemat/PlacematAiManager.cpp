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

constexpr float kWaveChance = 0.25f;
constexpr float kPastimeChance = 0.6f;  // That a walk leads to a decoration where there is something to do.
constexpr float kHurry = 1.2f;  // Towards a decoration that was asked for.
constexpr float kArrivedSquared = 0.1f;
constexpr int2 kBesideDecoration{-2, -1};
constexpr int kTries = 12;  // To find a way out of a crowd.
constexpr int2 kOut[] = {{0, 5}, {5, 0}, {0, -5}, {-5, 0}};

float Now() {
  return static_cast<float>(engine::Time::Now());
}

const WumpleDatabase& Database() {
  return *WumpleDatabase::Instance();
}

void Stand(IPlacematNpcViewModel& npc) {
  npc.SetIsWalking(false);
  npc.SetDirection({});
}

}  // namespace

float PlacematAiManager::Rest::End() const {
  return Now() + engine::Random::Shared().Float(least, most);
}

void PlacematAiManager::RunWalkingAiInData(bool walkingEnabled, const Npcs& placematViewModels,
                                           float walkSpeed, float minIdleTime, float maxIdleTime) {
  if (walkingEnabled) {
    WalkAllNpcs(placematViewModels, walkSpeed, {minIdleTime, maxIdleTime});
  } else {
    IdleAllNpcs(placematViewModels, minIdleTime);
  }
  pastimes_.Run(placematViewModels);
  if (IsOwnVillage()) CheckGiveCoinsNpcs(placematViewModels);
}

bool PlacematAiManager::IsOwnVillage() const {
  const IPlacematModel* model = m_parentPlacematViewModel.Model();
  return model && model->PickUpAndStorageAllowed() && model->PlayerData();
}

int2 PlacematAiManager::SizeOf(const Npc& npc) const {
  const BasePlaceableData* data = Database().TryGetBasePlaceableData(npc.NpcTypeId());
  if (!data) LogIt::Error(this, "Can't find walking npc " + npc.NpcTypeId());
  if (data && data->tileSize == int2::zero) LogIt::Error(this, "Should not have a int2.zero tileSize.");
  return data ? data->tileSize : int2::zero;
}

// --- who does what ---

void PlacematAiManager::IdleAllNpcs(const Npcs& npcs, float minIdleTime) {
  for (Npc* npc : npcs) {
    npc->SetShouldNotWalk(false);
    IdleNpc(*npc);
    if (!npc->DecorationRequestComplete() && Now() >= npc->EarliestWalkTime())
      npc->SetEarliestWalkTime(Rest{0, minIdleTime}.End());
  }
}

void PlacematAiManager::IdleNpc(Npc& npc) {
  Stand(npc);
  if (npc.DecorationRequestComplete()) npc.SetEarliestWalkTime(Npc::kAtOnce);
}

void PlacematAiManager::WalkAllNpcs(const Npcs& npcs, float walkSpeed, Rest rest) {
  SortVillagers(npcs);
  PickNewWalkers();
  if (IsOwnVillage()) SelectCandidateForWumpleRequest();
  if (!m_npcsToStartWalking.empty()) LookAround();
  for (Npc* npc : m_npcsToStartWalking) {
    if (Npc* decoration = FindFulfilledRequest(*npc)) {
      StartInteractingWithDecor(*npc, *decoration);
    } else {
      StartWalkOrWave(*npc, rest);
    }
  }
  for (Npc* npc : m_walkingNpcs) ContinueWalking(*npc, walkSpeed, rest);
  for (Npc* npc : m_availableToWalkNpcs) IdleNpc(*npc);
}

void PlacematAiManager::SortVillagers(const Npcs& npcs) {
  for (Npcs* list : {&m_walkingNpcs, &m_availableToWalkNpcs, &m_npcsToStartWalking, &m_candidateForRequest})
    list->clear();
  for (Npc* npc : npcs) {
    const WumpleData* data = Database().TryGetWumpleData(npc->NpcTypeId());
    if (!data || !data->canWalk || npc->IsGettingStored()) continue;
    if (npc->DecorationRequest().empty()) m_candidateForRequest.push_back(npc);

    const bool isCalledToDecor = !npc->IsInteractingWithDecor() && FindFulfilledRequest(*npc);
    if (isCalledToDecor) {
      npc->SetShouldNotWalk(false);
      npc->SetIsWalking(false);
      npc->SetEarliestWalkTime(Npc::kAtOnce);
    }
    if (Now() < npc->EarliestWalkTime() || npc->ShouldNotWalk()) continue;
    (npc->IsWalking()  ? m_walkingNpcs
     : isCalledToDecor ? m_npcsToStartWalking
                       : m_availableToWalkNpcs)
        .push_back(npc);
  }
}

PlacematAiManager::Npc* PlacematAiManager::FindFulfilledRequest(const Npc& npc) const {
  if (!npc.DecorationRequestComplete()) return nullptr;
  Npc* decoration = m_parentPlacematViewModel.GetNpcOfType(npc.DecorationRequest());
  return decoration && !decoration->IsGettingStored() ? decoration : nullptr;
}

void PlacematAiManager::PickNewWalkers() {
  Npcs& available = m_availableToWalkNpcs;
  for (int room = kMostWalkers - std::ssize(m_walkingNpcs); room > 0 && !available.empty(); --room) {
    auto picked = std::ranges::find_if(available, &Npc::GoesOnAtOnce);
    if (picked == available.end())
      picked = available.begin() + engine::Random::Shared().Int(0, std::ssize(available));
    m_npcsToStartWalking.push_back(*picked);
    available.erase(picked);
  }
}

void PlacematAiManager::SelectCandidateForWumpleRequest() {
  VuvavedRequestService* requests = VuvavedRequestService::Instance();
  const auto wish = requests ? requests->TryRunWumpleDecorationRequest() : std::nullopt;
  if (!wish || wish->locationId != m_parentPlacematViewModel.LocationId()) return;
  const auto asking = std::ranges::find(m_candidateForRequest, wish->wumpleId, &Npc::UniqueNpcId);
  if (asking != m_candidateForRequest.end()) (*asking)->SetDecorationRequest(wish->requestDecorId);
}

// --- walking ---

void PlacematAiManager::LookAround() {
  BasePlacematGrid::FillBlockedTilePositions(m_blockedPositions, m_parentPlacematViewModel.Model(), {}, true);
  FillWithOtherVuvavedTargetTilePosition();
  evaluatedFor_ = int2::zero;
  water_ = &Water::Of(m_parentPlacematViewModel.LocationId());
}

void PlacematAiManager::StartWalkOrWave(Npc& npc, Rest rest) {
  // Nobody lingers inside something that has landed on them, or where somebody else is about to arrive.
  const bool canStay = !npc.GoesOnAtOnce() && !m_blockedPositions.Contains(npc.TilePosition()) &&
                       !water_->Reaches(npc.TilePosition());
  // One who is hemmed in would wave on and on.
  if (canStay && !npc.HasWaved() && engine::Random::Shared().Float(0, 1) < kWaveChance) {
    npc.SetHasWaved(true);
    npc.SetShouldNotWalk(true);
    npc.SetDoAnimationName("Wave");
    npc.SetEarliestWalkTime(rest.End());
    return;
  }
  const int2 size = SizeOf(npc);
  if (size == int2::zero) return;
  // What it was called to has gone meanwhile.
  npc.SetIsInteractingWithDecor(false);
  if (const std::optional<Way> way = PickWalkDestination(npc.TilePosition(), size)) {
    SetOff(npc, way->end, size);
    npc.SetGoesOnAtOnce(!way->isPlaceToStay);
  } else {
    npc.SetEarliestWalkTime(Rest{0, 1}.End());
  }
}

std::optional<PlacematAiManager::Way> PlacematAiManager::PickWalkDestination(int2 start, int2 size) {
  PlacematViewModel& mat = m_parentPlacematViewModel;
  // A record that has changed under the item may hold any tile, and the way from there have no end.
  if (!Footprint{start}.Overlaps({kBesideDecoration, mat.GridSize() - kBesideDecoration}))
    return std::nullopt;
  if (std::exchange(evaluatedFor_, size) != size) mat.EvaluateVisibleTiles(size);
  const auto canReach = [&](int2 place) {
    const std::optional<Way> way = FreeWay(start, place, size);
    return way && way->isPlaceToStay && way->end == place;
  };
  if (engine::Random::Shared().Float(0, 1) < kPastimeChance)
    if (const std::optional<int2> place = pastimes_.PickPlace(canReach)) return Way{*place, true};

  std::optional<Way> best;
  for (int i = 0; i < kTries; ++i) {
    const int2 goal = mat.visibleTiles.empty() ? int2::zero : RandomElement(mat.visibleTiles);
    const int2 stop = water_->NextStop(start, goal);
    const std::optional<Way> way = FreeWay(start, stop, size);
    if (way && way->isPlaceToStay && stop == goal) return way;
    if (way) best = Way{way->end, false};
  }
  // Out of a nook whose mouth lies in no goal's direction.
  const int first = engine::Random::Shared().Int(0, std::size(kOut));
  for (int i = 0; i < std::ssize(kOut) && !best; ++i) {
    const int2 goal = start + kOut[(first + i) % std::size(kOut)];
    if (Footprint{int2::zero, mat.GridSize()}.Overlaps({goal})) best = FreeWay(start, goal, size);
  }
  return best;
}

std::optional<PlacematAiManager::Way> PlacematAiManager::FreeWay(int2 start, int2 goal, int2 size) const {
  const std::vector<int2> path = LineOverlapCheck::GetSquaresInPath(start, goal);
  bool isAshore = !water_->Reaches(start);
  const auto isInTheWay = [&](int2 tile) {
    const bool wet = water_->Reaches(tile);
    if (wet && isAshore) return true;
    isAshore = !wet;
    return std::ranges::any_of(m_blockedPositions.Footprints(), [&](const Footprint& it) {
      return it.Overlaps({tile}) && !it.Overlaps({start});
    });
  };
  std::optional<Way> way;
  for (auto end = std::ranges::find_if(path, isInTheWay); end != path.begin();) {
    const int2 tile = *--end;
    if (m_blockedPositions.Contains(tile) || water_->Reaches(tile)) continue;
    if (m_parentPlacematViewModel.CanStayAt(tile) && !m_blockedPositions.Overlaps({tile, size}))
      return Way{tile, true};
    if (!way) way = Way{tile, false};
  }
  return way;
}

void PlacematAiManager::FillWithOtherVuvavedTargetTilePosition() {
  for (const Npc* npc : m_parentPlacematViewModel.NpcViewModels()) {
    if (!npc->IsWalking()) continue;
    if (const BasePlaceableData* data = Database().TryGetBasePlaceableData(npc->NpcTypeId())) {
      m_blockedPositions.Add({npc->TargetTilePosition(), data->tileSize});
    } else {
      LogIt::Error(this, "Can't find npc " + npc->NpcTypeId());
    }
  }
}

void PlacematAiManager::StartInteractingWithDecor(Npc& npc, Npc& decoration) {
  if (SizeOf(npc) == int2::zero) return;
  npc.SetIsInteractingWithDecor(true);
  const int2 right{SizeOf(decoration).x, kBesideDecoration.y};
  const bool isLeftWet = water_->Reaches(decoration.TilePosition() + kBesideDecoration);
  MakeNpcFollowAnotherNpc(npc, decoration, isLeftWet ? right : kBesideDecoration);
}

void PlacematAiManager::MakeNpcFollowAnotherNpc(Npc& follower, Npc& target, int2 offset) {
  target.SetInteractedByUniqueNpc(follower.UniqueNpcId());
  const int2 goal = target.TilePosition() + offset, stop = water_->NextStop(follower.TilePosition(), goal);
  SetOff(follower, stop, SizeOf(stop == goal ? target : follower));
  follower.SetGoesOnAtOnce(stop != goal);
}

void PlacematAiManager::SetOff(Npc& npc, int2 destination, int2 size) {
  const engine::Vec2 place =
      m_parentPlacematViewModel.GetLocalCenterPositionFromTilePosition(destination, size);
  npc.SetHasWaved(false);
  npc.SetGoesOnAtOnce(false);
  npc.SetIsWalking(true);
  npc.SetDirection(destination - npc.TilePosition());
  npc.SetTargetTilePosition(destination);
  npc.SetTargetPosition({static_cast<int>(place.x), static_cast<int>(place.y)});
  m_blockedPositions.Add({destination, size});
}

void PlacematAiManager::ContinueWalking(Npc& npc, float walkSpeed, Rest rest) {
  const int2 size = SizeOf(npc);
  if (size == int2::zero) return;
  const engine::Vec2 from = npc.PlacematLocalPosition(), target = npc.TargetPosition();
  const float step = walkSpeed * (npc.IsInteractingWithDecor() ? kHurry : 1) * engine::Time::Delta();
  const float distance = engine::Distance(from, target), left = std::max(distance - step, 0.0f);
  const bool hasArrived = left * left < kArrivedSquared;
  const engine::Vec2 place = hasArrived ? target : engine::Lerp(from, target, step / distance);

  npc.SetPlacematLocalPosition(place);
  npc.SetTilePosition(m_parentPlacematViewModel.GetTilePositionFromLocalPosition(place, size));
  if (!hasArrived) return npc.SetDirection(target - place);

  Stand(npc);
  npc.SetEarliestWalkTime(npc.IsInteractingWithDecor() || npc.GoesOnAtOnce() ? Npc::kAtOnce : rest.End());
  if (!npc.IsInteractingWithDecor()) return;
  if (npc.GoesOnAtOnce()) {
    npc.SetIsInteractingWithDecor(false);  // And is called anew, from the bridge on.
  } else {
    SendOthersAway(npc);
    npc.SetHasReachedDecor(true);
  }
}

void PlacematAiManager::SendOthersAway(const Npc& arrived) {
  const Footprint ground{arrived.TilePosition(), SizeOf(arrived)};
  for (Npc* other : m_parentPlacematViewModel.NpcViewModels()) {
    const bool isInTheWay = other != &arrived && Database().HasWumpleData(other->NpcTypeId()) &&
                            !other->IsWalking() && ground.Overlaps({other->TilePosition()});
    if (!isInTheWay) continue;
    other->SetHasWaved(true);
    other->SetEarliestWalkTime(Npc::kAtOnce);
  }
}

// --- the harvest ---

void PlacematAiManager::CheckGiveCoinsNpcs(const Npcs& npcs) {
  m_candidateForGiveCoins.clear();
  extraNpcCoin = 0;
  for (Npc* npc : npcs) {
    if (npc->GivingCoins()) {
      ++extraNpcCoin;
    } else if (Database().HasWumpleData(npc->NpcTypeId())) {
      m_candidateForGiveCoins.push_back(npc);
    }
  }
  if (!m_candidateForGiveCoins.empty()) SelectCandidateForWumpleGiveCoins();
}

void PlacematAiManager::SelectCandidateForWumpleGiveCoins() {
  const IPlacematModel& model = *m_parentPlacematViewModel.Model();
  VuvavedPlayerData& record = *model.PlayerData();
  const std::string& location = record.CurrentCollectionLocationId;
  const PlayerRequestLocationData* cycle = record.GetPlayerLocation(location);
  if (!cycle || !cycle->isRequested || !LocationManager::Instance()) return;
  const LocationConfigData* config = LocationManager::Instance()->GetLocationConfigData(location);
  if (!config || !config->rewardConfig) return;

  const int allowance = config->rewardConfig->maxExtraVuvaved - cycle->extraWumpleCollected;
  if (LocationManager::Instance()->HasEnded(*cycle)) record.ResetPlayerLocationRequest(location);

  for (Npc* npc : m_candidateForGiveCoins) {
    const bool isKey = config->keyWumple && npc->UniqueNpcId() == config->keyWumple->id;
    if (isKey ? cycle->mainWumpleCollected : extraNpcCoin >= allowance) continue;
    // While the location changes, those of the last one are still here.
    const NpcPlacematData* placement = model.Find(npc->UniqueNpcId());
    if (!placement || placement->location != location) continue;
    npc->SetGivingCoins(true);
    if (!isKey) ++extraNpcCoin;
  }
}

}  // namespace game
