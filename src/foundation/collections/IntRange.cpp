/*
 * Parses a range from text by splitting it at the first dash; an empty side becomes the limit of
 * int.
 */
#include "foundation/collections/IntRange.h"

#include <limits>
#include <string>
#include <utility>

#include "engine/data/Format.h"

namespace game {
namespace {

int ReadBound(std::string_view text, int open) {
  if (text.empty()) return open;
  if (auto bound = engine::ParseInt(text)) return *bound;
  throw engine::DataError("\"" + std::string(text) + "\" is no bound of a range");
}

}  // namespace

IntRange::IntRange(std::string_view text) {
  // "10-50" splits into "10" and "50". Without a dash both bounds read the whole text, so "7"
  // gives 7 to 7.
  std::size_t dash = text.find('-');
  std::string_view rest = dash == text.npos ? text : text.substr(dash + 1);
  min_ = ReadBound(text.substr(0, dash), std::numeric_limits<int>::min());
  max_ = ReadBound(rest.substr(0, rest.find('-')), std::numeric_limits<int>::max());
  // "50-10" becomes 10 to 50.
  if (max_ < min_) std::swap(min_, max_);
}

}  // namespace game
