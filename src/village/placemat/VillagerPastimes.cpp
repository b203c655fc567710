#include "village/placemat/VillagerPastimes.h"

#include <algorithm>
#include <cmath>

#include "content/characters/CollectNpcAnimController.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/machine/Random.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"
#include "foundation/collections/ListExtensions.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

// For a moment nothing happens. It is also how often one who is busy is asked again.
constexpr float kShortestPause = 0.6f, kLongestPause = 1.8f;
constexpr float kCreaturesPause = 2;  // Longer by this: they only wave.
constexpr int2 kEarshot{4, 2};  // In tiles.

enum class From { Front, Sides };

struct Invitation {
  std::string_view decoration;
  std::string_view pastime;  // A trigger of the villagers' animator.
  From from;
};

constexpr Invitation kInvitations[] = {
    {"FlowerBedDecor", "Water", From::Sides},     {"PumpkinPatchDecor", "Water", From::Sides},
    {"GiantFlowerDecor", "Water", From::Sides},   {"CactusDecor", "Water", From::Sides},
    {"BlossomTreeDecor", "Water", From::Sides},   {"PalmTreeDecor", "Water", From::Sides},
    {"ElderOakDecor", "Water", From::Sides},      {"MushroomRingDecor", "Water", From::Sides},
    {"StoneWellDecor", "Draw", From::Sides},      {"OasisDecor", "Draw", From::Sides},
    {"GardenBenchDecor", "Sit", From::Front},     {"VelvetSeatsDecor", "Sit", From::Front},
    {"BalanceLogDecor", "Sit", From::Front},      {"StumpTableDecor", "Sit", From::Front},
    {"SledgeDecor", "Sit", From::Front},          {"BongoDrumsDecor", "Hum", From::Sides},
    {"HarpDecor", "Hum", From::Sides},            {"CampfireDecor", "Hum", From::Sides},
    {"CarouselDecor", "Hum", From::Front},        {"BerryCartDecor", "Admire", From::Sides},
    {"SnowWumpleDecor", "Admire", From::Sides},   {"IceSculptureDecor", "Admire", From::Sides},
    {"SandCastleDecor", "Admire", From::Sides},   {"GiantShellDecor", "Admire", From::Sides},
    {"MossyIdolDecor", "Admire", From::Sides},    {"PuppetStageDecor", "Admire", From::Front},
    {"SundialDecor", "Admire", From::Sides},      {"CrystalClusterDecor", "Admire", From::Sides},
    {"OrreryDecor", "Admire", From::Sides},       {"FireflyJarDecor", "Admire", From::Sides},
    {"GoldenCupDecor", "Admire", From::Sides},    {"RainbowFountainDecor", "Admire", From::Sides},
    {"WinnersPodiumDecor", "Admire", From::Sides}};

bool IsInPlace(const IPlacematNpcViewModel& decoration) {
  return !decoration.IsPickedUp() && !decoration.IsGettingStored();
}

const Invitation* FindInvitation(const IPlacematNpcViewModel& npc) {
  const auto found = std::ranges::find(kInvitations, npc.NpcTypeId(), &Invitation::decoration);
  return found != std::end(kInvitations) && IsInPlace(npc) ? found : nullptr;
}

// Where they can stand for it, the left ones first: before a seat's halves, or to both sides of other things.
std::vector<int2> PlacesAt(int2 anchor, const Invitation& invitation) {
  const int2 size =
      WumpleDatabase::Instance()->GetBasePlaceableData(std::string(invitation.decoration)).tileSize;
  if (invitation.from == From::Front) {
    const int2 middle = anchor + int2{(size.x - kVillager.x) / 2, -kVillager.y};
    return {middle - int2{1, 0}, middle + int2{1, 0}};
  }
  const int left = anchor.x - kVillager.x, right = anchor.x + size.x;
  return {{left, anchor.y}, {left, anchor.y - 1}, {right, anchor.y}, {right, anchor.y - 1}};
}

}  // namespace

int2 VillagerPastimes::TileOf(const Npc& npc) const {
  const NpcPlacematData* placement = mat_.Model() ? mat_.Model()->Find(npc.UniqueNpcId()) : nullptr;
  return placement ? placement->tilePosition : int2{-100, -100};
}

void VillagerPastimes::Run(const Npcs& npcs) {
  std::erase_if(busy_, std::not_fn(IsStillBusy));
  const auto now = static_cast<float>(engine::Time::Now());
  for (Npc* npc : npcs) {
    if (now < npc->NextPastime()) continue;
    npc->SetNextPastime(now + engine::Random::Shared().Float(kShortestPause, kLongestPause));
    const auto idler = FindResting(npc);
    if (idler && idler->IsVillager()) {
      Begin(*idler, npcs);
    } else if (idler) {
      Play(*idler, "Wave", 0);
      npc->SetNextPastime(npc->NextPastime() + kCreaturesPause);
    }
  }
}

