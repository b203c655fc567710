#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// One record of two that were played apart. Nearly every member is of one of four kinds; the exceptions say
// why where they stand. One without a rule is forgotten by each sync.
//
// - counted: coins, boosters, progress towards a goal. It adds up; see Books.h. A new number of this kind
//   gets a line in ForEachNumber of Books.cpp, and none here.
// - collected or reached: places, villagers, levels. Nobody loses any, so it is the union, or the maximum.
// - dated: the later date has the say, also over what goes with it.
// - all else comes by topics: from this device if it has changed the topic since its last sync, or else from
//   the other side; see Topics.h.
//
// A payment is counted under its transaction's id (VuvavedPlayerData::GiveOnce). What it brings and the note
// that it was given reach the disk in one write, and only then the store is told, which until then delivers
// it again (PurchaseDelivery::Deliver): whenever the game is killed, and on however many devices, it is given
// once.
//
// A save that was put back counts under a new name from then on, and its topics are the cloud's; see
// SaveSeal.h. Under the old name the cloud may hold larger amounts, which would swallow what is earned next.
//
// What the local record has earned and spent since its last save is booked first. The result goes to the
// cloud, so `device` is empty, and the sync sets `playerId` and `oldPlayerId`. Without a cloud copy, merge
// the record with itself.
VuvavedPlayerData MergePlayerData(VuvavedPlayerData& localData, const VuvavedPlayerData& remoteData);

}  // namespace game
