/*
 * Moves the villagers by one frame at each call of Run, which either stops them all or lets them
 * walk. For walking, SortVillagers deals them into lists, PickNewWalkers draws some of the idle
 * ones at random, and each of those who set off gets a goal or waves. ContinueWalking then takes
 * the walkers a step further. What lasts between frames is kept in the view-models: whether one
 * walks, its target, and the time before which it rests. In the player's own village, wishes and
 * the harvest are handled as well.
 */
#include "village/placemat/PlacematAiManager.h"

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "engine/data/Random.h"
#include "engine/objects/Time.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/VuvavedPlayerData.h"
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
constexpr float kArrived = 0.3f;
constexpr int2 kBesideDecoration{-2, -1};

float Now() {
  return static_cast<float>(engine::Time::Now());
}

// Gives a point in time to compare with Now(), not a duration.
float InSeconds(float least, float most) {
  return Now() + engine::Random::Shared().Float(least, most);
}

float AfterARest() {
  return InSeconds(kShortestRest, kLongestRest);
}

void Stand(PlacematNpcViewModel& npc) {
  npc.SetIsWalking(false);
  npc.SetDirection({});
}

bool IsVillager(const PlacematNpcViewModel& npc) {
  return WumpleDatabase::Instance()->HasWumpleData(npc.NpcTypeId());
}

}  // namespace

void PlacematAiManager::Run(bool canWalk) {
  canWalk ? WalkAll() : StopAll();
  if (IsOwnVillage()) OfferHarvest();
}

// Also guarantees the record that OfferHarvest dereferences without a test.
bool PlacematAiManager::IsOwnVillage() const {
  return mat_.Model()->PickUpAndStorageAllowed() && mat_.Model()->PlayerData();
}

// --- who does what ---

void PlacematAiManager::StopAll() {
  for (Npc* npc : mat_.NpcViewModels()) {
    npc->SetShouldNotWalk(false);
    Stand(*npc);
    // One whose wish has come true may set off as soon as walking is allowed again.
    if (npc->DecorationRequestComplete()) {
      npc->SetEarliestWalkTime(Npc::kAtOnce);
    } else if (Now() >= npc->EarliestWalkTime()) {
      // Draws a new time whenever the last one has passed, so that they don't all start together
      // when walking resumes. At 100 seconds this gives a time between 100 and 105.
      npc->SetEarliestWalkTime(InSeconds(0, kShortestRest));
    }
  }
}

