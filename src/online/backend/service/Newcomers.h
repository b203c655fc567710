#pragma once

#include "online/backend/service/PlayerCall.h"

// Whoever began to play and never came back on another day. Where they are a crowd and the disk is nearly
// full, they make way for new ones, so that nobody keeps the others out by making accounts. Their devices
// have what they had saved, and sign in as if for the first time.
namespace online::newcomers {

// After those of all that a player can have.
Schema Tables();

// What a new player's row keeps of the address that made it: enough to count those of one address. It can't
// be turned back, since the key is gone with the process. Nothing where many share an address of this
// machine.
std::optional<std::int64_t> AddressOf(const PlayerCall& call);

// By the caller, whose game may run for days without a sign-in. It counts as one.
void NoteSave(PlayerCall& call);

// Whether the database has room of its own for some more. Else it forgets a few: of the address with the most
// newcomers, while that is a crowd, so that no stranger's accounts drive out anybody else's. Without one
// those who have played the shortest: nobody drives out the others by signing in again and again. Who may
// still be playing stays then.
bool MakeRoom(Transaction& db, engine::DateTime now);

}  // namespace online::newcomers
