#pragma once

#include <string>
#include <string_view>

#include "online/backend/BackendRecords.h"
#include "online/backend/service/Call.h"

// The ways into an account: signing in, registering, and linking further credentials.
namespace online::accounts {

SignInAnswer SignIn(Call& call, const SignInRequest& request);

// Hashing is slow on purpose, and so is done before the transaction, where it holds up nobody else. The salt is
// the server's own joined with the user name.
std::string ServerSalt(Database& database);
std::string HashPassword(const PasswordRequest& request, std::string_view serverSalt);
SignInAnswer SignInWithPassword(Call& call, const PasswordRequest& request, const std::string& hash);
SignInAnswer Register(Call& call, const PasswordRequest& request, const std::string& hash);

Nothing Link(Call& call, const Credential& credential);
Nothing Unlink(Call& call, const UnlinkRequest& request);

// Whether this is the caller's player id, or a custom id of the caller's.
bool IsOwnId(Call& call, std::string_view id);

}  // namespace online::accounts
