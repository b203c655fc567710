#include "playerdata/saving/AfterUpdate.h"

#include <algorithm>

#include "playerdata/record/Books.h"

namespace game::AfterUpdate {
namespace {

using P = VuvavedPlayerData;

// An older version has kept the names of syncs among the coins; see CopySync::NoteSyncs.
bool HasHeardOf(const P& own, const std::string& copyId, const std::string& pointId) {
  const std::string* known = own.copy.others.Find(copyId);
  if (known && *known == pointId) return true;
  const std::string end = "/" + copyId + "/" + pointId;
  return std::ranges::any_of(own.coinTransactions,
                             [&](const auto& entry) { return entry.first.ends_with(end); });
}

// Whether others have synced since the copy last did.
bool IsBehind(const P& own, const P& cloud) {
  const auto isNews = [&](const auto& sync) {
    const auto& [copyId, pointId] = sync;
    return copyId != own.copy.id && copyId != DeviceCopy::kNeverMet && !HasHeardOf(own, copyId, pointId);
  };
  return std::ranges::any_of(cloud.syncs, isNews) ||
         !HasAllOf(own.coinTransactions, cloud.coinTransactions) ||
         !HasAllOf(own.wumpleBerryTransactions, cloud.wumpleBerryTransactions);
}

// Whether others have moved something since. Older versions don't say.
bool MayBeArrangedAnew(const P& own, const P& cloud) {
  const std::string* arranged = cloud.syncs.Find(DeviceCopy::kArranged);
  return arranged ? !HasHeardOf(own, DeviceCopy::kArranged, *arranged) : IsBehind(own, cloud);
}

Places PlacesBefore(const P& own, const P& cloud) {
  if (!MayBeArrangedAnew(own, cloud)) return PlacesOf(cloud);
  Places places = *own.copy.older->places;
  // Who has put something up knows better than who has yet to.
  for (const NpcPlacematData& thing : cloud.placematPositions.All())
    if (thing.WaitsToBePutUp()) places.Erase(thing.uniqueNpcId);
  return places;
}

bool AreLivesNewer(const P& own, const P& cloud) {
  const IHeart& before = own.copy.older->lives;
  return cloud.heartReplenishStartTime >= before.heartReplenishStartTime &&
         cloud.unlimitedHeartsEndTime >= before.unlimitedHeartsEndTime && IsBehind(own, cloud);
}

}  // namespace

void Note(P& own) {
  DeviceCopy& copy = own.copy;
  const auto hasPlaces = [](const SyncPoint& point) { return point.places.has_value(); };
  const bool isNewGame = copy.points.size() == 1 && copy.points.front().id == DeviceCopy::kNeverMet;
  if (copy.older || isNewGame || std::ranges::any_of(copy.points, hasPlaces)) return;
  OlderRecord& older = copy.older.emplace();
  older.boosters = own.boosterInventory.items;
  older.lives = own;
  older.done = CountsOf(own);
  older.places = PlacesOf(own);
  older.boostersUpdatedOn = own.boosterInventoryUpdatedOn;
}

Common::Common(const P& own, const P& cloud, const SyncPoint* met) {
  if (met) {
    boosters = met;
    lives = &met->lives;
    if (met->done) done = &*met->done;
    if (met->places) places = &*met->places;
  }
  if (!own.copy.older) return;
  const OlderRecord& older = *own.copy.older;
  if (!done) done = &*older.done;
  if (!places) places = &places_.emplace(PlacesBefore(own, cloud));
  if (!boosters && cloud.boosterInventoryUpdatedOn >= older.boostersUpdatedOn) boosters = &older;
  if (!lives && AreLivesNewer(own, cloud)) lives = &older.lives;
}

}  // namespace game::AfterUpdate
