#include "playerdata/saving/CopySync.h"

#include <algorithm>
#include <cstdlib>
#include <set>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "engine/machine/Random.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/Harvests.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/AfterUpdate.h"
#include "playerdata/saving/HarvestSync.h"
#include "playerdata/saving/LivesSync.h"
#include "playerdata/saving/RecordMerge.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game::CopySync {
namespace {

using engine::DateTimeOffset;
using P = VuvavedPlayerData;
using Grants = engine::OrderedMap<std::string, GrantedGoods>;

const std::string kNote = "sync/";
const std::string kBoosterNote = "boosters/";
const std::string kLivesNote = "lives/";
const std::string kDoneNote = "done/";
const std::string kGranteeNote = "given/";
constexpr char kNextPart = '\n';
// A point's id ends with the cloud's list of syncs and the row that has it. That of a game that was brought
// along begins with the row's sign, too.
constexpr char kList = '#';
constexpr char kRow = '@';
const std::string kFrom = "from@";

DateTimeOffset Now() {
  return ServerTime::BestGuess();
}

// Empty where an older version has written the record, and dropped what it didn't know.
std::string PointIdIn(const P& cloud, const DeviceCopy& copy) {
  const std::string* id = cloud.syncs.Find(copy.id);
  if (!id) id = cloud.syncs.Find(DeviceCopy::kNeverMet);
  return id ? *id : "";
}

const SyncPoint* Find(const DeviceCopy& copy, const std::string& pointId) {
  auto point = std::ranges::find(copy.points, pointId, &SyncPoint::id);
  if (point == copy.points.end()) point = std::ranges::find(copy.points, kList + pointId, &SyncPoint::id);
  return point == copy.points.end() || pointId.empty() ? nullptr : &*point;
}

// Each server begins a list of its own. Empty in a point of an older version.
std::string ListOf(const std::string& pointId) {
  const std::size_t list = pointId.find(kList);
  return list == std::string::npos ? "" : pointId.substr(list, pointId.rfind(kRow) - list);
}

// The points of other servers, where the player may go on one day.
std::vector<SyncPoint> PointsElsewhere(const DeviceCopy& copy) {
  constexpr std::size_t kMost = 10;
  std::vector<SyncPoint> elsewhere;
  for (const SyncPoint& point : copy.points)
    if (const std::string list = ListOf(point.id); !list.empty() && list != ListOf(copy.last))
      elsewhere.push_back(point);
  if (elsewhere.size() > kMost) elsewhere.erase(elsewhere.begin(), elsewhere.end() - kMost);
  return elsewhere;
}

bool HasBooksOf(const SyncPoint& later, const SyncPoint& earlier) {
  return HasAllOf(later.coins, earlier.coins) && HasAllOf(later.berries, earlier.berries);
}

bool HaveSameBooks(const SyncPoint& one, const SyncPoint& other) {
  return HasBooksOf(one, other) && HasBooksOf(other, one);
}

// What the cloud, null for none, has of the copy already; null where that can't be known.
const SyncPoint* CountedIn(const P* cloud, const DeviceCopy& copy) {
  if (const SyncPoint* point = cloud ? Find(copy, PointIdIn(*cloud, copy)) : nullptr) return point;
  if (copy.points.empty() || copy.points.back().id.empty()) return nullptr;
  // What was announced last has not arrived.
  if (!cloud) return &copy.points.back();
  // An older version still keeps the books.
  const SyncPoint there = copy.PointOf(*cloud, {});
  const bool isAtFirst =
      HaveSameBooks(copy.points.front(), there) && !HaveSameBooks(copy.points.back(), there);
  return isAtFirst ? &copy.points.front() : &copy.points.back();
}

// --- what older versions have changed ---

// Whoever reads that first books it, under its time. Until the cloud has got the book, the next to read it
// may find more, and books all of it under another time. So a device that can't write yet keeps apart what it
// has only seen, and forgets it when it reads the cloud again.
const std::string kSeen = "/seen ";

template <typename Book>
void Rename(Book& book, const std::string& from, const std::string& to, const Book& except = {}) {
  for (const auto& [entry, amount] : Book(book)) {
    const std::size_t place = entry.find(from);
    if (place == std::string::npos || except.Has(entry)) continue;
    book.Erase(entry);
    book[std::string(entry).replace(place, from.size(), to)] = amount;
  }
}

void KeepSeenApart(P& own, const P& cloud) {
  const std::string name = NameOfOlder(cloud);
  Rename(own.boosterBook, "/" + name, kSeen + name, cloud.boosterBook);
  Rename(own.doneBook, "/" + name, kSeen + name, cloud.doneBook);
}

// For a server that has nothing of the player's yet.
void BookSeen(P& merged) {
  Rename(merged.boosterBook, kSeen, "/");
  Rename(merged.doneBook, kSeen, "/");
}

// Whether there was any.
template <typename Book>
bool ForgetSeen(Book& book) {
  std::vector<std::string> seen;
  for (const auto& [entry, amount] : book)
    if (entry.find(kSeen) != std::string::npos) seen.push_back(entry);
  for (const std::string& entry : seen) book.Erase(entry);
  return !seen.empty();
}

// --- boosters ---

// That of a cloud record is empty while the player has never had any. Older versions lose the note of who has
// moved something last.
bool HasBoosterBook(const P& record) {
  return !record.boosterBook.empty() || record.syncs.Has(DeviceCopy::kArranged);
}

// A side of an older version has no book, so what it has changed is told by the counts of when the two last
// met. The entry names that moment, for the next one counts from another.
void BookChanges(P::Ledger& book, const P& side, const std::string& name, const SyncPoint* counted) {
  if (!HasBoosterBook(side) && counted && !counted->boosters.empty())
    BookBoosters(book, side.boosterInventory.items, counted->boosters, name + "@" + counted->id);
  else
    BookBoosters(book, side.boosterInventory.items, CountBoosters(side.boosterBook), name);
}

void JoinBoosters(P& merged, const P& own, const P& cloud, const SyncPoint& counted) {
  P::Ledger changed = own.boosterBook, changedThere = cloud.boosterBook;
  BookChanges(changed, own, own.BookName(), &counted);
  const bool hasOnlySeen = ForgetSeen(changed);
  ForgetSeen(merged.boosterBook);
  const SyncPoint* met = Find(own.copy, PointIdIn(cloud, own.copy));
  if (own.boosterBook.empty() || hasOnlySeen) met = nullptr;
  BookChanges(changedThere, cloud, NameOfOlder(cloud), met);
  JoinBooks(merged.boosterBook, changed);
  JoinBooks(merged.boosterBook, changedThere);
}

void JoinCounts(P& merged, const P& own, const P& cloud, const DoneCounts* common) {
  merged.doneBook = own.doneBook;
  DoneCounts there = cloud.doneBook;
  if (HasDoneBook(own) && HasDoneBook(cloud)) {
    BookDone(merged.doneBook, CountsOf(own), own.copy.id.empty() ? NameOfOlder(own) : own.BookName());
    BookDone(there, CountsOf(cloud), NameOfOlder(cloud));
  }
  ForgetSeen(merged.doneBook);
  JoinDone(merged.doneBook, there);
  AddUpCounts(merged, own, cloud, common);
  // What was done before there was a book has one name on all servers, or it would add up with itself.
  BookDone(merged.doneBook, CountsOf(merged), "before");
}

// Where it isn't known what the two had in common. Those of an older version come whole from the side that
// changed them last.
void JoinBoostersOfOlder(P& merged, const P& own, const P& cloud) {
  if (!HasBoosterBook(own) || !HasBoosterBook(cloud))
    BookBoosters(merged.boosterBook, merged.boosterInventory.items, CountBoosters(merged.boosterBook),
                 NameOfOlder(merged));
}

// Once.
void TakeBack(P& merged, const std::string& id, const std::string& run, const GrantedGoods& goods) {
  const std::string entry = EntryOfGrant(id, run) + "_spent";
  // Also one of nothing, for it says that the lives were taken back.
  if (merged.wumpleBerryTransactions.Has(entry)) return;
  merged.wumpleBerryTransactions[entry] = -goods.berries;
  if (goods.coins != 0) merged.coinTransactions[entry] = -goods.coins;
  LivesSync::TakeBack(merged, entry, goods);
  for (const auto& [kind, count] : goods.boosters)
    if (count != 0 && kind != BoosterType::UnlimitedHearts)
      merged.boosterBook[BoosterEntry(kind, entry)] = -count;
}

// Among the grantees, before all others in order: older versions don't tell to whom they gave.
const std::string kByOlder = "-";

// Until a game has been sent, only its goods say whose they are.
std::unordered_set<std::string_view> NamedIn(const P& record) {
  std::unordered_set<std::string_view> named;
  for (const auto& [run, ids] : record.grantees) named.insert(ids.begin(), ids.end());
  for (const auto& [id, goods] : record.copy.grants)
    if (!goods.run.empty()) named.insert(id);
  return named;
}

// Where the cloud's comes from an older version, it stays.
void TakeBackWhatOlderGave(P& merged, const P& own, const P& cloud) {
  const bool hasMet = cloud.syncs.Has(own.copy.id) || !own.copy.others.empty();
  const MarkSet marks(cloud.grantMarks);
  const std::unordered_set<std::string_view> named = NamedIn(cloud);
  for (const auto& [id, goods] : own.copy.grants) {
    const P::Ids* sent = own.grantees.Find(goods.run);
    const bool isSent = hasMet && sent && Contains(*sent, id);
    if (goods.run.empty() || isSent || IsHarvest(id)) continue;
    if (!marks.Has(id) || named.contains(id)) continue;
    TakeBack(merged, id, goods.run, goods);
    AddOnce(merged.grantees[kByOlder], id);
  }
}

// Of all runs that were given the same, the least in order keeps it, whoever meets whom first and where.
void TakeBackGivenTwice(P& merged, const P& own, const P& cloud) {
  TakeBackWhatOlderGave(merged, own, cloud);
  std::unordered_map<std::string_view, std::string_view> given(merged.grantMarks.size());
  std::unordered_map<std::string_view, std::set<std::string_view>> givenTwice;
  const auto note = [&](std::string_view id, std::string_view run) {
    const std::string_view first = given.try_emplace(id, run).first->second;
    if (first != run) givenTwice[id].insert({first, run});
  };
  const auto forEachGrant = [&](auto visit) {
    for (const Grants* grants : {&own.copy.grants, &cloud.copy.grants})
      for (const auto& [id, goods] : *grants)
        if (!goods.run.empty() && !IsHarvest(id)) visit(id, goods);
  };
  for (const auto& [run, ids] : merged.grantees)
    for (const std::string& id : ids) note(id, run);
  forEachGrant([&](const std::string& id, const GrantedGoods& goods) { note(id, goods.run); });
  if (givenTwice.empty()) return;

  const auto forEachGivenTwice = [&](auto visit) {
    forEachGrant([&](const std::string& id, const GrantedGoods& goods) {
      if (const auto runs = givenTwice.find(id); runs != givenTwice.end()) visit(id, goods, runs->second);
    });
  };
  forEachGivenTwice([&](const std::string& id, const GrantedGoods& goods, const auto& runs) {
    if (goods.run != *runs.begin()) TakeBack(merged, id, goods.run, goods);
  });
  // Older versions don't tell what the others have got. It will have been the same.
  forEachGivenTwice([&](const std::string& id, const GrantedGoods& goods, const auto& runs) {
    for (const std::string_view run : runs)
      if (run != *runs.begin()) TakeBack(merged, id, std::string(run), goods);
  });
}

void CountMerged(P& merged) {
  ForgiveUsedTwice(merged.boosterBook);
  merged.boosterInventory.items.clear();
  for (const auto& [kind, count] : CountBoosters(merged.boosterBook))
    if (count > 0) merged.boosterInventory.items[kind] = count;
}

// Whoever has what came with a grant can take it back, wherever they learn that it was given twice: the
// others may have forgotten it, with a full disk or a backup.
void Learn(Grants& grants, const std::string& id, const GrantedGoods& goods) {
  const GrantedGoods* known = grants.Find(id);
  if (!known || (!goods.run.empty() && goods.run < known->run)) grants[id] = goods;
}

// Of both, as long as they are marked.
Grants JoinGrants(const Grants& grants, const Grants& others, const MarkSet& marks) {
  Grants joined;
  for (const Grants* side : {&grants, &others})
    for (const auto& [id, goods] : *side)
      if (marks.Has(id)) Learn(joined, id, goods);
  return joined;
}

SyncPoint MeetingOf(const DeviceCopy& copy, const P& record, std::string pointId) {
  SyncPoint point = copy.PointOf(record, std::move(pointId));
  point.places = PlacesOf(record);
  return point;
}

// The cloud may be at either; those of other servers stand between them.
void SetPoints(DeviceCopy& copy, SyncPoint first, SyncPoint second) {
  std::vector<SyncPoint> points = PointsElsewhere(copy);
  std::erase_if(points, [&](const SyncPoint& point) { return point.id == second.id; });
  points.insert(points.begin(), std::move(first));
  points.push_back(std::move(second));
  copy.points = std::move(points);
}

// The point that another device has seen. If it then goes on to a server that the copy has never met, that
// one begins with it, however often the copy is synced before it follows.
void NoteMeeting(DeviceCopy& copy, const P& cloud, SyncPoint seen) {
  constexpr std::ptrdiff_t kMost = 4;
  if (!cloud.syncs.Has(copy.id) || std::prev(cloud.syncs.end())->first == copy.id) return;
  seen.id = kList + seen.id;
  seen.places.reset();  // A large village would be in the save four times more.
  const auto isMeeting = [](const SyncPoint& point) { return point.id.starts_with(kList); };
  if (std::ranges::count_if(copy.points, isMeeting) >= kMost)
    copy.points.erase(std::ranges::find_if(copy.points, isMeeting));
  copy.points.push_back(std::move(seen));
}

void NoteBook(P& cloud, const auto& book, const std::string& note) {
  for (const auto& [entry, amount] : book)
    cloud.coinTransactions[note + std::to_string(amount) + "/" + entry] = 0;
}

template <typename Book>
void RecallEntry(Book& book, const std::string& note, void (*join)(Book&, const Book&)) {
  const std::size_t amount = note.find('/') + 1, entry = note.find('/', amount) + 1;
  if (entry == 0) return;
  Book noted;
  auto& value = noted[note.substr(entry)];
  value = static_cast<std::remove_reference_t<decltype(value)>>(std::atof(note.c_str() + amount));
  join(book, noted);
}

void RecallGrantee(P& cloud, const std::string& note) {
  const std::size_t end = std::min(note.find(kNextPart), note.size());
  P::Ids& ids = cloud.grantees[note.substr(0, end)];
  for (std::size_t begin = end; begin < note.size();) {
    const std::size_t next = std::min(note.find(kNextPart, begin + 1), note.size());
    AddOnce(ids, note.substr(begin + 1, next - begin - 1));
    begin = next;
  }
}

void NoteArrangement(P& merged, const P& own, const P* cloud, const std::string& pointId) {
  const std::string* known = own.copy.others.Find(DeviceCopy::kArranged);
  std::string& arranged = merged.syncs[DeviceCopy::kArranged];
  if (arranged.empty() && known && !HasMovedThings(merged, own)) arranged = *known;
  if (arranged.empty() || !cloud || HasMovedThings(merged, *cloud)) arranged = pointId;
}

// With the goods, which are in the books from now on.
void NameGrantee(P& record, const DeviceCopy& copy, const MarkSet& marks) {
  for (const auto& [id, goods] : copy.grants)
    if (!goods.run.empty() && marks.Has(id)) AddOnce(record.grantees[goods.run], id);
}

}  // namespace

