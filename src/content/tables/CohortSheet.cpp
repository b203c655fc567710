/*
 * Turns a text of CSV into rows of cells by cohort, keyed by each line's first cell, and parses a
 * number only when it is asked for.
 */
#include "content/tables/CohortSheet.h"

#include <algorithm>
#include <ranges>

#include "engine/data/Csv.h"
#include "engine/data/Format.h"

namespace game {

void CohortSheet::Add(std::string_view csv) {
  const std::vector<engine::CsvLine> lines = engine::ReadCsv(csv);
  if (lines.empty() || lines[0].size() < 2) throw engine::DataError("the line of cohorts is missing");
  const engine::CsvLine& cohorts = lines[0];
  for (const engine::CsvLine& cells : lines | std::views::drop(1)) {
    Row row;
    // Cells beyond the first line's columns are dropped. An empty one is left out, so with
    // "12,30," under "Level,CONTROL,B" cohort B gets CONTROL's 30.
    for (std::size_t i = 1; i < std::min(cells.size(), cohorts.size()); ++i)
      if (!cells[i].empty() && !cohorts[i].empty()) row[cohorts[i]] = cells[i];
    rows_[cells[0]] = std::move(row);
  }
}

std::optional<int> CohortSheet::GetInt(const std::string& id, const std::string& cohort) const {
  const auto row = rows_.find(id);
  if (row == rows_.end()) return std::nullopt;
  const Row& cells = row->second;
  const auto cell = cells.find(cells.contains(cohort) ? cohort : kDefaultCohort);
  return cell == cells.end() ? std::nullopt : engine::ParseInt(cell->second);
}

}  // namespace game
