/*
 * Settles two separate questions for the request service: which decoration a villager asks for,
 * and which villager does the asking. For the first, a candidate list is built from the database
 * and the player's record, and one id is then picked from it; both steps read the same sorting
 * switch, so the list handed to the second should come from the first. For the second, villagers
 * without a request are grouped by location, groups are dropped by the limits in the constants,
 * and one villager is taken from the group that remains. Results are returned as values, and
 * recording them is left to the caller.
 */
#include "village/requests/RequestChoice.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

using Keys = GameConstantsKeys;
using Decorations = RequestChoice::Decorations;

// Negating isAvailable puts available decorations first, because false sorts before true. An
// available one with sortingIndex 5 therefore precedes an unavailable one with index 1, and
// levelUnlock matters only when the indices are equal.
bool ComesBefore(const DecorationData* a, const DecorationData* b) {
  return std::tuple(!a->isAvailable, a->sortingIndex, a->levelUnlock) <
         std::tuple(!b->isAvailable, b->sortingIndex, b->levelUnlock);
}

// Read both when the list is made and when one is picked from it: taking the front element means
// something only if the list was sorted under the same switch.
bool GoesBySortIndex() {
  return GameConstants::GetInt(Keys::WumpleDecorRequestBySortIndexEnabled) == 1;
}

// Works on its own copy, so the caller's list stays whole and can serve as a fallback when the
// filter leaves nothing. The order of what remains is kept.
template <class Test>
Decorations Where(Decorations decorations, Test test) {
  std::erase_if(decorations, [&](const DecorationData* decoration) { return !test(*decoration); });
  return decorations;
}

}  // namespace

// --- what ---

std::optional<std::string> RequestChoice::MissingMandatoryDecoration(const std::string& locationId) {
  const DecorationData* first = nullptr;
  // One pass that keeps the smallest by ComesBefore; on a tie the earlier id stays. Ids that the
  // database doesn't know are skipped. Neither the player's level nor isRequestable is consulted
  // here.
  for (const std::string& id : LocationManager::GetMissingDecorations(locationId)) {
    const DecorationData* decoration = WumpleDatabase::Instance()->TryGetDecorationData(id);
    if (decoration && decoration->isAvailable && (!first || ComesBefore(decoration, first)))
      first = decoration;
  }
  return first ? std::optional(first->id) : std::nullopt;
}

Decorations RequestChoice::TryToMakeDecorationRequestList(const std::string& locationId) const {
  // A fulfilled request still blocks its decoration, until it is removed from the record.
  const auto isAskedFor = [this](const DecorationData& decoration) {
    for (const auto& [villager, request] : record_.wumpleDecorRequests)
      if (request.requestedDecorId == decoration.id) return true;
    return false;
  };
  // The level passed is the index plus 2, so index 7 gives 9; the service uses the same offset in
  // its own level checks.
  const Decorations requestable = Where(
      WumpleDatabase::Instance()->GetBuyableDecorationData(record_.highestLevelCompletedIndex + 2, false),
      [&](const DecorationData& it) {
        return it.isRequestable && !it.isMysteryItem && it.isAvailable && !isAskedFor(it);
      });

  const auto owned = record_.GetOwnedNpcs();
  Decorations candidates =
      Where(requestable, [&](const DecorationData& it) { return !Contains(owned, it.id); });
  // With everything requestable already owned, the constant decides between asking for an owned
  // one again and returning an empty list. Decorations that are already asked for stay out either
  // way.
  if (candidates.empty() && GameConstants::GetInt(Keys::WumpleDecorAllowDuplicateRequest) != 0)
    candidates = requestable;

  // In this mode the order alone decides, so neither the location's mandatory decorations nor
  // prices play a part.
  if (GoesBySortIndex()) {
    std::ranges::stable_sort(candidates, ComesBefore);
    return candidates;
  }
  const Decorations mandatory = MandatoryAmong(candidates, locationId);
  return mandatory.empty() ? ByPrice(candidates) : mandatory;
}

// An empty result means there is no preference, and the caller goes on to choose by price. That is
// the case for a location missing from the record or marked as requested, and when no candidate is
// mandatory.
Decorations RequestChoice::MandatoryAmong(Decorations candidates, const std::string& locationId) const {
  const PlayerRequestLocationData* goal = record_.GetPlayerLocation(locationId);
  if (!goal || goal->isRequested) return {};
  const auto mandatory = LocationManager::GetMandatoryDecorations(locationId);
  return Where(std::move(candidates), [&](const DecorationData& it) { return Contains(mandatory, it.id); });
}

// Either those that the player can pay for, or those that are too dear.
Decorations RequestChoice::ByPrice(const Decorations& candidates) const {
  // The multiplier is rounded up, not the product: 50 berries and a multiplier of 1.2 give 2 * 50
  // = 100.
  const double border =
      record_.GetWumpleBerries() * std::ceil(static_cast<double>(GameConstants::GetFloat(
                                       Keys::WumpleDecorRequestWumpleberryPriceBorderMultiplier)));
  // One roll for the whole list, so the result is entirely from one side of the border. A price
  // equal to the border counts as payable.
  const bool prefersCheap = engine::Random::Shared().Float(0, 1) <=
                            GameConstants::GetFloat(Keys::WumpleDecorRequestWumpleberryPriceChanceValue);
  const Decorations preferred =
      Where(candidates, [&](const DecorationData& it) { return (it.price <= border) == prefersCheap; });
  // If the side that was rolled has nothing in it, the price is ignored, so a list with candidates
  // never becomes empty here.
  return preferred.empty() ? candidates : preferred;
}

