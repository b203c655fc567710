#pragma once

#include "content/placeables/WumpleDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

// As many items as a location takes: all 32 characters, and decorations for the rest.
inline void FillLocation(VuvavedPlayerData& record, const std::string& location) {
  const WumpleDatabase& database = *WumpleDatabase::Instance();
  const auto place = [&](const std::string& id) {
    const int count = static_cast<int>(record.placematPositions.All().size());
    if (count < PlacematViewModel::kMaxItems)
      record.AddNpcToInventory(id, database, false, location, {count * 7 % 10 * 4, count / 10 * 4});
  };
  for (const WumpleData& character : database.GetAllVuvaved()) place(character.id);
  for (int round = 0; round < 2; ++round)
    for (const DecorationData& decoration : database.GetAllDecorations())
      if (decoration.npcUnlockLocation == kDefaultLocation) place(decoration.id);
}

}  // namespace game
