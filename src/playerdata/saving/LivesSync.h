#pragma once

#include "playerdata/record/Books.h"
#include "playerdata/record/DeviceCopy.h"
#include "playerdata/record/VuvavedPlayerData.h"

// How the lives of several copies of a record add up.
//
// Each copy books what it has changed in them, as with coins; what grows back or runs out by itself is none
// of that. So the books tell which of two records knows all that the other does, and its lives are taken as
// they are. Only where each knows of something else, the one's changes are added to the other's lives.
namespace game::LivesSync {

// Under the record's own name.
void Book(VuvavedPlayerData& record);
// Those that were just added, whether any were missing or not.
void BookGift(VuvavedPlayerData& record, int lives);
// The two books of the merged record are joined already. `met` is what the cloud is known to have had of the
// own lives, null for nothing: by that goes a record of an older version, which has no book. `bookThen`
// is what such a one has kept of the cloud's.
void Join(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud,
          const IHeart* met, const Ledger& bookThen);
// What the lives of an older version and the cloud's had in common when they last met. `known` is the book
// that the cloud had then.
IHeart CommonOfOlder(const IHeart& older, const VuvavedPlayerData& cloud, const Ledger& known);
// One of two grants that were the same.
void TakeBack(VuvavedPlayerData& merged, const std::string& entry, const GrantedGoods& goods);
// An older version changes the cloud's lives and not the book, which is not to seem known to others then.
void NoteOlderVersion(VuvavedPlayerData& cloud);

}  // namespace game::LivesSync
