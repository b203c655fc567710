#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

// How the copies of a record add up what each has changed; see DeviceCopy.
namespace game::CopySync {

// When a game that was begun as somebody else goes on in the player's account: the account's own game has
// nothing of it, whatever it was synced with.
void BringAlong(VuvavedPlayerData& own);
// Before the merge with the cloud's record. A copy that the cloud has seen in a later state is an older save
// that was put back, or a device's double. It goes on under a new name, or what it books from now on would be
// taken for what is booked already.
void RenameIfOutdated(VuvavedPlayerData& own, const VuvavedPlayerData& cloud);
// Gives the merged record the boosters and lives of the cloud's and what has changed in the own one since.
// Leaves them alone where the own one is no copy, or doesn't know what the cloud has of it.
void AddChanges(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud);

// When the merged record is about to be sent. Save the own one first: should the game end, it then knows
// what the cloud has got. `cloud` is what was merged, null for none.
void Announce(VuvavedPlayerData& own, VuvavedPlayerData& merged, const VuvavedPlayerData* cloud);
// When the merged record has been taken into play: as that copy, and with all that `cloud` had. `isSent` once
// the cloud has the merged record instead.
void Adopt(VuvavedPlayerData& own, DeviceCopy copy, const VuvavedPlayerData& merged,
           const VuvavedPlayerData* cloud, bool isSent);

// Older versions drop the list of syncs, but keep every entry of the books: it is noted there as well, in
// entries of nothing, for as long as a record is in the cloud. Recalling it takes the notes out.
void NoteSyncs(VuvavedPlayerData& cloud);
void RecallSyncs(VuvavedPlayerData& cloud);

}  // namespace game::CopySync
