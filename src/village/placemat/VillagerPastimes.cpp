/*
 * Gives those who stand idle on the mat a short animation now and then, and picks tiles from which
 * a decoration offers one. Run first clears out busy_, then asks each one whose pause is over:
 * FindResting turns down who cannot, and Begin tries a decoration, then a chat, then something for
 * one alone. These all end in Play, which turns the figure and fires the trigger. PickPlace and
 * BeginAtDecoration share FindInvitation and PlacesAt, so a tile handed out for a walk is also one
 * where the pastime can begin.
 */
#include "village/placemat/VillagerPastimes.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "content/characters/CollectNpcAnimController.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/data/Random.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"
#include "foundation/collections/ListExtensions.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

// For a moment nothing happens. It is also how often one who is busy is asked again.
constexpr float kShortestPause = 0.6f, kLongestPause = 1.8f;
constexpr float kCreaturesPause = 2;  // Longer by this: they only wave.
constexpr int2 kEarshot{4, 2};        // In tiles.

enum class From { Front, Sides };

struct Invitation {
  std::string_view pastime;  // A trigger of the villagers' animator.
  From from;
  std::span<const std::string_view> decorations;
};

constexpr std::string_view kToWater[] = {
    "FlowerBedDecor", "PumpkinPatchDecor", "GiantFlowerDecor",  "CactusDecor",      "BlossomTreeDecor",
    "PalmTreeDecor",  "ElderOakDecor",     "MushroomRingDecor", "SnowdropBedDecor", "OrchidBedDecor",
    "RoseBedDecor",   "DesertBloomsDecor", "MoonFlowersDecor",  "BluebellBedDecor", "BlueGiantFlowerDecor",
    "AppleTreeDecor", "RoseArchDecor"};
constexpr std::string_view kToDrawFrom[] = {"StoneWellDecor", "OasisDecor", "FrozenWellDecor",
                                            "DesertWellDecor", "WishingWellDecor"};
constexpr std::string_view kToSitOn[] = {
    "GardenBenchDecor", "VelvetSeatsDecor",  "BalanceLogDecor",  "StumpTableDecor",  "SledgeDecor",
    "FrostyBenchDecor", "SeasideBenchDecor", "BambooBenchDecor", "VelvetBenchDecor", "ShadyBenchDecor",
    "StarBenchDecor",   "MossyBenchDecor",   "TeamBenchDecor",   "BlueSeatsDecor",   "BirchTableDecor",
    "MossyLogDecor",    "BlueSledgeDecor"};
constexpr std::string_view kToHumBeside[] = {"BongoDrumsDecor",   "HarpDecor",       "CampfireDecor",
                                             "FestiveDrumsDecor", "SilverHarpDecor", "GrandPianoDecor",
                                             "GramophoneDecor"};
constexpr std::string_view kToHumBefore[] = {"CarouselDecor", "MoonlightCarouselDecor"};
constexpr std::string_view kToAdmire[] = {
    "BerryCartDecor",     "SnowWumpleDecor",         "IceSculptureDecor",
    "SandCastleDecor",    "GiantShellDecor",         "MossyIdolDecor",
    "SundialDecor",       "CrystalClusterDecor",     "OrreryDecor",
    "FireflyJarDecor",    "GoldenCupDecor",          "RainbowFountainDecor",
    "WinnersPodiumDecor", "GoldenWindmillDecor",     "LavenderHouseDecor",
    "ScoreboardDecor",    "IceCastleDecor",          "GoldenAnchorDecor",
    "SandTurtleDecor",    "GoldenIdolDecor",         "MagicHatDecor",
    "PyramidDecor",       "WonderLampDecor",         "GoldenRocketDecor",
    "FallenStarDecor",    "RubyToadstoolHouseDecor", "AcornCottageDecor",
    "FrogPondDecor"};
constexpr std::string_view kToWatch[] = {"PuppetStageDecor"};

