#pragma once

#include <string_view>

namespace game {

// Whole numbers from Min to Max, both included. Read from "10-50", or with an open end from "-50" and "10-";
// a number alone is a range of one.
class IntRange {
 public:
  // Throws engine::DataError for a bound that is no number.
  explicit IntRange(std::string_view text);

  int Min() const { return min_; }
  int Max() const { return max_; }
  bool Contains(int value) const { return min_ <= value && value <= max_; }

 private:
  int min_;
  int max_;
};

}  // namespace game
