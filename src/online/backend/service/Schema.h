#pragma once

#include "online/server/Database.h"

namespace online {

// The back-end's tables.
Schema BackendSchema();
// Ends what older servers kept and this one doesn't use. After those of all that a player can have.
Schema RetiredSchema();

}  // namespace online
