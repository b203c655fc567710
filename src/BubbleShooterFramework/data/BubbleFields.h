#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "engine/base/Enum.h"

namespace game {

// Where a level file keeps a saved value of a bubble. Several values share one field, since no kind of bubble
// has more than one of them.
struct BubbleField {
  enum class Kind { Number, Flag, NumberAsFlag, Text };

  std::string_view key;
  std::uint16_t place;  // The field's offset in the vtable of the file's BubbleData.
  Kind kind;
  const engine::EnumTable& (*names)() = nullptr;  // For a number that stands for one.
};

// In the order in which a level that was read holds them.
std::span<const BubbleField> BubbleFields();
const BubbleField* FindBubbleField(std::string_view key);

}  // namespace game
