#pragma once

#include <string>

namespace online {

// Copies into a new file all that can still be read of a damaged database, and answers how many rows that is.
// Of what a damaged page held there may be a second copy: an index that has all columns of its table. A row
// whose owner is lost stays behind. The damaged file isn't changed. Throws DatabaseError when the new one
// can't be written.
int SalvageDatabase(const std::string& damaged, const std::string& rescued);

}  // namespace online