// A pastime has two rows where the places differ: one hums beside a harp, but in front of a
// carousel. FindInvitation takes the first row that lists a type, so a type put in two lists would
// follow the upper one.
constexpr Invitation kInvitations[] = {{"Water", From::Sides, kToWater},   {"Draw", From::Sides, kToDrawFrom},
                                       {"Sit", From::Front, kToSitOn},     {"Hum", From::Sides, kToHumBeside},
                                       {"Hum", From::Front, kToHumBefore}, {"Admire", From::Sides, kToAdmire},
                                       {"Admire", From::Front, kToWatch}};

// Asked before a pastime begins and again while it lasts, so a decoration in the player's hand
// neither draws anyone nor keeps him.
bool IsInPlace(const PlacematNpcViewModel& decoration) {
  return !decoration.IsPickedUp() && !decoration.IsGettingStored();
}

// The list of NPCs holds villagers and decorations alike, and null sorts out whatever invites to
// nothing. The result points into kInvitations, so it stays valid.
const Invitation* FindInvitation(const PlacematNpcViewModel& npc) {
  const auto found = std::ranges::find_if(
      kInvitations, [&](const Invitation& it) { return Contains(it.decorations, npc.NpcTypeId()); });
  return found != std::end(kInvitations) && IsInPlace(npc) ? found : nullptr;
}

// Where they can stand for it, the left ones first: before a seat's halves, or to both sides of other things.
std::vector<int2> PlacesAt(const PlacematNpcViewModel& decoration, From from) {
  const int2 anchor = decoration.TilePosition();
  const int2 size = WumpleDatabase::Instance()->GetBasePlaceableData(decoration.NpcTypeId()).tileSize;
  if (from == From::Front) {
    // Centred on the decoration, one villager's height before it. For a villager 2 wide and a seat
    // 4 wide at column 10, the middle is 11 and the places are 10 and 12.
    const int2 middle = anchor + int2{(size.x - kVillager.x) / 2, -kVillager.y};
    return {middle - int2{1, 0}, middle + int2{1, 0}};
  }
  // The villager's right edge touches the decoration on the left, his left edge on the right.
  // BeginAtDecoration reads the left column from the first place to know which way to face, so the
  // order counts.
  const int left = anchor.x - kVillager.x, right = anchor.x + size.x;
  return {{left, anchor.y}, {left, anchor.y - 1}, {right, anchor.y}, {right, anchor.y - 1}};
}

}  // namespace

