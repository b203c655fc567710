#pragma once

#include <string>

#include "playerdata/record/VuvavedPlayerData.h"

// How the copies of a record add up what each has changed; see DeviceCopy.
namespace game::CopySync {

// When a game that was begun as somebody else goes on in the player's account.
void BringAlong(VuvavedPlayerData& own);
// Which row of the cloud had such a game, until it arrives: a full disk may have forgotten what that has.
std::string RowBefore(const VuvavedPlayerData& own);
// At the first sync there, with what the cloud has of the game from before, null for nothing. The account's
// own game has nothing of all that, whatever it was synced with.
void Arrive(VuvavedPlayerData& own, const VuvavedPlayerData* before);
// The boosters and lives that the game has changed.
void BookChanges(VuvavedPlayerData& own);
// Gives the merged record what either side has by its books, and once what both were given. Numbers of an
// older version, which has no books, grow by what has changed in the own ones since the two last met; where
// that isn't known, they stay as they are.
void AddChanges(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud);

// The levels of an event's map have one order, so whoever is further leads. But a loss may send the player
// back to the start: then the further side is where both were when they last met.
void JoinEventMap(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud);

// When the merged record is about to be sent. Save the own one first: should the game end, it then knows
// what the cloud has got. `cloud` is what was merged, null for none.
void Announce(VuvavedPlayerData& own, VuvavedPlayerData& merged, const VuvavedPlayerData* cloud,
              const std::string& row);
// When the merged record has been taken into play: as that copy, and with all that `cloud` had. `isSent` once
// the cloud has the merged record instead.
void Adopt(VuvavedPlayerData& own, DeviceCopy copy, const VuvavedPlayerData& merged,
           const VuvavedPlayerData* cloud, bool isSent);

// Older versions keep every entry of the coins' book, and drop the list of syncs, the book of boosters and
// who was given what: those are noted there as well, in entries of nothing, for as long as a record is in the
// cloud. Recalling them takes the notes out.
void NoteSyncs(VuvavedPlayerData& cloud);
void RecallSyncs(VuvavedPlayerData& cloud);

}  // namespace game::CopySync