void BringAlong(P& own) {
  own.firebaseId.clear();
  std::string& last = own.copy.last;
  const std::size_t row = last.rfind(kRow);
  if (row == std::string::npos) return Arrive(own, nullptr);
  last = kFrom + last.substr(row + 1);
}

std::string RowBefore(const P& own) {
  return own.copy.last.starts_with(kFrom) ? own.copy.last.substr(kFrom.size()) : "";
}

void Arrive(P& own, const P* before) {
  BookChanges(own);
  const DeviceCopy last = own.copy;
  DeviceCopy copy = DeviceCopy::Begin(VuvavedSaveService::NewSave());
  copy.grants = last.grants;
  if (!last.run.empty()) copy.run = last.run;
  copy.BringUnanswered(last);
  if (before) {
    copy.BringUnanswered(before->copy);
    for (const auto& [id, goods] : before->copy.grants) Learn(copy.grants, id, goods);
    P all = MergePlayerData(own, *before);
    all.playerId = own.playerId;
    all.oldPlayerId = own.oldPlayerId;
    all.syncs.clear();
    own = std::move(all);
  }
  copy.lives = before ? own : last.lives;
  own.copy = std::move(copy);
}

void BookChanges(P& own) {
  BookBoosters(own);
  LivesSync::Book(own);
  // A record of an older version has counts and no book until it has synced.
  const auto hadNone = [](const SyncPoint& point) { return point.done && point.done->empty(); };
  const bool hasBook = !own.doneBook.empty() || std::ranges::all_of(own.copy.points, hadNone);
  if (!own.copy.id.empty() && hasBook) BookDone(own.doneBook, CountsOf(own), own.BookName());
}

