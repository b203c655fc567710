#pragma once

#include "online/server/Database.h"

namespace online {

// The back-end's tables.
Schema BackendSchema();

}  // namespace online
