#include "playerdata/record/Books.h"

#include <algorithm>
#include <cstdlib>

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

BoosterType KindOf(const std::string& boosterEntry) {
  return static_cast<BoosterType>(std::atoi(boosterEntry.c_str()));
}

const std::string kOlder = "older@";

}  // namespace

void JoinBooks(Ledger& book, const Ledger& other) {
  for (const auto& [entry, amount] : other) {
    if (int* own = book.Find(entry))
      *own = entry.ends_with("_spent") ? std::min(*own, amount) : std::max(*own, amount);
    else
      book[entry] = amount;
  }
}

bool HasAllOf(const Ledger& book, const Ledger& earlier) {
  return std::ranges::all_of(earlier, [&](const auto& entry) {
    const int* amount = book.Find(entry.first);
    return amount && std::abs(entry.second) <= std::abs(*amount);
  });
}

std::string BoosterEntry(BoosterType kind, const std::string& name) {
  return std::to_string(static_cast<int>(kind)) + "/" + name;
}

BoosterCounts CountBoosters(const Ledger& boosters) {
  BoosterCounts counts;
  for (const auto& [entry, amount] : boosters) counts[KindOf(entry)] += amount;
  return counts;
}

void ForgiveUsedTwice(Ledger& boosters) {
  for (const auto& [kind, count] : CountBoosters(boosters))
    if (count < 0) boosters[BoosterEntry(kind, kForgiven + "_earned")] -= count;
}

void BookBoosters(Ledger& boosters, const BoosterCounts& owned, const BoosterCounts& known,
                  const std::string& name) {
  BoosterCounts changes = owned;
  for (const auto& [kind, count] : known) changes[kind] -= count;
  for (const auto& [kind, change] : changes)
    if (change != 0) boosters[BoosterEntry(kind, name + (change > 0 ? "_earned" : "_spent"))] += change;
}

void BookBoosters(VuvavedPlayerData& record) {
  const DeviceCopy& copy = record.copy;
  const auto hadNone = [](const SyncPoint& point) { return point.boosters.empty(); };
  const bool hasBook = !record.boosterBook.empty() || std::ranges::all_of(copy.points, hadNone);
  if (copy.id.empty() || !hasBook) return;
  BookBoosters(record.boosterBook, record.boosterInventory.items, CountBoosters(record.boosterBook),
               record.BookName());
}

std::string NameOfOlder(const VuvavedPlayerData& cloud) {
  return kOlder + std::to_string(cloud.boosterInventoryUpdatedOn);
}

std::optional<int> TimeOfOlder(const std::string& boosterEntry) {
  const std::size_t name = boosterEntry.find('/') + 1;
  if (boosterEntry.compare(name, kOlder.size(), kOlder) != 0) return {};
  return std::atoi(boosterEntry.c_str() + name + kOlder.size());
}

}  // namespace game