void JoinEventMap(P& merged, const P& own, const P& cloud) {
  const std::string& map = merged.activeMinimapEventId;
  if (own.activeMinimapEventId != map || cloud.activeMinimapEventId != map) return;
  const auto& [less, more] = std::minmax(own, cloud, [](const P& one, const P& other) {
    return one.activeMinimapEventProgress < other.activeMinimapEventProgress;
  });
  if (less.activeMinimapEventProgress == more.activeMinimapEventProgress) return;
  const SyncPoint* met = CountedIn(&cloud, own.copy);
  if (!met) return;
  const bool knewMap = met->eventMap == map;
  const int level = knewMap ? met->eventMapLevel : 0, falls = knewMap ? met->eventMapFalls : 0;
  const bool hasMoreStayed =
      more.activeMinimapEventProgress == level && more.activeMinimapEventFalls == falls;
  const P& side = hasMoreStayed && less.activeMinimapEventFalls > falls ? less : more;
  merged.activeMinimapEventProgress = side.activeMinimapEventProgress;
  merged.activeMinimapEventLastLevelOutcome = side.activeMinimapEventLastLevelOutcome;
  merged.activeMinimapLastLevelOutcomeDate = side.activeMinimapLastLevelOutcomeDate;
}

void NoteSyncs(P& cloud) {
  const std::string now = std::to_string(Now().ToUtc().UnixSeconds());
  for (const auto& [copyId, pointId] : cloud.syncs)
    cloud.coinTransactions[kNote + now + "/" + copyId + "/" + pointId] = 0;
  NoteBook(cloud, cloud.boosterBook, kBoosterNote);
  NoteBook(cloud, cloud.livesBook, kLivesNote);
  NoteBook(cloud, cloud.doneBook, kDoneNote);
  for (const auto& [run, ids] : cloud.grantees) {
    std::string note = kGranteeNote + run;
    for (const std::string& id : ids) note += kNextPart + id;
    cloud.coinTransactions[note] = 0;
  }
}

