#pragma once

#include <string>

namespace online {

// Copies into a new file what can still be read of a damaged database, from both ends of each table up to the
// damage, and answers how many rows that is. Throws DatabaseError when there is nothing to read or no room.
int SalvageDatabase(const std::string& damaged, const std::string& rescued);

}  // namespace online