std::optional<std::string> RequestChoice::TryGetDecorationRequestFromDecorationList(
    const std::string& currentLocationId, const std::string& themeId,
    const Decorations& decorationDataList) const {
  if (decorationDataList.empty()) return std::nullopt;
  if (GoesBySortIndex()) return decorationDataList.front()->id;

  // Decorations that belong to the current location go before those that merely suit the theme.
  const Decorations local = Where(decorationDataList, [&](const DecorationData& it) {
    return it.npcUnlockLocation == currentLocationId;
  });
  if (!local.empty()) {
    const auto placed = record_.GetNPCInLocation(currentLocationId, NpcType::DECORATION, true);
    const Decorations missing =
        Where(local, [&](const DecorationData& it) { return !Contains(placed, it.id); });
    // With local ones A, B, C and only B placed, the missing ones are A and C, and C is taken as
    // the last. If no decoration is placed there yet, or no local one is missing, a random local
    // one is taken.
    return (placed.empty() || missing.empty() ? RandomElement(local) : missing.back())->id;
  }
  // A decoration without a theme fits everywhere. When nothing fits, the whole list is used, so a
  // list that isn't empty always yields an id.
  const Decorations fitting = Where(decorationDataList, [&](const DecorationData& it) {
    return it.npcThemeType.empty() || it.npcThemeType == themeId;
  });
  return RandomElement(fitting.empty() ? decorationDataList : fitting)->id;
}

// --- who ---

int RequestChoice::RequestCountOn(const std::string& locationId) const {
  int count = 0;
  // Goes by the location stored with the request, not by where the villager stands now, and
  // includes fulfilled requests.
  for (const auto& [villager, request] : record_.wumpleDecorRequests)
    count += request.requestorLocationId == locationId;
  return count;
}

// Groups come in the order in which their locations first appear among the placed villagers. A
// group is created only when there is a villager to put in it, so none is empty, and the random
// picks further down rely on that.
std::vector<RequestChoice::Group> RequestChoice::GroupIdleVillagers(const std::string& leftOut) const {
  std::vector<Group> groups;
  for (const NpcPlacematData& placed : record_.placematPositions.All()) {
    if (placed.npcId == leftOut || !WumpleDatabase::Instance()->HasWumpleData(placed.npcId)) continue;
    if (record_.wumpleDecorRequests.Has(placed.npcId)) continue;
    auto group = std::ranges::find(groups, placed.location, &Group::locationId);
    // The insertion may move the vector's storage, so the iterator has to be replaced by the one
    // it returns.
    if (group == groups.end()) group = groups.insert(group, {placed.location, {}});
    group->villagers.push_back(placed.npcId);
  }
  return groups;
}

std::optional<RequestChoice::Group> RequestChoice::PickGroup(std::vector<Group> groups) const {
  const int most = GameConstants::GetInt(Keys::WumpleDecorRequestAmountAllowed);
  // A negative total means no limit. The limit for one location has no such exception: zero or
  // less removes every group.
  if (most >= 0 && std::ssize(record_.wumpleDecorRequests) >= most) return std::nullopt;
  const int mostInOne = GameConstants::GetInt(Keys::WumpleDecorRequestAllowedPerLocation);
  std::erase_if(groups, [&](const Group& group) { return RequestCountOn(group.locationId) >= mostInOne; });
  if (groups.empty()) return std::nullopt;
  const auto current = std::ranges::find(groups, record_.CurrentCollectionLocationId, &Group::locationId);
  return current != groups.end() ? *current : RandomElement(groups);
}

std::optional<RequestChoice::Asker> RequestChoice::ForceWumpleRequestSelection(bool forceAllVuvaved) const {
  // Unlike TryWumpleRequestSelection, this keeps full locations, and it takes a random villager of
  // the group.
  const auto group = PickGroup(GroupIdleVillagers(forceAllVuvaved ? "" : "TuvoWumple"));
  if (!group) return std::nullopt;
  return Asker{RandomElement(group->villagers), group->locationId};
}

std::optional<RequestChoice::Asker> RequestChoice::TryWumpleRequestSelection() const {
  std::vector<Group> groups = GroupIdleVillagers({});
  // Must run before PickGroup, which might otherwise choose one of these. The size compared is
  // that of the idle villagers, as those with a request aren't in the group.
  std::erase_if(groups, [](const Group& group) {
    return group.locationId == kInventoryLocation ||
           std::ssize(group.villagers) >= PlacematViewModel::kMaxItems;
  });
  const auto group = PickGroup(std::move(groups));
  if (!group) return std::nullopt;
  return Asker{GetMainWumpleOfLocation(*group), group->locationId};
}

std::string RequestChoice::GetMainWumpleOfLocation(const Group& group) {
  const LocationWumpleData* key = LocationManager::Instance()->GetLocationKeyWumple(group.locationId);
  // The key villager is chosen only if present in the group, which means standing there and having
  // no request; otherwise someone from the same group stands in.
  return key && Contains(group.villagers, key->id) ? key->id : RandomElement(group.villagers);
}

}  // namespace game
