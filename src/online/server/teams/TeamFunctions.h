#pragma once

#include <span>

#include "online/backend/service/PlayerCall.h"

namespace online::teams {

struct NamedFunction {
  const char* name;
  engine::Json (*run)(PlayerCall&, const engine::Json& parameter);
};

// The server functions of teams. The game adds its "AuthContext" to many; none reads it, since the session
// says who calls.
std::span<const NamedFunction> Functions();

}  // namespace online::teams
