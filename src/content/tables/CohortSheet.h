#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// Numbers that are tried out on groups of players, as CSV: a line for each thing, a column for each cohort.
//
//   Level,CONTROL,B
//   12,30,25
class CohortSheet {
 public:
  static constexpr const char* kDefaultCohort = "CONTROL";
  // The cells that aren't empty, by cohort.
  using Row = std::map<std::string, std::string>;

  // A line takes the place of an earlier one with its id; the others stay. Throws engine::DataError, and
  // changes nothing, for a text that is no such sheet. The reader of a ContentFile calls it.
  void Add(std::string_view csv);

  // From the cohort's cell or, without one, the default cohort's. Nothing when that is no whole number.
  std::optional<int> GetInt(const std::string& id, const std::string& cohort) const;
  const std::map<std::string, Row>& Rows() const { return rows_; }

 private:
  std::map<std::string, Row> rows_;
};

}  // namespace game
