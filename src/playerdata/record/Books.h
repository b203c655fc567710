#pragma once

#include <cstdint>
#include <string>

#include "engine/base/OrderedMap.h"

namespace game {

struct VuvavedPlayerData;

// What was ever won and spent, by who did it:
//
//   "booster 3/phone_earned": 12, "booster 3/phone_spent": -4, "booster 3/tablet_earned": 5
//
// Each device books under a name of its own, and only ever adds to that: so a merge takes the amount
// further from 0 of each name, and the sums are right on whichever devices and servers it was. A payment is
// booked under its own name, and so counts once however many devices were given it; see
// VuvavedPlayerData::GiveOnce.
using Ledger = engine::OrderedMap<std::string, int>;

void AddTo(Ledger& ledger, const std::string& entry, std::int64_t amount);
int TotalOf(const Ledger& ledger);
void JoinBooks(Ledger& book, const Ledger& other);
// Forgiven debts are booked under this by every device, so that each is forgiven once.
inline const std::string kForgiven = "0";

// Coins and berries have a book each. All else that is counted shares one, by names that begin with what it
// is. Of boosters and progress the game changes only the number in the record: it is written into the book
// before each save and merge, and read from there after a merge has joined two books.
void WriteBook(VuvavedPlayerData& record);
void WriteBook(VuvavedPlayerData& record, const std::string& name);
void ReadBook(VuvavedPlayerData& merged);
int SumOf(const Ledger& book, const std::string& what);

// What was given of lives, which come and go by themselves, too.
inline const std::string kGivenLives = "lives";
inline const std::string kGivenMinutes = "unlimited lives";
// Towards what the event with that id asks for.
std::string ProgressIn(const std::string& eventId);

}  // namespace game
