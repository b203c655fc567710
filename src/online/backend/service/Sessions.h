#pragma once

#include <string>
#include <string_view>

#include "online/backend/service/PlayerCall.h"

// A session is a ticket that stands for a player, from a sign-in until it is too old or too many newer ones
// of that player have begun. It outlasts a restart of the server.
namespace online::sessions {

inline constexpr engine::TimeSpan kLifetime{30 * engine::TimeSpan::kDay};
inline constexpr int kMostPerPlayer = 16;

// Answers the ticket, of which only a hash is kept.
std::string Begin(PlayerCall& call);
// Refuses a ticket that has no live session.
std::string PlayerOf(PlayerCall& call, std::string_view ticket);

}  // namespace online::sessions
