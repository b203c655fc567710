/*
 * Finds a chest by comparing the name, case included, with the enum name of each one listed;
 * others give None.
 */
#include "content/records/ChestType.h"

namespace game {

ChestType ChestTypeUtils::GetChestTypeByString(std::string_view name) {
  using enum ChestType;
  for (ChestType chest : {Wood, Silver, Gold, Rainbow, Jeweled, Brunko1, Brunko2, Brunko3, WumpleInBubble,
                          Weekly1, Weekly2, Weekly3, Weekly4})
    if (name == engine::EnumName(chest)) return chest;
  return None;
}

}  // namespace game
