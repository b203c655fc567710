/*
 * Turns the plain numbers of a record into book entries and back, so that the progress of several
 * devices can be merged. WriteBook compares each number with the sum its entries give and books
 * the difference under the device's name. JoinBooks then unites two books entry by entry, and
 * ReadBook sets the numbers from the new sums. The numbers have to be written before a join, or
 * changes since the last writing are lost when they are read back.
 */
#include "playerdata/record/Books.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <cstdlib>
#include <type_traits>

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

const std::string kBooster = "booster ";
const std::string kProgress = "progress ";
// Parts what is counted from who booked it, so it must not occur in the first part.
constexpr char kBy = '/';

std::string WhatIn(const std::string& entry) {
  // An entry without the mark is returned whole.
  return entry.substr(0, entry.find(kBy));
}

int Bounded(std::int64_t amount) {
  return static_cast<int>(std::clamp<std::int64_t>(amount, INT_MIN, INT_MAX));
}

Ledger SumsOf(const Ledger& book) {
  // Added up in 64 bits and bounded once at the end, so that a large gain followed by a large loss
  // still gives the right sum.
  engine::OrderedMap<std::string, std::int64_t> exact;
  for (const auto& [entry, amount] : book) exact[WhatIn(entry)] += amount;
  Ledger sums;
  for (const auto& [what, sum] : exact) sums[what] = Bounded(sum);
  return sums;
}

// All but the boosters. The next event begins anew, under its own name.
void ForEachNumber(auto& record, auto visit) {
  // Writing and reading both go through this list, so a number added here is booked and restored
  // alike.
  visit(ProgressIn(record.activeSeasonalEventId), record.activeSeasonalEventProgress);
  visit(ProgressIn(record.activeChallengeId), record.challengeProgress);
  visit(ProgressIn(record.activeAreaChallengeId), record.areaChallengeProgress);
  visit("spent on offers", record.adFreePointsAccumulated);
}

constexpr int UnitOf(int) {
  return 1;
}
// Fractions are booked in hundredths, as a book holds whole numbers: 4.99 becomes 499.
constexpr int UnitOf(float) {
  return 100;
}

// Of events that ended long ago nobody asks any more.
void ForgetOldProgress(VuvavedPlayerData& merged) {
  constexpr std::size_t kMost = 12;
  std::vector<std::string> events;
  for (const auto& [what, sum] : SumsOf(merged.book))
    if (what.starts_with(kProgress)) events.push_back(what);
  // Events that are still active are spared, however many there are.
  ForEachNumber(merged, [&](const std::string& what, auto&) { std::erase(events, what); });
  if (events.size() <= kMost) return;
  // Of 15 events the first 3 stay in this list, to be erased, and the other 12 keep their entries.
  events.resize(events.size() - kMost);  // The newest come last.
  // Goes through a copy, since entries are erased from the book on the way.
  for (const auto& [entry, amount] : Ledger(merged.book))
    if (std::ranges::count(events, WhatIn(entry)) > 0) merged.book.Erase(entry);
}

}  // namespace

void AddTo(Ledger& ledger, const std::string& entry, std::int64_t amount) {
  int& sum = ledger[entry];
  sum = Bounded(sum + amount);
}

int TotalOf(const Ledger& ledger) {
  std::int64_t total = 0;
  for (const auto& [entry, amount] : ledger) total += amount;
  return Bounded(total);
}

void JoinBooks(Ledger& book, const Ledger& other) {
  for (const auto& [entry, amount] : other) {
    int& own = book[entry];
    // Of 12 and 9 the 12 stays, and of -4 and -6 the -6 is taken. The sizes are compared in 64
    // bits because the lowest int has no positive counterpart.
    if (std::abs(std::int64_t{amount}) > std::abs(std::int64_t{own})) own = amount;
  }
}

void WriteBook(VuvavedPlayerData& record) {
  WriteBook(record, record.NameInBooks());
}

void WriteBook(VuvavedPlayerData& record, const std::string& name) {
  Ledger& book = record.book;
  const Ledger booked = SumsOf(book);
  Ledger counts;
  // A kind that has left the inventory would otherwise be passed over, and its last use never
  // booked.
  for (const auto& [what, sum] : booked)
    if (what.starts_with(kBooster)) counts[what] = 0;  // Unless there are some left.
  for (const auto& [kind, count] : record.boosterInventory.items)
    counts[kBooster + std::to_string(static_cast<int>(kind))] = count;
  ForEachNumber(record, [&](const std::string& what, auto number) {
    counts[what] = static_cast<int>(std::lround(number * UnitOf(number)));
  });
  for (const auto& [what, count] : counts) {
    const int* known = booked.Find(what);
    // If the book says 8 and the record 5, -3 is added to what this name has spent; with 10 in the
    // record, 2 is added to what it earned. A second call finds no difference and books nothing.
    const std::int64_t change = std::int64_t{count} - (known ? *known : 0);
    if (change != 0) AddTo(book, what + kBy + name + (change > 0 ? "_earned" : "_spent"), change);
  }
  // The levels of an event's map are the same on each device, so there the furthest counts.
  if (record.activeMinimapEventId.empty()) return;
  int& furthest = book[ProgressIn(record.activeMinimapEventId) + kBy + "furthest"];
  furthest = std::max(furthest, record.activeMinimapEventProgress);
}

void ReadBook(VuvavedPlayerData& merged) {
  const Ledger booked = SumsOf(merged.book);
  merged.boosterInventory.items.clear();
  // These sums are a copy, so the book can be changed inside the loop. If 3 were earned and two
  // devices spent 2 each, the sum is -1, and an entry of 1 brings it back to 0.
  for (const auto& [what, sum] : booked) {
    if (!what.starts_with(kBooster)) continue;
    if (sum > 0)
      merged.boosterInventory.items[static_cast<BoosterType>(std::atoi(&what[kBooster.size()]))] = sum;
    // Two devices have used the same, which shall not eat the next that is won.
    if (sum < 0) AddTo(merged.book, what + kBy + kForgiven + "_earned", -std::int64_t{sum});
  }
  ForEachNumber(merged, [&](const std::string& what, auto& number) {
    const int* sum = booked.Find(what);
    // The cast comes before the division, so that 499 gives 4.99 and not 4 for a float. What the
    // book doesn't know becomes 0.
    number = static_cast<std::remove_reference_t<decltype(number)>>(sum ? *sum : 0) / UnitOf(number);
  });
  ForgetOldProgress(merged);
}

int SumOf(const Ledger& book, const std::string& what) {
  std::int64_t sum = 0;
  for (const auto& [entry, amount] : book)
    if (WhatIn(entry) == what) sum += amount;
  return Bounded(sum);
}

std::string ProgressIn(const std::string& eventId) {
  std::string what = kProgress + eventId;
  // An id such as "a/b" would otherwise be cut at the mark when entries are summed, and never
  // match its own name.
  std::ranges::replace(what, kBy, '-');
  return what;
}

}  // namespace game