void PlacematAiManager::WalkAll() {
  // The sorting comes first, since the other steps work on its lists. One who sets off now is
  // moved from the next frame on, when it is sorted among the walkers.
  SortVillagers();
  PickNewWalkers();
  if (IsOwnVillage()) MakeAWish();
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
    // Noted before the test for rest, so that a resting villager can make a wish too.
    if (npc->DecorationRequest().empty()) withoutWish_.push_back(npc);

    const bool isCalled = !npc->IsInteractingWithDecor() && FindFulfilledRequest(*npc);
    // Breaks off a rest or a walk. If it still counted as walking, it would be sorted among the
    // walkers and go on to its old target. GoToSee marks it as interacting, so this happens once
    // for each visit.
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

// With seven walking and five idle, three are drawn and two stand. Those called to a decoration
// are already in settingOff_ and aren't counted, so there can be more than ten walkers; the room
// is then negative and nobody is drawn.
void PlacematAiManager::PickNewWalkers() {
  for (int room = kMostWalkers - std::ssize(walking_); room > 0 && !idle_.empty(); --room) {
    const auto picked = idle_.begin() + engine::Random::Shared().Int(0, std::ssize(idle_));
    settingOff_.push_back(*picked);
    idle_.erase(picked);
  }
}

void PlacematAiManager::MakeAWish() {
  VuvavedRequestService* requests = VuvavedRequestService::Instance();
  const auto wish = requests ? requests->TryRunWumpleDecorationRequest() : std::nullopt;
  // A wish for another location is not shown here.
  if (!wish || wish->locationId != mat_.LocationId()) return;
  // Searching only those without a wish keeps a request that already stands from being
  // overwritten.
  const auto asking = std::ranges::find(withoutWish_, wish->wumpleId, &Npc::UniqueNpcId);
  if (asking != withoutWish_.end()) (*asking)->SetDecorationRequest(wish->requestDecorId);
}

// --- walking ---

void PlacematAiManager::Wave(Npc& npc) {
  // Set before the name, because the view lifts this hold when it plays the animation. The other
  // way round, the hold could remain.
  npc.SetShouldNotWalk(true);
  npc.SetDoAnimationName("Wave");
  npc.SetIsWalking(false);
  npc.SetEarliestWalkTime(AfterARest());
}

void PlacematAiManager::StartWalkOrWave(Npc& npc) {
  // One in four waves and then rests; the others look for a goal.
  if (engine::Random::Shared().Float(0, 1) < kWaveChance) return Wave(npc);
  // The decoration that it was called to may have gone meanwhile.
  npc.SetIsInteractingWithDecor(false);
  if (const std::optional<int2> goal = PickWalkDestination(npc.TilePosition())) SetOff(npc, *goal);
}

// Follows the line from the start to a random free tile and keeps the last tile before the first
// obstacle. If the fourth tile on the line is the first where a villager would overlap something,
// the goal is the third.
std::optional<int2> PlacematAiManager::PickWalkDestination(int2 start) const {
  TileSet blocked = mat_.Ground().Built();
  blocked.Add(WaterOf(mat_.LocationId()));
  // The targets of those under way count as taken, so that two don't end up on the same ground.
  for (const Npc* npc : mat_.NpcViewModels())
    if (npc->IsWalking()) blocked.Add({npc->TargetTilePosition(), kVillager});
  // Who stands in something can walk out of it.
  blocked.RemoveAt({start, kVillager});

  const std::vector<int2> free = mat_.Ground().VisibleTiles(kVillager);
  // With no free tile in view the line leads towards tile zero, again only as far as it is open.
  const int2 goal = free.empty() ? int2::zero : RandomElement(free);
  std::optional<int2> end;
  for (int2 tile : LineOverlapCheck::GetSquaresInPath(start, goal)) {
    if (blocked.Overlaps({tile, kVillager})) break;
    end = tile;
  }
  return end;
}

// The place to the left is preferred. For a decoration at (10, 6) that is (8, 5). If water lies
// there, a villager two tiles wide goes past a decoration three tiles wide to x = 8 + 2 + 3 = 13,
// the first column beyond it.
void PlacematAiManager::GoToSee(Npc& npc, const Npc& decoration) {
  npc.SetIsInteractingWithDecor(true);
  const int2 left = decoration.TilePosition() + kBesideDecoration;
  const int width = WumpleDatabase::Instance()->GetBasePlaceableData(decoration.NpcTypeId()).tileSize.x;
  const bool isWet = WaterOf(mat_.LocationId()).Overlaps({left, kVillager});
  SetOff(npc, isWet ? left + int2{kVillager.x + width, 0} : left);
}

void PlacematAiManager::SetOff(Npc& npc, int2 destination) {
  npc.SetIsWalking(true);
  npc.SetTargetTilePosition(destination);
  npc.SetDirection(destination - npc.TilePosition());
}

void PlacematAiManager::ContinueWalking(Npc& npc) {
  const engine::Vec2 from = npc.PlacematLocalPosition();
  const engine::Vec2 target =
      mat_.GetLocalCenterPositionFromTilePosition(npc.TargetTilePosition(), kVillager);
  // In a frame of 0.02 seconds this is 3 units, or 3.6 on the way to a decoration.
  const float step = kWalkSpeed * (npc.IsInteractingWithDecor() ? kHurry : 1) * engine::Time::Delta();
  const float distance = engine::Distance(from, target);
  // Arrived means that less than 0.3 units would remain after this step; the villager is then put
  // exactly on the target. Otherwise the distance is greater than the step, so the share below
  // stays under one and never divides by zero.
  const bool hasArrived = distance - step < kArrived;
  const engine::Vec2 place = hasArrived ? target : engine::Lerp(from, target, step / distance);

  npc.SetPlacematLocalPosition(place);
  npc.SetTilePosition(mat_.GetTilePositionFromLocalPosition(place, kVillager));
  if (!hasArrived) return npc.SetDirection(target - place);
  Stand(npc);
  // A stroller rests for five to seven seconds, while a visitor is free again at once.
  npc.SetEarliestWalkTime(npc.IsInteractingWithDecor() ? Npc::kAtOnce : AfterARest());
  if (npc.IsInteractingWithDecor()) npc.SetHasReachedDecor(true);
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
  // What may still be offered: with a maximum of 5, 2 collected and 1 on offer, two more villagers
  // get coins.
  auto room = config->rewardConfig->maxExtraVuvaved - cycle->extraWumpleCollected - offering;
  if (LocationManager::Instance()->HasEnded(*cycle)) record.ResetPlayerLocationRequest(location);

  for (Npc* npc : mat_.NpcViewModels()) {
    if (npc->GivingCoins() || !IsVillager(*npc)) continue;
    const bool isKey = config->keyWumple && npc->UniqueNpcId() == config->keyWumple->id;
    // The key villager doesn't use up the room; it offers until it has been collected in this
    // cycle.
    if (isKey ? cycle->mainWumpleCollected : room <= 0) continue;
    // While the location changes, those of the last one are still here.
    const NpcPlacematData* placement = mat_.Model()->Find(npc->UniqueNpcId());
    if (!placement || placement->location != location) continue;
    npc->SetGivingCoins(true);
    if (!isKey) --room;
  }
}

}  // namespace game
