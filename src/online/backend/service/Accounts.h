#pragma once

#include <string>
#include <string_view>

#include "online/backend/BackendRecords.h"
#include "online/backend/service/PlayerCall.h"

// The ways into an account: signing in, registering, and linking further credentials.
namespace online::accounts {

SignInAnswer SignIn(PlayerCall& call, const SignInRequest& request);

// The salt is the server's own joined with the user name.
std::string ServerSalt(Transaction& db);
std::string HashPassword(const PasswordRequest& request, std::string_view serverSalt);
SignInAnswer SignInWithPassword(PlayerCall& call, const PasswordRequest& request, const std::string& hash);
SignInAnswer Register(PlayerCall& call, const PasswordRequest& request, const std::string& hash);

Nothing Link(PlayerCall& call, const Credential& credential);
Nothing Unlink(PlayerCall& call, const UnlinkRequest& request);

std::vector<std::string> CustomIdsOf(PlayerCall& call, std::string_view playerId);
// Whether somebody signs in by it. No other player need know it.
bool IsCustomId(PlayerCall& call, std::string_view id);
// Whether this is the caller's player id, or a custom id of the caller's.
bool IsOwnId(PlayerCall& call, std::string_view id);

}  // namespace online::accounts