std::optional<VillagerPastimes::Resting> VillagerPastimes::FindResting(Npc* npc) {
  // Who waits for the player's tap in a tutorial may still look about.
  const bool isCalledUpon = npc->IsWalking() || npc->IsPickedUp() || npc->IsGettingStored() ||
                            (npc->ShouldNotWalk() && !npc->FtueFlag());
  CollectNpcAnimController* art = isCalledUpon ? nullptr : npc->ExistingAnimController();
  auto* animator = art ? art->Object().GetInChildren<engine::Animator>() : nullptr;
  if (!animator || !animator->HasParameter("Wave") || !animator->IsInState("Idle")) return std::nullopt;
  return Resting{npc, animator};
}

bool VillagerPastimes::Resting::IsVillager() const {
  return animator->HasParameter("Look");
}

void VillagerPastimes::Begin(const Resting& idler, const Npcs& npcs) {
  if (BeginAtDecoration(idler, npcs) || BeginChat(idler, npcs)) return;
  static constexpr std::string_view kAlone[] = {"Look", "Yawn", "Hum", "Look", "Sneeze"};
  const bool isLonging = !idler.npc->DecorationRequest().empty() && engine::Random::Shared().Int(0, 2) == 0;
  Play(idler, isLonging ? "Pine" : kAlone[engine::Random::Shared().Int(0, std::ssize(kAlone))], 0);
}

bool VillagerPastimes::BeginAtDecoration(const Resting& idler, const Npcs& npcs) {
  for (Npc* decoration : npcs) {
    const Invitation* invitation = FindInvitation(*decoration);
    if (!invitation) continue;
    const std::vector<int2> places = PlacesAt(TileOf(*decoration), *invitation);
    const int2 here = TileOf(*idler.npc);
    if (!Contains(places, here)) continue;
    // Towards the decoration, or the neighbour on it.
    Play(idler, invitation->pastime, here.x == places.front().x ? 1 : -1);
    busy_.push_back({idler.animator, decoration, invitation->pastime});
    return true;
  }
  return false;
}

// Nobody sits on in the air when the bench is taken from under him.
bool VillagerPastimes::IsStillBusy(const Busy& villager) {
  if (!villager.animator || !villager.animator->IsInState(villager.pastime)) return false;
  if (villager.decoration && IsInPlace(*villager.decoration)) return true;
  villager.animator->SetTrigger("Look");
  return false;
}

bool VillagerPastimes::BeginChat(const Resting& idler, const Npcs& npcs) const {
  const int2 here = TileOf(*idler.npc);
  for (Npc* other : npcs) {
    const int2 apart = TileOf(*other) - here;
    if (apart.x == 0 || std::abs(apart.x) > kEarshot.x || std::abs(apart.y) > kEarshot.y) continue;
    const auto listener = FindResting(other);
    if (!listener || !listener->IsVillager()) continue;
    Play(idler, "Tell", static_cast<float>(apart.x));
    Play(*listener, "Laugh", static_cast<float>(-apart.x));
    return true;
  }
  return false;
}

void VillagerPastimes::Play(const Resting& idler, std::string_view pastime, float towards) {
  if (towards != 0) idler.npc->ExistingAnimController()->SetDirection({towards, 0});
  idler.animator->SetTrigger(pastime);
}

std::optional<int2> VillagerPastimes::PickPlace(const std::function<bool(int2)>& canReach) const {
  const Npcs& npcs = mat_.NpcViewModels();
  std::vector<int2> alone, inCompany, whereOthersAre;
  whereOthersAre.reserve(npcs.size());
  for (const Npc* npc : npcs)
    whereOthersAre.push_back(npc->IsWalking() ? npc->TargetTilePosition() : TileOf(*npc));
  for (const Npc* decoration : npcs) {
    const Invitation* invitation = FindInvitation(*decoration);
    if (!invitation) continue;
    const std::vector<int2> places = PlacesAt(TileOf(*decoration), *invitation);
    const auto company =
        std::ranges::count_if(whereOthersAre, [&](int2 tile) { return Contains(places, tile); });
    if (company > 1) continue;
    for (int2 place : places)
      if (Contains(mat_.visibleTiles, place) && canReach(place))
        (company > 0 ? inCompany : alone).push_back(place);
  }
  const std::vector<int2>& best = inCompany.empty() ? alone : inCompany;
  if (best.empty()) return std::nullopt;
  return RandomElement(best);
}

}  // namespace game