// An older version may have added those that it had from before. The names of the syncs are in the order of
// their times.
void RecallSyncs(P& cloud) {
  if (cloud.livesBook.empty()) LivesSync::NoteOlderVersion(cloud);
  std::set<std::string> notes;
  P::Ledger coins;
  for (const auto& [name, amount] : cloud.coinTransactions) {
    if (name.starts_with(kNote))
      notes.insert(name);
    else if (name.starts_with(kBoosterNote))
      RecallEntry(cloud.boosterBook, name, JoinBooks);
    else if (name.starts_with(kLivesNote))
      RecallEntry(cloud.livesBook, name, JoinBooks);
    else if (name.starts_with(kDoneNote))
      RecallEntry(cloud.doneBook, name, JoinDone);
    else if (name.starts_with(kGranteeNote))
      RecallGrantee(cloud, name.substr(kGranteeNote.size()));
    else
      coins[name] = amount;
  }
  cloud.coinTransactions = std::move(coins);
  const bool isListLost = cloud.syncs.empty();
  for (const std::string& note : notes) {
    const std::size_t copy = note.find('/', kNote.size()) + 1, point = note.find('/', copy) + 1;
    if (isListLost && copy > 0 && point > 0)
      cloud.syncs[note.substr(copy, point - copy - 1)] = note.substr(point);
  }
  // Older versions move things, too, and don't say.
  if (isListLost) cloud.syncs.Erase(DeviceCopy::kArranged);
}

