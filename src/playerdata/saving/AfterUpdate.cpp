#include "playerdata/saving/AfterUpdate.h"

#include <algorithm>
#include <utility>

#include "playerdata/record/Books.h"
#include "playerdata/saving/CopySync.h"
#include "playerdata/saving/LivesSync.h"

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

// The books that the cloud had when an older version last synced: it has kept them among the coins.
P BooksBefore(const P& own) {
  P before;
  before.coinTransactions = own.coinTransactions;
  CopySync::RecallSyncs(before);
  return before;
}

// An older version's changes are in the cloud's book under their time: up to the own time they are taken to
// be among the own ones.
SyncPoint BoostersBefore(const P& own, const P& cloud, Ledger known) {
  const OlderRecord& older = *own.copy.older;
  SyncPoint before = older;
  if (cloud.boosterBook.empty()) {
    if (cloud.boosterInventoryUpdatedOn < older.boostersUpdatedOn)
      before.boosters = cloud.boosterInventory.items;
    return before;
  }
  Ledger there = cloud.boosterBook;
  BookBoosters(there, cloud.boosterInventory.items, CountBoosters(there), NameOfOlder(cloud));
  for (const auto& [entry, amount] : there) {
    const std::optional<int> time = TimeOfOlder(entry);
    if (!time || known.Has(entry)) continue;
    // Another older version may have added to what this one had won.
    if (*time > older.boostersUpdatedOn) return older;
    known[entry] = amount;
  }
  before.boosters = CountBoosters(known);
  return before;
}

// Nothing where nobody knows.
std::optional<IHeart> LivesBefore(const P& own, const P& cloud, const Ledger& known) {
  const IHeart& older = own.copy.older->lives;
  if (IsBehind(own, cloud)) return LivesSync::CommonOfOlder(older, cloud, known);
  const bool isCloudOlder = cloud.heartReplenishStartTime <= older.heartReplenishStartTime &&
                            cloud.unlimitedHeartsEndTime <= older.unlimitedHeartsEndTime;
  return isCloudOlder ? std::optional<IHeart>(cloud) : std::nullopt;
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
  if (met) return;
  const P before = BooksBefore(own);
  livesBook = before.livesBook;
  boosters = &boosters_.emplace(BoostersBefore(own, cloud, before.boosterBook));
  lives_ = LivesBefore(own, cloud, livesBook);
  if (lives_) lives = &*lives_;
}

}  // namespace game::AfterUpdate
