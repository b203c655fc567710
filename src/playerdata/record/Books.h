#pragma once

#include <optional>
#include <string>

#include "content/records/BoosterType.h"
#include "engine/base/OrderedMap.h"

namespace game {

struct VuvavedPlayerData;

// What was ever earned and spent, by who did it. A copy of a record books under names of its own, and only
// ever adds to them: so the books of all devices add up, on whichever servers they meet.
using Ledger = engine::OrderedMap<std::string, int>;

// The amount further from 0 is the newer.
void JoinBooks(Ledger& book, const Ledger& other);
bool HasAllOf(const Ledger& book, const Ledger& earlier);
// All that was ever forgiven of a book's debts is in one entry, whose name begins with this. So a debt of
// which several devices know is forgiven once, whatever else each of them knows.
inline const std::string kForgiven = "0";

// Boosters are in one book, each kind with entries of its own. The game changes only the inventory: what the
// book doesn't have of that yet is booked when a run begins, and when the record syncs.
using BoosterCounts = engine::OrderedMap<BoosterType, int>;

std::string BoosterEntry(BoosterType kind, const std::string& name);
// Below 0 where two devices have used the same.
BoosterCounts CountBoosters(const Ledger& boosters);
void ForgiveUsedTwice(Ledger& boosters);
// What is owned beyond what is known was earned under that name; what is missing was spent.
void BookBoosters(Ledger& boosters, const BoosterCounts& owned, const BoosterCounts& known,
                  const std::string& name);
// Under the record's own name. That of an older version has no book until it has synced.
void BookBoosters(VuvavedPlayerData& record);
// An older version changes the cloud's boosters and not the book. Whoever reads that first books it, under
// the time at which they were changed.
std::string NameOfOlder(const VuvavedPlayerData& cloud);
std::optional<int> TimeOfOlder(const std::string& boosterEntry);

}  // namespace game