void AddChanges(P& merged, const P& own, const P& cloud) {
  const SyncPoint* met = CountedIn(&cloud, own.copy);
  const AfterUpdate::Common common(own, cloud, met);
  JoinCounts(merged, own, cloud, common.done);
  if (common.places) JoinPlaces(merged, own, cloud, *common.places);
  if (common.boosters)
    JoinBoosters(merged, own, cloud, *common.boosters);
  else
    JoinBoostersOfOlder(merged, own, cloud);
  if (met || own.copy.older) TakeBackGivenTwice(merged, own, cloud);
  HarvestSync::Join(merged, own, cloud);
  CountMerged(merged);
  LivesSync::Join(merged, own, cloud, common.lives, common.livesBook);
  if (!common.boosters) return;

  // Older versions take them from the side that has changed them last.
  const P& newer = cloud.boosterInventoryUpdatedOn > own.boosterInventoryUpdatedOn ? cloud : own;
  if (merged.boosterInventory.items != newer.boosterInventory.items) merged.StampBoosterInventory();
}

void Announce(P& own, P& merged, const P* cloud, const std::string& row) {
  DeviceCopy& copy = own.copy;
  SyncPoint counted;
  if (const SyncPoint* known = CountedIn(cloud, copy)) counted = *known;
  if (copy.id.empty()) copy.id = DeviceCopy::NewId();
  if (copy.run.empty()) copy.run = DeviceCopy::NewId();
  if (!cloud) BookSeen(merged);
  if (merged.syncs.empty()) {
    if (!cloud) merged.syncs = copy.others;
    // A list that is begun anew can't say whom the cloud has met before.
    merged.syncs[DeviceCopy::kNeverMet] = engine::NewGuidDigits().substr(0, 8);
  }
  std::string pointId = engine::NewGuidDigits().substr(0, 8);
  if (const std::string* list = merged.syncs.Find(DeviceCopy::kNeverMet)) pointId += kList + *list;
  pointId += kRow + row;
  copy.last = pointId;
  NoteArrangement(merged, own, cloud, pointId);
  const MarkSet marks(merged.grantMarks);
  NameGrantee(own, copy, MarkSet(own.grantMarks));
  NameGrantee(merged, copy, marks);
  SetPoints(copy, MeetingOf(copy, own, pointId), std::move(counted));
  // The last one was there last.
  merged.syncs.Erase(copy.id);
  merged.syncs[copy.id] = pointId;
  const Grants none;
  merged.copy.grants = JoinGrants(copy.grants, cloud ? cloud->copy.grants : none, marks);
}

void Adopt(P& own, DeviceCopy copy, const P& merged, const P* cloud, bool isSent) {
  SyncPoint now = MeetingOf(copy, merged, *merged.syncs.Find(copy.id));
  SyncPoint before = cloud ? MeetingOf(copy, *cloud, PointIdIn(*cloud, copy)) : std::move(copy.points.back());
  if (cloud && before.id.empty()) before.id = DeviceCopy::kNeverMet;
  copy.grants = JoinGrants(copy.grants, merged.copy.grants, MarkSet(own.grantMarks));
  if (cloud) NoteMeeting(copy, *cloud, before);
  SetPoints(copy, std::move(before), std::move(now));
  if (!isSent) std::swap(copy.points.front(), copy.points.back());
  copy.others = merged.syncs;
  if (cloud && !isSent) KeepSeenApart(own, *cloud);
  copy.lives = own;
  copy.older.reset();
  own.copy = std::move(copy);
  own.syncs.clear();
}

}  // namespace game::CopySync
