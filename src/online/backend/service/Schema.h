#pragma once

namespace online {

class Database;

// Brings the back-end's tables to their newest version. A change is a further step; one that has shipped stays
// as it is.
void MigrateBackend(Database& database);

}  // namespace online
