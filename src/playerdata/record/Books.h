#pragma once

#include <string>

#include "engine/base/OrderedMap.h"

namespace game {

struct VuvavedPlayerData;

// What was ever won and spent, by who did it. Each device books under a name of its own, and only ever adds
// to that: so a merge takes the larger amount of each name, and the sums are right on whichever devices and
// servers it was. What counts once however many devices were given it, such as a payment, is booked under the
// name of that; see VuvavedPlayerData::GiveOnce.
using Ledger = engine::OrderedMap<std::string, int>;

void JoinBooks(Ledger& book, const Ledger& other);
// Forgiven debts are booked under this by every device, so that each is forgiven once.
inline const std::string kForgiven = "0";

// Coins and berries have a book each. All else that is counted shares one, by names that begin with what it
// is. Of boosters and progress the game changes only the number in the record, and the book follows before
// each save.
void BookCounts(VuvavedPlayerData& record);
// With what isn't booked yet under that name. A record of the older layout has numbers and no book.
Ledger BookOf(const VuvavedPlayerData& record, const std::string& name);
// The other way round, for a merged record whose books are joined.
void CountBooked(VuvavedPlayerData& merged);
int Booked(const Ledger& book, const std::string& what);

// What was given of lives, which come and go by themselves, too.
inline const std::string kGivenLives = "lives";
inline const std::string kGivenMinutes = "unlimited lives";
// Towards what the event with that id asks for.
std::string ProgressIn(const std::string& eventId);

}  // namespace game
