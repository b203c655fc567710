/*
 * Parses text as an int and rejects what a bare cast would change: 32767 passes, 32768 gives
 * nullopt.
 */
#include "tools/editor/panels/FieldNumbers.h"

#include <utility>

#include "engine/data/Format.h"

namespace game {

std::optional<std::int16_t> ParseLevelNumber(std::string_view text) {
  std::optional<int> number = engine::ParseInt(text);
  if (!number || !std::in_range<std::int16_t>(*number)) return std::nullopt;
  return static_cast<std::int16_t>(*number);
}

}  // namespace game
