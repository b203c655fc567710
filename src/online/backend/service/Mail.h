#pragma once

#include "online/backend/service/PlayerCall.h"

// The functions on the lives that friends send each other. A life waits until its receiver takes it, on one
// device. Of each friend only one waits, and the next can follow a day after it was sent.
namespace online::mail {

Schema Tables();

// {"friendID": id}. Only to a friend; one that is too many changes nothing.
engine::Json SendLife(PlayerCall& call, const engine::Json& parameter);
// {"device": id}. The caller's without those that another device has claimed, the oldest first:
// [{"id", "type", "senderId", "senderName"}].
engine::Json GetMessages(PlayerCall& call, const engine::Json& parameter);
// {"id": id, "device": id}. Answers {"isGranted"}: of several devices true only for the first, however often
// it asks.
engine::Json ClaimMessage(PlayerCall& call, const engine::Json& parameter);
// {"id": id}. One that is gone already is no error.
engine::Json DeleteMessage(PlayerCall& call, const engine::Json& parameter);
}  // namespace online::mail
