#pragma once

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "engine/objects/World.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

// The game brings each location's own character home whenever the player comes to the village.
inline bool LivesIn(const std::string& character, const std::string& location) {
  const LocationManager* manager = LocationManager::Instance();
  return !manager || std::ranges::none_of(
                         CollectionLocationDatabase::Instance().GetAllLocations(), [&](const auto& other) {
                           const LocationWumpleData* own = manager->GetLocationKeyWumple(other.Id);
                           return own && own->id == character && other.Id != location;
                         });
}

// As many items as a location takes: all characters who may live there, and decorations for the rest.
inline void FillLocation(VuvavedPlayerData& record, const std::string& location) {
  const WumpleDatabase& database = *WumpleDatabase::Instance();
  const auto place = [&](const std::string& id) {
    const int count = static_cast<int>(
        std::ranges::count(record.placematPositions.All(), location, &NpcPlacematData::location));
    if (count < PlacematViewModel::kMaxItems)
      record.AddNpcToInventory(id, database, false, location, {count * 7 % 10 * 4, count / 10 * 4});
  };
  for (const WumpleData& character : database.GetAllVuvaved())
    if (LivesIn(character.id, location)) place(character.id);
  for (int round = 0; round < 3; ++round)
    for (const DecorationData& decoration : database.GetAllDecorations())
      if (decoration.npcUnlockLocation == kDefaultLocation) place(decoration.id);
}

// All that FillLocation has placed stands in the village, and has its art.
inline bool IsFullLocationShown() {
  const auto* mat = engine::FindFirst<PlacematViewModel>();
  if (!mat || mat->NpcViewModels().size() != PlacematViewModel::kMaxItems) return false;
  const auto livesHere = [](const WumpleData& character) { return LivesIn(character.id, kDefaultLocation); };
  const auto& database = *WumpleDatabase::Instance();
  const auto isCharacter = [&](const auto* item) { return database.HasWumpleData(item->NpcTypeId()); };
  return std::ranges::count_if(mat->NpcViewModels(), isCharacter) ==
             std::ranges::count_if(database.GetAllVuvaved(), livesHere) &&
         std::ranges::all_of(mat->NpcViewModels(), &PlacematNpcViewModel::ExistingAnimController);
}

}  // namespace game
