#pragma once

#include <string>

#include "content/records/BoosterType.h"
#include "foundation/texts/Localization.h"

namespace game {

// An amount as it stands beside the picture of its kind: "x1,500", and "2h" for endless lives.
inline std::string QuantityText(BoosterType kind, int amount) {
  const std::string number = Localization::ConvertInt(amount);
  return kind == BoosterType::UnlimitedHearts ? number + Localization::GetText("HoursAbbreviation")
                                              : "x" + number;
}

}  // namespace game
