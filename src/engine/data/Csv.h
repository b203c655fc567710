#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/DataError.h"

namespace engine {

using CsvLine = std::vector<std::string>;

// Reads comma-separated text: a quoted cell may hold commas, line feeds and doubled quotes. Blank lines are
// left out. Throws DataError, with the line, for a quote that is never closed.
std::vector<CsvLine> ReadCsv(std::string_view text);

// The same with one call a line, first the header with index 0; no call when the text is faulty.
void ReadCsv(std::string_view text, const std::function<void(int index, const CsvLine& cells)>& read);

}  // namespace engine
