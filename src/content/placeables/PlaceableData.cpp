/*
 * Gives each record's members, with the names they have in data, to a Fields visitor. A nested
 * record is handed over whole, and the derived ones put the shared base members before their own.
 */
#include "content/placeables/PlaceableData.h"

namespace game {

void SpineAnimationData::Fields(engine::Fields& f) {
  f("textureAtlasName", textureAtlasName);
  f("skinName", skinName);
  f("modelScale", modelScale);
}

// Both ways of drawing are listed whatever usePrefab says, so the unused one is kept too.
void ModelData::Fields(engine::Fields& f) {
  f("gender", gender);
  f("usePrefab", usePrefab);
  f("prefabName", prefabName);
  f("spineAnimationData", spineAnimationData);
}

void BasePlaceableData::Fields(engine::Fields& f) {
  f("id", id);
  f("nameLocalizationId", nameLocalizationId);
  f("modelData", modelData);
  f("isRainbowChestable", isRainbowChestable);
  f("tileSize", tileSize);
  f("defaultTilePosition", defaultTilePosition);
  f("isExclusive", isExclusive);
}

void WumpleData::Fields(engine::Fields& f) {
  // Fields isn't virtual and hides the base's; without this call the id, model and tile size would
  // be missing.
  BasePlaceableData::Fields(f);
  f("canWalk", canWalk);
  f("price", price);
  f("levelToUnlock", levelToUnlock);
}

void DecorationData::Fields(engine::Fields& f) {
  BasePlaceableData::Fields(f);
  f("npcUnlockLocation", npcUnlockLocation);
  f("isPurchaseable", isPurchaseable);
  f("price", price);
  f("coinBonus", coinBonus);
  f("levelUnlock", levelUnlock);
  f("npcThemeType", npcThemeType);
  f("isRequestable", isRequestable);
  f("coinRewardValue", coinRewardValue);
  f("isMysteryItem", isMysteryItem);
  f("isAvailable", isAvailable);
  f("sortingIndex", sortingIndex);
}

}  // namespace game
