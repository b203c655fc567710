#pragma once

#include "online/backend/service/PlayerCall.h"

// Whoever began to play and never came back on another day. Where they are a crowd and the disk is nearly
// full, they make way for new ones, so that nobody keeps the others out by making accounts. Their devices
// have what they had saved, and sign in as if for the first time.
namespace online::newcomers {

// After those of all that a player can have.
Schema Tables();

// By the caller, whose game may run for days without a sign-in. It counts as one.
void NoteSave(PlayerCall& call);

// Whether the database has room of its own for some more. Else it forgets a few, who have played the
// shortest: nobody drives out the others by signing in again and again. Who may still be playing stays.
bool MakeRoom(Transaction& db, engine::DateTime now);

}  // namespace online::newcomers