void VillagerPastimes::Run(const Npcs& npcs) {
  // Before anyone is asked anew. IsStillBusy may fire a trigger, and as the entry is dropped with
  // it, that happens once.
  std::erase_if(busy_, std::not_fn(IsStillBusy));
  const auto now = static_cast<float>(engine::Time::Now());
  for (Npc* npc : npcs) {
    if (now < npc->NextPastime()) continue;
    // Set before it is known whether there is anything to do, so one who walks or is busy is not
    // asked again every frame.
    npc->SetNextPastime(now + engine::Random::Shared().Float(kShortestPause, kLongestPause));
    const auto idler = FindResting(npc);
    if (idler && idler->IsVillager()) {
      Begin(*idler, npcs);
    } else if (idler) {
      Play(*idler, "Wave", 0);
      // On top of the pause just drawn, which makes 2.6 to 3.8 in all.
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
  // Having "Wave" marks an animator that takes part at all. Outside "Idle" something still plays,
  // which a new trigger would cut into.
  if (!animator || !animator->HasParameter("Wave") || !animator->IsInState("Idle")) return std::nullopt;
  return Resting{npc, animator};
}

bool VillagerPastimes::Resting::IsVillager() const {
  return animator->HasParameter("Look");
}

void VillagerPastimes::Begin(const Resting& idler, const Npcs& npcs) {
  // The decoration goes first, so one who has walked up to a bench sits down rather than starting
  // to talk.
  if (BeginAtDecoration(idler, npcs) || BeginChat(idler, npcs)) return;
  // "Look" is in twice, to come up twice as often as each of the others.
  static constexpr std::string_view kAlone[] = {"Look", "Yawn", "Hum", "Look", "Sneeze"};
  const bool isLonging = !idler.npc->DecorationRequest().empty() && engine::Random::Shared().Int(0, 2) == 0;
  Play(idler, isLonging ? "Pine" : kAlone[engine::Random::Shared().Int(0, std::ssize(kAlone))], 0);
}

bool VillagerPastimes::BeginAtDecoration(const Resting& idler, const Npcs& npcs) {
  for (Npc* decoration : npcs) {
    const Invitation* invitation = FindInvitation(*decoration);
    if (!invitation) continue;
    const std::vector<int2> places = PlacesAt(*decoration, invitation->from);
    const int2 here = idler.npc->TilePosition();
    // The tile has to match exactly; one step beside it does not count. With several decorations
    // in reach, the first in the list wins.
    if (!Contains(places, here)) continue;
    // Towards the decoration, or the neighbour on it.
    Play(idler, invitation->pastime, here.x == places.front().x ? 1 : -1);
    // The view of the pastime comes from kInvitations, whose text lasts, so no copy is needed.
    busy_.push_back({idler.animator, decoration, invitation->pastime});
    return true;
  }
  return false;
}

// Nobody sits on in the air when the bench is taken from under him.
bool VillagerPastimes::IsStillBusy(const Busy& villager) {
  // He has finished by himself, and no trigger is needed to get him out.
  if (!villager.animator || !villager.animator->IsInState(villager.pastime)) return false;
  if (villager.decoration && IsInPlace(*villager.decoration)) return true;
  villager.animator->SetTrigger("Look");
  return false;
}

bool VillagerPastimes::BeginChat(const Resting& idler, const Npcs& npcs) {
  const int2 here = idler.npc->TilePosition();
  for (Npc* other : npcs) {
    const int2 apart = other->TilePosition() - here;
    // A column apart is needed to face each other, which also rules out the idler himself. From
    // (10, 5), one at (7, 6) is 3 to the left and 1 up: the teller turns left, the listener right.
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
  // Zero keeps the way he faces. The controller is there, as FindResting got the animator from it
  // in the same call of Run.
  if (towards != 0) idler.npc->ExistingAnimController()->SetDirection({towards, 0});
  idler.animator->SetTrigger(pastime);
}

std::optional<int2> VillagerPastimes::PickPlace(const std::function<bool(int2)>& canReach) const {
  const Npcs& npcs = mat_.NpcViewModels();
  std::vector<int2> alone, inCompany, whereOthersAre;
  whereOthersAre.reserve(npcs.size());
  // A walker counts where he is going, so that a place is already taken while he is on his way.
  for (const Npc* npc : npcs)
    whereOthersAre.push_back(npc->IsWalking() ? npc->TargetTilePosition() : npc->TilePosition());
  for (const Npc* decoration : npcs) {
    const Invitation* invitation = FindInvitation(*decoration);
    if (!invitation) continue;
    const std::vector<int2> places = PlacesAt(*decoration, invitation->from);
    const auto company =
        std::ranges::count_if(whereOthersAre, [&](int2 tile) { return Contains(places, tile); });
    // Two at one decoration are enough; nobody is sent to join them.
    if (company > 1) continue;
    // The tile that the other one holds is put to canReach as well, so turning it down is up to
    // the caller.
    for (int2 place : places)
      if (canReach(place)) (company > 0 ? inCompany : alone).push_back(place);
  }
  // Company wins outright: one reachable place beside somebody is taken over ten at empty
  // decorations.
  const std::vector<int2>& best = inCompany.empty() ? alone : inCompany;
  if (best.empty()) return std::nullopt;
  return RandomElement(best);
}

}  // namespace game
