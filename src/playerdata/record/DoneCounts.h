#pragma once

#include <functional>
#include <string>

#include "engine/base/OrderedMap.h"

namespace game {

struct VuvavedPlayerData;

// The numbers of a record that count what was done: for a goal, on a day, or ever. Each has a name that says
// for what, so that the next goal begins anew. What two devices have done adds up.
//
// How far somebody is in an order that all devices share is none of them: a level of an event's map, or the
// day's second box game, is the same on each.
using DoneCounts = engine::OrderedMap<std::string, double>;

// Those above 0.
DoneCounts CountsOf(const VuvavedPlayerData& record);

// Under that name, what is counted beyond the book.
void BookDone(DoneCounts& book, const DoneCounts& counts, const std::string& name);
// What `count` adds counts once, though another copy of the record has added the same. The id says what for.
void CountOnce(VuvavedPlayerData& record, std::string id, const std::function<void()>& count);
// Of a record of an older version there may be counts and no book.
bool HasDoneBook(const VuvavedPlayerData& record);
void JoinDone(DoneCounts& book, const DoneCounts& other);
// Gives the merged record, whose books are joined, what was done on either side. For want of a book that is
// told by `common`, which is what both had counted when they last met, null where that isn't known.
void AddUpCounts(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud,
                 const DoneCounts* common);

}  // namespace game
