#pragma once

#include <string>

namespace online {

class DatabaseFile;

// What no row of a database can be found without: the list of its tables, and how far their schemas have
// come. A few pages hold it, and so it is kept once more beside the file, as "<path>.outline".
namespace outline {

// After whatever may have changed it.
void Keep(DatabaseFile& file, const std::string& path);

// For a copy of the database whose own list is damaged. Nothing is done without an outline.
void RestoreTables(const std::string& copy, const std::string& path);
void RestoreVersions(DatabaseFile& copy, const std::string& path);

}  // namespace outline
}  // namespace online
