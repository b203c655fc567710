/*
 * Lists the ingredient types and registers their names with the engine's enum macro. Values count
 * from zero, so item1 is 0 and item26 is 25.
 */
#pragma once

#include "engine/base/Enum.h"

namespace shooter {

// What an ingredient bubble carries.
enum class IngredientType {
  item1,
  item2,
  item3,
  item4,
  item5,
  item6,
  item7,
  item8,
  item9,
  item10,
  item11,
  item12,
  item13,
  item14,
  item15,
  item16,
  item17,
  item18,
  item19,
  item20,
  item21,
  item22,
  item23,
  item24,
  item25,
  item26
};
// The names are repeated by hand, so a new value has to go in both lists.
ENGINE_ENUM(IngredientType, item1, item2, item3, item4, item5, item6, item7, item8, item9, item10, item11,
            item12, item13, item14, item15, item16, item17, item18, item19, item20, item21, item22, item23,
            item24, item25, item26)

}  // namespace shooter
